/** The people that a call names. One who isn't there ends the call. */
import type { Person } from '../records/people';
import type { Records } from '../records/records';
import { Refusal } from '../server/refusal';

export function personNamed({ people }: Records, username: string): Person {
	return known(people.named(username), username);
}

export function personWithId({ people }: Records, id: string): Person {
	return known(people.byIdOrNone(id), id);
}

function known(person: Person | undefined, wanted: string): Person {
	if (!person) throw new Refusal('error-invalid-user', `There is no user "${wanted}"`);
	return person;
}
