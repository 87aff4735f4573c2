import { fromBinary } from '@bufbuild/protobuf';
import { Data } from '../../core/config/data';
import { formatStr } from '../../core/misc/values';
import { shownName } from '../../core/player/player_name';
import { ColorMarkup } from '../../framework/markup';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import {
  type Broadcast,
  BroadcastCustomArgSchema,
  BroadcastEquipDataSchema,
  BroadcastGemDataSchema,
  BroadcastGmPushArgSchema,
  BroadcastGoldDataSchema,
  BroadcastType,
} from '../../messages/home_pb';

/** Reads what a template is filled with, the player's name first; nothing when it names an unknown thing. */
type Reader = (data: Uint8Array) => [name: string, ...others: unknown[]] | undefined;

const readEquip: Reader = data => {
  const { Name, EqConfId } = fromBinary(BroadcastEquipDataSchema, data);
  const piece = Data.equip_config.get(EqConfId);
  return piece && [Name, piece.name];
};

const readGem: Reader = data => {
  const { Name, Level, GemConfId, AffixId } = fromBinary(BroadcastGemDataSchema, data);
  const gem = Data.gem_config.get(GemConfId);
  return gem && [Name, Level, gem.name, Data.gem_random_affix.get(AffixId)?.title ?? ''];
};

const readGold: Reader = data => {
  const { Name, Amount } = fromBinary(BroadcastGoldDataSchema, data);
  return [Name, Amount];
};

/** By template. */
const readers: Readonly<Record<number, Reader | undefined>> = {
  1: readEquip,
  2: readEquip,
  3: readGem,
  4: readGem,
  5: readGold,
};

/** Empty for what cannot be told. */
function lineOf({ Type, Arg }: Broadcast): string {
  if (Type === BroadcastType.GmPush) return fromBinary(BroadcastGmPushArgSchema, Arg).Content;
  const custom = fromBinary(BroadcastCustomArgSchema, Arg);
  const template = Data.boardcast_config.get(custom.Type)?.content;
  const values = readers[custom.Type]?.(custom.Arg);
  if (!template || !values) return '';
  const [name, ...others] = values;
  return formatStr(template, ColorMarkup.plain(shownName(name)), ...others);
}

/** News for all players, which wait here until the main window shows them. */
export class BroadcastMgr extends ObservableModel {
  @singleton static accessor inst: BroadcastMgr;

  /** Rises with every line. */
  @observable accessor dirtySig = 0;
  private readonly lines: string[] = [];

  addBroadcast(broadcast: Broadcast): void {
    const line = lineOf(broadcast);
    if (!line) return;
    this.lines.push(line);
    this.dirtySig++;
  }

  /** Takes the oldest line. */
  popBcItem(): string | undefined {
    return this.lines.shift();
  }
}
