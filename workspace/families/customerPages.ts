/** Where one writes as a customer and reads the agents' answers. */
import { openChat, write } from '../records/customerChats';
import type { Customer } from '../records/customers';
import { isWritten } from '../records/messages';
import type { Records } from '../records/records';
import { type Family, RawReply, type RestCall } from '../server/family';
import { optionalText } from '../server/given';
import { html, type Markup, webPage } from '../server/markup';
import { Refusal } from '../server/refusal';

/**
 * The secret in the path is what ties a call to a customer: each route that has one goes through
 * customerOf first. Both posts end in a redirect when they succeed, and the page that follows
 * shows the result.
 */
export const customerPages: Family = {
	rest: {
		'GET /customers': ({ records }) => entry(records),
		'POST /customers': ({ records, given }) => {
			const [name, email, departmentId, question] = ['name', 'email', 'department', 'question'].map(field =>
				optionalText(given, field)?.trim()
			);
			// The values are trimmed already, so a name of blanks counts as missing here even
			// though the browser's own required check lets it through.
			if (!name || !question) return entry(records, 'Write your name and your question.');
			// 'Anything else' sends an empty string as department. It becomes undefined here, so
			// the chat is opened without a department instead of with an id that no department
			// has.
			const { secret } = openChat(records, { name, email, departmentId: departmentId || undefined, text: question });
			return goTo(`/customers/${secret}`);
		},
		'GET /customers/:secret': call => conversationPage(call.records, customerOf(call)),
		'POST /customers/:secret': call => {
			const customer = customerOf(call);
			const words = optionalText(call.given, 'text')?.trim();
			// The page then says so.
			const isClosed = call.records.rooms.find(customer.rid)?.closedAt !== undefined;
			// Empty words and words for a closed chat are dropped without an error. The redirect
			// follows in either case.
			if (words && !isClosed) write(call.records, customer, words);
			return goTo(`/customers/${customer.secret}`);
		},
		/** What changes while the page is open. */
		'GET /customers/:secret/conversation': call =>
			new RawReply('text/html; charset=utf-8', conversation(call.records, customerOf(call)).text)
	}
};

/**
 * Status 303 makes the browser fetch the new address with GET, so reloading the page afterwards
 * doesn't send the form a second time.
 */
const goTo = (address: string) => new RawReply('text/plain', '', 303, { Location: address });

/**
 * An unknown secret and a missing one both end in the same 404, so callers can rely on getting a
 * customer.
 */
function customerOf({ records, path: { secret = '' } }: RestCall): Customer {
	const customer = records.customers.withSecret(secret);
	if (!customer) throw new Refusal('not-found', 'Not found', 404);
	return customer;
}

/**
 * The fault decides two things at once: whether the alert is shown, and whether the status is 400
 * or 200.
 */
const entry = ({ customers }: Records, fault = '') =>
	webPage(
		'Write to us',
		html`<form method="post" enctype="multipart/form-data">
	${fault ? html`<p role="alert">${fault}</p>` : ''}
	<label>Your name <input name="name" autocomplete="name" required autofocus></label>
	<label>Your e-mail address <input type="email" name="email" autocomplete="email"></label>
	<label>What is it about?
		<select name="department">
			<option value="">Anything else</option>
			${customers.departments.map(({ _id, name }) => html`<option value="${_id}">${name}</option>`)}
		</select>
	</label>
	<label>Your question <input name="question" required></label>
	<button>Send</button>
</form>`,
		fault ? 400 : 200
	);

/**
 * The form stands outside the div that the script refills, so a message half typed survives each
 * refresh. The script asks once a second. A failed request yields the text shown last, so nothing
 * changes on the page until an answer comes through again.
 */
const conversationPage = (records: Records, customer: Customer) =>
	webPage(
		'Your chat with us',
		html`<div id="conversation">${conversation(records, customer)}</div>
<form method="post" enctype="multipart/form-data">
	<label>Your message <input name="text" autocomplete="off" required autofocus></label>
	<button>Send</button>
</form>
<p><a href="/customers">Ask something else</a></p>
<script>
	const place = document.getElementById('conversation');
	let shown;
	setInterval(async () => {
		const answer = await fetch(location.pathname + '/conversation').catch(() => null);
		const latest = answer?.ok ? await answer.text() : shown;
		if (latest !== shown) place.innerHTML = latest;
		shown = latest;
	}, 1000);
</script>`
	);

/**
 * The page and the polling route both use this, so a refresh gives the same markup as a reload. A
 * message without words shows the name of its file instead.
 */
function conversation(records: Records, { rid }: Customer): Markup {
	const said = records.messages.of(rid).filter(isWritten);
	return html`${said.map(
		({ u, msg, file }) => html`<article><h2>${u.name}</h2><p>${msg || (file?.name ?? '')}</p></article>`
	)}
<p role="status">${stateOf(records, rid)}</p>`;
}

/**
 * The order of the checks matters, because servedBy may still be set in a chat that is closed or
 * on hold. A room that isn't found gives no fields at all and falls through to the plain queue
 * text.
 */
function stateOf({ rooms, customers }: Records, rid: string): string {
	const { closedAt, servedBy, departmentId, onHold } = rooms.find(rid) ?? {};
	if (closedAt) return 'This chat is closed.';
	if (onHold) return `${servedBy?.name} waits for your answer.`;
	if (servedBy) return `${servedBy.name} is here for you.`;
	const department = customers.departments.find(({ _id }) => _id === departmentId);
	return department ? `${department.name}: you are in the queue.` : 'You are in the queue.';
}
