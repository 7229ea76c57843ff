// What browsers have and jsdom lacks.
window.matchMedia ??= query => ({
	matches: false,
	media: query,
	onchange: null,
	addEventListener() {},
	removeEventListener() {},
	addListener() {},
	removeListener() {},
	dispatchEvent: () => false
});

globalThis.ResizeObserver ??= class {
	observe() {}
	unobserve() {}
	disconnect() {}
};

HTMLDialogElement.prototype.showModal ??= function () {
	this.open = true;
};
HTMLDialogElement.prototype.close ??= function () {
	this.open = false;
};

// jsdom loads no pictures: each shows from its own address.
jest.mock('../app/platform/elements/keptPictures.web', () => ({
	keptSource: address => address,
	keepPicture(address, onReady) {
		onReady(address);
		return () => {};
	},
	forgetPictures() {}
}));
