#include "game/shell/ui/CGUIIMEDelegate.h"

#include <algorithm>
#include <string_view>

#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "platform/GlView.h"

namespace {

void Type(const char* text) {
    if (auto* interface = CGameUImanager::GetInstance()) interface->InjectChar(text);
}

}  // namespace

bool CGUIIMEDelegate::attachWithIME() {
    if (!InputMethodDelegate::attachWithIME()) return false;
    platform::GlView::shared()->setIMEKeyboardState(true);
    return true;
}

bool CGUIIMEDelegate::detachWithIME() {
    if (!InputMethodDelegate::detachWithIME()) return false;
    platform::GlView::shared()->setIMEKeyboardState(false);
    return true;
}

void CGUIIMEDelegate::insertText(const char* text, int length) {
    const std::string typed(text, length);
    if (typed != "\n") return Type(typed.c_str());
    IGame* const game = GetGameApplication()->GetGame();
    if (!game || !game->ReturnKey()) detachWithIME();
}

void CGUIIMEDelegate::deleteBackward() {
    if (auto* interface = CGameUImanager::GetInstance()) interface->OnBackSpace();
}

void CGUIIMEDelegate::setString(const char* text) {
    setInputText(text);
    Type(m_strText.empty() ? getPlaceHolder() : getString());
    m_iCharCount = static_cast<int>(std::count_if(m_strText.begin(), m_strText.end(), [](char c) {
        return (c & 0xC0) != 0x80;  // the first byte of each character
    }));
}
