#include "game/shell/ui/CGUIIMEDelegate.h"

#include <algorithm>
#include <string_view>

#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "platform/GlView.h"

namespace {

void Type(const char* text) {
    if (auto* interface = CGameUImanager::GetInstance()) interface->InjectChar(text);
}

}  // namespace

bool CGUIIMEDelegate::attachWithIME() {
    if (!InputMethodDelegate::attachWithIME()) return false;
    platform::GlView::shared()->setIMEKeyboardState(true);
    m_box = GUI::System::getSingleton().getKeyboardTargetWindow();
    return true;
}

void CGUIIMEDelegate::LeaveWithBox() {
    GUI::Window* const box = GUI::System::getSingleton().getKeyboardTargetWindow();
    const bool hasGone = !m_box || !m_box->isVisible();
    if (!box || (hasGone && box != m_box.get())) detachWithIME();
    m_box = box;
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
