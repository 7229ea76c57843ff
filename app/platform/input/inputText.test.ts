import type { TextInput } from 'react-native';

const { setInputText } = jest.requireActual<typeof import('./inputText')>('./inputText.ts');

/** A device's field: what comes from here changes it only when it differs from what came before. */
class DeviceField {
	shown = '';
	private given = '';

	setNativeProps({ text }: { text: string }): void {
		if (text !== this.given) this.shown = text;
		this.given = text;
	}

	clear(): void {
		this.shown = '';
	}
}

test("a device's field shows each text that it is given, whatever has been typed since the last one", () => {
	const field = new DeviceField();
	for (const text of ['', 'edited', '', 'edited', 'edited', '']) {
		field.shown += 'typed';
		setInputText(field as unknown as TextInput, text);
		expect(field.shown).toBe(text);
	}
});
