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
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

void addStandardWindowFactories() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    factories.addFactory<AnimateText>();
    factories.addFactory<AnimationButton>();
    factories.addFactory<AutoScrollStaticText>();
    factories.addFactory<Checkbox>();
    factories.addFactory<ClippedContainer>();
    factories.addFactory<Combobox>();
    factories.addFactory<ComboDropList>();
    factories.addFactory<CompnentTip>();
    factories.addFactory<DragContainer>();
    factories.addFactory<Editbox>();
    factories.addFactory<FrameWindow>();
    factories.addFactory<GameBox>();
    factories.addFactory<GroupBox>();
    factories.addFactory<GroupBtnTree>();
    factories.addFactory<GroupButton>();
    factories.addFactory<GUISheet>();
    factories.addFactory<IrregularButton>();
    factories.addFactory<IrregularFigure>();
    factories.addFactory<ItemCell>();
    factories.addFactory<ItemCellGeneral>();
    factories.addFactory<ItemEntry>();
    factories.addFactory<ItemListbox>();
    factories.addFactory<ItemTable>();
    factories.addFactory<LinkText>();
    factories.addFactory<Listbox>();
    factories.addFactory<ListHeader>();
    factories.addFactory<ListHeaderSegment>();
    factories.addFactory<Menubar>();
    factories.addFactory<MenuItem>();
    factories.addFactory<MessageTip>();
    factories.addFactory<MultiColumnList>();
    factories.addFactory<MultiLineEditbox>();
    factories.addFactory<Panelbox>();
    factories.addFactory<PopupMenu>();
    factories.addFactory<ProgressBar>();
    factories.addFactory<ProgressBarTwoValue>();
    factories.addFactory<PushButton>();
    factories.addFactory<RadioButton>();
    factories.addFactory<RichEditbox>();
    factories.addFactory<ScrollablePane>();
    factories.addFactory<Scrollbar>();
    factories.addFactory<ScrolledContainer>();
    factories.addFactory<SkillBox>();
    factories.addFactory<Slider>();
    factories.addFactory<SpecialTree>();
    factories.addFactory<Spinner>();
    factories.addFactory<Switch>();
    factories.addFactory<TabButton>();
    factories.addFactory<TabControl>();
    factories.addFactory<Thumb>();
    factories.addFactory<Titlebar>();
    factories.addFactory<Tooltip>();
    factories.addFactory<Tree>();
}

}  // namespace GUI
