/*
 * Finds a link for guests and gives it to the system's share sheet or, where there is none, to the
 * clipboard with a toast. The workspace is asked first if it knows the call by an id; otherwise
 * the link is made from the conference's own address.
 */
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { hasShareSheet, shareText } from '@/platform/shareSheet';
import { videoConferenceGuestLink } from '@/server/calls/videoConference';
import { Sdk } from '@/server/service';
import { toCallFailure } from '@/store/callFailure';
import type { ConferenceParams } from '../params';
import { guestLinkOf } from './conferenceAddress';

/** Hands on an address by which anybody can join. */
export async function shareGuestLink(call: ConferenceParams, audioOnly: boolean): Promise<void> {
	const link = await findLink(call, audioOnly);
	// The user has already been told why by `findLink`.
	if (!link) return;
	if (hasShareSheet()) {
		// The user may think better of it.
		await shareText(link, i18n.t('Share_call_link')).catch(() => {});
		return;
	}
	await copyText(link);
	showToast(i18n.t('Copied_to_clipboard'));
}

/** Says why there is none. */
async function findLink({ url, callId }: ConferenceParams, audioOnly: boolean): Promise<string | undefined> {
	// Without an id there is nothing to ask the workspace for.
	if (!callId) return guestLinkOf(url, { audioOnly });
	try {
		const { success, url: link } = await videoConferenceGuestLink(callId, audioOnly, Sdk);
		if (success && link) return link;
		showErrorAlert(i18n.t('error-guest-link-failed'));
	} catch (error) {
		// A 404 counts as "not offered" and falls back to the homemade link; other failures are
		// shown.
		const { status, data } = toCallFailure(error);
		// The workspace makes no such links.
		if (status === 404) return guestLinkOf(url, { audioOnly });
		log(error);
		// A code without a translation would mean nothing to the user, so the general message
		// takes its place.
		const code = typeof data?.error === 'string' ? data.error : '';
		showErrorAlert(i18n.t(i18n.isTranslated(code) ? code : 'error-guest-link-failed'));
	}
	return undefined;
}
