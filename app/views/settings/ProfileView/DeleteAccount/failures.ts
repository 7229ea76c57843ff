import * as v from 'valibot';
import { failureText } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import { type Checked, check } from '@/lib/schema';
import { toCallFailure } from '@/store/callFailure';

const lastOwner = v.looseObject({
	/** Rooms that go to another of their members. */
	shouldChangeOwner: v.array(v.unknown()),
	/** Rooms in which nobody else is. */
	shouldBeRemoved: v.array(v.unknown())
});

/** What becomes of the rooms that only this user owns, if that is why the account still exists. */
export function getTranslationsOfRefusal(failure: unknown) {
	const { data } = toCallFailure(failure);
	if (data?.errorType !== 'user-last-owner') return null;
	return getTranslations(
		check(lastOwner, data.details, 'users.deleteOwnAccount') ?? { shouldChangeOwner: [], shouldBeRemoved: [] }
	);
}

/** An empty text where there is nothing to say. */
export function getTranslations({ shouldChangeOwner, shouldBeRemoved }: Checked<typeof lastOwner>) {
	return {
		changeOwnerRooms: textOfCount(
			shouldChangeOwner.length,
			'A_new_owner_will_be_assigned_automatically_to__count__room',
			'A_new_owner_will_be_assigned_automatically_to__count__rooms'
		),
		removedRooms: textOfCount(
			shouldBeRemoved.length,
			'__count__empty_room_will_be_removed_automatically',
			'__count__empty_rooms_will_be_removed_automatically'
		)
	};
}

const textOfCount = (count: number, one: MessageKey, several: MessageKey): string =>
	count ? i18n.t(count === 1 ? one : several, { count }) : '';

/** Why the workspace hasn't deleted the account. */
export function reasonOf(failure: unknown): string {
	const { errorType, details } = toCallFailure(failure).data ?? {};
	if (errorType === 'error-invalid-password') return i18n.t('error-invalid-password');
	return typeof details === 'string' && i18n.isTranslated(details) ? i18n.t(details) : failureText(failure);
}
