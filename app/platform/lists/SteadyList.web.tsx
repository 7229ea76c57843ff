import { Component, createRef } from 'react';
import { FlatList, type FlatListProps } from 'react-native';

/**
 * A list whose rows overtake each other. The browser keeps what is in sight in its place, and finds that place by a row
 * that stays where it is in the page. When a row in sight becomes the first, all others are put behind it, so that the
 * browser would follow just that one to the top.
 */
export class SteadyList<Item> extends Component<FlatListProps<Item>> {
	private readonly list = createRef<FlatList<Item>>();

	private get scroller(): Element | undefined {
		return this.list.current?.getScrollableNode();
	}

	override getSnapshotBeforeUpdate(): number {
		return this.scroller?.scrollTop ?? 0;
	}

	override componentDidUpdate(_props: unknown, _state: unknown, before: number): void {
		const { scroller } = this;
		if (scroller && scroller.scrollTop < before) scroller.scrollTop = before;
	}

	override render() {
		return <FlatList {...this.props} ref={this.list} />;
	}
}
