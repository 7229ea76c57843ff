import { whenIdle } from '../whenIdle';

/** The browser shows a page's title in its tab, its history and its bookmarks. */
const APP = 'Sorvel';

let title = APP;
let isHidden = false;
let isChanging = false;

/** A new screen comes first: the browser takes as long for a title as for some rows. */
export function showPageTitle(screen?: string): void {
	title = screen ? `${screen} – ${APP}` : APP;
	if (isChanging) return;
	isChanging = true;
	whenIdle(() => {
		isChanging = false;
		if (!isHidden) document.title = title;
	});
}

/** A locked app doesn't tell whose room is open. */
export function hidePageTitle(): () => void {
	isHidden = true;
	document.title = APP;
	return () => {
		isHidden = false;
		document.title = title;
	};
}
