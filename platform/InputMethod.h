// Passes typed text from the keyboard to the one delegate that is attached. Main thread only.
#pragma once

#include <string_view>
#include <vector>

namespace platform {

// The soft keyboard: its upper edge (from the top of the view) and its height, both in pixels, and
// the seconds that it takes to appear. GlView does not know these values. It reports a height of 0
// at the bottom of the view, and 0 seconds.
struct KeyboardInfo {
    float top = 0;
    float height = 0;
    float seconds = 0;
};

class InputMethodDelegate {
public:
    InputMethodDelegate();
    virtual ~InputMethodDelegate();
    InputMethodDelegate(const InputMethodDelegate&) = delete;
    InputMethodDelegate& operator=(const InputMethodDelegate&) = delete;

    // Start and stop sending typed text to this delegate. Return whether that was possible.
    virtual bool attachWithIME();
    virtual bool detachWithIME();

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return false; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}

    // The text is UTF-8. A single "\n" is the return key.
    virtual void insertText(const char* /*text*/, int /*length*/) {}
    virtual void deleteBackward() {}
    virtual const char* getContentText() { return ""; }

    // All delegates receive these calls, not only the attached one.
    virtual void keyboardWillShow(const KeyboardInfo&) {}
    virtual void keyboardDidShow(const KeyboardInfo&) {}
    virtual void keyboardWillHide(const KeyboardInfo&) {}
    virtual void keyboardDidHide(const KeyboardInfo&) {}
};

class InputMethod {
public:
    static InputMethod& instance();

    // Drops incomplete characters, and those beyond U+FFFF such as most emoji, since the game's
    // texts consist of 16-bit units.
    void insertText(std::string_view text);
    void deleteBackward();

    void toAll(void (InputMethodDelegate::*call)(const KeyboardInfo&), const KeyboardInfo& info);

private:
    friend class InputMethodDelegate;

    std::vector<InputMethodDelegate*> delegates_;
    InputMethodDelegate* attached_ = nullptr;
};

}  // namespace platform
