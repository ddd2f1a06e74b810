/*
 * Sends typed text and deletions to the one attached delegate, and keyboard notices to all
 * delegates. Delegates enter the list when they are made and leave it when they are destroyed.
 * Text first loses its incomplete sequences and the characters beyond U+FFFF.
 */
#include "platform/InputMethod.h"

#include <algorithm>
#include <cstdint>
#include <string>

namespace platform {
namespace {

// Bytes from 0x80 to 0xC1 cannot begin a character. Their length 0 never equals the count of bytes
// found, which is at least 1, so basicPlane() drops them.
size_t sequenceLength(uint8_t lead) {
    return lead < 0x80 ? 1 : lead < 0xC2 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

// Whether the sequence is one half of a character beyond U+FFFF. Java's own form of UTF-8 writes
// such a character as two halves.
bool isSurrogate(std::string_view sequence) {
    return sequence[0] == '\xED' && static_cast<uint8_t>(sequence[1]) >= 0xA0;
}

std::string basicPlane(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        const size_t length = sequenceLength(text[0]);
        size_t found = 1;
        while (found < length && found < text.size() && (text[found] & 0xC0) == 0x80) ++found;
        const std::string_view sequence = text.substr(0, found);
        // For the bytes E2 82 41, the lead asks for three bytes but only two belong together, so
        // E2 82 is dropped and the next round keeps 41, the letter A.
        if (found == length && length < 4 && !(length == 3 && isSurrogate(sequence)))
            kept += sequence;
        text.remove_prefix(found);
    }
    return kept;
}

}  // namespace

InputMethodDelegate::InputMethodDelegate() {
    InputMethod::instance().delegates_.push_back(this);
}

InputMethodDelegate::~InputMethodDelegate() {
    InputMethod& input = InputMethod::instance();
    auto& all = input.delegates_;
    all.erase(std::find(all.begin(), all.end(), this));
    // No callback runs here, since the derived part of the object is already destroyed.
    if (input.attached_ == this) input.attached_ = nullptr;
}

bool InputMethodDelegate::attachWithIME() {
    InputMethodDelegate*& attached = InputMethod::instance().attached_;
    if (attached == this) return true;
    if (!canAttachWithIME()) return false;
    // The new delegate was asked first, so if it refuses, the old one stays attached. The old one
    // may refuse too.
    if (attached && !attached->detachWithIME()) return false;
    attached = this;
    didAttachWithIME();
    return true;
}

bool InputMethodDelegate::detachWithIME() {
    InputMethodDelegate*& attached = InputMethod::instance().attached_;
    if (attached != this || !canDetachWithIME()) return false;
    attached = nullptr;
    didDetachWithIME();
    return true;
}

InputMethod& InputMethod::instance() {
    static InputMethod input;
    return input;
}

void InputMethod::insertText(std::string_view text) {
    const std::string kept = basicPlane(text);
    if (attached_ && !kept.empty())
        attached_->insertText(kept.c_str(), static_cast<int>(kept.size()));
}

void InputMethod::deleteBackward() {
    if (attached_) attached_->deleteBackward();
}

void InputMethod::toAll(void (InputMethodDelegate::*call)(const KeyboardInfo&),
                        const KeyboardInfo& info) {
    // The loop runs over a copy because a call may make or destroy delegates. One destroyed
    // meanwhile is skipped.
    for (InputMethodDelegate* delegate : std::vector(delegates_)) {
        const bool alive =
            std::find(delegates_.begin(), delegates_.end(), delegate) != delegates_.end();
        if (alive) (delegate->*call)(info);
    }
}

}  // namespace platform
