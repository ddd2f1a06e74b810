// Typed text on its way from the keyboard to the one delegate that is attached. Main thread only.
#pragma once

#include <string_view>
#include <vector>

namespace platform {

// Where the soft keyboard comes to lie, in pixels, and how long it takes to get there.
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

    // True when typed text now comes to this delegate, or no longer does.
    virtual bool attachWithIME();
    virtual bool detachWithIME();

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return false; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}

    // UTF-8. A lone "\n" is the key that ends the input.
    virtual void insertText(const char* /*text*/, int /*length*/) {}
    virtual void deleteBackward() {}
    virtual const char* getContentText() { return ""; }

    // Every delegate hears of the soft keyboard.
    virtual void keyboardWillShow(const KeyboardInfo&) {}
    virtual void keyboardDidShow(const KeyboardInfo&) {}
    virtual void keyboardWillHide(const KeyboardInfo&) {}
    virtual void keyboardDidHide(const KeyboardInfo&) {}
};

class InputMethod {
public:
    static InputMethod& instance();

    // The texts of the game are made of 16-bit units: characters beyond the basic plane, as most
    // emoji are, and broken UTF-8 end here.
    void insertText(std::string_view text);
    void deleteBackward();

    void toAll(void (InputMethodDelegate::*call)(const KeyboardInfo&), const KeyboardInfo& info);

private:
    friend class InputMethodDelegate;

    std::vector<InputMethodDelegate*> delegates_;
    InputMethodDelegate* attached_ = nullptr;
};

}  // namespace platform
