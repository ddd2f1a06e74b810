#include "GUI/include/WindowRendererModule.h"
#include "GUI/src/WindowRendererSets/Skin/SkinButtons.h"
#include "GUI/src/WindowRendererSets/Skin/SkinCells.h"
#include "GUI/src/WindowRendererSets/Skin/SkinEditbox.h"
#include "GUI/src/WindowRendererSets/Skin/SkinFrames.h"
#include "GUI/src/WindowRendererSets/Skin/SkinLists.h"
#include "GUI/src/WindowRendererSets/Skin/SkinMenus.h"
#include "GUI/src/WindowRendererSets/Skin/SkinProgressBar.h"
#include "GUI/src/WindowRendererSets/Skin/SkinRichEditbox.h"
#include "GUI/src/WindowRendererSets/Skin/SkinScrolling.h"
#include "GUI/src/WindowRendererSets/Skin/SkinStatic.h"
#include "GUI/src/WindowRendererSets/Skin/SkinTabs.h"
#include "GUI/src/WindowRendererSets/Skin/SkinTree.h"

namespace GUI {

namespace {

// Those that only show whether their window is enabled.
using SkinDefault = SkinRenderer<Window>;
using SkinItemTable = SkinRenderer<Window>;

template <class T> WindowRendererModule::Renderer row(const char* name) {
    return WindowRendererModule::of<T>(name);
}

}  // namespace

const WindowRendererModule& getWindowRendererModule() {
    static const WindowRendererModule module({
        row<SkinButton>("Skin/Button"),
        row<SkinDefault>("Skin/Default"),
        row<SkinEditbox>("Skin/Editbox"),
        row<SkinFrameWindow>("Skin/FrameWindow"),
        row<SkinItemEntry>("Skin/ItemEntry"),
        row<SkinItemListbox>("Skin/ItemListbox"),
        row<SkinListbox>("Skin/Listbox"),
        row<SkinListHeader>("Skin/ListHeader"),
        row<SkinListHeaderSegment>("Skin/ListHeaderSegment"),
        row<SkinMenu>("Skin/Menubar"),
        row<SkinMenuItem>("Skin/MenuItem"),
        row<SkinMultiColumnList>("Skin/MultiColumnList"),
        row<SkinMultiLineEditbox>("Skin/MultiLineEditbox"),
        row<SkinMenu>("Skin/PopupMenu"),
        row<SkinProgressBar>("Skin/ProgressBar"),
        row<SkinScrollablePane>("Skin/ScrollablePane"),
        row<SkinScrollbar>("Skin/Scrollbar"),
        row<SkinSlider>("Skin/Slider"),
        row<SkinStatic>("Skin/Static"),
        row<SkinStaticImage>("Skin/StaticImage"),
        row<SkinStaticText>("Skin/StaticText"),
        row<SkinSystemButton>("Skin/SystemButton"),
        row<SkinTabButton>("Skin/TabButton"),
        row<SkinTabControl>("Skin/TabControl"),
        row<SkinTitlebar>("Skin/Titlebar"),
        row<SkinToggleButton>("Skin/ToggleButton"),
        row<SkinTooltip>("Skin/Tooltip"),
        row<SkinTree>("Skin/Tree"),
        row<SkinTree>("Skin/GroupBtnTree"),
        row<SkinTree>("Skin/SpecialTree"),
        row<SkinItemTable>("Skin/ItemTable"),
        row<SkinItemCell>("Skin/ItemCell"),
        row<SkinItemCellGeneral>("Skin/ItemCellGeneral"),
        row<SkinRichEditbox>("Skin/RichEditbox"),
        row<SkinSkillBox>("Skin/SkillBox"),
        row<SkinProgressBarTwoValue>("Skin/ProgressBarTwoValue"),
        row<SkinCompnenttip>("Skin/CompnentTip"),
        row<SkinGameBox>("Skin/GameBox"),
        row<SkinIrregularFigure>("Skin/IrregularFigure"),
        row<SkinAnimationButton>("Skin/AnimationButton"),
        row<SkinIrregularButton>("Skin/IrregularButton"),
        row<SkinLinkText>("Skin/LinkText"),
        row<SkinAnimateText>("Skin/AnimateText"),
        row<SkinSwitch>("Skin/Switch"),
        row<SkinAutoScrollStaticText>("Skin/AutoScrollStaticText"),
    });
    return module;
}

}  // namespace GUI
