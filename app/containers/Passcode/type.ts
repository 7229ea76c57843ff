/** What a passcode screen is doing. */
export enum TYPE {
	CHOOSE = 'choose',
	CONFIRM = 'confirm',
	ENTER = 'enter',
	LOCKED = 'locked'
}
