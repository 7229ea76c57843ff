import { start, updateView, type View } from '@storybook/react-native';
import * as runtimePreview from '@storybook/react-native/preview';
import { preview } from './preview';
import { storyEntries } from './registry';

/** The runtime keeps its tree here, so that one tree outlives changes of the stories while they are worked on. */
const running = globalThis as typeof globalThis & { view?: View; STORIES?: typeof storyEntries };

const annotations = [preview, runtimePreview];

running.STORIES = storyEntries;
module.hot?.accept();

if (running.view) updateView(running.view, annotations, storyEntries);
else running.view = start({ annotations, storyEntries });

export const { view } = running;
