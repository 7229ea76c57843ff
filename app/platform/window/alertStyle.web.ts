/**
 * The look of the page's alerts. Until the app has given its own colours they follow the page's colour scheme.
 */
export const alertStyle = `
.system-alert {
	box-sizing: border-box;
	flex-direction: column;
	width: min(400px, 100vw - clamp(16px, 12vw, 48px));
	max-height: min(560px, calc(100dvh - 48px));
	margin: auto;
	padding: 0;
	border: 1px solid color-mix(in srgb, currentColor 15%, transparent);
	border-radius: 12px;
	overflow: hidden;
	background: var(--alert-surface, light-dark(#ffffff, #262931));
	color: var(--alert-message, light-dark(#2f343d, #c1c7d0));
	box-shadow: 0 12px 40px rgba(0, 0, 0, 0.35);
	font: 400 16px/24px Inter, Emoji, system-ui, sans-serif;
}
.system-alert[open] { display: flex; }
.system-alert:focus { outline: none; }
.system-alert::backdrop { background: rgba(0, 0, 0, 0.5); }
.system-alert-text {
	min-height: 0;
	padding: 24px clamp(12px, 6vw, 24px) 8px;
	overflow-y: auto;
	overflow-wrap: anywhere;
	white-space: pre-line;
}
.system-alert h2 {
	margin: 0 0 8px;
	color: var(--alert-title, light-dark(#1f2329, #f2f3f5));
	font: 600 18px/26px Inter, Emoji, system-ui, sans-serif;
}
.system-alert p { margin: 0 0 8px; }
.system-alert-buttons {
	display: flex;
	flex: none;
	flex-wrap: wrap;
	justify-content: flex-end;
	gap: 8px;
	padding: 8px clamp(4px, 4vw, 16px) 16px;
}
.system-alert-buttons button {
	min-width: 64px;
	min-height: 44px;
	padding: 8px 12px;
	border: 0;
	border-radius: 8px;
	background: transparent;
	color: var(--alert-button, light-dark(#095ad2, #739ede));
	font: 600 16px/24px Inter, Emoji, system-ui, sans-serif;
	cursor: pointer;
}
.system-alert-buttons .system-alert-cancel { color: inherit; }
.system-alert-buttons .system-alert-destructive { color: var(--alert-destructive, light-dark(#d40c26, #cf6e7a)); }
.system-alert-buttons button:hover { background: color-mix(in srgb, currentColor 10%, transparent); }
.system-alert-buttons button:focus-visible { outline: 2px solid currentColor; outline-offset: -2px; }
`;
