/*
 * Bundles the app for Android into `androidFolder`; `explainAndExit` receives any failure.
 */
import { androidFolder, bundle, explainAndExit } from './project';

bundle('android', androidFolder).catch(explainAndExit);
