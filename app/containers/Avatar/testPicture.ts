/** For tests: the address of the picture that stands in an avatar. */
export function shownPicture(avatar: HTMLElement): string {
	const picture = avatar.querySelector<HTMLElement>('[style*="background-image"]');
	return /^url\("?(.*?)"?\)$/.exec(picture?.style.backgroundImage ?? '')?.[1] ?? '';
}
