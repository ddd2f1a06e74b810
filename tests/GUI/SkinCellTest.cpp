// The drawing of cells. A cell shows a picture, such as that of an item.
#include "GUI/include/elements/GameBox.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ItemCellGeneral.h"
#include "GUI/include/elements/SkillBox.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

// Each test gives a widget a small look made of named state images and areas, changes the widget,
// and compares what reaches the recording renderer, in the order of drawing. The strings from
// drawn() carry a rectangle only where an image does not fill the 100 by 40 widget, so a bare name
// means the whole cell. Tests on colour read the recorded quads instead, which hold the result of
// the latest drawing. Where a test goes through several cell types, it destroys each cell before
// it shows the next one, so that the sheet holds one cell at a time.
class SkinCells : public Skins {
protected:
    // The images that are drawn, with their colours, such as "picture:FFFFFFFF".
    std::string coloured() {
        // Called for its effect alone: it fills the renderer's list of quads, which the loop then
        // reads.
        drawn();
        std::string all;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads()) {
            char text[64];
            // The colour is that of the top left corner only. Each entry ends in a space, so
            // expected strings need one at their end too.
            std::snprintf(text, sizeof text, ":%08X ", quad.topLeftARGB);
            all += nameOf(quad) + text;
        }
        return all;
    }
};

TEST_F(SkinCells, AnItemCellShowsItsItemAndHowItIsTouched) {
    auto* const cell = show<ItemCell>(
        "GUI/ItemCell", "Skin/ItemCell",
        states("Enabled ItemInCell BackGroundDisable SelectedEnabled SelectedMouseEnabled "
               "MouseOnEnabled SelectedBackGround SelectedMouseBackGround") +
            area("ItemCellRenderingArea"));
    EXPECT_EQ(drawn(), "Enabled");
    const Image& item = stateImage("Item");
    cell->SetImage(&item);
    // Without scaling, the 8 by 8 picture keeps its size and is centred: 46 to 54 across and 16 to
    // 24 down. An item also exchanges the image Enabled for ItemInCell.
    EXPECT_EQ(drawn(), "ItemInCell Item(46 16 54 24)");
    cell->SetImageAutoScale(true);
    cell->SetCornerImage(&stateImage("Corner"));
    cell->SetEquipColorImage(&stateImage("Quality"));
    // Scaling stretches the picture to 80 by 20, ten pixels from each edge of the cell. The corner
    // image keeps its 8 by 8 pixels, and the quality image covers the whole cell and comes last.
    EXPECT_EQ(drawn(), "ItemInCell Item(10 10 90 30) Corner(0 12 8 20) Quality");
    cell->SetCornerImage(nullptr);
    cell->SetEquipColorImage(nullptr);

    // The image for the mouse is larger than the cell: one pixel more at the left and right, two
    // more at the top, none at the bottom.
    const std::string icon = " Item(10 10 90 30)", around = "(-1 -2 101 40)";
    const struct {
        bool background, pointedAt, selected;
        std::string drawn;
    } cases[] = {
        {false, true, false, "ItemInCell" + icon + " MouseOnEnabled" + around},
        {false, true, true, "ItemInCell" + icon + " SelectedMouseEnabled" + around},
        {false, false, true, "ItemInCell" + icon + " SelectedEnabled"},
        {true, true, false, "Back" + icon},
        {true, true, true, "Back" + icon + " SelectedMouseBackGround" + around},
        {true, false, true, "Back" + icon + " SelectedBackGround"},
    };
    // All three settings are set in each round, so no case depends on what the one before it left
    // behind.
    for (const auto& c : cases) {
        cell->SetBackGroundImage(c.background ? &stateImage("Back") : nullptr);
        cell->setMouseOnThisCell(c.pointedAt);
        cell->SetSelected(c.selected);
        EXPECT_EQ(drawn(), c.drawn);
    }
    // The last case left a background image and the selection in place. With the background
    // disabled, neither of them is drawn any more.
    cell->SetBackGroundEnable(false);
    EXPECT_EQ(drawn(), "BackGroundDisable" + icon);
}

TEST_F(SkinCells, GreyAndTransparentCells) {
    const std::string look = states("Enabled Disabled ItemInCell MouseOnBackGround") +
                             area("ItemCellRenderingArea") + area("SkillBoxRenderingArea") +
                             area("SkillBoxEmptyRenderingArea") + area("GameBoxRenderingArea");
    // A half transparent sheet gives 0.5 * 255 = 127.5, cut to 0x7F. The ways of turning grey
    // differ: ItemCell uses 0x606060, the others 0x7F7F7F, and in ItemCellGeneral and GameBox the
    // grey picture keeps an alpha of 0xFF.
    const struct {
        const char* widget;
        const char* renderer;
        const char* quads;  // what a grey cell draws on a half transparent sheet
    } cases[] = {
        {"GUI/ItemCell", "Skin/ItemCell", "ItemInCell:7FFFFFFF Item:7F606060 "},
        {"GUI/ItemCellGeneral", "Skin/ItemCellGeneral", "Enabled:7FFFFFFF Item:FF7F7F7F "},
        {"GUI/SkillBox", "Skin/SkillBox", "Enabled:7FFFFFFF Item:7F7F7F7F "},
        {"GUI/GameBox", "Skin/GameBox", "Enabled:7FFFFFFF Item:FF7F7F7F "},
    };
    // The alpha is set on the parent sheet, so the cells have to take it over from there.
    sheet->setAlpha(0.5f);
    for (const auto& c : cases) {
        auto* const cell = show<PictureCell>(c.widget, c.renderer, look);
        cell->SetImage(&stateImage("Item"));
        cell->SetAshy(true);
        EXPECT_EQ(coloured(), c.quads);

        // With an alpha of 0, nothing of the cell may be visible.
        cell->SetTextUnit("a", 0, 0xFF112233);
        // Only ItemCell has this extra image, so the cast leaves out the other types.
        if (auto* const item = dynamic_cast<ItemCell*>(cell))
            item->SetEquipColorImage(&stateImage("Quality"));
        sheet->setAlpha(0);
        drawn();
        // The top eight bits are the alpha. This also covers the grey pictures that stay at 0xFF
        // on a half transparent sheet, and the text with its border.
        for (const RecordingRenderer::Quad& quad : renderer.getQuads())
            EXPECT_EQ(quad.topLeftARGB >> 24, 0u) << c.widget << " " << nameOf(quad);
        sheet->setAlpha(0.5f);
        windows().destroyWindow(cell);
    }
}

TEST_F(SkinCells, AnEmptySlotShowsItsBackground) {
    const std::string look = states("Enabled MouseOnBackGround") +
                             area("SkillBoxRenderingArea", 10) +
                             area("SkillBoxEmptyRenderingArea", 5) + area("GameBoxRenderingArea");
    auto* const skill = show<SkillBox>("GUI/SkillBox", "Skin/SkillBox", look);
    EXPECT_EQ(drawn(), "Enabled");
    skill->SetBackGroundImage(&stateImage("Empty"));
    // Without a skill, the background image takes the place of Enabled and lies in the area for
    // empty boxes, 5 pixels from the edges.
    EXPECT_EQ(drawn(), "Empty(5 5 95 35)");
    skill->SetSelected(true);
    skill->SetImage(&stateImage("Skill"));
    // With a skill, Enabled returns and the background image is gone. The picture lies in the
    // other area, 10 pixels from the edges, and MouseOnBackGround marks the selection.
    EXPECT_EQ(drawn(), "Enabled Skill(10 10 90 30) MouseOnBackGround");
    skill->SetBackGroundEnable(false);
    skill->SetSelected(false);
    EXPECT_EQ(drawn(), "Skill(10 10 90 30)");
}

TEST_F(SkinCells, TextsHaveTheColoursOfTheirCorner) {
    const std::string look = states("Enabled") + area("ItemCellRenderingArea") +
                             area("SkillBoxRenderingArea") + area("SkillBoxEmptyRenderingArea");
    // Letters are told from the other images by their texture, which they share with picture().
    const auto textColours = [this] {
        drawn();
        std::vector<uint32_t> all;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads())
            if (quad.texture == picture().getImageset()->getTexture())
                all.push_back(quad.topLeftARGB);
        return all;
    };
    // Every cell here is grey. In ItemCell, unit 0 keeps the colour that is passed in, while unit
    // 1 turns to 0x606060. The other two types use colours of their own and ignore the argument.
    const struct {
        const char* widget;
        const char* renderer;
        int unit;
        uint32_t border, text;
    } cases[] = {
        {"GUI/ItemCell", "Skin/ItemCell", 0, 0xFF000000, 0xFF112233},
        {"GUI/ItemCell", "Skin/ItemCell", 1, 0xFF000000, 0xFF606060},
        {"GUI/ItemCellGeneral", "Skin/ItemCellGeneral", 0, 0xFF003679, 0xFF6EE6FF},
        {"GUI/ItemCellGeneral", "Skin/ItemCellGeneral", 1, 0xFF000000, 0xFFFFFFFF},
        {"GUI/SkillBox", "Skin/SkillBox", 2, 0xFF000000, 0xFF488298},
    };
    for (const auto& c : cases) {
        auto* const cell = show<PictureCell>(c.widget, c.renderer, look);
        cell->SetAshy(true);
        cell->SetTextUnit("a", c.unit, 0xFF112233);
        const std::vector<uint32_t> colours = textColours();
        // One letter makes nine quads: eight for its border and then the letter itself, so the
        // first has the border's colour and the last the text's. The assertion also keeps front()
        // and back() from being called on an empty vector.
        ASSERT_EQ(colours.size(), 9u) << c.widget << c.unit;
        EXPECT_EQ(colours.front(), c.border) << c.widget << c.unit;
        EXPECT_EQ(colours.back(), c.text) << c.widget << c.unit;
        windows().destroyWindow(cell);
    }
}

}  // namespace
}  // namespace GUI
