/*
 * Checks how fonts measure, place, draw, scale, load and save text, for fonts read from font files
 * and for fonts built from images. The `Fonts` tests draw into a geometry buffer and compare the
 * quads that reach a recording renderer, so positions, colours and texture areas can be checked as
 * numbers. The `Screen` tests set a paint function on a canvas, ask for a frame and compare the
 * pixels. Sizes are mostly set against other sizes of the same font, since the true widths depend
 * on the font file. The bitmap and image fonts are described in the tests themselves, so there the
 * expected numbers are exact.
 */
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/FreeTypeFont.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PixmapFont.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/RenderedStringComponents.h"
#include "platform/Flaws.h"
#include "tests/GUI/Fonts.h"
#include "tests/GUI/Screen.h"

namespace GUI {
namespace {

// Three characters outside the Latin range. The first is U+4F60, which is 20320 in decimal, the
// codepoint that a log message is searched for further down.
const String Chinese = fromUtf8("\u4f60\u597d\u5251");

TEST_F(Fonts, TextIsAsWideAsItsCharacters) {
    Font& font = FontFiles::create();
    EXPECT_EQ(font.getTextExtent("\r\n"), 0);
    const float one = font.getTextExtent("1");
    EXPECT_GT(one, 0);
    // Digits share one width, so a number keeps its width when its digits change.
    EXPECT_EQ(font.getTextExtent("8888"), font.getTextExtent("1111"));
    EXPECT_EQ(font.getTextExtent("1111"), one * 4);
    // The three characters are equally wide, so three times the first one gives the whole text.
    EXPECT_EQ(font.getTextExtent(Chinese), 3 * font.getTextExtent(Chinese.substr(0, 1)));
    EXPECT_GT(font.getBaseline(), 0);
    EXPECT_GT(font.getFontHeight(), font.getBaseline());

    // `expected` is an index into the whole text, although `pixel` counts from the character at
    // `start`. With `start` 1 and a pixel two digits further on, the answer is 1 + 2 = 3. A pixel
    // just short of one width still belongs to character 0, and one far beyond the end gives 4,
    // the length of the text.
    const struct {
        size_t start;
        float pixel;
        size_t expected;
    } cases[] = {{0, 0, 0}, {2, 0, 2}, {0, one - 1, 0}, {0, one, 1}, {1, one * 2, 3}, {0, 1e9f, 4}};
    for (const auto& c : cases)
        EXPECT_EQ(font.getCharAtPixel("1234", c.start, c.pixel), c.expected);
}

TEST_F(Fonts, ACharacterHasItsPlaceColourAndBorder) {
    Font& font = FontFiles::create();
    // The 5 is extra width for each space, and the `false` switches the underline off. Clip and
    // border are the two things that the cases below vary.
    const auto text = [&](const Rect* clip, bool border) {
        return draw([&](GeometryBuffer& buffer) {
            font.drawText(buffer, "I II", {10, 20}, clip, ColourRect(0x80FF0000), 5, 1, 1, false,
                          border, ColourRect(0xFF00FF00));
        });
    };
    const auto plain = text(nullptr, false);
    // The text has four characters, but a space adds no quad. The check is an assertion because
    // the lines below index into the quads.
    ASSERT_EQ(plain.size(), 3u);
    EXPECT_EQ(plain[0].topLeftARGB, 0x80FF0000u);
    // From the first "I" to the second lie the advance of "I", that of the space, and the 5 extra
    // pixels.
    EXPECT_EQ(plain[1].area.d_left - plain[0].area.d_left, font.getTextExtent("I ") + 5);
    EXPECT_NEAR(plain[2].area.d_left - plain[1].area.d_left, font.getTextExtent("I"), 1);
    // The characters stand on the baseline, which lies below the position of the text.
    EXPECT_NEAR(plain[0].area.d_bottom, 20 + font.getBaseline(), 1);

    const auto bordered = text(nullptr, true);
    // With a border, a character takes nine quads: eight copies in the border colour and then the
    // character itself, so 3 * 9 = 27. Index 8 is thus the first character, drawn last so that it
    // covers its border, and index 0 is the copy moved up and left by one pixel.
    ASSERT_EQ(bordered.size(), 27u);
    EXPECT_EQ(bordered[8].area, plain[0].area);
    EXPECT_EQ(bordered[0].area, Rect(plain[0].area).offset({-1, -1}));
    // The border colour 0xFF00FF00 is opaque, but the text has the alpha 0x80. The border takes
    // over that alpha, which gives 0x8000FF00.
    EXPECT_EQ(bordered[0].topLeftARGB, 0x8000FF00u);

    // A clipped character is cut, not squeezed: 4 rows of its image remain. The texture is 128
    // pixels high.
    const Rect& whole = plain[0].area;
    // The bottom edge of the clip lies 4 pixels below the top of the characters. The other edges
    // are too far away to cut anything.
    const Rect clip(0, 0, 1000, whole.d_top + 4);
    const auto cut = text(&clip, false);
    ASSERT_EQ(cut.size(), 3u);
    EXPECT_EQ(cut[0].area, Rect(whole.d_left, whole.d_top, whole.d_right, whole.d_top + 4));
    // Texture coordinates run from 0 to 1, so the difference times the height of 128 gives rows.
    // If the whole image were squeezed into the cut area, this would be the full height of the
    // character, not 4.
    EXPECT_NEAR((cut[0].texels.d_bottom - cut[0].texels.d_top) * 128, 4, 0.5);
    // The text starts at (10, 20), outside this area, so no quad may be left over, not even an
    // empty one.
    const Rect elsewhere(0, 0, 5, 5);
    EXPECT_TRUE(text(&elsewhere, false).empty());

    // The clipping area leaves out one edge of the border.
    for (const Rect& edges :
         {Rect(0, -2, 2, 2), Rect(-2, 0, 2, 2), Rect(-2, -2, 0, 2), Rect(-2, -2, 2, 0)}) {
        // Adding two rectangles adds their edges one by one. A -2 or 2 leaves room for the border,
        // and a 0 puts the clip right at the character, so that the border copies on that side
        // stick out by one pixel.
        const Rect area = whole + edges;
        const auto quads = text(&area, true);
        EXPECT_EQ(quads.size(), 9u);
        // A quad that equals its intersection with the clip lies wholly inside it. The count of
        // nine shows that the copies which stick out are cut and not dropped.
        for (const auto& quad : quads) EXPECT_EQ(quad.area.getIntersection(area), quad.area);
    }
}

TEST_F(Fonts, ATextMayBeStretchedAndItsFontMayGrow) {
    Font& font = makeFont("text", 12);
    // Gives the area of the single quad of "I". `at(0)` throws if nothing was drawn, so a missing
    // character fails the test instead of reading past the end.
    const auto place = [&](float yScale) {
        return draw([&](GeometryBuffer& buffer) {
                   font.drawText(buffer, "I", {10, 20}, nullptr, ColourRect(), 0, 1, yScale);
               })
            .at(0)
            .area;
    };
    // The space between the position of the text and the top of the letter. It has to be scaled
    // along with the letter, otherwise stretched text would leave its line.
    const float gap = place(1).d_top - 20;
    EXPECT_GT(gap, 2);
    EXPECT_NEAR(place(2).d_top - 20, 2 * gap, 1);

    const float width = font.getTextExtent("word"), height = font.getFontHeight();
    const RenderedStringTextComponent word("word", &font);
    // Measures the component once before the size changes. The check after the change then shows
    // that it does not hold on to the old width.
    EXPECT_EQ(word.getPixelSize().d_width, width);
    // The last size counts: 24 is twice the 12 the font was made with. So widths, height and the
    // gap above the letter are compared with doubled values, with some room for rounding.
    for (const char* size : {"25", "24"}) font.setProperty("PointSize", size);
    EXPECT_EQ(word.getPixelSize().d_width, font.getTextExtent("word"));
    EXPECT_NEAR(font.getTextExtent("word"), 2 * width, 5);
    EXPECT_NEAR(font.getFontHeight(), 2 * height, 1);
    EXPECT_NEAR(place(1).d_top - 20, 2 * gap, 2);
}

TEST_F(Fonts, UnderlinesTakeTheManagersImage) {
    Font& font = FontFiles::create();
    Imageset& lines = ImagesetManager::getSingleton().createFromImageFile("lines", "lines.tga");
    lines.defineImage("line", Rect(0, 0, 8, 1), Vector2());
    const auto count = [&] {
        return draw([&](GeometryBuffer& b) {
                   font.drawText(b, "ab", {0, 0}, nullptr, ColourRect(), 0, 1, 1, true);
               })
            .size();
    };
    // An underline is asked for, but the manager has no image for it yet. The text is then drawn
    // without one: two quads for two letters.
    EXPECT_EQ(count(), 2u);
    fonts().d_underlineImage = &lines.getImage("line");
    // Each of the two letters now has a quad of its own for the line, so 2 + 2 = 4.
    EXPECT_EQ(count(), 4u);
}

// The characters are large, so that they need more than one atlas.
TEST_F(Fonts, FullAtlasesAreFollowedByOthers) {
    Font& font = makeFont("large", 60, FontFiles::Chinese);
    String text;
    // 64 consecutive Chinese characters, from 0x4E00 up to and including 0x4E3F.
    for (utf32 unit = 0x4E00; unit < 0x4E40; ++unit) text += unit;
    const auto drawText = [&](GeometryBuffer& buffer) {
        font.drawText(buffer, text, {0, 0}, nullptr, ColourRect());
    };
    const auto first = draw(drawText);
    ASSERT_EQ(first.size(), text.length());
    std::set<const Texture*> textures;
    for (size_t i = 0; i < first.size(); ++i) {
        textures.insert(first[i].texture);
        // A coordinate above 1 would lie outside the texture.
        EXPECT_LE(first[i].texels.d_right, 1) << i;
        // Compares each character with those before it. Two characters may share a texture or a
        // place, but not both, or one would overwrite the other.
        for (size_t j = 0; j < i; ++j)
            EXPECT_TRUE(first[i].texture != first[j].texture ||
                        first[i].texels.getIntersection(first[j].texels) == Rect())
                << i << " and " << j;
    }
    // At least three textures, so the step from a full atlas to a new one happens more than once.
    EXPECT_GT(textures.size(), 2u);
    const auto again = draw(drawText);
    // The second drawing finds the characters where the first one put them. Quads that were built
    // earlier depend on this, because they keep their texture coordinates.
    for (size_t i = 0; i < first.size(); ++i) EXPECT_EQ(first[i].texels, again[i].texels);

    Font& huge = makeFont("huge", 400, FontFiles::Chinese);  // a character is larger than an atlas
    // Characters that cannot be stored are left out. The drawing goes on without them and throws
    // nothing.
    EXPECT_TRUE(draw([&](GeometryBuffer& b) {
                    huge.drawText(b, Chinese, {0, 0}, nullptr, ColourRect());
                }).empty());
    EXPECT_EQ(log.countOf("Failed to load glyph for codepoint: 20320."), 1u);
}

TEST_F(Fonts, TheLogCountsTheCharactersUpTo256) {
    // The level has to be set before the font is made, because the message is written while the
    // font loads. The text is matched letter for letter, so it has to be spelled here as it is in
    // the log.
    log.setLoggingLevel(Informative);
    makeFont("latin");
    EXPECT_EQ(log.countOf("Succsessfully loaded 225 glyphs"), 1u);
}

TEST_F(Fonts, ABadFileLeavesNoFont) {
    // This file exists and can be read, but its content is no font. It gets past the checks of the
    // name and fails when the font is opened.
    WriteDisk("fonts/broken.ttf", std::string(5000, 'x'));
    // This one exists as well, one level above the folder of the fonts. Its name is refused with
    // the same exception as that of a missing file.
    WriteDisk("outside.ttf", "");
    for (const char* file : {"missing.ttf", "../outside.ttf"})
        EXPECT_THROW(fonts().createFreeTypeFont("bad", 12, true, file), InvalidRequestException);
    EXPECT_THROW(fonts().createFreeTypeFont("bad", 12, true, "broken.ttf"), GenericException);
    EXPECT_EQ(log.countOf("'broken.ttf' error was: unknown file format"), 1u);
    // The same name was used in all three attempts, so one half-made font left behind would show
    // here.
    EXPECT_FALSE(fonts().isDefined("bad"));
}

TEST_F(Fonts, AFontThatHasLostItsGlyphsIsReported) {
    platform::FlawWatcher flaws;
    FontFiles::create();
    // A healthy font reports nothing. Without this check, the report below could come from any
    // font.
    EXPECT_TRUE(flaws.take().empty());
    std::string damaged = ReadDisk(std::string("fonts/") + FontFiles::Latin);
    // "glyf" is the tag under which a TrueType file lists the table with its outlines. Another tag
    // of the same length keeps all offsets valid, so the file still opens as a font but has no
    // outlines. If the tag were not found, `replace` would throw.
    damaged.replace(damaged.find("glyf"), 4, "lost");
    WriteDisk("fonts/damaged.ttf", damaged);
    // Making the font does not throw. The damage is told through the watcher alone.
    makeFont("damaged", 12, "damaged.ttf");
    EXPECT_EQ(flaws.take().at(0).text, "the font damaged.ttf is damaged");
}

// The font has one size, and its characters are bitmaps. Its digits differ in width.
TEST_F(Fonts, AFontOfBitmapsKeepsItsSizeAndItsDigitsGetOneWidth) {
    // The header of a BDF font. An ascent of 6 and a descent of 2 give the baseline 6 and the
    // height 6 + 2 = 8 that are checked below. `CHARS 4` has to match the number of characters
    // that the loop appends.
    std::string file = R"(STARTFONT 2.1
FONT bitmaps
SIZE 8 72 72
FONTBOUNDINGBOX 2 8 0 -2
STARTPROPERTIES 4
FONT_ASCENT 6
FONT_DESCENT 2
CHARSET_REGISTRY "ISO10646"
CHARSET_ENCODING "1"
ENDPROPERTIES
CHARS 4
)";
    // `std::to_string` has no overload for `char`, so the character becomes an `int` and '0' is
    // written as 48, which is what ENCODING needs. Every bitmap is 2 wide and 3 high and stands on
    // the baseline; the characters differ in their advance alone.
    for (const auto& [character, width] : {std::pair('0', 6), {'1', 3}, {'9', 5}, {'a', 4}})
        file += "STARTCHAR c\nENCODING " + std::to_string(character) + "\nSWIDTH 500 0\nDWIDTH " +
                std::to_string(width) + " 0\nBBX 2 3 0 0\nBITMAP\n40\n80\nC0\nENDCHAR\n";
    WriteDisk("fonts/bitmaps.bdf", file + "ENDFONT\n");
    // The 12 points have no effect: the file has one size, and the baseline and height below are
    // those of the file.
    Font& font = makeFont("bitmaps", 12, "bitmaps.bdf");
    EXPECT_EQ(font.getTextExtent("a"), 4);
    // The digits get the width of the widest one, the 6 of "0", though "1" has 3 and "9" has 5 in
    // the file. The letter keeps its 4.
    EXPECT_EQ(font.getTextExtent("1a9"), 6 + 4 + 6);
    EXPECT_EQ(font.getBaseline(), 6);
    EXPECT_EQ(font.getFontHeight(), 8);
    const auto quads = draw([&](GeometryBuffer& b) {
        font.drawText(b, "a1", {10, 20}, nullptr, ColourRect());
    });
    ASSERT_EQ(quads.size(), 2u);
    // The "1" begins after the 4 pixels of the "a", at 10 + 4 = 14, and is 2 wide. The baseline
    // lies at 20 + 6 = 26, and the bitmap reaches 3 rows up from there, to 23.
    EXPECT_EQ(quads[1].area, Rect(14, 23, 16, 26));
}

TEST_F(Fonts, NumbersMayComeFromAnotherFont) {
    Font& text = makeFont("text", 12, FontFiles::Chinese);
    Font& numbers = makeFont("numbers", 24);
    const float chinese = text.getTextExtent(Chinese);
    // From here on, digits in "text" are measured with "numbers", which is twice as large, while
    // other characters stay with "text".
    text.SetNumberFont("numbers");
    EXPECT_EQ(text.getTextExtent("7"), numbers.getTextExtent("7"));
    EXPECT_EQ(text.getTextExtent(Chinese), chinese);

    Font& third = makeFont("third", 9);
    third.SetNumberFont("text");
    // This would be a circle: "third" takes its digits from "text", and "text" from "numbers".
    EXPECT_THROW(numbers.SetNumberFont("third"), InvalidRequestException);
    // A font that names itself would be the shortest circle.
    EXPECT_THROW(text.SetNumberFont("text"), InvalidRequestException);
    EXPECT_THROW(text.SetNumberFont("missing"), UnknownObjectException);
    text.SetNumberFont("");
    // The digits are those of "text" again, at 12 points and thus narrower than the 24 points of
    // "numbers".
    EXPECT_LT(text.getTextExtent("7"), numbers.getTextExtent("7"));
}

TEST_F(Fonts, AFontFollowsTheDisplayAndComesBackAfterALostContext) {
    Font& font =
        fonts().createFreeTypeFont("scaled", 12, true, FontFiles::Chinese, "", true, {640, 480});
    const float width = font.getTextExtent(Chinese), height = font.getFontHeight();
    // The font is made for 640 by 480, which is also the display's size at first. Now the width
    // alone doubles, so the text gets twice as wide and keeps its height. The tolerance of 3
    // leaves one pixel of rounding for each character.
    System::getSingleton().notifyDisplaySizeChanged({1280, 480});
    EXPECT_NEAR(font.getTextExtent(Chinese), width * 2, 3);
    EXPECT_EQ(font.getFontHeight(), height);
    // The native resolution now equals the display, so the scale is 1 and the first width comes
    // back exactly.
    font.setProperty("NativeRes", "w:1280 h:480");
    EXPECT_EQ(font.getTextExtent(Chinese), width);
    font.setProperty("NativeRes", "w:640 h:480");
    // With the native width at 640 again the scale would be 2. Switching the scaling off has to
    // bring back the first width without help from the resolution.
    font.setProperty("AutoScaled", "False");
    EXPECT_EQ(font.getTextExtent(Chinese), width);

    // The revision is a number shared by all fonts. Whoever keeps a measured width can compare it
    // to find out that the width is out of date.
    const auto revision = Font::getRevision();
    fonts().updateAllFont();
    EXPECT_NE(Font::getRevision(), revision) << "texts are measured again";
    EXPECT_EQ(draw([&](GeometryBuffer& b) {
                  font.drawText(b, Chinese, {0, 0}, nullptr, ColourRect());
              }).size(),
              3u);
}

TEST_F(Fonts, AreReadFromAndWrittenToTheirFiles) {
    // The start of a font element that both files share. It names no size, so the file that does
    // not add one shows the default of 12.
    const std::string element =
        R"(<Font Filename="DejaVuSans.ttf" Type="FreeType" NativeHorzRes="0" )";
    WriteDisk("numbers.font", element + R"(Name="numbers" Size="20"/>)");
    WriteDisk("text.font", element + R"(Name="text" AutoScaled="true" NumberFont="numbers"/>)");
    // The order matters twice: "text" refers to "numbers" by name, and the font created first is
    // the default font, which the second does not change.
    Font& numbers = fonts().create("numbers.font");
    Font& text = fonts().create("text.font");
    EXPECT_EQ(System::getSingleton().getDefaultFont(), &numbers);
    EXPECT_EQ(text.getProperty("PointSize"), "12");
    EXPECT_EQ(text.getTextExtent("1"), numbers.getTextExtent("1"));

    // The size of 9.5 is a fraction, so a writer that rounds it would be noticed.
    fonts().createFreeTypeFont("written", 9.5f, false, FontFiles::Latin, "", true, {800, 600});
    std::ostringstream file;
    fonts().writeFontToStream("written", file);
    WriteDisk("written.font", file.str());
    // The font "written" still exists, and its file holds the same name. So the existing font has
    // to be replaced.
    Font& read = fonts().create("written.font", "", ExistsActionReplace);
    const std::pair<const char*, const char*> properties[] = {{"Name", "written"},
                                                              {"PointSize", "9.5"},
                                                              {"Antialiased", "False"},
                                                              {"AutoScaled", "True"},
                                                              {"NativeRes", "w:800 h:600"}};
    for (const auto& [property, value] : properties)
        EXPECT_EQ(read.getProperty(property), value) << property;

    // The first file has a type that no font has. The second has a mapping with no font around it
    // to which it could belong.
    for (const char* bad : {R"(<Font Type="Bitmap"/>)", R"(<Mapping Codepoint="65"/>)"}) {
        WriteDisk("bad.font", bad);
        EXPECT_THROW(fonts().create("bad.font"), InvalidRequestException);
    }
    EXPECT_EQ(log.countOf("unknown font type of 'Bitmap'"), 1u);
}

TEST_F(Fonts, CharactersMayBeImages) {
    WriteDisk("art.imageset", R"(<Imageset Name="art" Imagefile="art.tga">
        <Image Name="dash" Width="5" XOffset="2"/>
        <Image Name="zero" Width="10" Height="12" YOffset="-10"/>
        <Image Name="one" XPos="10" Width="6" Height="12" YOffset="-10"/></Imageset>)");
    WriteDisk("art.font", R"(<Font Name="art" Filename="art.imageset" Type="Pixmap">
        <Mapping Codepoint="48" Image="zero"/>
        <Mapping Codepoint="49" Image="one" HorzAdvance="9"/></Font>)");
    Font& font = fonts().create("art.font");
    // "1" advances by the 9 of its mapping, and "0" by the 10 of its image, as its mapping names
    // no advance. "x" has no image and adds nothing: 9 + 10 + 0 = 19.
    EXPECT_EQ(font.getTextExtent("10x"), 19);
    // The images begin 10 pixels above the baseline and are 12 high, so 2 rows lie below it. That
    // makes a baseline of 10 and a height of 10 + 2 = 12.
    EXPECT_EQ(font.getBaseline(), 10);
    EXPECT_EQ(font.getFontHeight(), 12);
    EXPECT_EQ(font.getLineSpacing(), 12);
    const auto drawText = [&](GeometryBuffer& b) {
        font.drawText(b, "10", {0, 0}, nullptr, ColourRect());
    };
    draw(drawText);  // requests the texture; the next drawing finds it loaded
    const auto quads = draw(drawText);
    ASSERT_EQ(quads.size(), 2u);
    EXPECT_EQ(quads[1].area, Rect(9, 0, 19, 12));

    font.setProperty("AutoScaled", "True");
    // Twice the 640 by 480 that the fixture starts with, so the 19 becomes 38. The font manager is
    // told directly, without the system.
    fonts().notifyDisplaySizeChanged({1280, 960});
    EXPECT_EQ(font.getTextExtent("10"), 38);
    font.setProperty("AutoScaled", "False");
    EXPECT_EQ(font.getTextExtent("10"), 19);

    // Codepoint 50, the "2", has no mapping yet, so this component measures 0 until one is added.
    const RenderedStringTextComponent text("2", &font);
    EXPECT_EQ(text.getPixelSize().d_width, 0);
    font.setProperty("Mapping", " 50 , 4, one");
    // The advance is 4, but the image is 6 wide. A text has to make room for the whole image of
    // its last character, so the extent is 6. The spaces around the numbers in the mapping are
    // accepted.
    EXPECT_EQ(font.getTextExtent("2"), 6);
    EXPECT_EQ(text.getPixelSize().d_width, 6) << "texts are measured again";
    // A missing image name, a codepoint that is no number and an advance that is no number.
    for (const char* bad : {"50,4", "x,y,one", "50,y,one"})
        EXPECT_THROW(font.setProperty("Mapping", bad), InvalidRequestException) << bad;
    EXPECT_THROW(font.setProperty("Imageset", "unknown"), UnknownObjectException);
    // The failed changes have left the font as it was.
    EXPECT_EQ(font.getTextExtent("10"), 19);

    // A destroyed font removes the imageset that it has loaded, but not one that existed before the
    // font. Another font that uses the removed imageset keeps its images.
    fonts().createPixmapFont("second", "art", "*");
    fonts().destroy("second");
    EXPECT_TRUE(ImagesetManager::getSingleton().isDefined("art"));
    Font& heir = fonts().createPixmapFont("heir", "art.imageset");
    // An advance of -1 means that of the image. "zero" is 10 wide, so "00" gives 20.
    heir.setProperty("Mapping", "48,-1,zero");
    fonts().destroy("art");
    EXPECT_EQ(heir.getProperty("Imageset"), "art");
    EXPECT_EQ(heir.getTextExtent("00"), 20);
    // A new mapping still finds its image, although the manager no longer knows the imageset. So
    // the font holds the imageset itself, not just the images it already uses. The dash has a
    // width of 5 and an offset of 2, which makes an advance of 7 and 14 for two.
    heir.setProperty("Mapping", "45,-1,dash");
    EXPECT_EQ(heir.getTextExtent("--"), 14);
    EXPECT_FALSE(ImagesetManager::getSingleton().isDefined("art"));

    Imageset& wide = ImagesetManager::getSingleton().createFromImageFile("wide", "wide.tga");
    wide.defineImage("zero", Rect(0, 0, 30, 12), Vector2());
    heir.setProperty("Imageset", "wide");
    // Another imageset drops the mappings, even though "wide" also has an image named "zero". They
    // have to be set again, after which "00" measures 2 * 30 = 60.
    EXPECT_EQ(heir.getTextExtent("00"), 0);
    EXPECT_FALSE(heir.isCodepointAvailable('0'));
    heir.setProperty("Mapping", "48,-1,zero");
    EXPECT_EQ(heir.getTextExtent("00"), 60);
}

// The display has twice the width and four times the height for which the font was made.
TEST_F(Fonts, AScaledFontOfImagesReadsBackTheSame) {
    WriteDisk("art.imageset", R"(<Imageset Name="art" Imagefile="art.tga">
        <Image Name="one" XPos="10" Width="6" Height="12" YOffset="-10"/></Imageset>)");
    WriteDisk("art.font",
              "<Font Name=\"art\" Filename=\"art.imageset\" Type=\"Pixmap\" AutoScaled=\"true\" "
              R"(NativeHorzRes="320" NativeVertRes="120">
        <Mapping Codepoint="49" Image="one" HorzAdvance="9"/></Font>)");
    // The second round reads the file that the first one wrote. Sizes written in their scaled form
    // would be scaled again: an advance of 18 instead of 9 would make "11" 72 wide, not 36.
    for (int time = 0; time < 2; ++time) {
        Font& font = fonts().create("art.font");
        // The display of 640 by 480 against 320 by 120 gives the factors 2 and 4. The advance of 9
        // becomes 18, twice that is 36, and the baseline of 10 becomes 40.
        EXPECT_EQ(font.getTextExtent("11"), 36);
        EXPECT_EQ(font.getBaseline(), 40);
        const auto drawText = [&](GeometryBuffer& b) {
            font.drawText(b, "11", {5, 7}, nullptr, ColourRect());
        };
        draw(drawText);  // requests the texture; the next drawing finds it loaded
        const auto quads = draw(drawText);
        ASSERT_EQ(quads.size(), 2u);
        // The image of 6 by 12 becomes 12 by 48, so it reaches from (5, 7) to (17, 55). The second
        // character starts 18 further on, at 23.
        EXPECT_EQ(quads[0].area, Rect(5, 7, 17, 55));
        EXPECT_EQ(quads[1].area, Rect(23, 7, 35, 55));
        std::ostringstream file;
        // Written before the scaling is switched off, so that the file still asks for it in the
        // second round.
        fonts().writeFontToStream("art", file);
        WriteDisk("art.font", file.str());
        font.setProperty("AutoScaled", "False");
        EXPECT_EQ(font.getFontHeight(), 12);
        fonts().destroy("art");
    }
}

// When a character is first drawn, it is added to a texture whose other characters are already on
// the screen. These must still look the same.
TEST_F(Screen, LaterCharactersJoinThoseThatAreShown) {
    const FontFiles fontFiles(root);
    Font& font = FontFiles::create();
    const String box = fromUtf8("\u53e3"), other = fromUtf8("\u56de");
    const auto show = [&](const String& text) {
        // The canvas keeps this function after `show` has returned, so the text is captured by
        // value. A reference would dangle by then.
        canvas->paint = [&font, text](GeometryBuffer& buffer) {
            font.drawText(buffer, text, {4, 4}, nullptr, ColourRect(0xFF00FF00));
        };
        canvas->invalidate();
        return frame();
    };
    const int width = int(font.getTextExtent(box)), height = int(font.getFontHeight());
    // Counts the pixels in the cell of one character whose green is at least about half bright.
    // `left` selects the cell: 4 for the first character, 4 + `width` for the second.
    const auto lit = [&](const platform::Picture& picture, int left) {
        int count = 0;
        for (int y = 4; y < 4 + height; ++y)
            for (int x = left; x < left + width; ++x) count += pixel(picture, x, y) > 0x008000;
        return count;
    };
    // The declarations are evaluated from left to right. So the box is already in the texture when
    // the other two characters are added.
    const platform::Picture first = show(box), both = show(box + other + fromUtf8("\u56fd"));
    // The outline of a box has more pixels than two of its rows, but fills less than half of the
    // cell. A solid block or an empty cell would fail one of the two checks.
    EXPECT_GT(lit(first, 4), width * 2);
    EXPECT_LT(lit(first, 4), width * height / 2);
    // The character is a box, so its centre is empty.
    EXPECT_EQ(pixel(first, 4 + width / 2, 4 + height / 2), 0u);
    EXPECT_EQ(lit(both, 4), lit(first, 4));
    // The second character is a box within a box, so it has more strokes than the first.
    EXPECT_GT(lit(both, 4 + width), lit(first, 4));
    EXPECT_EQ(lit(first, 4 + width), 0);
}

TEST_F(Screen, AReplacedFontKeepsOnlyCharactersThatAreShown) {
    const FontFiles fontFiles(root);
    Font& font = FontFiles::create();
    const String text = fromUtf8("\u53e3");
    canvas->paint = [&](GeometryBuffer& buffer) {
        font.drawText(buffer, text, {4, 4}, nullptr, ColourRect(0xFF00FF00));
    };
    const platform::Picture first = frame();
    // The address serves to ask the renderer whether the texture still exists. It must not be
    // followed once the texture may be gone.
    const Texture* const characters =
        font.getGlyphData(text[0])->image->getImageset()->getTexture();
    // The canvas is not told to draw again, so what it shows still refers to the characters of the
    // retired font. Their texture has to survive the next frame.
    FontManager::getSingleton().retire(font);
    frame();
    EXPECT_TRUE(renderer->isTextureValid(characters));
    canvas->hide();
    frame();
    EXPECT_FALSE(renderer->isTextureValid(characters));
    canvas->show();
    // Nothing showed the characters any more, so their texture was released. The paint function
    // still uses the same font, which therefore has to be able to make its characters again after
    // it was retired.
    EXPECT_EQ(frame().pixels, first.pixels);
}

// One text needs more characters than fit into the first texture. Each of them has to look as if it
// had been drawn alone.
TEST_F(Screen, NoCharacterIsLostWhenATextureIsFull) {
    const FontFiles fontFiles(root);
    const auto makeFont = [](const char* name) -> Font& {
        return FontManager::getSingleton().createFreeTypeFont(name, 30, true, FontFiles::Chinese);
    };
    // Two equal fonts with textures of their own. "together" gets all characters in one drawing,
    // while "alone" gets them one by one and serves as the model.
    Font &together = makeFont("together"), &alone = makeFont("alone");
    const auto show = [&](Font& font, const String& text) {
        canvas->paint = [&font, text](GeometryBuffer& buffer) {
            font.drawText(buffer, text, {0, 0}, nullptr, ColourRect(0xFF00FF00));
        };
        canvas->invalidate();
        return frame().pixels;
    };
    String text;
    for (utf32 unit = 0x4E00; unit < 0x4E18; ++unit) text += unit;
    // The picture without text. A lost character would look like this, and comparing the two fonts
    // alone would not notice if both had lost it.
    const auto nothing = show(together, "");
    // Draws all 24 characters at once, which fills a texture in the middle of a text. The picture
    // itself is not needed.
    show(together, text);
    for (const utf32 unit : text) {
        const String character = String() + unit;
        const auto seen = show(together, character);
        EXPECT_NE(seen, nothing) << unit;
        EXPECT_EQ(seen, show(alone, character)) << unit;
    }
}

TEST_F(Screen, ACharacterHasSoftEdgesUnlessItsFontHasNone) {
    const FontFiles fontFiles(root);
    Font& font = FontManager::getSingleton().createFreeTypeFont("f", 20, true, FontFiles::Latin);
    canvas->paint = [&](GeometryBuffer& buffer) {
        font.drawText(buffer, "S", {4, 4}, nullptr, ColourRect(0xFF00FF00));
    };
    const auto countSoftAndFull = [&] {
        canvas->invalidate();
        const platform::Picture seen = frame();
        std::pair<int, int> counts;
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) {
                const uint32_t colour = pixel(seen, x, y);
                // Black is the background and is not counted. Pure green counts as full, and any
                // other colour as a soft edge.
                if (colour != 0) ++(colour == 0x00FF00 ? counts.second : counts.first);
            }
        return counts;
    };
    const auto [soft, full] = countSoftAndFull();
    EXPECT_GT(soft, 20);
    EXPECT_GT(full, 20);
    font.setProperty("Antialiased", "False");
    const auto [stillSoft, sharp] = countSoftAndFull();
    // Without smoothing a pixel is either set or not. Pixels that were partly covered before now
    // count as full or as background, which is why there are more full ones.
    EXPECT_EQ(stillSoft, 0);
    EXPECT_GT(sharp, full);
}

}  // namespace
}  // namespace GUI
