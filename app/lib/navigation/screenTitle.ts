import { NavigationService } from './navigationService';

/** Tells the title of the screen in front, now and whenever it is another one. */
export function followTitle(tell: (title?: string) => void): () => void {
	const container = NavigationService.navigationRef.current;
	if (!container) return () => {};
	const tellTitle = () => tell((container.getCurrentOptions() as { title?: string } | undefined)?.title);
	tellTitle();
	const stops = [container.addListener('state', tellTitle), container.addListener('options', tellTitle)];
	return () => {
		for (const stop of stops) stop();
	};
}
