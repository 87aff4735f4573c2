import { System } from '../../world/component';
import { GCDComponent, SkillComponent } from '../../world/stores';

/** Counts all cooldowns down. */
export class SkillCd extends System {
  /** Set while the player chooses a blessing. */
  pause = false;

  step(dt: number): void {
    if (this.pause) return;
    this.world.getComponent(GCDComponent).forEach(groups => {
      groups.step(dt);
    });
    this.world.getComponent(SkillComponent).forEach(skills => {
      skills.step(dt);
    });
  }
}
