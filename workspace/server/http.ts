/** The REST side: takes a request apart, finds who calls, lets the family answer and writes the reply. */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Person } from '../records/people';
import type { Records } from '../records/records';
import type { Session } from '../records/sessions';
import { type Factor, RawReply, type UploadedFile } from './family';
import { type Given, isRecord } from './given';
import { Refusal } from './refusal';
import type { Router } from './router';
import type { Traffic } from './traffic';

/**
 * Comes to 115,343,360 bytes. It is held against the raw body, so the boundaries and text fields
 * of a form count along with its files.
 */
const MAX_BODY = 110 * 1024 * 1024;

interface HttpParts {
	records: Records;
	router: Router;
	traffic: Traffic;
	report: (line: string) => void;
}

export async function answerRequest(
	parts: HttpParts,
	request: IncomingMessage,
	response: ServerResponse
): Promise<void> {
	// Set before anything can fail, so that refusals carry these headers too; without them a page
	// from another address could not read the error.
	allowEveryPage(request, response);
	// A browser's preflight ends here, before routing, login and traffic.
	if (request.method === 'OPTIONS') {
		response.writeHead(204).end();
		return;
	}
	try {
		const reply = await replyTo(parts, request);
		if (reply === 'cut-off') breakOff(response);
		else if (reply === 'hung-up') response.destroy();
		else write(response, reply);
	} catch (error) {
		// Nothing can be written once the response is destroyed, for instance when the client has
		// gone, and such an error isn't reported either.
		if (response.destroyed) return;
		if (!(error instanceof Refusal)) {
			// Without the query, which may hold a login.
			parts.report(`${request.method} ${request.url?.split('?')[0]} failed: ${String(error)}`);
		}
		write(response, refusalReply(error));
	}
}

async function replyTo({ records, router, traffic, report }: HttpParts, request: IncomingMessage) {
	// Who asks only for the headers gets those of the whole answer; Node leaves out its body.
	const verb = request.method === 'HEAD' ? 'GET' : (request.method ?? 'GET');
	// The order matters from here on: address, route, body, traffic, and only then the refusal of
	// an unknown path. An unreadable body is therefore refused before the path is judged.
	const url = readAddress(request);
	const route = router.find(verb, url.pathname);
	const query = fromQuery(url.searchParams);
	// A GET takes its fields from the query alone and its body stays unread; every other verb
	// takes them from the body alone.
	const { given, files } = verb === 'GET' ? { given: query, files: [] } : await readBody(request);
	const { headers } = request;
	const caller = header(request, 'x-user-id');
	// The caller is the id as the header states it; whoCalls compares it with the session further
	// down. Calls to unknown paths are announced as well, since the route's verbs are looked at
	// only afterwards.
	const disturbance = await traffic.arrived({ kind: 'rest', name: route.name, given, headers, caller });
	if ('verbs' in route) {
		// A path that exists under other verbs names them: a GET on a path with only a POST route
		// gets 405 and "use POST". An empty list means that no route fits the path at all, which
		// is reported and becomes 404.
		if (route.verbs.length) throw new Refusal('405', `Method Not Allowed: use ${route.verbs.join(' or ')}`, 405);
		report(`Unknown call: ${verb} ${url.pathname}`);
		throw new Refusal('endpoint-not-found', 'Endpoint not found', 404);
	}
	const reply = await route.handler({
		records,
		...whoCalls(records, request, url),
		given,
		files,
		path: route.path,
		range: request.headers.range,
		factor: factorOf(request)
	});
	// Looked at only after the handler has run, so a disturbed call keeps its effects and loses
	// just its reply. traffic.answered is not told of it.
	if (disturbance !== 'none') return disturbance;
	// The flag comes last in the spread, so a handler's own field of that name can't replace it. A
	// RawReply passes through untouched.
	const answer = reply instanceof RawReply ? reply : json(200, { ...reply, success: true });
	await traffic.answered(route.name);
	return answer;
}

function readAddress(request: IncomingMessage): URL {
	try {
		// The request holds only path and query, so URL needs some base; its host is not used. A
		// broken escape such as "%E0%A4" throws here and becomes a 400, where the router's own
		// decoding would end in a 500.
		const url = new URL(request.url ?? '/', 'http://localhost');
		// Refuses here what no handler could decode.
		decodeURIComponent(url.pathname);
		return url;
	} catch {
		throw new Refusal('bad-request', 'Bad Request');
	}
}

/** The browser client comes from another address than the workspace. */
function allowEveryPage(request: IncomingMessage, response: ServerResponse): void {
	response.setHeader('Access-Control-Allow-Origin', '*');
	response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE, OPTIONS');
	response.setHeader('Access-Control-Allow-Headers', request.headers['access-control-request-headers'] ?? '*');
	response.setHeader('Access-Control-Max-Age', '600');
}

function whoCalls(
	records: Records,
	request: IncomingMessage,
	{ pathname, searchParams }: URL
): { person: Person | null; session: Session | null } {
	// Pictures and files carry the login in their address, because an image view sends no headers.
	const fromAddress = (name: string) => (pathname.startsWith('/api/') ? null : searchParams.get(name));
	// A header wins over the address, and under /api/ the address is not consulted at all.
	const token = header(request, 'x-auth-token') ?? fromAddress('vq_token');
	const userId = header(request, 'x-user-id') ?? fromAddress('vq_uid');
	const session = token ? records.sessions.find(token) : null;
	// The token alone is not enough: the session it finds must belong to the user id that came
	// with it. A mismatch, an unknown token or an inactive person gives no caller instead of an
	// error, and signedIn turns that into a refusal where a login is needed.
	const person = session && session.personId === userId ? records.people.byIdOrNone(session.personId) : undefined;
	return person?.active ? { person, session } : { person: null, session: null };
}

function factorOf(request: IncomingMessage): Factor | null {
	const code = header(request, 'x-2fa-code');
	return code ? { code, method: header(request, 'x-2fa-method') } : null;
}

function header(request: IncomingMessage, name: string): string | undefined {
	// Node keeps header names in lower case, so the name must be passed that way. Of several
	// values the first counts.
	const value = request.headers[name];
	return Array.isArray(value) ? value[0] : value;
}

/** A key that ends in "[]" gathers a list. */
function fromQuery(search: URLSearchParams): Given {
	const given: Record<string, unknown> = {};
	// The set visits a repeated key once. "ids[]=a&ids[]=b&count=5" gives ids as ['a', 'b'] and
	// count as '5', still text; a repeated key without brackets keeps its first value.
	for (const key of new Set(search.keys())) {
		if (key.endsWith('[]')) given[key.slice(0, -2)] = search.getAll(key);
		else given[key] = search.get(key);
	}
	return given;
}

async function readBody(request: IncomingMessage): Promise<{ given: Given; files: UploadedFile[] }> {
	const type = header(request, 'content-type') ?? '';
	const chunks: Buffer[] = [];
	let size = 0;
	for await (const chunk of request) {
		// Counted before the chunk is kept, so an oversized body is given up midway instead of
		// being gathered whole. The length that the client announces plays no part.
		size += chunk.length;
		if (size > MAX_BODY) throw new Refusal('error-file-too-large', 'Payload too large', 413);
		chunks.push(chunk);
	}
	const body = Buffer.concat(chunks);
	// Only the start is compared, because the boundary or a charset may follow. A request without
	// a content type fails the next check and gets 415, even when its body is empty.
	if (type.startsWith('multipart/form-data')) return readForm(type, body);
	if (!type.startsWith('application/json')) {
		throw new Refusal('415', 'Unsupported Media Type: send application/json', 415);
	}
	const given = parseJson(body.toString('utf8'));
	// Valid JSON may still be a list, a number or null; handlers rely on named fields.
	if (!isRecord(given)) throw new Refusal('invalid-json', 'The body must be a JSON object');
	return { given, files: [] };
}

function parseJson(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		throw new Refusal('invalid-json', 'The body is not valid JSON');
	}
}

async function readForm(type: string, body: Buffer): Promise<{ given: Given; files: UploadedFile[] }> {
	const given: Record<string, unknown> = {};
	const files: UploadedFile[] = [];
	// The platform's own Response parses the form. It needs the whole content type, as the
	// boundary that separates the fields stands in it.
	const response = new Response(new Uint8Array(body), { headers: { 'Content-Type': type } });
	// The client's types know only the form data of devices, which can't be gone through.
	const form = (await response.formData()) as unknown as Iterable<[string, string | File]>;
	for (const [field, value] of form) {
		// A text field that occurs twice keeps its last value, while files of the same field are
		// all kept in order.
		if (typeof value === 'string') given[field] = value;
		else {
			const content = new Uint8Array(await value.arrayBuffer());
			files.push({ field, name: value.name, type: value.type, content });
		}
	}
	return { given, files };
}

/** A refused login names its code in `error`, every other refused call in `errorType`. */
function refusalReply(error: unknown): RawReply {
	// The caller learns nothing of an unexpected error; its text goes only to the report in
	// answerRequest.
	if (!(error instanceof Refusal)) return json(500, { success: false, error: 'Internal server error' });
	const { code, message, status, details } = error;
	if (status === 401) return json(status, { status: 'error', error: code, message, details });
	if (!code) return json(status, { success: false, error: message });
	// A refusal with the code error-not-allowed reads "Not allowed [error-not-allowed]", with the
	// bare code beside it in errorType.
	return json(status, { success: false, error: `${message} [${code}]`, errorType: code, details });
}

const json = (status: number, body: unknown) => new RawReply('application/json', JSON.stringify(body), status);

function write(response: ServerResponse, reply: RawReply): void {
	// The reply's own headers come last and win, so a picture's max-age=600 replaces no-store.
	response.writeHead(reply.status, { 'Content-Type': reply.type, 'Cache-Control': 'no-store', ...reply.headers });
	response.end(reply.content);
}

/** Promises more than it sends, then hangs up. */
function breakOff(response: ServerResponse): void {
	// 1000 bytes are announced and 11 are sent, so the client sees a body that was cut off. The
	// socket is destroyed only in the callback of the write, or those 11 might never leave.
	response.writeHead(200, { 'Content-Type': 'application/json', 'Content-Length': 1000 });
	response.write('{"success":', () => response.destroy());
}
