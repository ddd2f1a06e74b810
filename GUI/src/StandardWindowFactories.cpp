/*
 * Registers the widget classes with the window factory manager, so that windows of these types can
 * be created. System::start() calls the one method here after it has built the managers and before
 * it loads resources or creates the default windows. Both lists go through the same helper, so a
 * widget's list makes no difference to how it is registered.
 */
#include "GUI/include/elements/AnimateText.h"
#include "GUI/include/elements/AnimationButton.h"
#include "GUI/include/elements/AutoScrollStaticText.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/ClippedContainer.h"
#include "GUI/include/elements/Combobox.h"
#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/DragContainer.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/elements/GameBox.h"
#include "GUI/include/elements/GroupBox.h"
#include "GUI/include/elements/GroupBtnTree.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/GUISheet.h"
#include "GUI/include/elements/IrregularButton.h"
#include "GUI/include/elements/IrregularFigure.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ItemCellGeneral.h"
#include "GUI/include/elements/ItemListbox.h"
#include "GUI/include/elements/ItemTable.h"
#include "GUI/include/elements/LinkText.h"
#include "GUI/include/elements/Listbox.h"
#include "GUI/include/elements/Menus.h"
#include "GUI/include/elements/MessageTip.h"
#include "GUI/include/elements/MultiColumnList.h"
#include "GUI/include/elements/MultiLineEditbox.h"
#include "GUI/include/elements/Panelbox.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/ProgressBarTwoValue.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/RadioButton.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/ScrolledContainer.h"
#include "GUI/include/elements/SkillBox.h"
#include "GUI/include/elements/Slider.h"
#include "GUI/include/elements/SpecialTree.h"
#include "GUI/include/elements/Spinner.h"
#include "GUI/include/elements/Switch.h"
#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/TabControl.h"
#include "GUI/include/elements/Thumb.h"
#include "GUI/include/elements/Titlebar.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/elements/Tree.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

namespace {

// The fold over the comma operator makes one addFactory() call per type, from left to right in the
// order of the list. The manager is fetched through its singleton, which has to exist by then. An
// empty list would compile and do nothing.
template <class... Widgets> void addFactories() {
    (WindowFactoryManager::getSingleton().addFactory<Widgets>(), ...);
}

}  // namespace

// A new widget class needs its header above and its name in one of the lists. Some classes, such
// as ComboDropList, ItemEntry and MenuItem, have no header of their own name among the includes
// and come in through another one. Remove an include with that in mind, even if its name matches
// no entry.
void System::addStandardWindowFactories() {
    addFactories<GUISheet, DragContainer, ScrolledContainer, ClippedContainer, Checkbox, PushButton,
                 RadioButton, Combobox, ComboDropList, Editbox, FrameWindow, ItemEntry, Listbox,
                 ListHeader, ListHeaderSegment, Menubar, PopupMenu, MenuItem, MultiColumnList,
                 MultiLineEditbox, ProgressBar, ScrollablePane, Scrollbar, Slider, Spinner,
                 TabButton, TabControl, Thumb, Titlebar, Tooltip, ItemListbox, GroupBox, Tree>();
    // The widgets that were made for the game.
    addFactories<ItemTable, ItemCell, ItemCellGeneral, RichEditbox, GroupButton, MessageTip,
                 SkillBox, ProgressBarTwoValue, SpecialTree, CompnentTip, GroupBtnTree, GameBox,
                 Panelbox, IrregularFigure, AnimationButton, IrregularButton, LinkText, AnimateText,
                 Switch, AutoScrollStaticText>();
}

}  // namespace GUI
