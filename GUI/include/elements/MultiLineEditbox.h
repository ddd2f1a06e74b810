#pragma once

#include <vector>

#include "GUI/include/elements/TextField.h"

namespace GUI {

class Scrollbar;

// An edit box for several lines. Once it has a look, its text always ends with a line break. The
// carat cannot move behind that line break, and the length limit for typing does not include it.
class MultiLineEditbox : public TextField {
public:
    struct LineInfo {
        uint32_t startIdx;
        uint32_t length;  // includes the line break, if there is one
        float extent;
    };

    static inline const String EventNamespace{"MultiLineEditbox"};
    static inline const String WidgetTypeName{"GUI/MultiLineEditbox"};
    static inline const String EventReadOnlyModeChanged{"ReadOnlyChanged"};
    static inline const String EventWordWrapModeChanged{"WordWrapModeChanged"};
    static inline const String EventMaximumTextLengthChanged{"MaximumTextLengthChanged"};
    static inline const String EventCaratMoved{"CaratMoved"};
    static inline const String EventTextSelectionChanged{"TextSelectionChanged"};
    static inline const String EventEditboxFull{"EditboxFullEvent"};
    static inline const String EventVertScrollbarModeChanged{"VertScrollbarModeChanged"};
    static inline const String EventHorzScrollbarModeChanged{"HorzScrollbarModeChanged"};

    MultiLineEditbox(const String& type, const String& name);

    bool isWordWrapped() const { return d_wordWrap; }
    void setWordWrapping(bool setting);
    bool isVertScrollbarAlwaysShown() const { return d_forceVertScroll; }
    void setShowVertScrollbar(bool setting);
    const Image* getSelectionBrushImage() const { return d_selectionBrush; }
    void setSelectionBrushImage(const Image* image);
    bool isFrameEnabled() const { return d_frameEnabled; }
    void SetFrameEnable(bool setting);

    bool isEmpty() const;  // also true for a text of spaces and line breaks
    void setText(const String& text, uint32_t colour = 0, bool fireEvent = true) override;
    void InsertText(const String& text) override;
    // If `modifyText` is false, the selected text stays: the carat moves to its start, and nothing
    // is selected any more.
    void eraseSelectedText(bool modifyText = true);

    const std::vector<LineInfo>& getFormattedLines() const { return d_lines; }
    size_t getLineNumberFromIndex(uint32_t index) const;
    size_t getTextIndexFromPosition(const Vector2& screenPoint) const override;
    Rect getTextRenderArea() const;  // relative to the window; throws without a renderer
    Scrollbar* getVertScrollbar() const;
    Scrollbar* getHorzScrollbar() const;

    void initialiseComponents() override;
    void onMouseWheel(MouseEventArgs& e) override;

protected:
    void onReadOnlyChanged(WindowEventArgs& e) override;
    void onMaximumTextLengthChanged(WindowEventArgs& e) override;
    void onCaratMoved(WindowEventArgs& e) override;
    void onTextSelectionChanged(WindowEventArgs& e) override;
    void onEditboxFullEvent(WindowEventArgs& e) override;
    void onTextChanged(WindowEventArgs& e) override;
    void onSized(WindowEventArgs& e) override;
    bool testClassName_impl(const String& className) const override {
        return className == "MultiLineEditBox" || className == "MultiLineEditbox" ||
               Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override {
        return name == "MultiLineEditbox";
    }

private:
    void fire(const String& event);
    uint32_t getLastIndex() const override;
    bool handleKey(const KeyEventArgs& e) override;
    void handleNewLine();
    void handlePage(bool down, uint32_t sysKeys);
    void selectParagraph() override;

    void formatText();
    void breakLines(float width);
    uint32_t fitInto(float width, uint32_t start, uint32_t end) const;
    float measure(uint32_t start, uint32_t end) const;
    void configureScrollbars();
    void ensureCaratIsVisible();
    float getXOf(uint32_t index) const;
    uint32_t getIndexAt(size_t line, float x) const;
    bool handleScrolled(const EventArgs& e);

    bool d_wordWrap = true;
    bool d_forceVertScroll = false;
    bool d_frameEnabled = true;
    const Image* d_selectionBrush = nullptr;
    std::vector<LineInfo> d_lines;
    float d_widestExtent = 0;
};

}  // namespace GUI
