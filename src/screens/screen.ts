import { FitKind, ScreenHelper } from '../framework/layers';
import { ScreenManager } from '../framework/screens';
import type { Component } from '../kit/objects/component';
import type { KitObject } from '../kit/objects/object';

// biome-ignore lint/suspicious/noExplicitAny: TypeScript wants it of classes that are extended like this
type ComponentClass = new (...args: any[]) => Component;

/** What full-screen views and pop-up windows have in common. */
export function screenOf<T extends ComponentClass>(Base: T) {
  return class extends Base {
    readonly isConcernBackKey = true;
    /** What the screen was opened with last. */
    protected openArgs: unknown[] = [];
    private initialised = false;
    private readonly screenHelper = new ScreenHelper(this);

    isInit(): boolean {
      return this.initialised;
    }

    initUI(): void {
      this.initialised = true;
    }

    isShow(): boolean {
      return this.parent !== null && this.visible;
    }

    /** Gives a background the size of the screen, for as long as this one lives. */
    adjust(object: KitObject, kind = FitKind.Exact): void {
      this.screenHelper.fit(object, kind);
    }

    /** A tap on the object closes this screen. */
    closeOnTap(object: KitObject): void {
      object.on('click', () => ScreenManager.inst.close(this.name));
    }

    override get ignoresTaps(): boolean {
      return ScreenManager.inst.isClosing(this.name);
    }

    /** Plays the transition of this name to its end, if there is one. */
    protected async playThrough(name: string): Promise<void> {
      const transition = this.transition(name);
      transition?.play();
      await transition?.ended();
    }

    /** Taps the closing button, if there is one. */
    handleBackKey(): boolean {
      const button = this.child('closeBtn') ?? this.child('backBtn');
      button?.click();
      return button !== null;
    }

    /** False keeps the closed screen for its next opening. */
    destroyWhileClose(): boolean {
      return true;
    }

    protected override cleanUp(): void {
      this.screenHelper.destroy();
      super.cleanUp();
    }
  };
}
