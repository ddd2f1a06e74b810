// The short notices of CGameUImanager: tips that float up one above another, and a board for
// notices of the system.
#include "game/shell/ui/MessageTips.h"

#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/elements/MessageTip.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/Font.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "util/MessageText.h"

namespace {

constexpr const wchar_t* FloatingFont = L"msyh-11";
constexpr float FloatingTextWidth = 300;  // pixels

// Looks for the start of a run as RichText() writes it. A text that has one is taken as finished
// markup.
bool IsMarkup(const std::wstring& text) {
    return text.find(L"<T") != std::wstring::npos;
}

// Splits the text into lines, between words and wherever it contains "\n" as two characters. The
// box itself would wrap between any two letters.
std::vector<std::wstring> LinesOfTip(const std::wstring& text) {
    GUI::Font* const font = GUI::FontManager::getSingleton().find(std::wstring(FloatingFont));
    // Without the font nothing can be measured, so each line counts as fitting and the text is
    // split at "\n" alone.
    const auto fits = [font](const std::wstring& line) {
        return !font || font->getTextExtent(line) <= FloatingTextWidth;
    };
    std::vector<std::wstring> lines;
    for (std::wstring rest : StringCover::splitString(text, L"\\n")) {
        while (!fits(rest)) {
            // Takes as many whole words as fit. If "aaa bbb" fits but "aaa bbb ccc" does not, the
            // line is "aaa bbb" and "ccc" remains. A first word that is too wide by itself still
            // gets its own line, and a rest without a blank is kept whole, so the loop ends.
            size_t end = rest.find(L' ');
            if (end == rest.npos) break;
            for (size_t next = end; next != rest.npos && fits(rest.substr(0, next));
                 next = rest.find(L' ', next + 1))
                end = next;
            lines.push_back(rest.substr(0, end));
            rest.erase(0, end + 1);
        }
        lines.push_back(rest);
    }
    return lines;
}

std::wstring FloatingRuns(const std::wstring& text) {
    std::wstring runs;
    for (const std::wstring& line : LinesOfTip(text)) {
        // The break stands between lines, not after the last. RichText() escapes each line, so the
        // result shows the text literally.
        if (!runs.empty()) runs += L"<B></B>";
        runs += RichText(line, L"FFFFFFFF", FloatingFont);
    }
    return runs;
}

// The output of FloatingRuns() contains "<T" and passes through unchanged, so a text from
// GetTipText() is not wrapped twice.
std::wstring RunsOf(const std::wstring& text) {
    return IsMarkup(text) ? text : FloatingRuns(text);
}

void Place(GUI::MessageTip& tip, float height) {
    // Half the parent's width less half the tip's own: a tip 300 wide in a parent of 1280 starts
    // at 640 - 150 = 490. The height is a fraction of the parent's.
    tip.setPosition({{0.5f, -tip.getPixelSize().d_width / 2}, {height, 0}});
}

}  // namespace

std::wstring GetTipText(int message, const std::vector<std::wstring>& parameters) {
    // The message is tested without its parameters, so that "<T" in a player's name cannot make a
    // plain message count as markup. A plain message is escaped as a whole in FloatingRuns(). One
    // with markup must keep its own tags, so there the parameters are escaped one by one.
    if (!IsMarkup(StringCover::getMessageString(message))) {
        const std::wstring text = StringCover::getMessageString(message, parameters);
        // An empty text stays empty, because AddMessageTip() ignores that but would show a run
        // without words.
        return text.empty() ? text : FloatingRuns(text);
    }
    std::vector<std::wstring> safe;
    for (const std::wstring& parameter : parameters) safe.push_back(EscapeMarkup(parameter));
    return StringCover::getMessageString(message, safe);
}

// The caller must have checked m_pRootWnd. The pointers kept to a tip are dropped in
// HandleMessageTipOut(), which is why each tip subscribes to its destruction here.
GUI::MessageTip* CGameUImanager::CreateTip(GUI::TipType type) {
    auto* const tip = static_cast<GUI::MessageTip*>(
        GUI::WindowManager::getSingleton().createWindow("GameLook/MessageTip"));
    tip->setDisplaySizeChangePosEnabled(false);
    m_pRootWnd->addChildWindow(tip);
    tip->setAlwaysOnTop(true);
    tip->setFont("msyh-9");
    tip->SetTipsType(type);
    tip->subscribeEvent(GUI::Window::EventDestructionStarted,
                        {&CGameUImanager::HandleMessageTipOut, this});
    return tip;
}

// Compares the markup given to setText(), so callers pass the result of RunsOf(), not the plain
// text.
GUI::MessageTip* CGameUImanager::FindTip(const GUI::String& runs) const {
    for (GUI::MessageTip* tip : m_listMessageTips)
        if (tip->getText() == runs) return tip;
    return nullptr;
}

void CGameUImanager::AddMessageTip(const std::wstring& text, bool enabled) {
    if (text.empty() || !m_pRootWnd) return;
    const GUI::String runs = RunsOf(text);
    // A repeated text prolongs the tip that already floats and leaves its `enabled` state as it
    // was.
    if (GUI::MessageTip* const floating = FindTip(runs)) return floating->StayOn();
    GUI::MessageTip* const tip = CreateTip(GUI::FloatingTip);
    tip->getRichEditbox()->d_centreVertically = true;
    // A disabled tip is as wide as its text, so the text needs no centring.
    tip->getRichEditbox()->d_centreHorizontally = enabled;
    tip->setEnabled(enabled);
    tip->setText(runs);
    tip->setAlpha(0);  // it fades in
    // The width is needed for centring, so this follows setText().
    Place(*tip, 0.48f);
    m_listMessageTips.push_back(tip);

    // Each tip floats above the newer ones.
    float height = 0.41f;
    for (auto next = m_listMessageTips.rbegin(); next != m_listMessageTips.rend(); ++next) {
        GUI::MessageTip& each = **next;
        // Smaller values are higher on the screen. With tips of 36 pixels in a parent of 720, each
        // step is 0.8 * 36 / 720 = 0.04, so the newest aims at 0.37, the one before at 0.33, then
        // 0.29. The minimum keeps a tip that is already bound for a higher place from coming down
        // again.
        height -= 0.8f * each.getPixelSize().d_height / each.getParentPixelHeight();
        each.SetTargetHeight(std::min(each.GetTargetHeight(), height));
    }
}

void CGameUImanager::AddMessageTip(int message) {
    AddMessageTip(StringCover::getMessageString(message));
}

void CGameUImanager::AddBattleTip(const std::wstring& text) {
    if (text.empty() || !m_pRootWnd) return;
    AddMessageTip(text);
    // Finds the new tip, or the one with the same text that was already floating.
    m_pBattleTip = FindTip(RunsOf(text));
}

// Draws only the tip that was made for the battle. The other tips stay hidden, because they may
// reveal how the battle ends.
void CGameUImanager::DrawBattleTip() {
    if (!m_pBattleTip) return;
    GUI::System& system = GUI::System::getSingleton();
    GUI::Renderer& renderer = system.getRenderer();
    renderer.beginRendering();
    // Drops what the other windows have queued for drawing, which would otherwise appear together
    // with the tip.
    renderer.getDefaultRenderingRoot().clearGeometry();
    m_pBattleTip->render();
    renderer.getDefaultRenderingRoot().draw();
    renderer.endRendering();
    system.signalRedraw();  // the tip has replaced what the windows had drawn
}

void CGameUImanager::EndBattleTip() {
    // m_pBattleTip is not reset here, since the destruction event does it in
    // HandleMessageTipOut().
    if (m_pBattleTip) m_pBattleTip->destroy();
}

// There is one board, used again while it exists. It is not in m_listMessageTips, so newer tips do
// not push it up and FindTip() does not find it.
void CGameUImanager::AddSystemBoard(const std::wstring& text) {
    if (!m_pRootWnd) return;
    if (m_pSystemBoard) {
        m_pSystemBoard->InitSysMsgParamter();
        m_pSystemBoard->SetTipsType(GUI::BoardTip);  // restores the board's width and time
    } else {
        m_pSystemBoard = CreateTip(GUI::BoardTip);
    }
    m_pSystemBoard->setText(IsMarkup(text) ? text : RichText(text, L"FFFFFF00"));
    Place(*m_pSystemBoard, 0.2f);
    const float height =
        m_pSystemBoard->getPixelSize().d_height / m_pSystemBoard->getParentPixelHeight();
    // Measured after setText(). In a parent of 720, a board of 36 pixels has 0.05 and rises to
    // 0.15, while one of 72 has 0.1 and rises to 0.135.
    m_pSystemBoard->SetTargetHeight(height < 0.08f ? 0.15f : 0.135f);
}

// Handles tips and the board alike: removing a pointer that is not in the list does nothing.
void CGameUImanager::HandleMessageTipOut(const GUI::WindowEventArgs& e) {
    m_listMessageTips.remove(static_cast<GUI::MessageTip*>(e.window));
    if (m_pBattleTip == e.window) m_pBattleTip = nullptr;
    if (m_pSystemBoard == e.window) m_pSystemBoard = nullptr;
}
