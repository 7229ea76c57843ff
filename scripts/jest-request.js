/**
 * XMLHttpRequest on top of Node's `fetch`: jsdom's own can't send Node's forms and files. It has what the client uses.
 */
module.exports = class XMLHttpRequest {
	upload = {};
	status = 0;
	response = null;
	responseText = '';
	responseType = '';
	#headers = {};
	#controller = new AbortController();

	open(method, url) {
		this.#headers = {};
		this.method = method;
		this.url = url;
	}

	setRequestHeader(name, value) {
		this.#headers[name] = value;
	}

	abort() {
		this.#controller.abort();
	}

	async send(body) {
		// Wrapping the body in a Response measures it as encoded, so a form counts with its part
		// headers too.
		const size = body ? (await new Response(body).blob()).size : 0;
		try {
			const reply = await fetch(this.url, {
				method: this.method,
				headers: this.#headers,
				body,
				signal: this.#controller.signal
			});
			// Fires once, when the reply's headers are in: loaded equals total, with no steps
			// between.
			if (body) this.upload.onprogress?.({ loaded: size, total: size });
			const blob = await reply.blob();
			this.onprogress?.({ loaded: blob.size, total: blob.size });
			this.status = reply.status;
			this.response = blob;
			// The response is a Blob whatever type was asked for; text is filled in only when none
			// was.
			if (!this.responseType) this.responseText = await blob.text();
			this.onload?.();
		} catch {
			// An abort and a failed connection both reject, so the signal tells them apart.
			(this.#controller.signal.aborted ? this.onabort : this.onerror)?.();
		}
	}
};
