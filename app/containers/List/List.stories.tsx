/*
 * Shows the parts of the list in the states they can take, each exported component being one
 * story. Small helpers put lines around the rows and fill in the texts, so that a story names only
 * what it is about. The later stories reuse one full list under other themes and font scales,
 * which makes them comparable with each other.
 */
import { Children, type ReactNode } from 'react';
import { FlatList } from 'react-native';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { alert } from '@/platform/window/alert';
import { fixedLayout } from '@/stories/fixedLayout';
import { InTheme } from '@/stories/InTheme';
import { longText } from '@/stories/longText';
import type { StoryGroup } from '@/stories/storyFile';
import type { ThemeName } from '@/theme/colors';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { FONT_SCALE_LIMIT } from '@/theme/sizes';
import * as List from '.';

export default { title: 'List' } satisfies StoryGroup;

/**
 * Returns the handler instead of calling alert, so say('Hi') can be passed to onPress while
 * rendering.
 */
const say = (text: string) => () => alert(text);

/**
 * For texts that are written out here and aren't keys of messages.
 */
const untranslated = { translateTitle: false, translateSubtitle: false };
const long = { title: longText, ...untranslated };
/**
 * Both texts are too long for a row, to show how title and subtitle wrap or are cut.
 */
const longWithSubtitle = { ...long, subtitle: longText };

/**
 * A function and not an element, as the left and right of a row are given as functions.
 */
const emoji = () => <List.Icon name='emoji' />;

/** Rows with a line before, between and after them. */
const Framed = ({ children }: { children: ReactNode }) => (
	<>
		<List.Separator />
		{Children.map(children, row => (
			<>
				{row}
				<List.Separator />
			</>
		))}
	</>
);

/**
 * Two rows come out with three lines: one before the first and one after each.
 */
const FramedList = ({ children }: { children: ReactNode }) => (
	<List.Container>
		<Framed>{children}</Framed>
	</List.Container>
);

/**
 * The two long rows differ in numberOfLines, so wrapped and cut text stand one below the other.
 */
export const TitleAndSubtitle = () => (
	<FramedList>
		<List.Item title='Chats' />
		<List.Item title='Chats' subtitle='All' />
		<List.Item {...longWithSubtitle} testID='test-id' />
		<List.Item {...longWithSubtitle} numberOfLines={1} />
	</FramedList>
);

/**
 * The alert mark is tried with short and long titles, with and without something at the right that
 * competes for the room.
 */
export const Alert = () => (
	<FramedList>
		<List.Item title='Chats' alert />
		<List.Item {...long} alert />
		<List.Item title='Chats' alert right={emoji} />
		<List.Item {...long} alert right={emoji} />
	</FramedList>
);

/**
 * The disabled row has a handler as well, so a press on it shows whether disabling holds.
 */
export const Pressable = () => (
	<FramedList>
		<List.Item title='Press me' translateTitle={false} onPress={say('Hi there!')} />
		<List.Item title="I'm disabled" translateTitle={false} disabled onPress={say('Hi there!')} />
	</FramedList>
);

export const Header = () => (
	<List.Container>
		<List.Header title='Chats' />
		<List.Header title={longText} translateTitle={false} />
	</List.Container>
);

export const Icon = () => <List.Container>{emoji()}</List.Container>;

export const Separator = () => (
	<List.Container>
		<List.Separator />
	</List.Container>
);

/**
 * Titles serve as keys below and must differ. Two options are selected at once, to show that state
 * with short and with long texts.
 */
const options = [
	{ title: 'Option 1', isSelected: true },
	{ title: 'Option 2', isSelected: false },
	{ title: 'Option 3', isSelected: false },
	{ ...longWithSubtitle, isSelected: true }
];

/**
 * The index counts from 0 and the values from 1, so the first option gets 'option1' and the last
 * 'option4'. The selection is fixed: a press only shows an alert.
 */
export const Radio = () => (
	<FramedList>
		{options.map((option, index) => (
			<List.Radio
				key={option.title}
				{...untranslated}
				{...option}
				value={`option${index + 1}`}
				onPress={say(`Option ${index + 1} selected`)}
			/>
		))}
	</FramedList>
);

/**
 * Framed stands inside the section here, so each section has its own first and last line.
 */
const SectionItems = () => (
	<Framed>
		<List.Item title='Section Item' translateTitle={false} />
		<List.Item title='Section Item' translateTitle={false} />
	</Framed>
);

/**
 * Covers sections with no title, a translated one and a long one, the latter two with an info text
 * below the rows.
 */
export const SectionAndInfo = () => (
	<SafeAreaContainer>
		<List.Container>
			<List.Section>
				<SectionItems />
			</List.Section>
			<List.Section>
				<SectionItems />
			</List.Section>
			<List.Section title='Chats'>
				<SectionItems />
				<List.Info info='Chats' />
			</List.Section>
			<List.Section title={longText} translateTitle={false}>
				<SectionItems />
				<List.Info info={longText} translateInfo={false} />
			</List.Section>
		</List.Container>
	</SafeAreaContainer>
);

/**
 * The props are spread last, so a story can override any of the defaults.
 */
const ListItemFull = (props: List.ItemOptions) => (
	<List.Item title='Chats' subtitle='All' onPress={say('Hi')} left={emoji} right={emoji} {...props} />
);

export const ListItemWithRightContainerStyle = () => (
	<ListItemFull rightContainerStyle={{ borderWidth: 2, borderRadius: 4 }} />
);

export const WithIcon = () => (
	<FramedList>
		<List.Item title='Icon Left' translateTitle={false} left={emoji} />
		<List.Item title='Icon Right' translateTitle={false} right={emoji} />
		<List.Item {...longWithSubtitle} left={emoji} right={emoji} />
		<List.Item title='Show Action Indicator' translateTitle={false} showActionIndicator />
	</FramedList>
);

/**
 * The second row is pressable because the underlay colour has to do with the press.
 */
export const WithCustomColors = () => (
	<FramedList>
		<List.Item title='Chats' color='red' />
		<List.Item
			title='Press me!'
			translateTitle={false}
			color='white'
			backgroundColor='red'
			underlayColor='green'
			onPress={say('Press')}
		/>
	</FramedList>
);

/**
 * The same row enabled and disabled, so each theme and font scale shows both.
 */
const FullSection = () => (
	<List.Section title='Chats'>
		<Framed>
			<ListItemFull />
			<ListItemFull disabled />
		</Framed>
		<List.Info info='Chats' />
	</List.Section>
);

const ListFull = () => (
	<SafeAreaContainer>
		<List.Container>
			<FullSection />
			<FullSection />
		</List.Container>
	</SafeAreaContainer>
);

/**
 * The theme is wrapped around the list from outside; the rows themselves are told nothing of it.
 */
const ThemeStory = ({ theme }: { theme: ThemeName }) => (
	<InTheme theme={theme}>
		<ListFull />
	</InTheme>
);

export const WithDarkTheme = () => <ThemeStory theme='dark' />;
export const WithBlackTheme = () => <ThemeStory theme='black' />;

/**
 * Only the limited scale is capped. A scale above the limit still reaches the rows as fontScale in
 * full, while one below it, if 0.8 is, gives the same number for both.
 */
function FontStory({ fontScale }: { fontScale: number }) {
	const fontScaleLimited = Math.min(fontScale, FONT_SCALE_LIMIT);
	return (
		<ResponsiveLayoutContext.Provider value={{ ...fixedLayout(fontScale, 390, 844), fontScaleLimited }}>
			<ListFull />
		</ResponsiveLayoutContext.Provider>
	);
}

export const WithSmallFont = () => <FontStory fontScale={0.8} />;
export const WithBiggerFont = () => <FontStory fontScale={1.5} />;

/**
 * The list draws its own lines here instead of Framed: header, footer and 29 between the 30 rows
 * make 31. The items are the texts '0' to '29', which differ and so can be their own keys.
 */
export const WithFlatList = () => (
	<SafeAreaContainer>
		<FlatList
			data={Array.from({ length: 30 }, (_, number) => String(number))}
			contentContainerStyle={List.styles.contentContainerStyleFlatList}
			renderItem={({ item }) => <List.Item title={item} translateTitle={false} />}
			keyExtractor={item => item}
			ListHeaderComponent={List.Separator}
			ListFooterComponent={List.Separator}
			ItemSeparatorComponent={List.Separator}
		/>
	</SafeAreaContainer>
);
