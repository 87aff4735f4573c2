/*
 * Puts the hunter through the whole-run tests that careers share.
 */
import '../../testing';
import { Career } from '../../hero/role/career';
import { testWholeRuns } from './careers';

testWholeRuns(Career.HUNTER, 10701);
