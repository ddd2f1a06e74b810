// Rich text as markup and as plain text.
#include "GUI/include/elements/SpecialTree.h"
#include "GUI/include/RichEditbox_xmlHandler.h"
#include "tests/GUI/elements/RichText.h"

namespace GUI {
namespace {

// Markup is read into a rich edit box and then looked at as components, as markup written back,
// and as plain text. The helper read replaces the whole content each time, so the cases in a table
// do not influence each other, and first picks the component whose details are checked. The last
// test reads the smaller set of elements that tree rows accept, without using the box.
class RichTextMarkup : public RichText {
protected:
    // Reads the markup into the box, and returns what the box shows.
    std::string read(const char* markup) {
        box->Clear();
        box->AppendParseText(fromSingleQuotes(markup));
        box->Refresh();
        return lines(*box);
    }
    // Lets the tables use single quotes and avoid escapes. Every apostrophe is turned into a
    // double quote, so one that belongs to a text must be written as an entity.
    static String fromSingleQuotes(std::string markup) {
        std::replace(markup.begin(), markup.end(), '\'', '"');
        return markup;
    }
    // Both steps throw when they fail: at() for an empty box, and the cast to a reference for a
    // component of another type. A wrong case ends its test and never reads a wrong object.
    template <class Component> const Component& first() const {
        return dynamic_cast<const Component&>(*box->GetComponents().at(0));
    }

    // At 1000 pixels the texts in these tests stay on one line. A text that wrapped would be split
    // into two components and change the expected counts.
    RichEditbox* const box = makeBox("box", Rect(0, 0, 1000, 100), true);
};

TEST_F(RichTextMarkup, EachElementMakesAComponent) {
    // The text comes from the attribute, so "hello" between the tags is ignored. An unknown
    // element adds nothing itself, but the elements inside it are read. Names depend on case, so
    // "t" is not "T". An image that is missing still makes a component, unless its image set does
    // not exist.
    const struct {
        const char *markup, *shown;
    } cases[] = {
        {"<T t='a'></T><B></B><T t='b'></T>", "a~/b"},
        {"<T t='a'>hello</T> <T t='b'/>", "ab"},
        {"<X><T t='a'/></X><t t='b'/>", "a"},
        {"<T t='&lt;b&gt; &amp;'/>", "<b> &"},
        {"<I s='paper' i='picture'/><I s='paper' i='none'/><I/>", "***"},
        {"<BI s='paper' i='picture' type='3'/>", "[]"},
        {"<L t='link'/><G t='go'/><Http t='web' address='x'/>", "[link][go][web]"},
        {"<E e='200'/>", "<200>"},
        {"<P t='[Sword]' type='1'/>", "[[Sword]]"},
        {"<N roleid='1' RoleName='Bo'/><F id='1' name='Wolves'/>", "[Bo][Wolves]"},
        // Markup that is not well-formed adds nothing. Reading ends at an element that fails; the
        // elements before it stay.
        {"<T t='a'/><T t='b'", ""},
        {"<T t='a'/><T t='b' f='none'/><T t='c'/>", "a"},
        {"<T t='a'/><I s='none' i='picture'/>", "a"},
        {"<T t='a'/><BI s='paper' i='picture' hs='paper' hi='none'/>", "a"},
        {"<T t='a'/><G m='far'/>", "a"},
        {"<T t='a'/><N RoleName='Bo' c='FF00FF00'/>", "a"},
        {"", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(read(c.markup), c.shown) << c.markup;
}

TEST_F(RichTextMarkup, ColoursAndFontsComeFromTheAttributes) {
    Font& other = addFont("other");
    // TextColor wins over "c". A colour of six digits has an alpha of 0. Some attributes have no
    // effect on some elements: "L" ignores "c", and "P" ignores "f". For a name, "c" is a number
    // that selects a colour, so "1" gives another colour than leaving it out.
    const struct {
        const char* markup;
        uint32_t topLeft, bottomRight;
        const Font* font;
    } cases[] = {
        {"<T t='a'/>", 0xFFFFFFFF, 0xFFFFFFFF, box->getFont()},
        {"<T t='a' c='FFFFFF' f='other'/>", 0x00FFFFFF, 0x00FFFFFF, &other},
        {"<T c='FF00FF00' TextColor='tl:FFFF0000 tr:FFFF0000 bl:FF0000FF br:FF0000FF'/>",
         0xFFFF0000, 0xFF0000FF, box->getFont()},
        {"<L t='a' c='FF00FF00' f='other'/>", 0xFFFFFF00, 0xFFFFFF00, &other},
        {"<G t='a'/>", 0xFF00FF00, 0xFF00FF00, box->getFont()},
        {"<Http t='a' c='FF0000FF'/>", 0xFF0000FF, 0xFF0000FF, box->getFont()},
        {"<P t='a' TextColor='FF112233' f='other'/>", 0xFF112233, 0xFF112233, box->getFont()},
        {"<N RoleName='a'/>", 0xFFBAFFF6, 0xFFBAFFF6, box->getFont()},
        {"<N RoleName='a' c='1'/>", 0xFF06DB97, 0xFF06DB97, box->getFont()},
        {"<F name='a'/>", 0xFFFFFF33, 0xFFFFFF33, box->getFont()},
    };
    for (const auto& c : cases) {
        read(c.markup);
        const auto& text = first<RichEditboxTextBase>();
        EXPECT_EQ(text.getColours().d_top_left.getARGB(), c.topLeft) << c.markup;
        EXPECT_EQ(text.getColours().d_bottom_right.getARGB(), c.bottomRight) << c.markup;
        EXPECT_EQ(text.getFont(), c.font) << c.markup;
    }
}

TEST_F(RichTextMarkup, ATipsLinkMayBeUnderlined) {
    for (const bool underlined : {false, true}) {
        read(underlined ? "<P t='a' underline='1'/>" : "<P t='a' underline='0'/>");
        EXPECT_EQ(first<RichEditboxTextBase>().isUnderlined(), underlined);
    }
}

TEST_F(RichTextMarkup, ANameStandsInBrackets) {
    read("<N RoleName='Bo'/>");
    // The brackets are part of the stored text. They are not part of the pure text, because the
    // helper that shows a link adds brackets of its own and the table above still expects only one
    // pair.
    EXPECT_EQ(first<RichEditboxTextBase>().getText(), "[Bo]");
}

TEST_F(RichTextMarkup, AGoToLinkIsDirectUnlessItSaysOtherwise) {
    // Without the attribute the link is direct. Both 0 and 2 turn that off, so it is not enough to
    // test the value for zero.
    const struct {
        const char* markup;
        bool directly;
    } cases[] = {{"<G m='5' x='-7' j='2'/>", true},
                 {"<G m='5' x='-7' j='2' goto='0'/>", false},
                 {"<G m='5' x='-7' j='2' goto='2'/>", false}};
    for (const auto& c : cases) {
        read(c.markup);
        const auto& target = first<RichEditboxGoToComponent>().GetTarget();
        EXPECT_EQ(target.map, 5);
        EXPECT_EQ(target.x, -7);
        // The markup names no npc, and the field is then 0.
        EXPECT_EQ(target.npc, 0);
        EXPECT_EQ(target.transport, 2);
        EXPECT_EQ(target.directly, c.directly) << c.markup;
    }
}

// Each element is written exactly as it was read.
TEST_F(RichTextMarkup, WrittenMarkupReadsBack) {
    // The ids from 4294967296 upwards do not fit into 32 bits, and the first would become 0 if it
    // were cut. The text of the first "L" looks like the end of its own element followed by a
    // break, so it survives only if it is escaped when written.
    const char* const elements[] = {
        "<T t='&lt;a&gt; &amp; &quot;b&apos;' c='FF00FF00'></T>",
        "<I s='paper' i='picture'></I>",
        "<B></B>",
        "<L t='&quot;/&gt;&lt;B/&gt;'></L>",
        "<L></L>",
        "<G t='go' c='FF00FF00' m='1' x='2' y='3' npcid='4'></G>",
        "<E e='7'></E>",
        "<P t='[Sword]' roleid='4294967296' type='1' key='2' baseid='3' shopid='4294967297' "
        "counter='4' bind='5' loseefftime='4294967298' TextColor='FF112233'></P>",
        "<N roleid='4294967296' RoleName='&lt;Bo&gt;' c='1'></N>",
        "<F id='1' name='Wolves' headID='4294967296' leader='Bo' level='2' rank='3' aim='all'></F>",
        "<BI s='paper' i='picture' hs='paper' hi='picture' ps='paper' pi='character'></BI>",
        "<Http t='web' address='http://a/?b&amp;c' c='FF00FF00'></Http>",
    };
    std::string all;
    for (const char* element : elements) {
        // Reading one element at a time shows which one fails. The joined markup is read
        // afterwards, to find elements that disturb their neighbours.
        read(element);
        EXPECT_EQ(box->GenerateParseText(false), fromSingleQuotes(element));
        all += element;
    }
    read(all.c_str());
    // One component for each element means that the empty link is kept too and that nothing is
    // split or merged.
    EXPECT_EQ(box->GetComponents().size(), std::size(elements));
    // With true, the same markup is enclosed in a content element, whose start tag has a space
    // before the bracket.
    EXPECT_EQ(box->GenerateParseText(true), "<content >" + fromSingleQuotes(all) + "</content>");
}

TEST_F(RichTextMarkup, TheFilterSeesTheWholeText) {
    // Replaces the first "bad" by as many stars as it has letters, and returns 1 if it found one.
    // The length must stay the same for the text to be divided among its elements again.
    system().d_CheckShiedFunc = [](String& text) {
        const auto bad = text.find("bad");
        if (bad == String::npos) return 0;
        for (int i = 0; i < 3; ++i) text[bad + i] = '*';
        return 1;
    };
    box->AppendParseText("<T t=\"a ba\"/><L t=\"bad\"/><T t=\"\"/><T t=\"d day\"/>", true);
    box->Refresh();
    // The filter gets the texts joined to "a bad day", and the three stars fall on both sides of
    // the border between them. The link is left out of that text, so its "bad" stays.
    EXPECT_EQ(lines(*box), "a **[bad]* day");
}

TEST_F(RichTextMarkup, PlainTextLeavesOutWhatIsNone) {
    system().setMaxEmotionID(49);
    read("<T t='ab'/><E e='7'/><I s='paper' i='picture'/><E e='50'/><N RoleName='Bo'/><T t='cd'/>");
    // The plain text consists of the text elements alone, without emoticons, images and names.
    EXPECT_EQ(box->GetPureText(), "abcd");
    // A position is a component and a character in it. The area runs from the "b" of component 0
    // to behind the "c" of component 5. It includes the name and writes the emoticon as "#7",
    // while the image and emoticon 50, which is above the maximum, add nothing.
    EXPECT_EQ(box->GenerateAreaPureText({0, 1}, {5, 1}), "b#7Boc");
    // The last text has only two characters, so the end at 3 is invalid and the result is empty.
    EXPECT_EQ(box->GenerateAreaPureText({0, 1}, {5, 3}), "");
    EXPECT_FALSE(box->isOnlySpace());
    // A line break counts as space too.
    read("<T t='  '/><B/>");
    EXPECT_TRUE(box->isOnlySpace());
}

TEST_F(RichTextMarkup, TipsLinksAreCounted) {
    read("<P t='[Sword]' key='1'/><P t='[Sword12]' key='2'/><P t='[Bow]' key='3'/><N/><G/><L/>");
    // The number is more than the three "P" elements. Two of the three elements behind them are
    // counted as well.
    EXPECT_EQ(box->GetTipsLinkCount(), 5u);
    // The number in a name does not matter, so "[Sword]" and "[Sword12]" both count for
    // "[Sword3]", and "[Bow]" does not.
    EXPECT_EQ(box->GetTipsNameIndex("[Sword3]"), 2u);
    // There is room for two of the three links, and the first two are filled in, in their order.
    std::vector<TipsLinkInf> objects(2);
    box->ParseTipsLinkInf(objects);
    EXPECT_EQ(objects[0].key, 1);
    EXPECT_EQ(objects[1].key, 2);
}

TEST_F(RichTextMarkup, TreeRowsKnowThreeElements) {
    SpecialTreeItem row("row", 0, 0, box->getFont());
    row.ParseChildrenCompentText(R"(<T t="a"/><B/><I id="7"/><E/><G t="b"/>)");
    std::string taken;
    for (const RichEditboxComponent::Ptr& component : row.getCompents()) {
        taken += shown(*component);
        if (const auto* const image = dynamic_cast<RichEditboxImageComponent*>(component.get()))
            taken += std::to_string(image->GetNumber());
    }
    // The break and the emoticon are skipped. The 7 is the id of the image, which the loop adds
    // behind the star.
    EXPECT_EQ(taken, "a*7[b]");
    row.ParseChildrenCompentText(R"(<T t="c"/>)");
    // Parsing again replaces the old components, so only "c" is left.
    EXPECT_EQ(row.getCompents().size(), 1u);
}

}  // namespace
}  // namespace GUI
