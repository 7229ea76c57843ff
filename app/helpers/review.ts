/**
 * After a few good moments in one run, the app asks once whether the user likes it and would say so in the store. A no
 * or a yes ends the asking for good.
 */
import * as v from 'valibot';
import i18n from '@/i18n';
import { STORE_URL } from '@/lib/buildSettings';
import log, { events, logEvent } from '@/lib/log';
import { check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { hasAppStore } from '@/platform/appStore';
import { getBundleId } from '@/platform/device';
import { canOpenUrl, openUrl } from '@/platform/links';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import { alert } from '@/platform/window/alert';
import { showErrorAlert } from './alerts';

/** The app's page in the store's own app. */
export const STORE_REVIEW_LINK = `market://details?id=${getBundleId}`;

/** The same page on the web, which opens everywhere. */
export const PLAY_MARKET_LINK = `${STORE_URL}?id=${getBundleId}`;

const RECORD = 'reviewKey';
const ENOUGH_EVENTS = 5;
const DAYS_BETWEEN = 7;
const DAY = 86_400_000;
/** The user first sees what came of the last good moment. */
const PAUSE = 2000;

const store = 'Play Store';

const reviewRecord = v.looseObject({ lastReview: v.optional(v.number()), doneReview: v.optional(v.boolean()) });

export class ReviewApp {
	private positiveEventCount = 0;

	/** Something has worked out for the user. */
	pushPositiveEvent(): void {
		if (!hasAppStore() || this.positiveEventCount >= ENOUGH_EVENTS) return;
		this.positiveEventCount += 1;
		if (this.positiveEventCount === ENOUGH_EVENTS) askWhenDue().catch(log);
	}
}

export const Review = new ReviewApp();

/** Leads to the store, where the user writes the review. */
export async function onReviewPress(): Promise<void> {
	logEvent(events.SE_REVIEW_THIS_APP);
	remember({ doneReview: true });
	try {
		await openUrl((await canOpenUrl(STORE_REVIEW_LINK)) ? STORE_REVIEW_LINK : PLAY_MARKET_LINK);
	} catch {
		logEvent(events.SE_REVIEW_THIS_APP_F);
		showErrorAlert(i18n.t('Review_app_unable_store', { store }));
	}
}

async function askWhenDue(): Promise<void> {
	const stored = await getItem(RECORD);
	const record = stored === null ? {} : check(reviewRecord, parseJson(stored), RECORD);
	if (!record || record.doneReview) return;
	const days = Math.round((Date.now() - (record.lastReview ?? 0)) / DAY);
	if (days >= DAYS_BETWEEN) setTimeout(ask, PAUSE);
}

function ask(): void {
	const later = () => remember({ lastReview: Date.now() });
	alert(
		i18n.t('Review_app_title'),
		i18n.t('Review_app_desc', { store }),
		[
			{ text: i18n.t('Review_app_later'), onPress: later },
			{ text: i18n.t('Review_app_no'), onPress: () => remember({ doneReview: true }) },
			{ text: i18n.t('Review_app_yes'), onPress: () => void onReviewPress() }
		],
		{ cancelable: true, onDismiss: later }
	);
}

/** An answer that can't be kept is only asked for again. */
function remember(record: v.InferOutput<typeof reviewRecord>): void {
	setItem(RECORD, JSON.stringify(record)).catch(log);
}
