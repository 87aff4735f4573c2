/*
 * Puts the mage through the whole-run tests that careers share.
 */
import '../../testing';
import { Career } from '../../hero/role/career';
import { testWholeRuns } from './careers';

testWholeRuns(Career.MAGE, 10401);
