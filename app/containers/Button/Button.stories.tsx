/*
 * Shows Button in each look and state, starting from one set of props. Every story spreads shared
 * first, so what it adds afterwards wins.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Button, type ButtonProps } from '.';

export default { title: 'Button', component: Button } satisfies StoryGroup;

const shared: ButtonProps = { title: 'Press me!', type: 'primary', onPress() {}, testID: 'testButton' };

export const PrimaryButton = () => <Button {...shared} />;
export const SecondaryButton = () => <Button {...shared} type='secondary' />;
export const LoadingButton = () => <Button {...shared} loading />;
export const DisabledButton = () => <Button {...shared} disabled />;
/**
 * Looks like the loading one, since either flag alone already makes the button unavailable.
 */
export const DisabledLoadingButton = () => <Button {...shared} disabled loading />;
export const SmallButton = () => <Button {...shared} small />;

/**
 * The custom colors show only because the button is neither disabled nor loading.
 */
export const CustomButton = () => (
	<Button
		{...shared}
		fontSize={18}
		backgroundColor='purple'
		color='yellow'
		style={{ padding: 10 }}
		styleText={[{ textAlign: 'left' }]}
	/>
);
