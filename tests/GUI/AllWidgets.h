/*
 * Builds looks as XML text for a table of widget types and makes each type creatable by its name.
 * The constructor walks the table once: for each row, areas(), property() and parts() return
 * pieces of XML, which go to addLook together with the states, and a mapping then joins the new
 * type, the factory, the look and the renderer. Rows refer to each other by name, because the
 * children of a look are themselves types from the table. A derived fixture can loop over the same
 * table, so such loops pick up a new row without further code.
 */
#pragma once
// All types of widgets. Each has a renderer, and a look with the parts and areas that it needs.
#include "GUI/include/WindowFactoryManager.h"
#include "tests/GUI/elements/Lists.h"

namespace GUI {

// One row of the table. The last two fields default to empty texts, so a row names only what it
// needs: HBar stops after `parts`, while ListHeader passes an empty `parts` to reach `property`.
// The fields are plain pointers to literals, which lets the table be constexpr.
struct WidgetKind {
    const char* name;  // the window type is "GameLook/" and this name
    // The type whose factory creates the window. Rows may share one: VBar and HBar are both
    // GUI/Scrollbar and differ in their property.
    const char* widget;
    // Without the prefix "Skin/", which the constructor adds.
    const char* renderer;
    const char* parts = "";  // for each part: its type, and the end of its name
    // The one property that the look sets, or empty for none. The row holds only its name;
    // property() chooses the value.
    const char* property = "";
};

class AllWidgets : public Lists {
protected:
    // Texts for `parts` that several rows share. Types and name ends alternate, so the words must
    // come in pairs. A widget finds such a child by its own name plus the end, as in
    // dialog/widget__auto_vscrollbar__, so the ends can't be chosen freely.
    static constexpr const char *Bars = "VBar __auto_vscrollbar__ HBar __auto_hscrollbar__",
                                *VerticalBar = "VBar __auto_vscrollbar__",
                                *Steps =
                                    "Thumb __auto_thumb__ Button __auto_incbtn__ "
                                    "Button __auto_decbtn__";
    // Pane has to stay first, because a test takes Kinds[0] as the plain window that the others
    // are compared with. A row may use a type from a later row, as StaticText does with VBar: the
    // types of children are looked up when a window is created. Each type in `parts` must be the
    // name of a row.
    static constexpr WidgetKind Kinds[] = {
        {"Pane", "DefaultWindow", "Default"},
        {"Static", "DefaultWindow", "Static"},
        {"StaticImage", "DefaultWindow", "StaticImage"},
        {"StaticText", "DefaultWindow", "StaticText", Bars},
        {"DragContainer", "DragContainer", "Default"},
        {"ScrolledContainer", "ScrolledContainer", "Default"},
        {"ClippedContainer", "ClippedContainer", "Default"},
        {"Button", "GUI/PushButton", "Button"},
        {"SystemButton", "GUI/PushButton", "SystemButton"},
        {"Thumb", "GUI/Thumb", "Button"},
        {"Checkbox", "GUI/Checkbox", "ToggleButton"},
        {"RadioButton", "GUI/RadioButton", "ToggleButton"},
        {"GroupButton", "GUI/GroupButton", "ToggleButton"},
        {"Switch", "GUI/Switch", "Switch"},
        {"AnimationButton", "GUI/AnimationButton", "AnimationButton"},
        {"IrregularButton", "GUI/IrregularButton", "IrregularButton"},
        {"IrregularFigure", "GUI/IrregularFigure", "IrregularFigure"},
        {"VBar", "GUI/Scrollbar", "Scrollbar", Steps, "VerticalScrollbar"},
        {"HBar", "GUI/Scrollbar", "Scrollbar", Steps},
        {"Slider", "GUI/Slider", "Slider", "Thumb __auto_thumb__"},
        {"ProgressBar", "GUI/ProgressBar", "ProgressBar"},
        {"ProgressBarTwoValue", "GUI/ProgressBarTwoValue", "ProgressBarTwoValue"},
        {"Editbox", "GUI/Editbox", "Editbox"},
        {"MultiLineEditbox", "GUI/MultiLineEditbox", "MultiLineEditbox", Bars},
        {"RichEditbox", "GUI/RichEditbox", "RichEditbox", Bars},
        {"Spinner", "GUI/Spinner", "Default",
         "Editbox __auto_editbox__ Button __auto_incbtn__ Button __auto_decbtn__"},
        {"Listbox", "GUI/Listbox", "Listbox", Bars},
        {"ComboDropList", "GUI/ComboDropList", "Listbox", Bars},
        {"Combobox", "GUI/Combobox", "Default",
         "Editbox __auto_editbox__ ComboDropList __auto_droplist__ Button __auto_button__"},
        {"ItemEntry", "GUI/ItemEntry", "ItemEntry"},
        {"ItemListbox", "GUI/ItemListbox", "ItemListbox", Bars},
        {"ListHeaderSegment", "GUI/ListHeaderSegment", "ListHeaderSegment"},
        {"ListHeader", "GUI/ListHeader", "ListHeader", "", "SegmentWidgetType"},
        {"MultiColumnList", "GUI/MultiColumnList", "MultiColumnList",
         "VBar __auto_vscrollbar__ HBar __auto_hscrollbar__ ListHeader __auto_listheader__"},
        {"Tree", "GUI/Tree", "Tree", Bars},
        {"SpecialTree", "GUI/SpecialTree", "SpecialTree", VerticalBar},
        {"GroupBtnTree", "GUI/GroupBtnTree", "GroupBtnTree", VerticalBar},
        {"Panelbox", "GUI/Panelbox", "GroupBtnTree", VerticalBar},
        {"Menubar", "GUI/Menubar", "Menubar"},
        {"PopupMenu", "GUI/PopupMenu", "PopupMenu"},
        {"MenuItem", "GUI/MenuItem", "MenuItem"},
        {"ScrollablePane", "GUI/ScrollablePane", "ScrollablePane", Bars},
        {"GroupBox", "GUI/GroupBox", "Default", "Pane __auto_contentpane__"},
        {"TabButton", "GUI/TabButton", "TabButton"},
        {"TabControl", "GUI/TabControl", "TabControl",
         "Pane __auto_TabPane__ Pane __auto_TabPane__Buttons", "TabButtonType"},
        {"Titlebar", "GUI/Titlebar", "Titlebar"},
        {"FrameWindow", "GUI/FrameWindow", "FrameWindow",
         "Titlebar __auto_titlebar__ SystemButton __auto_closebutton__"},
        {"Tooltip", "GUI/Tooltip", "Tooltip"},
        {"CompnentTip", "GUI/CompnentTip", "CompnentTip"},
        {"MessageTip", "GUI/MessageTip", "Default", "RichEditbox __auto_richeditbox__"},
        {"ItemCell", "GUI/ItemCell", "ItemCell"},
        {"ItemCellGeneral", "GUI/ItemCellGeneral", "ItemCellGeneral"},
        {"SkillBox", "GUI/SkillBox", "SkillBox"},
        {"GameBox", "GUI/GameBox", "GameBox"},
        {"ItemTable", "GUI/ItemTable", "ItemTable"},
        {"LinkText", "GUI/LinkText", "LinkText"},
        {"AnimateText", "GUI/AnimateText", "AnimateText"},
        {"AutoScrollStaticText", "GUI/AutoScrollStaticText", "AutoScrollStaticText"},
    };

    AllWidgets() {
        for (const char* font : {"simhei-12", "hkhb-14"}) addFont(font);  // used by some widgets
        for (const WidgetKind& kind : Kinds) {
            const std::string type = std::string("GameLook/") + kind.name;
            // Each look gets the same areas and states, whether or not its widget asks for them.
            // This keeps the rows short, but a new widget that needs another state or area has to
            // have it added here for all.
            addLook(type, areas() + property(kind.property) + parts(kind.parts) +
                              states("Enabled Disabled Normal Hover Pushed SelectedNormal "
                                     "EnabledNormal EnabledPopupOpen"));
            // `type` is passed twice: as the new window type and as the name of the look that was
            // just added. Thumb, for example, becomes GameLook/Thumb, created by GUI/Thumb and
            // drawn by Skin/Button.
            WindowFactoryManager::getSingleton().addSkinWindowMapping(
                type, kind.widget, type, std::string("Skin/") + kind.renderer);
        }
    }

private:
    static std::string areas() {
        std::string all;
        for (const char* name : {"ImageArea",
                                 "ProgressAreaFrameEnable",
                                 "ProgressAreaFrameDisable",
                                 "ThumbTrackArea",
                                 "TextArea",
                                 "AniBtnRenderingArea",
                                 "TextRenderArea",
                                 "LinkTextRenderingArea",
                                 "ItemRenderingArea",
                                 "ItemRenderArea",
                                 "ViewableArea",
                                 "ClientWithTitleWithFrame",
                                 "GameBoxRenderingArea",
                                 "IrregularButtonRenderingArea",
                                 "TableRenderingArea",
                                 "IrregularFigureRenderingArea",
                                 "ItemCellRenderingArea",
                                 "SkillBoxRenderingArea",
                                 "SkillBoxEmptyRenderingArea",
                                 "WithFrameTextRenderArea"})
            all += area(name, 2);
        // These two areas only convey a size. It is absolute, 80 by 20 pixels, and so does not
        // change with the size of the widget.
        for (const char* name : {"ContentSize", "HasPopupContentSize"})
            all += std::string("<NamedArea name='") + name +
                   "'><Area><Dim type='Width'><AbsoluteDim value='80'/></Dim>"
                   "<Dim type='Height'><AbsoluteDim value='20'/></Dim></Area></NamedArea>";
        return all;
    }
    static std::string property(const std::string& name) {
        // Without this, a row that has no property would yield an element with an empty name.
        if (name.empty()) return "";
        // The first two properties hold the type of the windows that the widget creates for
        // itself, so their values must be names from the table. Any other name is taken for a
        // switch and turned on, so a new property of another sort needs its own case.
        const std::string value = name == "SegmentWidgetType" ? "GameLook/ListHeaderSegment"
                                  : name == "TabButtonType"   ? "GameLook/TabButton"
                                                              : "True";
        return "<Property name='" + name + "' value='" + value + "'/>";
    }
    // The child windows of a look, from the text of WidgetKind::parts. Scroll bars lie at the right
    // edge, which the other children leave free.
    static std::string parts(const char* names) {
        // The left edge is the parent's width minus 10, and the width is 10. In a parent 180
        // pixels wide the bar covers 170 to 180, over the full height. VBar and HBar get this same
        // strip, so they overlap in a widget that has both.
        const std::string edge =
            "<Area><Dim type='LeftEdge'><UnifiedDim scale='1' type='LeftEdge' offset='-10'/></Dim>"
            "<Dim type='TopEdge'><AbsoluteDim value='0'/></Dim><Dim type='Width'><AbsoluteDim "
            "value='10'/></Dim><Dim type='Height'><UnifiedDim scale='1' type='Height'/></Dim>"
            "</Area>";
        std::istringstream all(names);
        std::string look;
        // Takes two words per round and ends when no full pair is left, so an empty text yields no
        // children.
        for (std::string type, suffix; all >> type >> suffix;)
            look += "<Child type='GameLook/" + type + "' nameSuffix='" + suffix + "'>" +
                    (type == "VBar" || type == "HBar" ? edge : inset(0, 0, 10, 0)) + "</Child>";
        return look;
    }
};

}  // namespace GUI
