/*
 * Merges the handler objects of the separate modules into one table, keyed by message ID.
 */
import type { Handlers } from '../link/protocol';
import { activity } from './activity';
import { adventure } from './adventure';
import { advert } from './advert';
import { affbook } from './affbook';
import { bag } from './bag';
import { battlepass } from './battlepass';
import { buff } from './buff';
import { camp } from './camp';
import { combat } from './combat';
import { equip } from './equip';
import { gem } from './gem';
import { home } from './home';
import { login } from './login';
import { mail } from './mail';
import { payment } from './payment';
import { rank } from './rank';
import { rift } from './rift';
import { role } from './role';
import { shop } from './shop';
import { skill } from './skill';
import { stage } from './stage';

/**
 * The annotation checks the merged table against the whole Handlers type, while modules such as
 * home are checked against a Partial of it. If two modules define the same message, the one spread
 * later wins.
 */
export const handlers: Handlers = {
  ...activity,
  ...adventure,
  ...advert,
  ...affbook,
  ...bag,
  ...battlepass,
  ...buff,
  ...camp,
  ...combat,
  ...equip,
  ...gem,
  ...home,
  ...login,
  ...mail,
  ...payment,
  ...rank,
  ...rift,
  ...role,
  ...shop,
  ...skill,
  ...stage,
};
