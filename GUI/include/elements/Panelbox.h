#pragma once

#include "GUI/include/elements/Combobox.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/elements/RowList.h"

namespace GUI {

// A row of a Panelbox: a picture with texts. An open row is higher and shows more texts. The code
// that creates a row also owns it.
class PanelItem : public RowItem {
public:
    // A hidden row has no height.
    PanelItem(const String& name, const String& introduction, const String& extra,
              const String& tips, int32_t id, void* itemData, bool hidden)
        : RowItem(name, static_cast<uint32_t>(id), itemData, false, false),
          d_introduction(introduction),
          d_extra(extra),
          d_tips(tips),
          d_hidden(hidden) {}

    bool isOpen() const { return d_open; }
    virtual void toggleIsOpen() { d_open = !d_open; }
    bool isHidden() const { return d_hidden; }
    virtual bool isActive() const { return true; }  // false: the row is drawn as disabled

    Size getSize() const;  // the size of the background picture; 0 x 0 for a hidden row
    void draw(GeometryBuffer& buffer, const Rect& row, float alpha, const Rect& clipper) const;
    virtual bool operator<(const PanelItem& other) const { return getKey() < other.getKey(); }
    virtual bool operator>(const PanelItem& other) const { return getKey() > other.getKey(); }

protected:
    // The colours at the top and the bottom of a line of text, and that of its outline. 0 means no
    // outline.
    struct Style {
        uint32_t top, bottom, outline;
    };
    // Draws images and texts in a row. Their positions are relative to the row.
    struct Canvas {
        GeometryBuffer& buffer;
        const Rect& row;
        float alpha;
        const Rect& clipper;

        void drawImage(const char* name, const Vector2& offset) const;
        // Centres the text horizontally in the row.
        void drawLine(const String& text, float top, const Style& style) const;
        void drawText(const String& text, const Vector2& offset, const Style& style) const;
    };
    static constexpr Style NameStyle{0xFFFFEF42, 0xFFFFBB05, 0xFF5F4100};
    static constexpr Style IntroductionStyle{0xFF00B3FE, 0xFF00B3FE, 0xFF082143};
    static constexpr Style TipsStyle{0xFF0DB900, 0xFF0DB900, 0xFF00103C};

    virtual void drawTexts(const Canvas& canvas) const = 0;
    int32_t getKey() const { return static_cast<int32_t>(getID()); }

    String d_introduction;
    String d_extra;
    String d_tips;

private:
    const Image* getBackground() const;

    bool d_hidden;
    bool d_open = false;
};

// An achievement. In a panel box, the latest achievement comes first, and those that are not
// reached yet come last.
class PanelChengJiuItem : public PanelItem {
public:
    // The finish time is 0 if the achievement is not reached yet.
    PanelChengJiuItem(const String& name, const String& introduction, const String& extra,
                      const String& tips, bool showsProgress, int64_t finishTime, int32_t id,
                      void* itemData = nullptr, bool hidden = false)
        : PanelItem(name, introduction, extra, tips, id, itemData, hidden),
          d_showsProgress(showsProgress),
          d_finishTime(finishTime) {}

    bool isActive() const override { return d_finishTime > 0; }
    int64_t getFinishTime() const { return d_finishTime; }
    void SetFinishTime(int64_t time) { d_finishTime = time; }
    bool isProgressShown() const { return d_showsProgress; }
    bool operator<(const PanelItem& other) const override;
    bool operator>(const PanelItem& other) const override { return other < *this; }

protected:
    void drawTexts(const Canvas& canvas) const override;

private:
    bool d_showsProgress;
    int64_t d_finishTime;
};

// A title of honour that a player can earn.
class PanelChengWeiItem : public PanelItem {
public:
    PanelChengWeiItem(const String& name, const String& introduction, const String& extra,
                      const String& tips, int32_t id, void* itemData = nullptr)
        : PanelItem(name, introduction, extra, tips, id, itemData, false) {}

protected:
    void drawTexts(const Canvas& canvas) const override;
};

// An adventure of the player.
class PanelQiYuanItem : public PanelItem {
public:
    PanelQiYuanItem(const String& name, const String& introduction, const String& extra,
                    const String& tips, int32_t state, int32_t id, void* itemData = nullptr)
        : PanelItem(name, introduction, extra, tips, id, itemData, false), d_state(state) {}

    bool isActive() const override { return d_state != 0; }
    int32_t getState() const { return d_state; }

protected:
    void drawTexts(const Canvas& canvas) const override;

private:
    int32_t d_state;
};

using PanelboxEventArgs = RowEventArgs<PanelItem>;

// A list of rows, of which at most one is open. The box creates controls and places them in the
// open row, but does not set their content.
class Panelbox : public RowList<PanelItem> {
public:
    enum PanelType { Progress = 1, Button, Choice };  // the controls in the open row

    static inline const String EventNamespace{"Panelbox"};
    static inline const String WidgetTypeName{"GUI/Panelbox"};
    static inline const String EventShiftClickItem{"ItemShiftClicked"};

    Panelbox(const String& type, const String& name);

    PanelType getPanelType() const { return d_panelType; }
    void setPanelType(PanelType type) { d_panelType = type; }
    PanelItem* getOpenedItem() const { return d_opened; }
    PanelItem* findFirstItemWithID(int32_t id) const;
    void resetList();
    void resortList();
    const Rect& getListRenderArea() const { return getTreeRenderArea(); }

    // These return null if the scheme lacks the window type of the control.
    ProgressBar* getProgressBar() const { return d_progressBar.get(); }
    Combobox* getCombobox() const { return d_combobox.get(); }
    PushButton* getButton() const { return d_button.get(); }

    void initialiseComponents() override;
    void forget(const RowItem& row) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onShiftClickItem(PanelboxEventArgs& e) { fire(EventShiftClickItem, e); }

protected:
    Place findPlace(std::vector<PanelItem*>& rows, const PanelItem& item, Place wanted) override;
    float getRowHeight(const PanelItem& item) const override { return item.getSize().d_height; }
    void layScrollbars() override;
    void populateGeometryBuffer() override;

private:
    void tap(PanelItem& item);
    void hideControls();
    void placeControls(const Vector2& row);

    PanelType d_panelType = Progress;
    PanelItem* d_opened = nullptr;
    WindowRef<ProgressBar> d_progressBar;
    WindowRef<Combobox> d_combobox;
    WindowRef<PushButton> d_button;
};

}  // namespace GUI
