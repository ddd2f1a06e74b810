// Tests that every type of widget has to pass.
#include "tests/GUI/AllWidgets.h"

#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/RichEditboxComponents.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/Exceptions.h"

namespace GUI {
namespace {

class AllWidgetsTest : public AllWidgets {
protected:
    // Creates the widget as a layout would, in a new dialog.
    Window* open(const WidgetKind& kind) {
        windows().destroyWindow(dialog);
        dialog = make("dialog", sheet, Rect(100, 100, 500, 400));
        Window* const widget = make("dialog/widget", dialog, Rect(20, 20, 200, 100),
                                    std::string("GameLook/") + kind.name);
        widget->beginInitialisation();
        widget->setText("12");
        widget->endInitialisation();
        return widget;
    }
    void frame() {
        clock.advance(0.05);
        system().injectTimePulse(0.05f);
        system().renderGUI();
    }

    static String get(const Window& widget, const Property& property) try {
        return widget.getProperty(property.getName());
    } catch (const Exception&) {
        return {};
    }
    // Sets a property. Ignores exceptions, as the loading of a layout does.
    static void set(Window& widget, const Property& property, const String& value) try {
        widget.setProperty(property.getName(), value);
    } catch (const Exception&) {
    }

    Window* dialog = nullptr;
};

TEST_F(AllWidgetsTest, KnowTheirKinds) {
    for (const auto& [type, factory] : WindowFactoryManager::getSingleton().getIterator())
        EXPECT_TRUE(std::any_of(std::begin(Kinds), std::end(Kinds),
                                [&](const WidgetKind& kind) { return type == kind.widget; }))
            << type << " is missing";
}

TEST_F(AllWidgetsTest, GoWithTheirLayout) {
    const auto& all = windows().getIterator();
    const size_t before = all.size();
    for (const WidgetKind& kind : Kinds) {
        for (const bool used : {false, true}) {
            Window* const widget = open(kind);
            frame();
            if (used) {
                dialog->setTooltipText("tip");
                const auto component = std::make_shared<RichEditboxTextComponent>("a");
                if (auto* const tip = dynamic_cast<Tooltip*>(widget)) tip->setTargetWindow(dialog);
                if (auto* const tip = dynamic_cast<CompnentTip*>(widget))
                    tip->SetTargetCompnent(component.get(), false);
                tap(130, 130);
                for (int i = 0; i < 5; ++i) frame();
                press(290, 190);
            }
            windows().destroyWindow(std::exchange(dialog, nullptr));
            for (int i = 0; i < 2; ++i) frame();
            EXPECT_EQ(all.size(), before) << kind.name << " " << used;
            while (all.size() > before) windows().destroyWindow(all.rbegin()->second);
        }
    }
}

// No value of a property may crash a widget, because a damaged layout can hold any text. First each
// property is tested alone, then all of them get the same value.
TEST_F(AllWidgetsTest, BearAnyValueOfAProperty) {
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
        WindowRef<> widget = open(kind);
        const std::vector<Property*> properties = widget->getPropertyIterator();
        const auto setTo = [&](const Property& property, const String& value) {
            if (!widget) widget = open(kind);  // some tips destroy themselves
            set(*widget.get(), property, value);
        };
        for (const Property* property : properties) {
            const String former = get(*widget.get(), *property);
            for (const String value : Values) {
                setTo(*property, value);
                frame();
            }
            setTo(*property, former);
        }
        for (const String value : Values) {
            for (const Property* property : properties) setTo(*property, value);
            frame();
            widget = open(kind);
        }
    }
}

}  // namespace
}  // namespace GUI
