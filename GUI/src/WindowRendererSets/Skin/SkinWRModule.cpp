/*
 * Gathers the renderers of the skin set into one module, where each class is entered under a name
 * that begins with "Skin/". The list is filled when the module is constructed, and
 * getWindowRendererModule() hands out that single object. Several names can lead to one class
 * through the aliases below: the menu bar and the popup menu share SkinMenu, and three kinds of
 * tree share SkinTree. A change to such a class therefore alters the drawing under all of its
 * names.
 */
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

// These renderers only draw the look's state "Enabled" or "Disabled".
using SkinDefault = SkinRenderer<Window>;
using SkinItemTable = SkinRenderer<Window>;

// Renderers that draw in the same way share a class.
using SkinMenubar = SkinMenu;
using SkinPopupMenu = SkinMenu;
using SkinSpecialTree = SkinTree;
using SkinGroupBtnTree = SkinTree;

// All renderers that draw by a look, with the names that schemes use.
class SkinWRModule : public WindowRendererModule {
public:
    // An alias is the same type as its class, so the entries for "Skin/Menubar" and
    // "Skin/PopupMenu" differ only in their string. The string cannot be derived from the class
    // name: SkinCompnenttip is entered as "Skin/CompnentTip", with another capital letter. Keep
    // existing strings as they are when a class is renamed. A new renderer needs the include of
    // its header and one entry here.
    SkinWRModule()
        : WindowRendererModule({
              of<SkinButton>("Skin/Button"),
              of<SkinDefault>("Skin/Default"),
              of<SkinEditbox>("Skin/Editbox"),
              of<SkinFrameWindow>("Skin/FrameWindow"),
              of<SkinItemEntry>("Skin/ItemEntry"),
              of<SkinListHeader>("Skin/ListHeader"),
              of<SkinListHeaderSegment>("Skin/ListHeaderSegment"),
              of<SkinListbox>("Skin/Listbox"),
              of<SkinMenubar>("Skin/Menubar"),
              of<SkinMenuItem>("Skin/MenuItem"),
              of<SkinMultiColumnList>("Skin/MultiColumnList"),
              of<SkinMultiLineEditbox>("Skin/MultiLineEditbox"),
              of<SkinPopupMenu>("Skin/PopupMenu"),
              of<SkinProgressBar>("Skin/ProgressBar"),
              of<SkinScrollablePane>("Skin/ScrollablePane"),
              of<SkinScrollbar>("Skin/Scrollbar"),
              of<SkinSlider>("Skin/Slider"),
              of<SkinStatic>("Skin/Static"),
              of<SkinStaticImage>("Skin/StaticImage"),
              of<SkinStaticText>("Skin/StaticText"),
              of<SkinSystemButton>("Skin/SystemButton"),
              of<SkinTabButton>("Skin/TabButton"),
              of<SkinTabControl>("Skin/TabControl"),
              of<SkinTitlebar>("Skin/Titlebar"),
              of<SkinToggleButton>("Skin/ToggleButton"),
              of<SkinTooltip>("Skin/Tooltip"),
              of<SkinItemListbox>("Skin/ItemListbox"),
              of<SkinTree>("Skin/Tree"),
              of<SkinItemTable>("Skin/ItemTable"),
              of<SkinItemCell>("Skin/ItemCell"),
              of<SkinItemCellGeneral>("Skin/ItemCellGeneral"),
              of<SkinRichEditbox>("Skin/RichEditbox"),
              of<SkinSkillBox>("Skin/SkillBox"),
              of<SkinProgressBarTwoValue>("Skin/ProgressBarTwoValue"),
              of<SkinSpecialTree>("Skin/SpecialTree"),
              of<SkinCompnenttip>("Skin/CompnentTip"),
              of<SkinGroupBtnTree>("Skin/GroupBtnTree"),
              of<SkinGameBox>("Skin/GameBox"),
              of<SkinIrregularFigure>("Skin/IrregularFigure"),
              of<SkinAnimationButton>("Skin/AnimationButton"),
              of<SkinIrregularButton>("Skin/IrregularButton"),
              of<SkinLinkText>("Skin/LinkText"),
              of<SkinAnimateText>("Skin/AnimateText"),
              of<SkinSwitch>("Skin/Switch"),
              of<SkinAutoScrollStaticText>("Skin/AutoScrollStaticText"),
          }) {}
};

}  // namespace

// Callers see only the base type, because SkinWRModule is local to this source file.
const WindowRendererModule& getWindowRendererModule() {
    // The module is constructed at the first call and not at program start, so it does not depend
    // on the order in which static objects of other source files are initialised. Later calls
    // return the same object.
    static const SkinWRModule module;
    return module;
}

}  // namespace GUI
