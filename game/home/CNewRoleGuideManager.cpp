#include "game/home/CNewRoleGuideManager.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "config/task.h"
#include "engine/core/EngineInput.h"
#include "engine/IEngine.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "game/social/CTypeshareDlg.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/GeometryBuffer.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/WindowManager.h"
#include "platform/Log.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

enum Kind { Hint, Dialog };

// Steps that differ from the others. Most steps show an adviser with a text, and a ring around the
// window to press.
constexpr int HeadStep = GuideHead;             // its ring has a fixed place
constexpr int SilentStep = GuideLeaveSettings;  // shows its ring, but neither adviser nor text
constexpr int ShareStep = 27;    // when it ends, FinishGuide() offers to share a screenshot
constexpr int LinkStep = 30001;  // points at the first link of a text
constexpr int LinkHint = 30019;  // a hint that points at the first link of a text
// If this step had to wait, it starts with the windows that StartGuide() stored, not with those
// that its record names.
constexpr int GivenStep = 30002;

// The parts of the guide, each with its last and its first step. The first step of a part points at
// a button that can be seen on the home screen, so an interrupted guide continues there. Steps
// between two parts are then skipped: they only lead back to the home screen, or point at a dialog
// that does not open again.
constexpr struct {
    int last;
    int first;
} Legs[] = {{GuideHead, GuideHead},
            {GuideFormation, GuideCampaignPage},
            {GuideDraw, GuideRecruitPage},
            {GuideConfirmHero, GuideLineupPage},
            {GuideUseItem, GuideBackpack},
            {GuideClaim, GuideRewards},
            {GuideSecondBattle, GuideCampaignPageAgain}};

// Whether the step's mark on the screen stays where it appeared, even when the windows that it
// points at move or are hidden.
bool KeepsItsPlace(int step) {
    return step == 30004 || step == 30008;
}

// An input message ends the active step when more than this many have been counted before it.
// Movements of the finger are left out.
constexpr int MostMissesBeforeHit = 9;  // for a message on the window to press
constexpr int MostMisses = 19;          // for a message elsewhere

constexpr const wchar_t* Spark = L"geffect/ui/newguide/spark";

CGameUImanager& Ui() {
    return *CGameUImanager::GetInstance();
}

GUI::WindowManager& Windows() {
    return GUI::WindowManager::getSingleton();
}

const task::carroweffect& RecordOf(int step) {
    return task::GetcarroweffectTableInstance().getRecorder(step);
}

GUI::Window* FindWindow(const std::wstring& name) {
    return name != L"0" && Windows().isWindowPresent(name) ? Windows().getWindow(name) : nullptr;
}

bool IsSeen(const GUI::Window* window) {
    return window && window->isVisible();
}

// Returns an empty rectangle when the window is no rich edit box or has no link.
GUI::Rect FirstLinkOf(const GUI::Window* window) {
    const auto* const box = dynamic_cast<const GUI::RichEditbox*>(window);
    const GUI::RichEditboxComponent* const link = box ? box->GetFirstLinkTextCpn() : nullptr;
    return link ? GUI::Rect(box->GetCpnScreenPos(link), link->getPixelSize()) : GUI::Rect();
}

Vendrake::CPOINT Pixel(float x, float y) {
    return {GUI::toWhole<int>(x), GUI::toWhole<int>(y)};
}

Vendrake::CPOINT CentreOf(const GUI::Rect& rect) {
    const auto [x, y] = rect.getCentre();
    return Pixel(x, y);
}

// The point after `way` pixels along the border, clockwise from the top left corner.
Vendrake::CPOINT OnBorderOf(const GUI::Rect& rect, int way) {
    const auto [w, h] = Pixel(rect.getWidth(), rect.getHeight());
    const auto [left, top] = Pixel(rect.d_left, rect.d_top);
    const int t = w + h > 0 ? way % (2 * (w + h)) : 0;
    if (t < w) return {left + t, top};
    if (t < w + h) return {left + w, top + t - w};
    if (t < 2 * w + h) return {left + 2 * w + h - t, top + h};
    return {left, top + 2 * (w + h) - t};
}

// Does nothing when the effect is gone: other code may have removed all effects of the window. A
// null `window` stands for the whole screen.
void MoveEffect(GUI::Window* window, Vendrake::IEffect* effect, const Vendrake::CPOINT& to) {
    const std::vector<Vendrake::IEffect*> playing = Ui().getUIEffectsByWindow(window);
    if (std::find(playing.begin(), playing.end(), effect) != playing.end()) effect->SetLocation(to);
}

bool EndStep(const GUI::EventArgs&) {
    FinishGuideStep();
    return true;
}

bool EndHint(const GUI::EventArgs& e) {
    if (CNewRoleGuideManager* guide = CNewRoleGuideManager::GetInstance())
        guide->FinishGuide(static_cast<const GUI::WindowEventArgs&>(e).window);
    return false;
}

// Each time the active step's dialog has been drawn, checks the step and keeps the dialog in front.
class CLockEffect : public CUIRenderEffect {
    void performPostRenderFunctions() override {
        CNewRoleGuideManager* const guide = CNewRoleGuideManager::GetInstance();
        if (!guide || guide->GetCurGuideID() == 0) return;
        if (!guide->CheckTargetWindow()) return guide->FailGuide();
        if (GUI::Window* dialog = guide->GetGuideDialog(guide->GetCurGuideID()))
            KeepInFront(*dialog);
        guide->ShowLockEffect();
    }
};

GUI::Window* LoadDialog(int step, int layout) {
    const std::string variant = layout >= 2 && layout <= 4 ? std::to_string(layout) : "";
    GUI::Window* const dialog =
        Windows().loadWindowLayout("guidedlg" + variant + ".layout", std::to_string(step));
    Ui().GetRootWindow()->addChildWindow(dialog);
    dialog->setAlwaysOnTop(true);
    dialog->setClippedByParent(false);
    dialog->getGeometryBuffer().setRenderEffect(new CLockEffect);
    return dialog;
}

void FillDialog(int step, const std::wstring& text) {
    const auto child = [step](const char* name) {
        return Windows().getWindow(std::to_string(step) + "guidedlg/" + name);
    };
    ShowAdviser(child("head"), countryInd);
    auto& box = dynamic_cast<GUI::RichEditbox&>(*child("text"));
    box.setReadOnly(true);
    box.d_centreVertically = box.d_centreHorizontally = box.d_textBorder = true;
    box.setShowVertScrollbar(false);
    if (text.front() == L'<')
        box.AppendParseText(text);
    else
        AppendLines(&box, text);
    box.Refresh();
    for (const char* name : {"head", "image", "text"}) child(name)->setVisible(step != SilentStep);
}

}  // namespace

CNewRoleGuideManager::~CNewRoleGuideManager() {
    ClearCurGuide();
    while (!m_listGuideInf.empty()) Drop(m_listGuideInf.front().id);
}

bool CNewRoleGuideManager::isGuideFinish(int step) {
    if (MainRoleDataAdapter::IsShieldedState() || m_finished.count(step)) return true;
    if (RecordOf(step).level >= MainRole().GetRoleDetail().level) return false;
    SendGuideFinish(step);
    RemoveFromWaitingList(step);
    return true;
}

void CNewRoleGuideManager::SetGuideState(int step, bool finished) {
    if (!finished || !m_finished.insert(step).second) return;
    if (step == ShareStep && m_bServerStateGot) m_bShareGuideDone = true;
}

// The message has one signed byte for the step. A number above 127 would be cut, and could finish
// another step for good. So it is not sent.
void CNewRoleGuideManager::SendGuideFinish(int step) {
    SetGuideState(step, true);
    CBeginnerTipShowed report;
    report.guideId = static_cast<int8_t>(step);
    if (report.guideId == step)
        SendToServer(report);
    else
        platform::log(platform::LogPriority::Info, "main", "guide %d is not reported", step);
}

void CNewRoleGuideManager::AddToWaitingList(int step) {
    if (std::find(m_listWaiting.begin(), m_listWaiting.end(), step) == m_listWaiting.end())
        m_listWaiting.push_back(step);
}

void CNewRoleGuideManager::StartGuideOrg(int step, GUI::Window* dialog, GUI::Window* target) {
    if (!isGuideFinish(step - 1) || isGuideFinish(step)) return;
    FinishGuide();
    m_iMissCount = 0;
    Raise(dialog);
    StartGuide(step, target, target);
}

// Adds the step to the waiting list. False when the step is finished or unknown; then it leaves the
// list.
bool CNewRoleGuideManager::Admit(int step) {
    const bool isDue = !isGuideFinish(step) && RecordOf(step).id != -1;
    if (isDue)
        AddToWaitingList(step);
    else
        RemoveFromWaitingList(step);
    return isDue;
}

void CNewRoleGuideManager::StartGuide(int step, GUI::Window* highlight, GUI::Window* click) {
    if (!Admit(step) || RecordOf(step).screen != Dialog || m_iCurGuideID != 0) return;
    if (highlight) m_pGuideHighLightWnd = highlight;
    if (click) m_pGuideClickWnd = click;
    Activate(step, highlight, click);
}

void CNewRoleGuideManager::StartGuide(int step) {
    if (!Admit(step)) return;
    if (RecordOf(step).screen == Hint) StartHint(step);
    if (RecordOf(step).screen == Dialog && m_iCurGuideID == 0)
        Activate(step, GetGuideHighLightWnd(step), GetGuideClickWnd(step));
}

void CNewRoleGuideManager::Activate(int step, GUI::Window* highlight, GUI::Window* click) {
    if (!IsSeen(highlight) || !IsSeen(click)) return;
    m_iCurGuideID = step;
    try {
        AddGuideToWindow(step, highlight, click, RecordOf(step).text, RecordOf(step).textposition);
    } catch (...) {
        ClearCurGuide();  // a step without its dialog must not hold back the player's touches
        throw;
    }
}

void CNewRoleGuideManager::AddGuideToWindow(int step, GUI::Window* highlight, GUI::Window* click,
                                            const std::wstring& text, int layout) {
    if (text.empty()) {
        std::printf("%d guide error, no content\n", step);
        return FinishGuide();
    }
    Raise(highlight);
    GuideInf& shown = m_listGuideInf.emplace_back();
    shown.id = step;
    shown.highlight = highlight;
    shown.click = click;
    shown.Measure();
    shown.dialog = LoadDialog(step, layout);
    FillDialog(step, text);

    ReleaseRing();
    m_pRingEffect = Ui().AddUIEffect(nullptr, GuideRing);
    PlaceRing(shown);
    click->setGuidePending(true);
    shown.presses.emplace_back(
        click->subscribeEvent(GUI::Window::EventGuideEnd, GUI::SubscriberSlot(EndStep)));
    SendGuideFinish(step);
    RemoveFromWaitingList(step);
}

void CNewRoleGuideManager::Raise(GUI::Window* window) {
    if (!window || window->isAlwaysOnTop()) return;
    window->setAlwaysOnTop(true);
    m_raised.emplace_back(window);
}

void CNewRoleGuideManager::PlaceRing(const GuideInf& shown) {
    constexpr float HeadY = 80;
    const bool onHead = shown.id == HeadStep && shown.click;
    MoveEffect(
        nullptr, m_pRingEffect,
        onHead ? Pixel(shown.click->getParentPixelWidth() / 2, HeadY) : CentreOf(shown.clickRect));
}

void CNewRoleGuideManager::ReleaseRing() {
    if (m_pRingEffect) Ui().RemoveUIEffect(nullptr, std::exchange(m_pRingEffect, nullptr));
}

void CNewRoleGuideManager::FinishGuide() {
    const int step = m_iCurGuideID;
    ClearCurGuide();
    if (step == ShareStep) CTypeshareDlg::Share(CTypeshareDlg::GuideEnd, {});
}

// Windows that the guide has raised stop being always on top. Otherwise they would cover dialogs
// that open later.
void CNewRoleGuideManager::ClearCurGuide() {
    const int step = std::exchange(m_iCurGuideID, 0);
    m_bPressed = m_bTaps = false;
    RemoveFromWaitingList(step);
    Drop(step);
    ReleaseRing();
    if (m_pLockEffect) Vendrake::GetEngine()->ReleaseEffect(std::exchange(m_pLockEffect, nullptr));
    for (const GUI::WindowRef<>& window : std::exchange(m_raised, {}))
        if (window) window->setAlwaysOnTop(false);
}

void CNewRoleGuideManager::FailGuide() {
    const int step = m_iCurGuideID;
    if (step == 0) return;
    std::printf("failguide %d\n", step);
    ClearCurGuide();
    if (step != LinkStep) AddToWaitingList(step);
}

void CNewRoleGuideManager::Interrupt() {
    if (m_interruptedStep == 0) m_interruptedStep = m_iCurGuideID;
    if (m_interruptedStep == 0) {
        m_interruptedStep = GuideHead;
        while (m_interruptedStep <= GuideSecondBattle && isGuideFinish(m_interruptedStep))
            ++m_interruptedStep;
    }
    ClearCurGuide();
}

void CNewRoleGuideManager::GoOnFrom(int step) {
    for (const auto& leg : Legs) {
        if (step > leg.last) continue;
        for (int past = GuideHead; past < leg.first; ++past)
            if (!isGuideFinish(past)) SendGuideFinish(past);
        m_finished.erase(m_finished.lower_bound(leg.first), m_finished.upper_bound(leg.last));
        return;
    }
}

void CNewRoleGuideManager::Drop(int step) {
    const GuideInf* const shown = Find(step);
    if (!shown) return;
    if (shown->click) shown->click->setGuidePending(false);
    if (shown->dialog) Windows().destroyWindow(shown->dialog.get());
    RemoveGuidePaticleEffect(*shown);
    m_listGuideInf.remove_if([step](const GuideInf& other) { return other.id == step; });
}

void CNewRoleGuideManager::StartHint(int step) {
    RemoveFromWaitingList(step);
    GUI::Window* const window = GetGuideClickWnd(step);
    if (!IsSeen(window)) return;
    if (step == LinkHint && FirstLinkOf(window).getWidth() == 0) {
        std::printf("%d find richediboxcomponent fail\n", step);
        return;
    }
    GuideInf& hint = m_listGuideInf.emplace_back();
    hint.id = step;
    hint.highlight = hint.click = window;
    hint.Measure();
    AddParticalEffect(hint);
    SendGuideFinish(step);
}

// Buttons, for example, do not fire EventGuideEnd when they are pressed. So EventMouseButtonDown
// ends the hint too.
void CNewRoleGuideManager::AddParticalEffect(GuideInf& hint) {
    GUI::Window* const window = hint.click.get();
    hint.spark = Ui().AddUIEffect(window, Spark);
    UpdateGuidePaticleEffect(hint);
    window->setGuidePending(true);
    for (const GUI::String& event : {GUI::Window::EventGuideEnd, GUI::Window::EventMouseButtonDown})
        hint.presses.emplace_back(window->subscribeEvent(event, GUI::SubscriberSlot(EndHint)));
}

void CNewRoleGuideManager::UpdateGuidePaticleEffect(const GuideInf& hint) {
    constexpr float Speed = 80;  // pixels a second
    MoveEffect(hint.click.get(), hint.spark,
               OnBorderOf(hint.highlightRect, GUI::toWhole<int>(hint.seconds * Speed)));
}

void CNewRoleGuideManager::RemoveGuidePaticleEffect(const GuideInf& hint) {
    if (hint.spark && hint.click) Ui().RemoveUIEffect(hint.click.get(), hint.spark);
}

void CNewRoleGuideManager::FinishGuide(GUI::Window* window) {
    const int step = GetGuideIDByHighLightWnd(window);
    if (step == -1) return;
    window->setAlwaysOnTop(false);
    if (step == m_iCurGuideID)
        FinishGuide();
    else
        Drop(step);
}

void CNewRoleGuideManager::Run(float seconds) {
    for (const int step : std::list(m_listWaiting)) {
        if (step == GivenStep)
            StartGuide(step, m_pGuideHighLightWnd.get(), m_pGuideClickWnd.get());
        else
            StartGuide(step);
    }
    m_listGuideInf.remove_if(
        [this](const GuideInf& shown) { return shown.id != m_iCurGuideID && !shown.click; });
    for (GuideInf& shown : m_listGuideInf) {
        if (!KeepsItsPlace(shown.id)) shown.Measure();
        shown.seconds += seconds;
        if (shown.id == m_iCurGuideID)
            PlaceRing(shown);
        else
            UpdateGuidePaticleEffect(shown);
        // A press may have raised the page over the dialog since the last frame was drawn.
        if (GUI::Window* dialog = shown.dialog.get()) KeepInFront(*dialog);
    }
}

void CNewRoleGuideManager::GuideInf::Measure() {
    if (!highlight || !click) return;
    if (id == LinkStep || id == LinkHint) {
        highlightRect = clickRect = FirstLinkOf(highlight.get());
        return;
    }
    highlightRect = highlight->getUnclippedOuterRect();
    clickRect = click->getUnclippedOuterRect();
}

bool CNewRoleGuideManager::IsMovement(unsigned message) {
    return message == Vendrake::INPUT_TOUCH_MOVED || message == Vendrake::INPUT_DRAG;
}

// Buttons do not fire EventGuideEnd. So a tap on the window ends the step here, just before the
// window gets the end of the touch. A touch that has moved too far for a tap does not end the step.
bool CNewRoleGuideManager::FilterTouch(unsigned message, int x, int y) {
    if (!Find(m_iCurGuideID)) return false;
    const bool isInside = isClickInRect(x, y);
    if (!IsMovement(message) && m_iMissCount++ > (isInside ? MostMissesBeforeHit : MostMisses)) {
        m_iMissCount = 0;
        ClearCurGuide();
        return !isInside;
    }
    if (message == Vendrake::INPUT_TOUCH_BEGAN) {
        m_bPressed = m_bTaps = isInside;
        m_pressPoint = GUI::Vector2(x, y);
    }
    // A touch that began on the step's window is passed on until it ends, wherever the finger goes.
    const bool isHeld = m_bPressed;
    if (GUI::Gesture::GUIPanGestureRecognizer::isFar(GUI::Vector2(x, y) - m_pressPoint))
        m_bTaps = false;  // even if the finger comes back
    if (message == Vendrake::INPUT_TOUCH_ENDED && isInside && m_bTaps) FinishGuide();
    return !isInside && !isHeld;
}

void CNewRoleGuideManager::ShowLockEffect() {
    if (!m_pLockEffect) return;
    m_pLockEffect->SetLocation(CentreOf(GetClickRect(m_iCurGuideID)));
    DrawAmongWindows([this] { Vendrake::GetEngine()->DrawEffect(m_pLockEffect); });
}

GUI::Window* CNewRoleGuideManager::GetGuideClickWnd(int step) {
    return FindWindow(RecordOf(step).usebutton);
}

GUI::Window* CNewRoleGuideManager::GetGuideHighLightWnd(int step) {
    return FindWindow(RecordOf(step).button);
}

const CNewRoleGuideManager::GuideInf* CNewRoleGuideManager::Find(int step) const {
    for (const GuideInf& shown : m_listGuideInf)
        if (shown.id == step) return &shown;
    return nullptr;
}

GUI::Window* CNewRoleGuideManager::GetGuideDialog(int step) const {
    const GuideInf* const shown = Find(step);
    return shown ? shown->dialog.get() : nullptr;
}

GUI::Rect CNewRoleGuideManager::GetHighLightRect(int step) const {
    const GuideInf* const shown = Find(step);
    return shown ? shown->highlightRect : GUI::Rect();
}

GUI::Rect CNewRoleGuideManager::GetClickRect(int step) const {
    const GuideInf* const shown = Find(step);
    return shown ? shown->clickRect : GUI::Rect();
}

GUI::Rect CNewRoleGuideManager::GetHighLightRectByWnd(const GUI::Window* window) const {
    return GetHighLightRect(GetGuideIDByHighLightWnd(window));
}

int CNewRoleGuideManager::GetGuideIDByHighLightWnd(const GUI::Window* window) const {
    for (const GuideInf& shown : m_listGuideInf)
        if (window && shown.highlight.get() == window) return shown.id;
    return -1;
}

bool CNewRoleGuideManager::isClickInRect(int x, int y) const {
    return GetClickRect(m_iCurGuideID).isPointInRect({float(x), float(y)});
}

bool CNewRoleGuideManager::CheckTargetWindow() const {
    const GuideInf* const shown = Find(m_iCurGuideID);
    return shown && (KeepsItsPlace(shown->id) || IsSeen(shown->click.get()));
}

std::vector<MessageBinding> BindGuideMessages() {
    return {onMessage<SShowedBeginnerTips>([](const SShowedBeginnerTips& message) {
        const int interrupted = CNewRoleGuideManager::NewInstance().GetInterruptedStep();
        CNewRoleGuideManager::RemoveInstance();
        CNewRoleGuideManager& guide = CNewRoleGuideManager::NewInstance();
        for (const int8_t step : message.guideIds) guide.SetGuideState(step, true);
        if (interrupted != 0) guide.GoOnFrom(interrupted);
        guide.m_bServerStateGot = true;
    })};
}
