#pragma once

#include <algorithm>

#include "GUI/include/Window.h"

namespace GUI {

// Base class of the edit boxes for plain text. The text is edited at the carat. Keys and the finger
// move the carat and select text. Indexes and lengths count code units.
class TextField : public Window {
public:
    TextField(const String& type, const String& name);

    bool isReadOnly() const { return d_readOnly; }
    void setReadOnly(bool setting);
    bool hasInputFocus() const { return !d_readOnly; }
    uint32_t getMaxTextLength() const { return d_maxTextLength; }
    void setMaxTextLength(uint32_t length);  // shortens a longer text

    virtual bool isStringValid(const String&) const { return true; }

    // The getters never return an index beyond the end of the text, even if the text has been
    // changed without an event.
    uint32_t getCaratIndex() const { return inside(d_caratPos); }
    void setCaratIndex(uint32_t index);
    uint32_t getSelectionStartIndex() const;  // the carat's index if nothing is selected
    uint32_t getSelectionEndIndex() const;
    uint32_t getSelectionLength() const {
        return inside(d_selectionEnd) - inside(d_selectionStart);
    }
    void setSelection(uint32_t start, uint32_t end);
    void setSelectionStart(uint32_t index);
    void setSelectionLength(uint32_t length);
    void clearSelection();
    virtual size_t getTextIndexFromPosition(const Vector2& screenPoint) const = 0;

    void onCaptureLost(WindowEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onMouseDoubleClicked(MouseEventArgs& e) override;
    void onMouseTripleClicked(MouseEventArgs& e) override;
    void onKeyDown(KeyEventArgs& e) override;
    void onCharacter(KeyEventArgs& e) override;

protected:
    virtual void onReadOnlyChanged(WindowEventArgs& e) = 0;
    virtual void onMaximumTextLengthChanged(WindowEventArgs& e) = 0;
    virtual void onCaratMoved(WindowEventArgs& e) = 0;
    virtual void onTextSelectionChanged(WindowEventArgs& e) = 0;
    virtual void onEditboxFullEvent(WindowEventArgs& e) = 0;

    int writePropertiesXML(XMLSerializer& xml) const override;

    // The last possible index of the carat. When the player types, the length limit applies to this
    // number, not to the text's length.
    virtual uint32_t getLastIndex() const { return getText().length(); }
    virtual void onTextRefused() {}  // called if typing would make the text invalid
    virtual void onTextCut() {}
    virtual bool handleKey(const KeyEventArgs& e);  // false if the box does not use this key
    virtual void selectWord();
    virtual void selectParagraph() = 0;

    // Typed changes are made with this function. If the new text would be invalid, it changes
    // nothing and returns false.
    bool replace(uint32_t start, uint32_t end, const String& text);
    bool replaceSelection(const String& text) {
        return replace(getSelectionStartIndex(), getSelectionEndIndex(), text);
    }
    void moveCarat(uint32_t index, uint32_t sysKeys);
    void select(uint32_t anchor, uint32_t carat);
    // Removes markup from the text, unless text parsing is enabled.
    void removeControlStrings();

private:
    uint32_t inside(uint32_t index) const { return std::min(index, getLastIndex()); }
    void erase(uint32_t start, uint32_t end);

    bool d_readOnly = false;
    uint32_t d_maxTextLength = 0x7FFFFFFF;
    uint32_t d_caratPos = 0;
    uint32_t d_selectionStart = 0;
    uint32_t d_selectionEnd = 0;
    uint32_t d_dragAnchorIdx = 0;
    bool d_dragging = false;
};

}  // namespace GUI
