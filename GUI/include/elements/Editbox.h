#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/elements/TextField.h"
#include "GUI/include/PCRERegexMatcher.h"

namespace GUI {

// A line of text that can be edited. What the player types is accepted only if the whole text then
// matches the validation string.
class Editbox : public TextField {
public:
    static inline const String EventNamespace{"Editbox"};
    static inline const String WidgetTypeName{"GUI/Editbox"};
    static inline const String EventReadOnlyModeChanged{"ReadOnlyChanged"};
    static inline const String EventMaskedRenderingModeChanged{"MaskRenderChanged"};
    static inline const String EventMaskCodePointChanged{"MaskCPChanged"};
    static inline const String EventValidationStringChanged{"ValidatorChanged"};
    static inline const String EventMaximumTextLengthChanged{"MaxTextLenChanged"};
    static inline const String EventTextInvalidated{"TextInvalidated"};
    static inline const String EventInvalidEntryAttempted{"InvalidInputAttempt"};
    static inline const String EventCaratMoved{"TextCaratMoved"};
    static inline const String EventTextSelectionChanged{"TextSelectChanged"};
    static inline const String EventEditboxFull{"EditboxFull"};
    static inline const String EventTextAccepted{"TextAccepted"};

    Editbox(const String& type, const String& name);

    // --- Settings
    bool isTextMasked() const { return d_masked; }
    void setTextMasked(bool setting);
    utf32 getMaskCodePoint() const { return d_maskCodePoint; }
    void setMaskCodePoint(utf32 unit);
    const String& getValidationString() const { return d_validator.getRegexString(); }
    void setValidationString(const String& pattern);  // if invalid, throws and keeps the old one
    // Allows only digits. A number above the limit is replaced by the limit; a negative limit means
    // none. Leading zeros are removed, unless keepTypedForm is true.
    void SetOnlyNumberMode(bool setting, int64_t limit = 99, bool keepTypedForm = false);
    void setSpaceRefused(bool setting) { d_refuseSpaces = setting; }
    bool isFrameEnabled() const { return d_frameEnabled; }
    void SetFrameEnabled(bool setting);
    const ColourRect& GetNormalColourRect() const { return d_normalColours; }
    void SetNormalColourRect(const ColourRect& colours);
    void SetNormalColourRect(const colour& all) { SetNormalColourRect(ColourRect(all)); }
    void SetNormalColourRect(uint32_t argb) { SetNormalColourRect(ColourRect(argb)); }

    // If the Tab key is supported, it leads to an edit box of the same parent that has a higher tab
    // order. If there is none, it leads to the one with the lowest.
    bool isTabKeySupported() const { return d_supportTabKey; }
    void setTabKeySupported(bool setting) { d_supportTabKey = setting; }
    int getTabOrderID() const { return d_tabOrderID; }
    void setTabOrderID(int order) { d_tabOrderID = order; }
    Editbox* FindNextInputBox() const;
    void HandleTab();
    void activate();  // also moves the carat to the end

    // --- Text
    bool isTextValid() const { return isStringValid(getText()); }
    bool isStringValid(const String& text) const override;
    void InsertText(const String& text) override { InsertStringInCarat(text); }
    void InsertStringInCarat(const String& text);
    void SelectAll() { setSelection(0, getText().length()); }
    String GetSelectText() const;
    void HandleCopyToClipBoard() const;
    void HandlePasteFromClipBoard();

    size_t getTextIndexFromPosition(const Vector2& screenPoint) const override;
    void onCharacter(KeyEventArgs& e) override;

protected:
    void onReadOnlyChanged(WindowEventArgs& e) override;
    virtual void onMaskedRenderingModeChanged(WindowEventArgs& e);
    virtual void onMaskCodePointChanged(WindowEventArgs& e);
    virtual void onValidationStringChanged(WindowEventArgs& e);
    void onMaximumTextLengthChanged(WindowEventArgs& e) override;
    virtual void onTextInvalidatedEvent(WindowEventArgs& e);
    virtual void onInvalidEntryAttempted(WindowEventArgs& e);
    void onCaratMoved(WindowEventArgs& e) override;
    void onTextSelectionChanged(WindowEventArgs& e) override;
    void onEditboxFullEvent(WindowEventArgs& e) override;
    virtual void onTextAcceptedEvent(WindowEventArgs& e);
    void onTextChanged(WindowEventArgs& e) override;
    void onShown(WindowEventArgs& e) override;
    std::optional<int> getTabOrder() const override;
    bool testClassName_impl(const String& className) const override {
        return className == "Editbox" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "Editbox"; }

private:
    void fire(const String& event, WindowEventArgs& e) { fireEvent(event, e, EventNamespace); }
    void fireAndRedraw(const String& event, WindowEventArgs& e);
    void onTextRefused() override;
    void onTextCut() override;
    bool handleKey(const KeyEventArgs& e) override;
    void selectWord() override;
    void selectParagraph() override { select(0, getText().length()); }
    void keepNumber();

    bool d_masked = false;
    utf32 d_maskCodePoint = '*';
    PCRERegexMatcher d_validator;
    bool d_refuseSpaces = false;
    ColourRect d_normalColours{colour(0xFFFFFFFF)};
    bool d_numberMode = false;
    int64_t d_numberLimit = 99;
    bool d_keepTypedForm = false;
    bool d_frameEnabled = true;
    bool d_supportTabKey = false;
    int d_tabOrderID = 0;
};

}  // namespace GUI
