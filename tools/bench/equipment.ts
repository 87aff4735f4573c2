// Whether the role page minds how much is in the bag: opening it, and taking in a burst of drops.
import '../../src/engine/headless';
import '../../src/kit/headless';
import { command, fetchRole, World } from '../../server/testing/world';
import { Data } from '../../src/core/config/data';
import { runFrames, settle } from '../../src/engine/testing';
import * as bag from '../../src/equipment/bag';
import { BagCom } from '../../src/equipment/bag/page/bag_com';
import { EquipMgr } from '../../src/equipment/equip/equip_mgr';
import { loadTables } from '../../src/equipment/equip/testing';
import * as home from '../../src/features/home';
import { setClock } from '../../src/framework/clock';
import { Logger, LogLevel } from '../../src/framework/logger';
import { testClock } from '../../src/framework/testing';
import { GemMgr } from '../../src/gems_crafting/gem/gem_mgr';
import { Leader } from '../../src/hero/role/leader';
import { Root } from '../../src/kit/objects/root';
import type { EquipData } from '../../src/messages/equip_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Role } from '../../src/messages/role_pb';
import * as hint from '../../src/screens/hint';
import { loadScreens } from '../../src/screens/testing';

const ROUNDS = 30;

/** A hunter whose bag is as large as it gets, and full of epic pieces, as the server sends him. */
async function hoarder(): Promise<{ role: Role; list: EquipData }> {
  const world = await World.begin();
  const client = await world.newPlayer();
  await command(client, 'additem CL0011 1000');
  for (const _ of Data.bag_level.keys) await client.call(MessageID.C2S_UP_EQ_BAG_SIZE);
  const { MaxEquipCnt } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
  const kinds = Data.equip_config.keys.filter(id => Data.equip_config.get(id)?.rare.includes(4));
  for (let count = 0; count < MaxEquipCnt; count++) {
    await command(client, `addequip ${kinds[count % kinds.length]} ${1 + count} 4`);
  }
  const sent = { role: await fetchRole(client), list: await client.call(MessageID.C2S_FETCH_ROLE_EQUIP) };
  client.cut();
  await world.end();
  return sent;
}

/** From the arrival of the bag's list to the filled page. */
async function open(role: Role, list: EquipData, pieces: number): Promise<{ page: BagCom; ms: number }> {
  EquipMgr.inst.init(role);
  const start = performance.now();
  EquipMgr.inst.initRoleEquip({ ...list, Equips: list.Equips.slice(0, pieces) });
  const page = Root.inst.addChild(BagCom.create());
  page.init();
  await page.onFocus();
  return { page, ms: performance.now() - start };
}

/** The fastest of many rounds, few and many in turns, so that both run equally warm. */
async function compare(
  few: number,
  many: number,
  measure: (pieces: number) => Promise<number>,
): Promise<string> {
  let [short, long] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round++) {
    short = Math.min(short, await measure(few));
    long = Math.min(long, await measure(many));
  }
  return `${many} pieces takes ${(long / short).toFixed(2)} times as long as ${few} (${long.toFixed(2)} ms)`;
}

export async function run(): Promise<void> {
  Logger.level = LogLevel.ERROR;
  setClock(testClock);
  await loadTables();
  const { role, list } = await hoarder();
  await settle(loadScreens('basic', 'common'));
  hint.init();
  Leader.inst.initWithProto(role);
  await settle(home.load().then(bag.load));
  // There is no server any more.
  GemMgr.inst.fetchRoleGems = async () => {};

  const opening = await compare(20, list.Equips.length, async pieces => {
    const { page, ms } = await open(role, list, pieces);
    page.dispose();
    return ms;
  });
  console.log(`opening the role page with ${opening}; goal 1.5`);

  let redraws = 0;
  const pushing = await compare(10, 100, async pieces => {
    const { page } = await open(role, list, 20);
    const start = performance.now();
    for (const record of list.Equips.slice(20, 20 + pieces)) EquipMgr.inst.updateEquip(record);
    const ms = performance.now() - start;
    redraws = await countRedraws(page);
    page.dispose();
    return ms;
  });
  console.log(`a push of ${pushing}, with ${redraws} redraw; goal 10, with 1`);
}

/** Each filling gives the list a renderer of its own. */
async function countRedraws({ m_list_equip: list }: BagCom): Promise<number> {
  const renderers = new Set([list.renderItem]);
  for (let frame = 0; frame < 20; frame++) {
    await runFrames(testClock, 1 / 60);
    renderers.add(list.renderItem);
  }
  return renderers.size - 1;
}
