// He opens a slot when a gem has none, lets the game set them, and raises the lowest first.
import type { Gem } from '../../gems_crafting/gem/gem';
import { GemMgr } from '../../gems_crafting/gem/gem_mgr';
import { fittingPoses } from '../../gems_crafting/gem/gem_places';
import { SlotMgr } from '../../gems_crafting/gem/slot_mgr';
import { canPay } from '../means';

const SPARE_GEMS = 6;

export async function setGems(): Promise<void> {
  const gems = GemMgr.inst;
  await gems.fetchRoleGems();
  // Takes the first gem without a wearPos, in the order that getAllGem gives. When all are worn,
  // the visit ends here.
  const [best] = gems.getAllGem().filter(gem => !gem.wearPos);
  if (!best) return;
  // The slot is opened before autoChangeGem runs, so that the new place is there when the gems are
  // set.
  await openSlotFor(best);
  await gems.autoChangeGem();
  // Six such gems are kept; a seventh starts the batch.
  if (gems.getAllDisassembleGems(0, [1]).length > SPARE_GEMS) await gems.batchDisassemble([1]);
}

async function openSlotFor(gem: Gem): Promise<void> {
  const slots = SlotMgr.inst;
  const closed = fittingPoses(gem.configId)
    .flatMap(pos => slots.getSlotsByPos(pos))
    .find(slot => !slot.unlock);
  // Opens one slot at most, and only if he owns twice its price.
  if (closed && canPay(slots.getUnlockNeeds(), 2)) await slots.unlockSlot(closed);
}

export async function upgradeGems(): Promise<void> {
  const gems = GemMgr.inst;
  for (const gem of (gems.curWear?.getAllGems() ?? []).sort((a, b) => a.level - b.level)) {
    // Asked anew for each gem, since the upgrade before it may have spent what this one needs.
    if (gem.canUpgradeNow()) await gems.autoUpgradeGem(gem);
  }
}
