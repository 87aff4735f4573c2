/*
 * Answers a player's requests to fill skill slots and to spend specialization points on the
 * sub-skills of a main skill. Slot changes go through placeSkill, and the finished set is then
 * checked for its basic skills. Point changes first build the tree of the main skill from the
 * tables, then check level and layer, and move points between the specialization resource and
 * role.points. The message functions read only the role, so they show whatever the handlers have
 * left there.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { MessageID } from '../../src/messages/message_id_pb';
import type { SkillSetSchema, SpDataSchema, SpInfoSchema } from '../../src/messages/skill_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need, refuse } from '../refusal';
import { countOf } from '../rules/counts';
import { Res } from '../rules/resources';
import { grant, pay, resource } from '../rules/rewards';
import type { Role } from '../store/records';

const slots = [3, 4, 5, 6, 7];
const BASIC = 1;
/** The one loadout of specializations. */
export const LOADOUT = 1;

/**
 * Object keys are strings, so the slot is turned back into a number. The role stores no skill
 * level; 1 is sent for each.
 */
export const skillsMessage = (role: Role): MessageInitShape<typeof SkillSetSchema> => ({
  SkPos: Object.entries(role.skills).map(([pos, SkillId]) => ({
    Pos: Number(pos),
    Sk: { SkillId, Level: 1 },
  })),
});

/** A skill of the own career that a player can choose. */
function careerSkill({ role, tables }: Player, id: number) {
  const row = found(tables.skill.get(id));
  need(row.group > 0 && row.class === role.career);
  return row;
}

function needSkill(player: Player, id: number): void {
  need(careerSkill(player, id).unlock <= player.role.level);
}

/** Puts a skill into a slot, out of the one that it had; 0 clears the slot. */
function placeSkill(player: Player, slot: number, id: number): void {
  const { skills } = player.role;
  need(slots.includes(slot));
  // Emptied before anything else, so that an id of 0 has nothing left to do.
  delete skills[slot];
  if (id === 0) return;
  needSkill(player, id);
  // Keeps a skill in one slot at most: moving it from slot 3 to slot 5 clears slot 3.
  for (const other of slots) {
    if (skills[other] === id) delete skills[other];
  }
  skills[slot] = id;
}

function needOneBasic({ role, tables }: Player): void {
  const basic = Object.values(role.skills).filter(id => tables.skill.get(id)?.stype === BASIC);
  need(basic.length <= 1);
}

interface Node {
  id: number;
  layer: number;
  max: number;
  level: number;
}

/**
 * The thousands of an id name its tree: 12034 belongs to 12000. A main skill whose id is no
 * multiple of 1000 therefore gets an empty tree.
 */
const isIn = (tree: number, id: number): boolean => Math.floor(id / 1000) * 1000 === tree;

/** The sub-skills of a main skill. Points can go there before the hero has learned the skill itself. */
function treeOf(player: Player, tree: number): Node[] {
  const { tables } = player;
  careerSkill(player, tree);
  // Each call makes new node objects. Nodes are compared by identity later, so a node and its tree
  // must come from the same call.
  return tables.specialize.keys
    .map(key => found(tables.specialize.get(key)))
    .filter(({ skill }) => isIn(tree, skill))
    .map(({ career_level, layer, max, skill }) => ({ id: skill, layer, max, level: career_level }));
}

const pointsOf = ({ role }: Player, node: Node): number => countOf(role.points, node.id);

/**
 * Zero removes the entry, which keeps emptied trees out of treesMessage.
 */
function setPoints({ role }: Player, node: Node, points: number): void {
  if (points > 0) role.points[node.id] = points;
  else delete role.points[node.id];
}

/** The sub-skill of a layer that holds its points. */
const learned = (player: Player, tree: readonly Node[], layer: number): Node | undefined =>
  tree.find(node => node.layer === layer && pointsOf(player, node) > 0);

function needOpen(player: Player, tree: readonly Node[], node: Node): void {
  need(node.level <= player.role.level);
  const below = learned(player, tree, node.layer - 1);
  // Layer 1 is open from the start; layer 3 needs a sub-skill of layer 2 filled to its max.
  need(node.layer === 1 || (below && pointsOf(player, below) === below.max));
}

/** Learns so many points more. */
function learn(player: Player, tree: readonly Node[], node: Node, points: number): void {
  needOpen(player, tree, node);
  const now = pointsOf(player, node);
  // One sub-skill per layer may hold points. An empty layer accepts this node, a used one only the
  // node already there.
  need(now + points <= node.max && (learned(player, tree, node.layer) ?? node) === node);
  pay(player, [resource(Res.specialization, points)]);
  setPoints(player, node, now + points);
}

function forgetTree(player: Player, tree: readonly Node[]): void {
  // Summed before the loop clears the nodes, or there would be nothing to give back.
  const points = tree.reduce((sum, node) => sum + pointsOf(player, node), 0);
  for (const node of tree) setPoints(player, node, 0);
  grant(player, [resource(Res.specialization, points)]);
}

function nodeOf(player: Player, { MainSkId, SkId }: { MainSkId: number; SkId: number }) {
  const tree = treeOf(player, MainSkId);
  return { tree, node: found(tree.find(({ id }) => id === SkId)) };
}

function treeMessage(role: Role, tree: number): MessageInitShape<typeof SpInfoSchema> {
  const Sks = Object.entries(role.points)
    .map(([id, SkLv]) => ({ SkId: Number(id), SkLv }))
    .filter(({ SkId }) => isIn(tree, SkId));
  return { MainSkId: tree, WearId: LOADOUT, Sks };
}

export function treesMessage(role: Role): MessageInitShape<typeof SpDataSchema> {
  const trees = new Set(Object.keys(role.points).map(id => Math.floor(Number(id) / 1000) * 1000));
  return { SpInfos: [...trees].map(tree => treeMessage(role, tree)) };
}

export const skill = {
  [MessageID.C2S_CHANGE_SKILL](player, { Pos, SkId }) {
    placeSkill(player, Pos, SkId);
    needOneBasic(player);
  },

  [MessageID.C2S_CHANGE_SKILLS](player, { Poses, SkIds }) {
    need(Poses.length === SkIds.length && new Set(Poses).size === Poses.length);
    const chosen = SkIds.filter(id => id > 0);
    // Several slots may be cleared at once, but a skill named twice would be moved out of the slot
    // it had just been given.
    need(new Set(chosen).size === chosen.length);
    Poses.forEach((pos, i) => {
      placeSkill(player, pos, SkIds[i] ?? 0);
    });
    // Checked only after the last placement, since a batch may hold two basic skills halfway
    // through, when the new one is placed before the old one is replaced.
    needOneBasic(player);
    return { Poses: skillsMessage(player.role).SkPos };
  },

  [MessageID.C2S_ADD_SP_SK_PT](player, arg) {
    const { node, tree } = nodeOf(player, arg);
    learn(player, tree, node, 1);
  },

  [MessageID.C2S_SUB_SP_SK_PT](player, arg) {
    const { node, tree } = nodeOf(player, arg);
    const points = pointsOf(player, node);
    // A layer stays open only while the one below is full, so points come off from the top layer
    // down.
    need(points > 0 && !learned(player, tree, node.layer + 1));
    setPoints(player, node, points - 1);
    grant(player, [resource(Res.specialization, 1)]);
  },

  // The points of a layer move to another of its sub-skills.
  [MessageID.C2S_ACTIVE_SP_SK](player, arg) {
    const { node, tree } = nodeOf(player, arg);
    needOpen(player, tree, node);
    const present = found(learned(player, tree, node.layer));
    need(present !== node);
    setPoints(player, node, pointsOf(player, present));
    setPoints(player, present, 0);
  },

  [MessageID.C2S_SET_SP_SK_PLAN](player, { MainSkId, Sks, WearId }) {
    need(WearId === LOADOUT);
    needSkill(player, MainSkId);
    const tree = treeOf(player, MainSkId);
    // Points of the old plan come back first and can pay for the new one. An empty list just
    // leaves the tree cleared.
    forgetTree(player, tree);
    for (const { SkId, SkLv } of Sks) {
      need(SkLv > 0);
      // Layers are checked as the list is walked, so lower layers must come first. A sub-skill
      // listed twice adds up, within its max.
      learn(player, tree, found(tree.find(({ id }) => id === SkId)), SkLv);
    }
    return treeMessage(player.role, MainSkId);
  },

  [MessageID.C2S_RESET_SKILL](player, { MainSkId }) {
    forgetTree(player, treeOf(player, MainSkId));
  },

  [MessageID.C2S_CHECK_SP_PLAN]: () => {},

  // There are no talents.
  [MessageID.C2S_MOD_TALENT_PTS]: () => refuse(),
  [MessageID.C2S_SWITCH_TALENT_WEAR]: () => refuse(),
  [MessageID.C2S_RESET_TALENT_WEAR]: () => refuse(),
} satisfies Partial<Handlers>;
