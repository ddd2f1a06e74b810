/*
 * Connects the Java side with the game. Touches go to the director's dispatcher with the time at
 * which they arrive. A keyboard request goes out to Java, and the input delegates are told just
 * before and just after that call.
 */
#include "platform/GlView.h"

#include "platform/Clock.h"
#include "platform/Director.h"
#include "platform/InputMethod.h"
#include "platform/JavaBridge.h"

namespace platform {
namespace {

TouchDispatcher& touches() {
    return Director::instance().touchDispatcher();
}

}  // namespace

const std::shared_ptr<GlView>& GlView::shared() {
    static const auto view = std::make_shared<GlView>();
    return view;
}

void GlView::setIMEKeyboardState(bool shown) {
    // keyboardShown_ holds the last request, not what is on the screen, so only a repeated request
    // to hide is dropped.
    if (!shown && !keyboardShown_) return;
    keyboardShown_ = shown;
    const KeyboardInfo keyboard{frameSize_.height, 0, 0};
    InputMethod& input = InputMethod::instance();
    input.toAll(
        shown ? &InputMethodDelegate::keyboardWillShow : &InputMethodDelegate::keyboardWillHide,
        keyboard);
    JavaMethod<void(bool)>(RendererClass, "setKeyboardShown")(shown);
    input.toAll(
        shown ? &InputMethodDelegate::keyboardDidShow : &InputMethodDelegate::keyboardDidHide,
        keyboard);
}

void GlView::touchBegan(int id, float x, float y) {
    // drawFrame() passes times of the same clock to the dispatcher's update(), so the two can be
    // compared.
    touches().touchBegan({id, x, y, Clock::seconds()});
}

void GlView::touchMoved(int id, float x, float y) {
    touches().touchMoved({id, x, y, Clock::seconds()});
}

void GlView::touchEnded(int id, float x, float y) {
    touches().touchEnded({id, x, y, Clock::seconds()});
}

void GlView::touchCancelled(int id, float x, float y) {
    touches().touchCancelled({id, x, y, Clock::seconds()});
}

}  // namespace platform
