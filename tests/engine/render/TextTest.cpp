// Tests the texts that the engine draws, their fonts, and the pictures that store them.
#include <map>

#include "engine/render/Engine2DRenderer.h"
#include "platform/Flaws.h"
#include "tests/engine/ResourceRoot.h"
#include "tests/engine/Screen.h"
#include "tests/engine/Stage.h"
#include "tests/platform/GlTest.h"
#include "tests/TemporaryFolder.h"

namespace Vendrake {
namespace {

// Draws texts with the real renderer into an off-screen picture and compares pixels, or lets a
// recording renderer note the boxes and places it is given. SetUp gives font type 0 the size 20,
// text() makes a block with it, and see() returns the alpha of a drawing while it keeps the
// colours in `seen`. Since at() reads `seen`, it tells about the latest see(). Some tests go below
// the texts, to the glyph caches and texture pools that hold their pixels.
constexpr int Width = 512;
constexpr int Height = 64;

// Draws into a picture that is wide enough for long texts, which are stored in several parts.
class TextTest : public platform::GlTest {
protected:
    void SetUp() override {
        GlTest::SetUp();
        std::filesystem::create_symlink(
            "/usr/share/fonts-droid-fallback/truetype/DroidSansFallback.ttf",
            resources.path / "font.ttf");
        renderer.emplace(screen);
        fonts = renderer->GetFontManager();
        ASSERT_TRUE(fonts->AddFontType(0, L"font.ttf", 20));
    }
    int text(const std::wstring& text) { return fonts->CreateTextBlock(0, text); }
    // Lets `draw` draw into an empty picture. Returns the alpha of its pixels, row by row.
    template <class Draw> std::vector<int> see(Draw draw) {
        const int target = renderer->CreateRenderTarget(Width, Height, TEXTURE_FORMAT_NONE);
        renderer->PushRenderTarget(target);
        draw();
        // This must come before the pop, after which the capture would read the target that was
        // active before.
        seen = platform::gl::capture({0, 0, Width, Height});
        renderer->PopRenderTarget();
        renderer->FreeRenderTarget(target);
        std::vector<int> alpha(Width * Height);
        for (int i = 0; i < Width * Height; ++i) alpha[i] = at(i % Width, i / Width)[3];
        return alpha;
    }
    // The capture counts its rows from the bottom, the tests count from the top: row 0 here is row
    // 63 of `seen`.
    platform::Rgba at(int x, int y) const { return pixel(seen, x, Height - 1 - y); }

    const std::vector<int> nothing = std::vector<int>(Width * Height);
    ResourceRoot resources;
    Screen screen{Width, Height};
    std::optional<Engine2DRenderer> renderer;
    CFontManager* fonts = nullptr;
    platform::Picture seen;
};

TEST_F(TextTest, ALineLooksLikeItsCharactersSideBySide) {
    const std::wstring line = L"北方英雄与南方的朋友一起走过很长的路去看海";
    // A line wider than 256 pixels is stored in more than one part, so `whole` has a seam that
    // `single` lacks. A column lost or doubled there would make them differ.
    ASSERT_GT(fonts->GetStringWidth(line, 0), 256);
    const auto whole = see([&] { fonts->DrawText(text(line), 0, 0); });
    const auto single = see([&] {
        float x = 0;
        for (wchar_t character : line) {
            fonts->DrawText(text({character}), x, 0);
            x += float(fonts->GetCharWidth(character, 0));
        }
    });
    EXPECT_NE(whole, nothing);
    EXPECT_EQ(whole, single);
}

TEST_F(TextTest, ShowsTheClippedPartScaledOrNot) {
    const int id = text(L"MMMMMMMMMMMMMMMMMMMMMM");
    const CTextBlock& block = *fonts->GetTextBlock(id);
    const auto width = float(block.GetTextWidth()), height = float(block.GetTextHeight());
    ASSERT_GT(width, 280);
    const auto whole = see([&] { fonts->DrawText(id, 0, 0); });
    // The four parts meet at x = 250 and y = 9. That is 6 pixels before the seam at 256, so the
    // right-hand parts take pixels from both pictures. The limits 99 and 999 lie beyond the text,
    // as a clip may be larger than it.
    const FRECT parts[] = {{0, 0, 250, 9}, {250, 0, width, 9}, {0, 9, 250, 99}, {250, 9, 999, 99}};
    EXPECT_EQ(whole, see([&] {
                  for (const FRECT& part : parts) fonts->DrawText(id, part.left, part.top, &part);
              }));
    // The position is where the corner of the clip goes, not that of the text. A clip from -10, -5
    // drawn at 0, 0 therefore puts the text at 10, 5.
    const FRECT around{-10, -5, 999, 99};
    EXPECT_EQ(see([&] { fonts->DrawText(id, 10, 5); }),
              see([&] { fonts->DrawText(id, 0, 0, &around); }));
    const FRECT below{0, height, 100, height + 9};
    EXPECT_EQ(nothing, see([&] { fonts->DrawText(id, 0, 0, &below); }));

    // Draws the text half as wide and twice as high.
    see([&] { block.Render(*renderer, {200, 32}, {0.5f, 2}); });
    int left = 0, top = 0;
    while (left < Width && at(left, 32)[3] == 0) ++left;
    // With a scale, the position is the centre of the text. At half its width it reaches width / 4
    // to each side: a width of 320 would begin at 200 - 80 = 120.
    EXPECT_NEAR(left, 200 - width / 4, 3);
    const auto isRowEmpty = [&](int y) {
        for (int x = 0; x < Width; ++x)
            if (at(x, y)[3] > 0) return false;
        return true;
    };
    while (top < Height && isRowEmpty(top)) ++top;
    EXPECT_LT(top, 32 - height / 2) << "higher than it is without a scale";
}

TEST_F(TextTest, ColoursRunDownwardsOverShadowAndGround) {
    CTextBlock& block = *fonts->GetTextBlock(text(L"|"));
    block.SetFontColor(0xFFFF0000, 0xFF00FF00);  // from blue to green; the lowest byte is red
    see([&] { block.Render(*renderer, 0, 0); });
    int x = 0;
    while (at(x, 10)[3] < 200) ++x;
    EXPECT_GT(at(x + 7, 10)[3], 200) << "the right side of the box that this font has for it";
    // A pixel holds red, green, blue and alpha in this order. Near the top, blue must outweigh
    // green, and near the bottom green must outweigh blue.
    EXPECT_GT(at(x, 8)[2], at(x, 8)[1]);
    EXPECT_LT(at(x, 18)[2], at(x, 18)[1]);
    const platform::Rgba upper = at(x, 8), lower = at(x, 18);
    const int made = fonts->NewText(L"|", 0, 0xFFFF0000, 0xFF00FF00, 0, false);
    see([&] { fonts->DrawText(made, 0, 0); });
    EXPECT_EQ(at(x, 8), upper) << "a text may be made in these colours";
    EXPECT_EQ(at(x, 18), lower);

    const auto plain = see([&] { block.Render(*renderer, 0, 0); });
    block.SetShadowColor(0x00FFFFFF);
    EXPECT_EQ(plain, see([&] { block.Render(*renderer, 0, 0); })) << "a shadow without alpha";
    block.SetShadowColor(0xFF0000FF);
    see([&] { block.Render(*renderer, 0, 0); });
    // The text runs from blue to green, so red one column to the right can only come from the
    // shadow.
    EXPECT_GT(at(x + 1, 10)[0], 100);
    // A stroke colour ends the shadow, which leaves the alpha of the bare text. The shadow is then
    // set again so that CancelFontEffect has something to remove.
    block.SetStrokeColor(0xFF0000FF);
    EXPECT_EQ(plain, see([&] { block.Render(*renderer, 0, 0); })) << "in place of the shadow";
    block.SetShadowColor(0xFF0000FF);
    block.CancelFontEffect();
    EXPECT_EQ(plain, see([&] { block.Render(*renderer, 0, 0); }));
}

TEST_F(TextTest, UnderlinesAllButOneCharacter) {
    const auto plain = see([&] { fonts->DrawText(text(L"a@"), 0, 0); });
    const int underlined = fonts->NewText(L"a@", 0, ~0u, ~0u, 0, true);
    const auto seen = see([&] { fonts->DrawText(underlined, 0, 0); });
    int changed = 0, lastRow = 0;
    // The index runs row by row, so the last match within the width of the a is its lowest row
    // with ink.
    for (int i = 0; i < Width * Height; ++i)
        if (plain[i] > 0 && i % Width < fonts->GetCharWidth(L'a', 0)) lastRow = i / Width;
    // Pixels that differ belong to the underline. They may lie only under the a, so the @ stays
    // without a line.
    for (int i = 0; i < Width * Height; ++i) {
        if (seen[i] == plain[i]) continue;
        EXPECT_LT(i % Width, fonts->GetCharWidth(L'a', 0));
        EXPECT_GT(i / Width, lastRow) << "below the character";
        ++changed;
    }
    EXPECT_GE(changed, fonts->GetCharWidth(L'a', 0));
    const int later = text(L"a@");
    fonts->GetTextBlock(later)->SetUnderline(true);
    EXPECT_EQ(seen, see([&] { fonts->DrawText(later, 0, 0); }));
}

// A font manager whose renderer records what it is told to draw, so that tests can check numbers
// instead of pixels. The manager is a member and is therefore destroyed before the recording base
// that it refers to. It finds font.ttf through the fixture's resource folder.
struct RecordedTexts : RecordingRenderer {
    RecordedTexts() {
        fonts = &manager;
        manager.AddFontType(0, L"font.ttf", 20);
    }
    CFontManager manager{*this};
};

TEST_F(TextTest, TheGroundCoversTheVisiblePart) {
    RecordedTexts texts;
    const FRECT part{3, 2, 14, 11};
    // The ground without alpha is skipped, so the two texts leave just one box.
    for (const VKCOLOR ground : {0x00FFFFFFu, 0xFF0000FFu})
        texts.manager.DrawText(texts.manager.NewText(L"MM", 0, ~0u, ~0u, ground, false), 20, 10,
                               &part);
    EXPECT_EQ(texts.boxColours, std::vector<VKCOLOR>{0xFF0000FF});
    // The clip is 14 - 3 = 11 wide and 11 - 2 = 9 high. Its corner goes to 20, 10, so the box ends
    // at 31, 19.
    const auto& [left, top, right, bottom] = texts.boxes.at(0);
    EXPECT_EQ(std::tuple(left, top, right, bottom), std::tuple(20, 10, 31, 19));
}

TEST_F(TextTest, TheShadowLiesBelowItsTextAndToTheRight) {
    RecordedTexts texts;
    const int id = texts.manager.CreateTextBlock(0, L"a");
    texts.manager.GetTextBlock(id)->SetShadowColor(0xFF0000FF);
    texts.manager.DrawText(id, 20, 10);
    // The shadow has to be drawn first, or it would cover the text.
    const FRECT shadow = texts.drawn.at(0).place, text = texts.drawn.at(1).place;
    EXPECT_EQ(std::pair(text.left, text.top), std::pair(20.f, 10.f));
    EXPECT_EQ(std::pair(shadow.left, shadow.top), std::pair(21.f, 11.f));
}

TEST_F(TextTest, TextsThatComeAndGoShareTheirRoom) {
    RecordedTexts texts;
    // Both the second SetText and ReleaseTextBlock must give back the room of the former text. If
    // either kept it, the lines of 20 rounds would not fit into one picture.
    for (int i = 0; i < 20; ++i) {
        const int id = texts.manager.CreateTextBlock(0, 20);
        for (const wchar_t* text : {L"a", L"b"}) texts.manager.GetTextBlock(id)->SetText(text);
        texts.manager.ReleaseTextBlock(id);
    }
    EXPECT_EQ(texts.pictures.size(), 1u);
}

TEST_F(TextTest, ComesBackWhenItIsSetAfterThePoolWasEmptied) {
    const int id = text(L"name");
    fonts->GetFontTexturePool()->Release();
    EXPECT_EQ(nothing, see([&] { fonts->DrawText(id, 0, 0); }));
    // Setting the same text must not be skipped as no change, because its pixels have to be stored
    // again.
    EXPECT_TRUE(fonts->GetTextBlock(id)->SetText(L"name"));
    EXPECT_NE(nothing, see([&] { fonts->DrawText(id, 0, 0); }));
    fonts->ReleaseTextBlock(id);
    EXPECT_FALSE(fonts->DrawText(id, 0, 0));
}

TEST_F(TextTest, RefusesFontsThatDoNotOpen) {
    platform::FlawWatcher flaws;
    EXPECT_FALSE(fonts->AddFontType(1, L"none.ttf", 20));
    resources.write("broken.ttf", "no font");
    EXPECT_FALSE(fonts->AddFontType(1, L"broken.ttf", 20));
    EXPECT_EQ(flaws.take().size(), 2u);
    // FreeType can open this bitmap font, but cannot scale its single size to 20.
    resources.write("bitmaps.bdf",
                    "STARTFONT 2.1\nFONT a\nSIZE 8 75 75\nFONTBOUNDINGBOX 8 1 0 0\n"
                    "STARTPROPERTIES 2\nFONT_ASCENT 1\nFONT_DESCENT 0\nENDPROPERTIES\nCHARS 1\n"
                    "STARTCHAR a\nENCODING 97\nSWIDTH 500 0\nDWIDTH 8 0\nBBX 8 1 0 0\nBITMAP\n"
                    "FF\nENDCHAR\nENDFONT\n");
    EXPECT_FALSE(fonts->AddFontType(1, L"bitmaps.bdf", 20)) << "it has only one size";
    EXPECT_TRUE(flaws.take().empty()) << "the file is there";
    // After three refusals type 1 is still unknown: its texts have no width and get the id 0,
    // which means that there is no text.
    EXPECT_EQ(fonts->GetStringWidth(L"text", 1), 0);
    EXPECT_EQ(fonts->CreateTextBlock(1, L"text"), 0);
    EXPECT_EQ(text(L""), 0);
    const int height = fonts->GetFontTypeHeight(0);
    EXPECT_TRUE(fonts->AddFontType(0, L"font.ttf", 40));
    EXPECT_NEAR(fonts->GetFontTypeHeight(0), height * 2, 1);
}

TEST_F(TextTest, CharactersThatAreDamagedAreReportedAndTakeNoRoom) {
    // The damage is done to a copy, because font.ttf is a link to a font of the system.
    std::string font = bytesOf(resources.path / "font.ttf");
    // The entry of the table of glyphs: its name, a checksum, its offset and its length.
    const size_t entry = font.find("glyf");
    const auto number = [&](size_t at) {
        size_t value = 0;
        // The highest byte comes first: 00 00 01 0A gives 266. Without the cast, a byte above 7F
        // could be negative and set all the higher bits.
        for (size_t i = 0; i < 4; ++i) value = value << 8 | uint8_t(font.at(at + i));
        return value;
    };
    // Only the outlines are overwritten. The other tables stay whole, so the font still opens, and
    // the damage shows when a character is loaded.
    std::fill_n(font.begin() + number(entry + 8), number(entry + 12), '\xFF');
    resources.write("damaged.ttf", font);
    ASSERT_TRUE(fonts->AddFontType(1, L"damaged.ttf", 20));
    platform::FlawWatcher flaws;
    EXPECT_EQ(fonts->GetStringWidth(L"name", 1), 0);
    EXPECT_EQ(flaws.take().at(0).text, "the file damaged.ttf is damaged");
}

TEST_F(TextTest, ABlockTakesATextLaterAndAnotherFont) {
    ASSERT_TRUE(fonts->AddFontType(1, L"font.ttf", 30));
    EXPECT_EQ(fonts->CreateTextBlock(0, 0), 0);
    const int id = fonts->CreateTextBlock(0, 100);
    CTextBlock& block = *fonts->GetTextBlock(id);
    EXPECT_EQ(block.GetTextHeight(), fonts->GetFontTypeHeight(0)) << "before it has a text";
    const auto shown = [&] { return see([&] { block.Render(*renderer, 0, 0); }); };
    EXPECT_EQ(shown(), nothing);
    block.SetText(L"name");
    block.SetFontType(1);
    const auto plain = see([&] { fonts->DrawText(fonts->CreateTextBlock(1, L"name"), 0, 0); });
    EXPECT_EQ(shown(), plain);
    // Each of these settings would change the alpha, so see() notices if one outlives Release().
    // The font type does outlive it: the block equals `plain` again without another SetFontType.
    block.SetUnderline(true);
    block.SetFontColor(0x80FFFFFF);
    block.SetBkColor(~0u);
    block.SetShadowColor(~0u);
    block.Release();
    EXPECT_EQ(shown(), nothing);
    block.SetText(L"name");
    EXPECT_EQ(shown(), plain) << "it has lost its former look";

    const int line = fonts->FillBitmap(L"name", 0, false);
    const CFontTexture* const stored = fonts->GetFontTexturePool()->GetFontTexture(line);
    ASSERT_TRUE(stored);
    // The handle is copied now, because the pool no longer knows the line after Release().
    const int picture = stored->GetPieces()[0].picture;
    fonts->Release();
    EXPECT_FALSE(fonts->GetFontTexturePool()->GetFontTexture(line));
    PictureInfo info;
    EXPECT_FALSE(renderer->GetPictureInfo(picture, info));
    EXPECT_FALSE(fonts->GetTextBlock(id));
    EXPECT_EQ(fonts->GetFontTypeHeight(0), 0);
    EXPECT_TRUE(fonts->AddFontType(0, L"font.ttf", 20)) << "it can be used again";
}

// All sizes of a font share one face, in which the size that was made last is active.
TEST_F(TextTest, EachSizeOfAFontHasItsOwnGlyphs) {
    FT_Library library = nullptr;
    FT_Face face = nullptr, other = nullptr;
    ASSERT_EQ(FT_Init_FreeType(&library), 0);
    // The caches share `face`. The expected glyph is loaded from `other`, so that this changes
    // neither the size nor the glyph slot they work with.
    for (FT_Face* opened : {&face, &other})
        ASSERT_EQ(FT_New_Face(library, (resources.path / "font.ttf").c_str(), 0, opened), 0);
    {
        // The large cache is made last, so size 40 is active when the small one is asked for its
        // g, and it must select size 20 again. Both caches end with this block, before the library
        // closes their face.
        CBitmapCache small(face, 20, L""), large(face, 40, L"");
        const int lower = small.GetBaseLine(), higher = large.GetBaseLine();
        EXPECT_NEAR(lower * 2, higher, 2);
        const CBitmapCache::BitmapWrap& glyph = small.GetBitmap(L'g');

        ASSERT_EQ(FT_Set_Pixel_Sizes(other, 0, 20), 0);
        ASSERT_EQ(FT_Load_Char(other, L'g', FT_LOAD_RENDER), 0);
        const FT_GlyphSlot slot = other->glyph;
        const int width = int(slot->bitmap.width), height = int(slot->bitmap.rows);
        const int top = int(std::lround(20.0 * face->ascender / face->units_per_EM));
        // The width of a glyph is its advance, not that of its bitmap. FreeType counts it in 64ths
        // of a pixel: 640 >> 6 is 10.
        ASSERT_EQ(glyph.width, slot->advance.x >> 6);
        for (int i = 0; i < int(glyph.coverage.size()); ++i) {
            // Turns a place in the cell into one in FreeType's bitmap. As bitmap_top counts
            // upwards from the base line, a base line at 18 and a bitmap_top of 11 make row 7 of
            // the cell row 0 of the bitmap. Outside the bitmap the cell must be 0.
            const int x = i % glyph.width - slot->bitmap_left;
            const int y = i / glyph.width - top + slot->bitmap_top;
            const bool isInside = x >= 0 && x < width && y >= 0 && y < height;
            ASSERT_EQ(glyph.coverage[i],
                      isInside ? slot->bitmap.buffer[y * slot->bitmap.pitch + x] : 0)
                << x << ',' << y;
        }
        const auto drawn = see([&] { fonts->DrawText(text(L"g"), 0, 0); });
        for (int i = 0; i < int(glyph.coverage.size()); ++i)
            ASSERT_EQ(drawn[i / glyph.width * Width + i % glyph.width], glyph.coverage[i]) << i;
    }
    FT_Done_FreeType(library);
}

TEST_F(TextTest, GlyphsAndPicturesThatNobodyUsesAreFreed) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    ASSERT_EQ(FT_Init_FreeType(&library), 0);
    ASSERT_EQ(FT_New_Face(library, (resources.path / "font.ttf").c_str(), 0, &face), 0);
    {
        CBitmapCache font(face, 20, L"");
        EXPECT_NEAR(font.GetBaseLine(), 17, 2);
        EXPECT_NEAR(font.GetFontHeight(), 20.0 * face->height / face->units_per_EM, 0.5);
        // Each lookup carries a glyph through one more gc(). The a outlasts one round and the b
        // two, which leaves 2, 1 and then 0 glyphs.
        for (const wchar_t character : {L'a', L'b', L'b'}) font.GetBitmap(character);
        for (const size_t left : {2, 1, 0}) {
            font.gc();
            EXPECT_EQ(font.GetGlyphCount(), left);
        }
    }
    FT_Done_FreeType(library);

    CFontTexPool& pool = *fonts->GetFontTexturePool();
    // Widths of 20 and 100 need pictures of different sizes, so the lines do not share one.
    // Releasing the first line empties its picture, and gc() may free only that.
    const int lines[] = {pool.Request(16, 20), pool.Request(16, 100)};
    const int freed = pool.GetFontTexture(lines[0])->GetPieces()[0].picture;
    const int kept = pool.GetFontTexture(lines[1])->GetPieces()[0].picture;
    pool.Release(lines[0]);
    fonts->gc();
    PictureInfo info;
    EXPECT_FALSE(renderer->GetPictureInfo(freed, info));
    EXPECT_TRUE(renderer->GetPictureInfo(kept, info));
}

// The lines of texts share pictures, which are divided into bands 16 pixels high. A line uses as
// many bands as it needs.
TEST_F(TextTest, ThePoolFillsItsPicturesBeforeItMakesMore) {
    CFontTexPool pool(*renderer);
    const auto placeOf = [&](int line) {
        const CFontTextureInfo& piece = pool.GetFontTexture(line)->GetPieces()[0];
        return std::tuple(piece.picture, piece.side, piece.top);
    };
    // Two lines of one band each fill a picture with a side of 32, so a third line needs another
    // picture.
    const int first = pool.Request(16, 20), second = pool.Request(16, 20);
    const auto [picture, side, top] = placeOf(first);
    EXPECT_EQ(std::pair(side, top), std::pair(32, 0));
    EXPECT_EQ(placeOf(second), std::tuple(picture, 32, 16));
    EXPECT_NE(std::get<0>(placeOf(pool.Request(16, 20))), picture);
    pool.Release(first);
    // A height of 10 still takes a whole band. The freed band of the first picture is used again,
    // although the second picture has a free one too.
    EXPECT_EQ(placeOf(pool.Request(10, 20)), std::tuple(picture, 32, 0));
    pool.Release(second);
    EXPECT_EQ(placeOf(pool.Request(10, 20)), std::tuple(picture, 32, 16));

    // A height of 30 takes two bands, which are 32 pixels. A width of 300 exceeds the largest side
    // of 256, so there are two pieces. Levels double the side from 32 on: level 2 is 32 << 2 = 128
    // and level 3 is 256.
    const CFontTexture& wide = *pool.GetFontTexture(pool.Request(30, 300));
    EXPECT_EQ(wide.GetPieces().size(), 2u);
    EXPECT_EQ(wide.GetTextureLevel(), 3);
    EXPECT_EQ(wide.GetTextureHeight(), 32);
    EXPECT_EQ(pool.GetFontTexture(pool.Request(20, 100))->GetTextureLevel(), 2);
    EXPECT_EQ(std::get<1>(placeOf(pool.Request(20, 100))), 128);
    EXPECT_NE(pool.Request(256, 10), 0);
    EXPECT_EQ(pool.Request(257, 10), 0);
    EXPECT_EQ(pool.Request(0, 10), 0);
}

TEST_F(TextTest, ALineThatFindsTooLittleRoomTakesNone) {
    struct OnePicture : RecordingRenderer {
        int NewPicture(int, int, PictureInfo*, VKTEXTURE_FORMAT) override {
            // Hands out the handle 1 once and then 0, which means that no picture was made.
            return std::exchange(left, 0);
        }
        int left = 1;
    } scarce;
    CFontTexPool pool(scarce);
    EXPECT_EQ(pool.Request(256, 300), 0) << "it needs two pictures";
    // No second picture can be had, so this succeeds only if the failed request gave back its room
    // in the first one.
    EXPECT_NE(pool.Request(256, 200), 0);
}

}  // namespace
}  // namespace Vendrake
