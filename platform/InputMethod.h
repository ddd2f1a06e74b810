// Typed text on its way from the keyboard to the one delegate that is attached. Main thread only.
#pragma once

#include <string_view>

namespace platform {

// Where the soft keyboard comes to lie, in points of the view.
struct KeyboardInfo {
    float top = 0;
    float height = 0;
    float seconds = 0;
};

class InputMethodDelegate {
public:
    virtual ~InputMethodDelegate();

    // True when this delegate now has, or no longer has, the keyboard's text.
    virtual bool attachWithIME();
    virtual bool detachWithIME();

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return false; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}

    // UTF-8, not always ended by a zero. A lone "\n" is the key that ends the input.
    virtual void insertText(const char* /*text*/, int /*length*/) {}
    virtual void deleteBackward() {}
    virtual const char* getContentText() { return ""; }

    virtual void keyboardWillShow(const KeyboardInfo&) {}
    virtual void keyboardDidShow(const KeyboardInfo&) {}
    virtual void keyboardWillHide(const KeyboardInfo&) {}
    virtual void keyboardDidHide(const KeyboardInfo&) {}
};

class InputMethod {
public:
    static InputMethod& instance();

    InputMethodDelegate* delegate() const { return delegate_; }

    // The game keeps its texts in 16-bit units: characters beyond the basic plane, such as most
    // emoji, and broken UTF-8 stop here.
    void insertText(std::string_view text);
    void deleteBackward();

private:
    friend class InputMethodDelegate;

    InputMethodDelegate* delegate_ = nullptr;
};

}  // namespace platform
