#include "game/role/ItemCells.h"

#include <functional>

#include "config/XMLCONFIG.h"
#include "game/role/CHero.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Image.h"
#include "GUI/include/PropertyHelper.h"
#include "tests/game/GameUi.h"

namespace {

class ItemCells : public GameUi {
protected:
    ItemCells() { XMLCONFIG::Initialize(L"/config/autoconfig", L""); }
    ~ItemCells() override { XMLCONFIG::Uninitialize(); }

    static GUI::String frameOf(const GUI::ItemCell& cell) {
        return GUI::PropertyHelper::imageToString(cell.GetEquipColorImage());
    }
    GUI::String count() const { return cell.GetTextUnit(GUI::ItemCellTextBottomRight)->text; }

    GUI::ItemCell& cell =
        static_cast<GUI::ItemCell&>(*add("GameLook/ItemCell", "cell", {100, 100, 184, 184}));
};

TEST_F(ItemCells, ShowAnObjectAndForgetIt) {
    {
        CItem item;
        item.m_nID = 3001;
        item.m_nIcon = 1001;
        item.m_nColor = 7;
        item.m_nNum = 1;
        SetItemCellAttr(&cell, &item);
        EXPECT_EQ(count(), "");
        item.m_nNum = 12;
        SetItemCellAttr(&cell, &item);
    }
    EXPECT_EQ(count(), "12");
    EXPECT_EQ(cell.GetImage()->getName(), "1001");
    EXPECT_EQ(frameOf(cell), "set:newcontrol11 image:wupinkuang6") << "objects have no jewel frame";
    EXPECT_TRUE(cell.getUserData());
    frame();
    SetItemCellAttr(&cell, nullptr);
    EXPECT_FALSE(cell.GetImage());
    EXPECT_FALSE(cell.getUserData());
    EXPECT_EQ(count(), "");
}

TEST_F(ItemCells, HaveFramesForEachPairOfCamps) {
    const struct {
        int camp, colour, grade;
        const char* frame;
    } cases[] = {{1, 4, 0, "set:newcontrol11 image:wupinkuang4"},
                 {1, 4, 1, "set:newcontrol11 image:wupinkuang5"},
                 {4, 5, 1, "set:newcontrol21 image:wupinkuang5"},
                 {6, 0, 0, "set:newcontrol31 image:wupinkuang1"},
                 {6, 8, 0, "set:newcontrol31 image:wupinkuang1"}};
    for (const auto& c : cases) {
        CGameUImanager::UpdateResourceGroups(c.camp);
        SetHeroItemCellWithGrade(&cell, 9101, c.colour, c.grade);
        EXPECT_EQ(frameOf(cell), c.frame) << c.camp << " " << c.colour << " " << c.grade;
    }
    EXPECT_EQ(cell.GetImage()->getName(), "9101");
}

TEST_F(ItemCells, ShowPictureFrameCountAndBackground) {
    const struct {
        std::function<void()> fill;
        std::string picture, frame, count;
    } cases[] = {
        {[&] { SetItemCellAttr(&cell, 9101, 3, 5); }, "9101", "wupinkuang3", "5"},
        {[&] { SetItemCellAttr(&cell, 0, 2, 1); }, "", "wupinkuang2", "1"},
        {[&] { SetFormationItemCellAttr(&cell, 1001, 4, 0); }, "1001", "wupinkuang4", ""},
        {[&] { SetHeroItemCellWithGrade(&cell, 9101, 2, 1); }, "9101", "wupinkuang3", ""},
        {[&] { SetFormationItemCellAttr(&cell, nullptr); }, "", "", ""},
    };
    const auto name = [](const GUI::Image* image) {
        return std::string(image ? image->getName().c_str() : "");
    };
    for (const auto& expected : cases) {
        cell.SetImage(nullptr);
        cell.SetEquipColorImage(nullptr);
        cell.SetBackGroundImage(nullptr);
        cell.SetTextUnit("", GUI::ItemCellTextBottomRight, 0);
        expected.fill();
        EXPECT_EQ(name(cell.GetImage()), expected.picture);
        EXPECT_EQ(name(cell.GetEquipColorImage()), expected.frame);
        EXPECT_EQ(count(), expected.count.c_str());
        EXPECT_EQ(name(cell.GetBackGroundImage()), CellBackground.image);
    }
}

TEST_F(ItemCells, WindowsShowColoursAndGrades) {
    GUI::Window* const window = add("GameLook/StaticImage", "picture", {0, 0, 50, 50});
    const auto shows = [&](const GUI::String& image) {
        EXPECT_EQ(window->getProperty("Image"), image.empty() ? image : "set:" + image);
    };
    SetColorsetToWindow(window, 0);
    shows("newbutton1 image:white");
    SetColorsetToWindow(window, 8);
    shows("newbutton1 image:white");
    for (const int colour : {4, 8}) {
        SetColorsetToWindow2(window, colour);
        shows("newcontrol13 image:flagpurple");
    }
    for (const int colour : {7, 8}) {
        SetMidHeroBackColorsetToWindow(window, colour);
        shows("newcardback14 image:cardbbjewel");
    }
    for (const int camp : {1, 2, 3, 4, 5, 6, 8}) {
        SetBigHeroBackImagesetToWindow(window, camp);
        const std::string pair = std::to_string((std::min(camp, 6) - 1) / 2);
        shows("roleback" + pair + " image:" + pair);
    }
    SetGradeImageToWindow(window, 2, 1);
    shows("maincontrol21 image:lv1new");
    for (const auto& [colour, grade] : {std::pair(1, 2), {8, 2}, {3, 0}, {3, 6}}) {
        SetGradeImageToWindow(window, colour, grade);
        shows("maincontrol21 image:lv1new");
    }
    SetGradeImageToWindow(window, 3, 4);
    shows("maincontrol21 image:lan4new");
    SetGradeImageToWindow(window, 3, 5);
    shows("");
    SetGradeImageToWindow(window, 7, 5);
    shows("maincontrol21 image:jewel4new");

    CHero hero;
    hero.m_nEvolution = 2;
    SetGradeImageToWindow(window, &hero);
    shows("newbutton1 image:level2");
    hero.m_nEvolution = 4;
    SetGradeImageToWindow(window, &hero);
    shows("newbutton1 image:levelup");
    SetGradeImageToWindow(window, nullptr);
    shows("");

    CEquipItem mail;
    CSkillItem feint;
    for (const int refine : {1, 8, 9, 0}) {
        mail.m_nRefine = feint.m_nRefine = int8_t(refine);
        for (const CItem* item : {static_cast<CItem*>(&mail), static_cast<CItem*>(&feint)}) {
            SetGradeImageToWindow(window, item);
            shows(refine == 0   ? ""
                  : refine == 9 ? "newbutton1 image:levelup"
                                : "newbutton1 image:level" + std::to_string(refine));
        }
    }
}

TEST_F(ItemCells, TextsHaveTheColoursOfTheirObjects) {
    const std::pair<int, uint32_t> colours[] = {{-1, 0xFFFFFFFF}, {0, 0xFFFFFFFF}, {1, 0xFF00FF00},
                                                {3, 0xFFFC00FF},  {5, 0xFFFFFF00}, {6, 0xFFFFFF00},
                                                {7, 0xFFFFFFFF}};
    for (const auto& [index, colour] : colours)
        EXPECT_EQ(GetColorAttrValue(index), colour) << index;
}

int shownPack = 0;

TEST_F(ItemCells, ATapShowsWhatIsInAPack) {
    SetPackViewer(
        [](const CItem& pack) { shownPack += pack.m_nID + int(pack.m_vecItemIcons.size()); });
    CItem item;
    item.m_nID = 3801;  // a pack with three items
    SetItemCellClickShowItems(&cell, &item);
    SetItemCellClickShowItems(&cell, &item);
    tap(150, 150);
    EXPECT_EQ(shownPack, 3804);
    shownPack = 0;
    item.m_nID = 3001;
    SetItemCellClickShowItems(&cell, &item);
    tap(150, 150);
    EXPECT_EQ(shownPack, 0) << "the cell shows something else now";
    SetPackViewer(nullptr);
}

}  // namespace
