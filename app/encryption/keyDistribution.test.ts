import type { EncryptionRoom } from './EncryptionRoom';
import { getSample } from './keyDistribution';

const ids = (count: number) => Array.from({ length: count }, (_, index) => `room-${index}`);

/** However many rooms there are, a look takes only a few: getting a room may ask the workspace for its key. */
test.each([
	[0, 0, 0],
	[3, 0, 3],
	[4, 0, 12],
	[25, 0, 30],
	[25, 25, 10]
])('of %i rooms, %i of them with a key, it looks at %i', async (count, withKey, looks) => {
	const rids = ids(count);
	const getRoom = jest.fn(
		async (rid: string) => ({ hasSessionKey: () => rids.indexOf(rid) < withKey }) as unknown as EncryptionRoom
	);
	const sample = await getSample(rids, getRoom);
	expect(getRoom).toHaveBeenCalledTimes(looks);
	expect(new Set(sample).size).toBe(Math.min(withKey, 10));
});
