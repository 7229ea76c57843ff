/*
 * Checks user names against the pattern in the settings, and derives a free one from a person's
 * name or address.
 */
import type { Person } from '../records/people';
import type { Records } from '../records/records';

export function isUsername({ settings }: Records, username: string): boolean {
	return new RegExp(`^(?:${settings.value('UTF8_User_Names_Validation')})$`).test(username);
}

/** From the name or the address, with a number when somebody else has it. */
export function suggestUsername({ people }: Records, { name, emails }: Person): string {
	const source = name || emails[0]?.address.split('@')[0] || 'user';
	const base = source
		.normalize('NFD')
		.replace(/[^\w .-]/g, '')
		.trim()
		.replace(/\s+/g, '.')
		.toLowerCase();
	// "Zoë Müller" becomes "zoe.muller", since NFD splits off the accents; if that is taken,
	// "zoe.muller-1" is tried next.
	const isFree = (username: string) => !people.named(username);
	if (isFree(base)) return base;
	let number = 1;
	while (!isFree(`${base}-${number}`)) number++;
	return `${base}-${number}`;
}
