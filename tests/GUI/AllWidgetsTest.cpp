// Tests that every type of widget has to pass.
#include "tests/GUI/AllWidgets.h"

#include <set>

#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/RichEditboxComponents.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Exceptions.h"

namespace GUI {
namespace {

// The fixture keeps at most one dialog open. Its base class has registered the types by the time a
// test starts, so each test can loop over Kinds and open them one after another.
class AllWidgetsTest : public AllWidgets {
protected:
    // Creates the widget as a layout would, in a new dialog.
    Window* open(const WidgetKind& kind) {
        // Removes the former dialog together with its widget, which frees the names "dialog" and
        // "dialog/widget" for the new windows, as window names have to be unique. Any pointer from
        // an earlier open() is invalid from here on. On the first call `dialog` is still null.
        windows().destroyWindow(dialog);
        dialog = make("dialog", sheet, Rect(100, 100, 500, 400));
        Window* const widget = make("dialog/widget", dialog, Rect(20, 20, 200, 100),
                                    std::string("GameLook/") + kind.name);
        widget->beginInitialisation();
        // Set during the initialisation, as a layout sets its properties. The two characters also
        // give TellOfAChangedSettingOnce room to put the caret at index 1 and to select one
        // character.
        widget->setText("12");
        widget->endInitialisation();
        return widget;
    }
    void frame() {
        // The test's clock and the GUI's time pulse must advance by the same step, or the two
        // would disagree about the time. Five frames make a quarter of a second.
        clock.advance(0.05);
        system().injectTimePulse(0.05f);
        system().renderGUI();
    }

    static String get(const Window& widget, const Property& property) try {
        // The try block covers the whole function, so a property that can't be read yields an
        // empty text instead of ending the test.
        return widget.getProperty(property.getName());
    } catch (const Exception&) {
        return {};
    }
    // Sets a property. Ignores exceptions, as the loading of a layout does.
    static void set(Window& widget, const Property& property, const String& value) try {
        // Only the GUI's own exceptions are swallowed. An exception of another kind still leaves
        // the function and fails the test.
        widget.setProperty(property.getName(), value);
    } catch (const Exception&) {
    }

    // The window manager owns the dialog; this pointer only refers to it. A test that destroys the
    // dialog itself must reset the pointer, because open() hands it to destroyWindow again.
    Window* dialog = nullptr;
};

// Goes from the factories to the table: each registered factory must be the `widget` of some row.
// A widget that is registered but not listed in Kinds fails here under its type, instead of
// silently being left out of the other tests.
TEST_F(AllWidgetsTest, KnowTheirKinds) {
    for (const auto& [type, factory] : WindowFactoryManager::getSingleton().getIterator())
        EXPECT_TRUE(std::any_of(std::begin(Kinds), std::end(Kinds),
                                [&](const WidgetKind& kind) { return type == kind.widget; }))
            << type << " is missing";
}

TEST_F(AllWidgetsTest, GoWithTheirLayout) {
    // `all` has to show the current windows, since its size is read again after each dialog. The
    // first count is taken while no dialog is open, so it is the number to which every round must
    // return.
    const auto& all = windows().getIterator();
    const size_t before = all.size();
    for (const WidgetKind& kind : Kinds) {
        // Each kind is opened twice, first only drawn and then also used, because use can create
        // further windows, such as tips or lists that pop up.
        for (const bool used : {false, true}) {
            Window* const widget = open(kind);
            frame();
            if (used) {
                dialog->setTooltipText("tip");
                // The tip receives only a plain pointer. This block holds the component, so it
                // lives through the five frames below, in which the tip can draw it.
                const auto component = std::make_shared<RichEditboxTextComponent>("a");
                // For any other kind the cast gives null and the step is left out. The same goes
                // for the next cast.
                if (auto* const tip = dynamic_cast<Tooltip*>(widget)) tip->setTargetWindow(dialog);
                if (auto* const tip = dynamic_cast<CompnentTip*>(widget))
                    tip->SetTargetCompnent(component.get(), false);
                tap(130, 130);
                for (int i = 0; i < 5; ++i) frame();
                // No frame follows before the dialog is destroyed, so the widget goes away
                // directly after this input, while it may still be reacting to it.
                press(290, 190);
            }
            // std::exchange clears `dialog` before the window is destroyed, so the next open()
            // does not destroy it a second time.
            windows().destroyWindow(std::exchange(dialog, nullptr));
            // These frames run without the dialog. They let the GUI finish any clean-up that it
            // puts off, and would reveal a part of it that still uses a destroyed window.
            for (int i = 0; i < 2; ++i) frame();
            // A window that outlives its dialog is reported here under its kind. The loop below
            // then destroys what is left over, so that the next kind starts from `before` again
            // and does not fail for the same window.
            EXPECT_EQ(all.size(), before) << kind.name << " " << used;
            while (all.size() > before) windows().destroyWindow(all.rbegin()->second);
        }
    }
}

// No value of a property may crash a widget, because a damaged layout can hold any text. First each
// property is tested alone, then all of them get the same value.
TEST_F(AllWidgetsTest, BearAnyValueOfAProperty) {
    // The numbers lie at or beyond the limits of the usual types: 4294967295 fits 32 bits only
    // without a sign, 1e30 fits a float but no integer, and nan passes many range checks because
    // each comparison with it is false. The rest are a switch, a plain word, and the text forms of
    // points, sizes, scales with offsets, areas and list columns, with huge or negative numbers.
    static const char* const Values[] = {"999999999",
                                         "-999999999",
                                         "4294967295",
                                         "1e30",
                                         "-1e30",
                                         "nan",
                                         "True",
                                         "text",
                                         "x:1e9 y:1e9",
                                         "w:-1e9 h:1e9",
                                         "{1e9,1e9}",
                                         "{{0,1e9},{1e9,0}}",
                                         "{{0,-1e9},{0,1e9},{-1e9,0},{0,1e9}}",
                                         "text:a width:{1e9,1e9} id:1"};
    for (const WidgetKind& kind : Kinds) {
        SCOPED_TRACE(kind.name);
        // The reference becomes empty when its window is destroyed, which a plain pointer could
        // not show. setTo relies on this.
        WindowRef<> widget = open(kind);
        // The list is used long after the widget that supplied it has been replaced by another of
        // its kind. So the Property objects must not belong to a single window.
        const std::vector<Property*> properties = widget->getPropertyIterator();
        const auto setTo = [&](const Property& property, const String& value) {
            if (!widget) widget = open(kind);  // some tips destroy themselves
            set(*widget.get(), property, value);
        };
        for (const Property* property : properties) {
            // Read before the first bad value, so that it can be restored below and the next
            // property is tested on an otherwise normal widget. If it can't be read, the empty
            // text is written back.
            const String former = get(*widget.get(), *property);
            for (const String value : Values) {
                setTo(*property, value);
                // One frame per value, because a bad number may do its harm only when the widget
                // is updated or drawn, not when it is set.
                frame();
            }
            // Also opens a new widget if the last frame destroyed the old one, so that the next
            // property can be read.
            setTo(*property, former);
        }
        // The second pass draws only after all properties have taken the value, so bad settings
        // meet each other. Restoring them one by one could leave traces, therefore each value ends
        // with a new widget.
        for (const String value : Values) {
            for (const Property* property : properties) setTo(*property, value);
            frame();
            widget = open(kind);
        }
    }
}

// A widget is a window, so it also has to fire the events that any window fires. The exceptions are
// events that a widget fires at other times, or not at all.
TEST_F(AllWidgetsTest, FireTheEventsOfAnyWindow) {
    // What the mouse steps at the end of `use` cause, in this order. The text serves twice: as the
    // end of the expected list, and as the exception for kinds that handle the mouse in their own
    // way.
    const std::string pointer =
        ":MouseEnter :MouseMove :Activated :CaptureGained :MouseButtonDown :CaptureLost "
        ":MouseButtonUp :MouseClick :MouseWheel :MouseLeave";
    // The part of `pointer` that belongs to pressing the button. In this test the name hides the
    // fixture's function press().
    const std::string press = ":Activated :CaptureGained :MouseButtonDown :CaptureLost";
    const std::map<std::string, std::string> exceptions{
        {"Editbox", ":CaptureLost"},
        {"MultiLineEditbox", ":CaptureLost"},
        {"RichEditbox", ":CaptureLost"},
        {"ComboDropList", press + " :MouseWheel :MouseLeave :Hidden"},
        {"Combobox", pointer},
        {"PopupMenu", pointer},
        {"Tooltip", pointer},
        {"TabButton", ":MouseMove :MouseWheel"},
        {"TabControl", ":FontChanged"},
        {"CompnentTip", ":AlphaChanged"},
        {"MessageTip", ":AlphaChanged :MouseWheel :RemovedChild"},
        {"ItemCellGeneral", press + " :Sized"},
        {"SkillBox", press + " :Sized :MouseEnter :MouseLeave"},
        {"GameBox", press + " :Sized"}};
    const auto use = [&](const WidgetKind& kind) {
        Window* const widget = open(kind);
        frame();
        // The mouse has to reach the widget itself and not a child that lies over it, such as a
        // scroll bar or an edit box. The next line makes sure that the widget does not let the
        // mouse through as well.
        widget->setAllChildrenMousePassThroughEnabled(true);
        widget->setMousePassThroughEnabled(false);
        // Some kinds may start hidden. Showing the widget before the listeners are added keeps
        // this extra event out of the result.
        widget->show();
        // Drops what was logged before, so that the result holds only the steps below.
        log.take();
        log.listen(
            *widget, "",
            {"TextChanged",   "AlphaChanged",  "Hidden",      "Shown",        "Disabled",
             "Enabled",       "Sized",         "AddedChild",  "RemovedChild", "FontChanged",
             "WindowUpdate",  "MouseEnter",    "MouseMove",   "Activated",    "MouseButtonDown",
             "CaptureGained", "MouseButtonUp", "CaptureLost", "MouseClick",   "MouseWheel",
             "MouseLeave"});
        widget->setText("34");
        widget->setAlpha(0.4f);
        widget->hide();
        widget->show();
        widget->disable();
        widget->enable();
        // A scale of 0 and an offset of 77, so 77 pixels whatever the height of the dialog.
        widget->setHeight({0, 77});
        Window* const child = windows().createWindow("DefaultWindow", "child");
        widget->addChildWindow(child);
        widget->removeChildWindow(child);
        // Once removed, the child has no parent that would take it along when the dialog is
        // destroyed. It must also be gone before the next kind creates a window with the same
        // name.
        windows().destroyWindow(child);
        widget->setFont("simhei-12");
        // The flash accounts for the AlphaChanged, WindowUpdate and AlphaChanged that follow
        // FontChanged in the expected list. A single time pulse is used instead of frame(), so
        // that there is exactly one WindowUpdate.
        widget->StartFlash(1);
        system().injectTimePulse(0.1f);
        widget->StopFlash();

        // Read only now, because the steps above have changed the height. The point lies 5 pixels
        // inside the upper left corner, and Left and Top are subtracted because slide and tap
        // count from there.
        const Rect& area = widget->getUnclippedOuterRect();
        const float x = area.d_left + 5 - Left, y = area.d_top + 5 - Top;
        slide(x, y);
        tap(x, y);
        system().injectMouseWheelChange(1);
        // Moves the mouse out of the dialog, which gives the final MouseLeave.
        slide(600, 500);
        return log.take();
    };
    // Returns the events without the words in `left`, wherever and however often they occur. The
    // blank behind each word prevents a match with the start of a longer one: ":Hidden :Sized"
    // without ":Sized" gives ":Hidden ". Since each kept word is followed by one blank, two
    // results can be compared directly.
    const auto without = [](const std::string& events, const std::string& left) {
        std::istringstream words(events);
        std::string all;
        for (std::string word; words >> word;)
            if ((left + " ").find(word + " ") == std::string::npos) all += word + " ";
        return all;
    };
    const std::string plain = use(Kinds[0]);
    // The list of the plain window is also written out. Comparing the kinds only with each other
    // would not reveal a change that affects all of them alike.
    EXPECT_EQ(plain,
              ":TextChanged :AlphaChanged :Hidden :Shown :Disabled :Enabled :Sized :AddedChild "
              ":RemovedChild :FontChanged :AlphaChanged :WindowUpdate :AlphaChanged " +
                  pointer);
    for (const WidgetKind& kind : Kinds) {
        const auto found = exceptions.find(kind.name);
        const std::string left = found == exceptions.end() ? "" : found->second;
        // The exceptions are taken out of both lists, so an event named there is not checked for
        // this kind at all, neither its place nor its number. A kind without an entry has to match
        // the plain window completely.
        EXPECT_EQ(without(use(kind), left), without(plain, left)) << kind.name;
    }
}

TEST_F(AllWidgetsTest, TellOfAChangedSettingOnce) {
    // Each value must differ from the widget's initial one, or there would be no change to tell
    // of. It is also compared as text with what the widget returns, so it needs the same spelling,
    // such as 0.250000 for a quarter. The events bear the names that each widget uses: a changed
    // MultiSelect is MuliselectModeChanged for Listbox but MultiSelectModeChanged for ItemListbox.
    const struct {
        const char *kind, *property, *value, *event;
    } cases[] = {
        {"DragContainer", "DragAlpha", "0.250000", "DragAlphaChanged"},
        {"DragContainer", "DragThreshold", "3.000000", "DragThresholdChanged"},
        {"DragContainer", "DraggingEnabled", "False", "DragEnabledChanged"},
        {"ScrolledContainer", "ContentPaneAutoSized", "False", "AutoSizeSettingChanged"},
        {"Checkbox", "Selected", "True", "CheckStateChanged"},
        {"RadioButton", "Selected", "True", "SelectStateChanged"},
        {"GroupButton", "Selected", "True", "SelectStateChanged"},
        {"HBar", "PageSize", "3.000000", "ScrollConfigChanged"},
        {"HBar", "StepSize", "3.000000", "ScrollConfigChanged"},
        {"HBar", "OverlapSize", "3.000000", "ScrollConfigChanged"},
        {"HBar", "DocumentSize", "3.000000", "ScrollConfigChanged"},
        {"HBar", "ScrollPosition", "0.500000", "ScrollPosChanged"},
        {"Slider", "CurrentValue", "0.500000", "ValueChanged"},
        {"ProgressBar", "CurrentProgress", "0.500000", "ProgressChanged"},
        {"Editbox", "MaskText", "True", "MaskRenderChanged"},
        {"Editbox", "MaskCodepoint", "43", "MaskCPChanged"},
        {"Editbox", "ReadOnly", "True", "ReadOnlyChanged"},
        {"Editbox", "CaratIndex", "1", "TextCaratMoved"},
        {"Editbox", "MaxTextLength", "3", "MaxTextLenChanged"},
        {"Editbox", "SelectionLength", "1", "TextSelectChanged"},
        {"Editbox", "ValidationString", "\\d*", "ValidatorChanged"},
        {"MultiLineEditbox", "ReadOnly", "True", "ReadOnlyChanged"},
        {"MultiLineEditbox", "WordWrap", "False", "WordWrapModeChanged"},
        {"MultiLineEditbox", "CaratIndex", "1", "CaratMoved"},
        {"MultiLineEditbox", "MaxTextLength", "3", "MaximumTextLengthChanged"},
        {"MultiLineEditbox", "SelectionLength", "1", "TextSelectionChanged"},
        {"MultiLineEditbox", "ForceVertScrollbar", "True", "VertScrollbarModeChanged"},
        {"RichEditbox", "ReadOnly", "True", "ReadOnlyChanged"},
        {"RichEditbox", "WordWrap", "False", "WordWrapModeChanged"},
        {"RichEditbox", "MaxTextLength", "3", "MaximumTextLengthChanged"},
        {"RichEditbox", "ForceVertScrollbar", "True", "VertScrollbarModeChanged"},
        {"Spinner", "StepSize", "3.000000", "StepChanged"},
        {"Spinner", "CurrentValue", "3.000000", "ValueChanged"},
        {"Spinner", "MaximumValue", "30.000000", "MaximumValueChanged"},
        {"Spinner", "MinimumValue", "3.000000", "MinimumValueChanged"},
        {"Listbox", "Sort", "True", "SortModeChanged"},
        {"Listbox", "MultiSelect", "True", "MuliselectModeChanged"},
        {"Listbox", "ForceHorzScrollbar", "True", "HorzScrollModeChanged"},
        {"Listbox", "ForceVertScrollbar", "True", "VertScrollModeChanged"},
        {"Combobox", "ReadOnly", "True", "ReadOnlyChanged"},
        {"Combobox", "SortList", "True", "SortModeChanged"},
        {"Combobox", "CaratIndex", "1", "CaratMoved"},
        {"Combobox", "ValidationString", "\\d*", "ValidationStringChanged"},
        {"Combobox", "MaxEditTextLength", "3", "MaximumTextLengthChanged"},
        {"Combobox", "EditSelectionLength", "1", "TextSelectionChanged"},
        {"Combobox", "ForceHorzScrollbar", "True", "HorzScrollbarModeChanged"},
        {"Combobox", "ForceVertScrollbar", "True", "VertScrollbarModeChanged"},
        {"ItemListbox", "SortMode", "Descending", "SortModeChanged"},
        {"ItemListbox", "SortEnabled", "True", "SortEnabledChanged"},
        {"ItemListbox", "MultiSelect", "True", "MultiSelectModeChanged"},
        {"ItemListbox", "ForceHorzScrollbar", "True", "HorzScrollbarModeChanged"},
        {"ItemListbox", "ForceVertScrollbar", "True", "VertScrollbarModeChanged"},
        {"ListHeaderSegment", "Sizable", "False", "SizingSettingChanged"},
        {"ListHeaderSegment", "Dragable", "False", "MovableSettingChanged"},
        {"ListHeaderSegment", "Clickable", "False", "ClickableSettingChanged"},
        {"ListHeaderSegment", "SortDirection", "Descending", "SortDirectionChanged"},
        {"ListHeader", "ColumnsMovable", "False", "DragMoveSettingChanged"},
        {"ListHeader", "ColumnsSizable", "False", "DragSizeSettingChanged"},
        {"ListHeader", "SortSettingEnabled", "False", "SortSettingChanged"},
        {"ListHeader", "SortDirection", "Descending", "SortDirectionChanged"},
        {"MultiColumnList", "SelectionMode", "CellSingle", "SelectModeChanged"},
        {"MultiColumnList", "NominatedSelectionRow", "3", "NomSelRowChanged"},
        {"MultiColumnList", "SortDirection", "Descending", "SortDirChanged"},
        {"MultiColumnList", "ForceHorzScrollbar", "True", "HorzBarModeChanged"},
        {"MultiColumnList", "ForceVertScrollbar", "True", "VertBarModeChanged"},
        {"Tree", "MultiSelect", "True", "MuliselectModeChanged"},
        {"Tree", "ForceHorzScrollbar", "True", "HorzScrollModeChanged"},
        {"Tree", "ForceVertScrollbar", "True", "VertScrollModeChanged"},
        {"ScrollablePane", "ForceHorzScrollbar", "True", "HorzScrollbarModeChanged"},
        {"ScrollablePane", "ForceVertScrollbar", "True", "VertScrollbarModeChanged"},
        {"ScrollablePane", "ContentPaneAutoSized", "False", "AutoSizeSettingChanged"},
        {"FrameWindow", "RollUpState", "True", "RollupToggled"},
        {"Tooltip", "FadeTime", "3.000000", "FadeTimeChanged"},
        {"Tooltip", "HoverTime", "3.000000", "HoverTimeChanged"},
        {"Tooltip", "DisplayTime", "3.000000", "DisplayTimeChanged"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.kind) + " " + c.property);
        // open() reads only the name of the kind, so the other fields can stay empty.
        Window* const widget = open({c.kind, "", ""});
        log.listen(widget, {c.event});
        // The first round changes the setting and the second sets the same value again. Only the
        // first may fire, so the log must hold the event a single time.
        for (int i = 0; i < 2; ++i) widget->setProperty(c.property, c.value);
        EXPECT_EQ(widget->getProperty(c.property), c.value);
        EXPECT_EQ(log.take(), std::string("dialog/widget:") + c.event);
    }
}

// Each property takes another value, and then the first one again. The properties in `Dependent`
// are left out, because their values depend on content that the widget does not have here.
TEST_F(AllWidgetsTest, KeepTheValuesOfTheirProperties) {
    static const std::set<String> Dependent{
        "HorzExtent",         "VertExtent",         "ContentArea",  "ChildExtentsArea",
        "SelectionStart",     "EditSelectionStart", "RowCount",     "HorzScrollPosition",
        "VertScrollPosition", "InitialTab",         "SortColumnID", "NominatedSelectionColumnID"};
    const auto otherThan = [](std::string value) {
        if (value == "True") return std::string("False");
        if (value == "False") return std::string("True");
        // Raises the first digit below 9 by one, so "0.500000" becomes "1.500000" and "90" becomes
        // "91". A 9 is passed over, because the character after it is no digit. A text without
        // such a digit comes back unchanged.
        const size_t digit = value.find_first_of("012345678");
        if (digit != std::string::npos) ++value[digit];
        return value;
    };
    size_t changed = 0;
    // The list is copied into a vector, because the open() in the loop destroys the widget that
    // supplied it.
    for (const WidgetKind& kind : Kinds)
        for (const Property* property : std::vector(open(kind)->getPropertyIterator())) {
            // What the sheet has too is taken as common to all windows and left out, so the test
            // covers what the kinds add. Only names are compared.
            if (sheet->isPropertyPresent(property->getName()) ||
                Dependent.count(property->getName()))
                continue;
            // A new widget for each property, so that a value set for one can't influence the
            // next.
            Window& widget = *open(kind);
            // Some properties may take another value only while the widget is selectable. As this
            // comes before the first reading, Selectable itself is tested from True to False and
            // back.
            if (widget.isPropertyPresent("Selectable")) widget.setProperty("Selectable", "True");
            const String former = get(widget, *property);
            const String other = otherThan(former.c_str());
            for (const String& value : {other, former}) {
                set(widget, *property, value);
                // set() hides a refused value, but then the widget still returns the old one and
                // the comparison fails.
                EXPECT_EQ(get(widget, *property), value) << kind.name << " " << property->getName();
            }
            // Adds 1 if the property really got another value. If it can't be read, both texts are
            // empty and the checks above pass without proving anything.
            changed += other != former;
        }
    // Guards against such empty passes: if reading failed everywhere, or otherThan found nothing
    // to change, the loop would succeed but this count would stay too low.
    EXPECT_GT(changed, 100u);
}

}  // namespace
}  // namespace GUI
