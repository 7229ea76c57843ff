/** The browser shows a page's title in its tab, its history and its bookmarks. */
const APP = 'Sorvel';

let title = APP;
let isHidden = false;

export function titleOfPage(screen?: string): string {
	title = screen ? `${screen} – ${APP}` : APP;
	return isHidden ? APP : title;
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
