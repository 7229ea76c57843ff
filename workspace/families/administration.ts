/** The web page for administrators, as an app shows it inside itself, and what that page asks for. */
import type { Records } from '../records/records';
import { type Family, RawReply, signedIn } from '../server/family';

export const administration: Family = {
	rest: {
		'GET /admin/info': () => new RawReply('text/html; charset=utf-8', PAGE),
		'GET statistics': signedIn(({ records }) => statistics(records), 'view-statistics')
	}
};

function statistics({ people, rooms, version }: Records) {
	return { version, totalUsers: people.all().length, totalRooms: rooms.all().length };
}

/**
 * It signs in with what stands in its local storage. Inside another page it asks that one for it first: only there could
 * an app in a browser put it.
 */
const PAGE = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light dark">
<title>Administration</title>
<style>body { font: 16px system-ui, sans-serif; margin: 24px } dt { opacity: .7 } dd { margin: 0 0 16px }</style>
<h1>Workspace</h1>
<div role="status">Signing in …</div>
<script>
	const status = document.querySelector('[role=status]');
	async function show() {
		const headers = {
			'X-Auth-Token': localStorage.getItem('Meteor.loginToken') ?? '',
			'X-User-Id': localStorage.getItem('Meteor.userId') ?? ''
		};
		const answer = await fetch('/api/v1/statistics', { headers });
		const { error, version, totalUsers, totalRooms } = await answer.json();
		if (!answer.ok) {
			status.textContent = answer.status === 401 ? 'Sign in to see this page.' : error;
			return;
		}
		const list = document.createElement('dl');
		for (const [name, value] of Object.entries({ Version: version, People: totalUsers, Rooms: totalRooms })) {
			list.append(Object.assign(document.createElement('dt'), { textContent: name }));
			list.append(Object.assign(document.createElement('dd'), { textContent: value }));
		}
		status.replaceWith(list);
	}
	addEventListener('message', ({ source, data }) => {
		if (source !== parent || !data?.storage) return;
		for (const [key, value] of Object.entries(data.storage)) localStorage.setItem(key, value);
		show();
	});
	if (parent === window) show();
	else parent.postMessage({ wantsStorage: true }, '*');
</script>
</html>
`;
