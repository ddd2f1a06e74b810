#pragma once

#include <string>

#include "GUI/include/WindowRef.h"
#include "platform/InputMethod.h"

// Passes the text that is typed on the soft keyboard to the edit box that has the focus. The
// user-interface manager owns the only instance.
class CGUIIMEDelegate : public platform::InputMethodDelegate {
public:
    bool attachWithIME() override;  // starts to receive typed text, and shows the keyboard
    bool detachWithIME() override;
    // Called once a frame: hides the keyboard when its edit box is hidden or destroyed, or when no
    // window takes typed text any more. Otherwise it would cover the next page.
    void LeaveWithBox();
    bool canAttachWithIME() override { return true; }
    bool canDetachWithIME() override { return true; }

    void insertText(const char* text, int length) override;
    void deleteBackward() override;
    const char* getContentText() override { return getString(); }

    // The text that CGameUImanager::AttachIME() got when it opened the keyboard, in UTF-8.
    // setString() replaces it, and types the new text into the edit box, or the placeholder if the
    // new text is empty.
    void setInputText(const char* text) { m_strText = text ? text : ""; }
    void setString(const char* text);
    const char* getString() const { return m_strText.c_str(); }
    int getCharCount() const { return m_iCharCount; }
    void setPlaceHolder(const char* text) { m_strPlaceHolder = text ? text : ""; }
    const char* getPlaceHolder() const { return m_strPlaceHolder.c_str(); }

private:
    GUI::WindowRef<> m_box;  // the edit box that gets the typed text
    std::string m_strText;
    std::string m_strPlaceHolder;
    int m_iCharCount = 0;
};
