/*
 * Runs the shared playthrough test from './career' with the hunter career.
 */
import '../testing';
import { Career } from '../hero/role/career';
import { testPlaythrough } from './career';

testPlaythrough(Career.HUNTER);
