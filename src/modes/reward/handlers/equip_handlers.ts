import { fromBinary } from '@bufbuild/protobuf';
import { Data } from '../../../core/config/data';
import { Equip } from '../../../equipment/equip/equip';
import { PreviewEquip } from '../../../equipment/equip/preview_equip';
import { EquipSchema } from '../../../messages/equip_pb';
import { BaseHandler, idNumbers, type RewardSource } from './base_handler';

/** No piece of a player has it. */
const PREVIEW_ID = 99999;

class PieceHandler<P extends Equip | PreviewEquip> extends BaseHandler {
  override isEquip = true;

  constructor(
    source: RewardSource,
    private readonly piece: P,
  ) {
    super(source);
    this.icon = piece.url;
    this.name = piece.name;
    this.desc = piece.desc;
    this.rare = piece.rare;
  }

  getEq(): P {
    return this.piece;
  }
}

/** One certain piece, as the server has made it. */
export class EquipHandler extends PieceHandler<Equip> {
  constructor(source: RewardSource) {
    const record = source.args.data && fromBinary(EquipSchema, source.args.data);
    if (!record || !Data.equip_config.get(record.ConfigId)) throw new Error('no such piece');
    const piece = Equip.from(record);
    super(source, piece);
    // The id may be that of the configuration, which two different pieces share.
    this.key += `#${record.Id}`;
    this.priority += 1_000_000 * piece.rare + (1_000_000 - piece.type);
  }
}

/** A piece whose affixes are still to be rolled. */
export class SpEquipHandler extends PieceHandler<PreviewEquip> {
  constructor(source: RewardSource) {
    const [ConfigId, Level, Rare] = idNumbers(source.id);
    if (!Data.equip_config.get(ConfigId) || !Level || !Rare) throw new Error('no such piece');
    super(source, PreviewEquip.from({ Id: PREVIEW_ID, ConfigId, Level, Rare }));
  }

  protected override get heading(): string {
    return `#cy${this.name}#n`;
  }
}
