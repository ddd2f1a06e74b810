#pragma once

#include <vector>

#include "GUI/include/Window.h"

namespace GUI {

class TabButton;

// Shows one of several windows, and a button for each of them. Each window that is added becomes a
// tab.
class TabControl : public Window {
public:
    enum TabPanePosition { Top, Bottom, Left };

    static inline const String EventNamespace{"TabControl"};
    static inline const String WidgetTypeName{"GUI/TabControl"};
    static inline const String EventSelectionChanged{"TabSelectionChanged"};
    static inline const String ContentPaneNameSuffix{"__auto_TabPane__"};
    static inline const String TabButtonPaneNameSuffix{"__auto_TabPane__Buttons"};
    static inline const String ButtonScrollLeftSuffix{"__auto_TabPane__ScrollLeft"};
    static inline const String ButtonScrollRightSuffix{"__auto_TabPane__ScrollRight"};
    static inline const String TabButtonNameSuffix{"__auto_btn"};

    TabControl(const String& type, const String& name);

    // --- Tabs. `index` is the position of a tab's button, and `name` the name of its window.
    void addTab(Window* window);
    void removeTab(size_t index) { removeContents(getTabContentsAtIndex(index)); }
    void removeTab(const String& name) { removeContents(getTabContents(name)); }
    size_t getTabCount() const { return d_tabs.size(); }
    Window* getTabContents(const String& name) const;  // null if there is none
    Window* getTabContents(size_t child) const;        // a child of getTabPane(), by its index
    Window* getTabContentsAtIndex(size_t index) const;
    TabButton* getTabButtonAtIndex(size_t index) const;
    // Throws if the window is no tab.
    TabButton* getButtonForTabContents(const Window* window) const;
    Window* getTabPane() const;
    Window* getTabButtonPane() const;

    // --- The selected tab
    void setSelectedTab(const String& name) { selectTab(getTabContents(name)); }
    void setSelectedTab(size_t child) { selectTab(getTabContents(child)); }
    void setSelectedTabAtIndex(size_t index) { selectTab(getTabContentsAtIndex(index)); }
    size_t getSelectedTabIndex() const;  // throws if no tab is selected
    bool isTabContentsSelected(const Window* window) const;
    // The index of the selected tab, or 0 if none is selected. A layout sets it before the tabs
    // exist, so endInitialisation() applies it again.
    uint32_t getInitialTab() const;
    void setInitialTab(uint32_t index);

    // --- Settings
    const UDim& getTabHeight() const { return d_tabHeight; }
    void setTabHeight(const UDim& height);
    const UDim& getTabTextPadding() const { return d_tabTextPadding; }
    void setTabTextPadding(const UDim& padding);
    TabPanePosition getTabPanePosition() const { return d_panePosition; }
    void setTabPanePosition(TabPanePosition position);

    void setLookNFeel(const String& look) override;
    void initialiseComponents() override;
    void endInitialisation() override;
    void performChildWindowLayout() override;
    void onFontChanged(WindowEventArgs& e) override;

protected:
    virtual void onSelectionChanged(WindowEventArgs& e);
    void drawSelf(const RenderingContext&) override {}
    void addChild_impl(Window* window) override;
    void removeChild_impl(Window* window) override;
    int writeChildWindowsXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "TabControl" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "TabControl"; }

private:
    struct Tab {
        Window* window;
        WindowRef<TabButton> button;
        Event::ScopedConnection textChanged;

        bool isSelected() const;
    };

    TabButton* createTabButton(const Window& window) const;
    void removeContents(Window* window);
    void forgetTab(const Window& window);
    void selectTab(const Window* window);
    void placeButton(size_t index);
    bool handleContentRemoved(const EventArgs& e);
    bool handleContentTextChanged(const EventArgs& e);
    bool handleTabButtonClicked(const EventArgs& e);

    UDim d_tabHeight{0, 30};
    UDim d_tabTextPadding{0, 5};
    TabPanePosition d_panePosition = Top;
    std::vector<Tab> d_tabs;
    uint32_t d_initialTab = 0;
};

}  // namespace GUI
