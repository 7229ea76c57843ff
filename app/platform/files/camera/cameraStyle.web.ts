/** Dark in every theme, so that the colours of what the camera sees can be judged. */
export const cameraStyle = `
.camera {
	box-sizing: border-box;
	flex-direction: column;
	width: 100%;
	max-width: none;
	height: 100%;
	max-height: none;
	padding: 0;
	border: 0;
	overflow: hidden;
	background: #000;
	color: #fff;
	font: 500 16px/24px Inter, system-ui, sans-serif;
}
.camera[open] { display: flex; }
.camera-view { flex: 1; min-height: 0; width: 100%; object-fit: contain; }
.camera-mirror { transform: scaleX(-1); }
.camera-controls {
	display: grid;
	grid-template-columns: 1fr auto 1fr;
	align-items: center;
	min-height: 112px;
	padding: 0 16px env(safe-area-inset-bottom);
}
.camera-middle { position: relative; display: flex; justify-content: center; min-width: 72px; }
.camera button { border: 0; color: inherit; font: inherit; cursor: pointer; }
.camera button:focus-visible { outline: 2px solid #fff; outline-offset: 4px; }
.camera-cancel, .camera-choose, .camera-switch {
	justify-self: start;
	min-height: 44px;
	padding: 8px 12px;
	border-radius: 8px;
	background: transparent;
}
.camera-choose, .camera-switch { justify-self: end; text-align: end; }
.camera-choose { font-weight: 700; }
.camera-shutter { width: 72px; height: 72px; padding: 6px; border-radius: 36px; background: #fff; background-clip: content-box; box-shadow: inset 0 0 0 3px #fff; }
.camera-shutter::after { content: ''; display: block; height: 100%; border-radius: 30px; }
.camera-record::after, .camera-stop::after { background: #e5233d; }
.camera-stop::after { height: 50%; margin: 25%; border-radius: 6px; }
.camera-clock {
	position: absolute;
	bottom: 100%;
	margin-bottom: 24px;
	padding: 2px 10px;
	border-radius: 14px;
	background: rgba(0, 0, 0, 0.6);
	font-variant-numeric: tabular-nums;
}
.camera-crop { flex: 1; display: flex; align-items: center; justify-content: center; min-height: 0; padding: 24px; }
.camera-picture { position: relative; display: flex; max-width: 100%; max-height: 100%; overflow: hidden; }
.camera-photo { display: block; max-width: 100%; max-height: calc(100dvh - 160px); }
.camera .camera-frame {
	position: absolute;
	box-sizing: border-box;
	padding: 0;
	border: 2px solid #fff;
	background: transparent;
	box-shadow: 0 0 0 9999px rgba(0, 0, 0, 0.6);
	cursor: move;
	touch-action: none;
}
.camera .camera-frame:focus-visible { outline-offset: -6px; }
.camera-corner { position: absolute; width: 44px; height: 44px; touch-action: none; }
.camera-corner::after { content: ''; position: absolute; inset: 0; }
.camera-left-top { left: 0; top: 0; border-left: 5px solid #fff; border-top: 5px solid #fff; cursor: nwse-resize; }
.camera-right-top { right: 0; top: 0; border-right: 5px solid #fff; border-top: 5px solid #fff; cursor: nesw-resize; }
.camera-left-bottom { left: 0; bottom: 0; border-left: 5px solid #fff; border-bottom: 5px solid #fff; cursor: nesw-resize; }
.camera-right-bottom { right: 0; bottom: 0; border-right: 5px solid #fff; border-bottom: 5px solid #fff; cursor: nwse-resize; }
`;
