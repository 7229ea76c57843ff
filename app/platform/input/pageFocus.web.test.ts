/*
 * Drives the focus with synthetic events on a small page. `pressTab` returns false once a handler
 * has prevented the default, so true means that the move is left to the browser, which makes none
 * for a synthetic key.
 */
import { getFocus, holdFocus } from './pageFocus';

const element = (id: string) => document.getElementById(id) as HTMLElement;
const pressTab = (shiftKey = false) =>
	document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', shiftKey, cancelable: true }));

test('the Tab key goes round inside the overlay, and the focus goes back to where it was', () => {
	document.body.innerHTML = `
		<input id='below' />
		<div id='cover'><div inert><button></button></div><button id='first'></button><button disabled></button><a id='last' href='#'></a></div>
		<input id='other' />`;
	element('below').focus();
	const release = holdFocus(element('cover'), element('first'), getFocus());
	expect(getFocus()).toBe(element('first'));
	// Inside, the browser moves it.
	expect(pressTab()).toBe(true);
	// Nothing before `first` can be reached, as that button is inert, so the round wraps to
	// `last`.
	pressTab(true);
	expect(getFocus()).toBe(element('last'));
	pressTab();
	expect(getFocus()).toBe(element('first'));

	element('other').focus();
	pressTab();
	expect(getFocus()).toBe(element('other'));
	// Releasing gives the focus back only if it is free or inside the cover.
	element('first').focus();
	release();
	expect(getFocus()).toBe(element('below'));
});

test('what a press has opened shows no ring around its first part until somebody reaches for the keyboard', () => {
	document.body.innerHTML = "<div id='cover'><button id='first'></button></div>";
	const ring = () => element('first').style.outline;
	// Clears the keyboard use that Tab has set in the test before.
	window.dispatchEvent(new Event('pointerdown'));
	const release = holdFocus(element('cover'), element('first'), null);
	expect(ring()).toBe('none');
	pressTab();
	expect(ring()).toBe('');
	release();

	element('first').blur();
	// That Tab still counts as keyboard use, so the ring isn't hidden.
	holdFocus(element('cover'), element('first'), null)();
	expect(ring()).toBe('');
});
