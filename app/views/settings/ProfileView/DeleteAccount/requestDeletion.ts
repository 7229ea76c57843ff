import { digestOf } from '@/lib/digest';
import { carriedOut } from '@/server/calls/reply';
import { deleteOwnAccount } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import { setGoingAlong } from '@/services/rooms/announceRemoval';

/**
 * Whether the account is gone; nothing has happened when the user has called it off. That its rooms go with it is no news
 * for them.
 */
export async function requestDeletion(password: string, confirmRelinquish = false): Promise<boolean> {
	const forget = setGoingAlong('all');
	try {
		return await carriedOut(deleteOwnAccount(digestOf(password), confirmRelinquish, Sdk));
	} finally {
		forget();
	}
}
