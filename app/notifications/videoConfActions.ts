/** Answers to conference calls that ring outside the app, which its native side takes. */
import * as v from 'valibot';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { onVideoConfAction, videoConfModule } from '@/platform/pushModules';
import { deepLinkingClickCallPush } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';
import { videoConfPush } from '@/store/types';

const answer = v.looseObject({ ...videoConfPush.entries, notificationType: v.literal('videoconf') });

/** Whether an answer was waiting at launch and has been handed to the flows. */
export async function getInitialNotification(): Promise<boolean> {
	try {
		return handOn((await videoConfModule()?.getPendingAction()) ?? '');
	} catch (error) {
		log(error);
		return false;
	}
}

export function setupVideoConfActionListener(): () => void {
	return onVideoConfAction(handOn);
}

function handOn(text: string): boolean {
	const call = text ? check(answer, parseJson(text), 'answer to a call') : undefined;
	if (call) store.dispatch(deepLinkingClickCallPush(call));
	return !!call;
}
