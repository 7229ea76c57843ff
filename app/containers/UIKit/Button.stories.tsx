/*
 * Shows the button that apps can place on their surfaces in four variants, where each story
 * spreads the same base props and sets at most one more prop on top.
 */
import type { ComponentProps } from 'react';
import type { StoryGroup } from '@/stories/storyFile';
import { UIKitButton } from './elements/UIKitButton';

export default { title: 'UIKit/Button', component: UIKitButton } satisfies StoryGroup;

const base: ComponentProps<typeof UIKitButton> = { title: 'Press me!', type: 'primary', onPress() {} };

export const PrimaryButton = () => <UIKitButton {...base} />;
export const SecondaryButton = () => <UIKitButton {...base} type='secondary' />;
export const LoadingButton = () => <UIKitButton {...base} loading />;
export const CustomStyleButton = () => <UIKitButton {...base} style={{ marginTop: 16 }} />;
