/*
 * Checks that without an address just the ending remains as file name.
 */
import { getDatabase } from './manager';

it('takes a missing address for an empty name', () => {
	expect(getDatabase(undefined).adapter.dbName).toBe('.db');
});
