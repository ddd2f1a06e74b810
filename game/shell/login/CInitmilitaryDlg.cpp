/*
 * Lets the player pick a camp and a name, and sends both to the server as a request for a new
 * role. OnCreate() reads the camps from the configuration and starts with a random camp and name.
 * A later choice goes through MoveTo(), which marks the camp at once and starts a fade that run()
 * continues with each window update. Until the middle of the fade, m_iCamp is therefore ahead of
 * the picture. The request goes by m_iCamp.
 */
#include "game/shell/login/CInitmilitaryDlg.h"

#include <cmath>

#include "game/shell/CNetConnection.h"
#include "game/shell/login/CCreateNameDlg.h"
#include "game/shell/login/RoleName.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/PropertyHelper.h"
#include "platform/Clock.h"
#include "protocols/Role.h"

namespace {

// The number of icons that OnCreate() expects in the layout. Icons without a camp are hidden, and
// camps after the sixth in the table are not offered.
constexpr size_t CampCount = 6;
constexpr const char* NameBox = "initmilitary/nameback/nametext";
constexpr const char* Dice = "initmilitary/randombutton";
constexpr const char* Picture = "initmilitary/image";

// The layout counts from 1, so camp 0 has "initmilitary/icon1".
GUI::String IconOf(size_t camp) {
    return "initmilitary/icon" + std::to_string(camp + 1);
}

}  // namespace

void CInitmilitaryDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("initmilitary/createbutton", &CInitmilitaryDlg::HandleEnterGameClicked);
    OnClick(Dice, &CInitmilitaryDlg::HandleRandNameBtnClicked);
    if (auto* const dice = FindChild<GUI::PushButton>(Dice))
        dice->setPressAnimationEnabled(false);  // so that each of several quick taps takes effect
    OnClick(NameBox, &CInitmilitaryDlg::HandleEnterNameClicked);
    On(GetWindow(), GUI::Window::EventWindowUpdated, &CInitmilitaryDlg::run);
    PrepareNameBox(*Child<GUI::Editbox>(NameBox));

    const auto& table = dravel::gsp::game::GetcstartheroTableInstance();
    const std::vector<int> ids = idsOf(table);
    // Without a camp, the remainder below would divide by zero.
    if (ids.empty()) throw std::runtime_error("there is no camp to choose");
    for (size_t i = 0; i < CampCount; ++i) {
        GUI::Window* const icon = Child(IconOf(i));
        // HandleCountrySelClicked() reads the camp's index back from this ID.
        icon->setID(i);
        icon->setVisible(i < ids.size());
        On(icon, GUI::GroupButton::EventSelectStateChanged,
           &CInitmilitaryDlg::HandleCountrySelClicked);
        if (i < ids.size()) m_vecCamps.push_back(table.getRecorder(ids[i]));
    }
    srand48(platform::Clock::milliseconds());
    // lrand48() gives no negative numbers, so the remainder is a valid index.
    SelectCamp(lrand48() % m_vecCamps.size());
    SetPicture();
    SetRandomName(*Child<GUI::Editbox>(NameBox));
}

// --- The camps

void CInitmilitaryDlg::SelectCamp(size_t camp) {
    CGameUImanager* const ui = CGameUImanager::GetInstance();
    ui->RemoveUIEffect(Child(IconOf(m_iCamp)));
    // Set before the button is selected, so that an event from the new icon finds its camp already
    // current and starts no second move.
    m_iCamp = camp;
    ui->AddUIEffect(Child(IconOf(camp)), L"geffect/ui/choose");
    Child<GUI::GroupButton>(IconOf(camp))->setSelected(true);
    Child("initmilitary/platform/description")->setText(m_vecCamps[camp].describe);
}

void CInitmilitaryDlg::HandleCountrySelClicked(const GUI::WindowEventArgs& e) {
    const size_t camp = e.window->getID();
    if (camp != m_iCamp && camp < m_vecCamps.size()) MoveTo(camp);
}

void CInitmilitaryDlg::HandleDragEvent(const GUI::GestureEventArgs& e) {
    using namespace GUI::Gesture;
    const auto* const pan = dynamic_cast<GUIPanGestureRecognizer*>(e.recognizer);
    // A pan during a fade is ignored, whereas a tap on an icon is not.
    if (!pan || m_bMoving) return;
    const int direction = pan->GetPanDirection(pan->getState());
    if (direction == PanRight || direction == PanLeft) SetDragInd(direction == PanRight);
}

void CInitmilitaryDlg::SetDragInd(bool previous) {
    const size_t count = m_vecCamps.size();
    // Adding count - 1 steps back without taking an unsigned number below zero. With six camps,
    // going back from 0 gives 5 % 6 = 5, and going on from 5 gives 6 % 6 = 0.
    MoveTo((m_iCamp + (previous ? count - 1 : 1)) % count);
}

void CInitmilitaryDlg::MoveTo(size_t camp) {
    SelectCamp(camp);
    m_bMoving = true;
    // A move that begins during another starts the fade afresh, and its swap shows the newest
    // camp's hero.
    m_bSwapped = false;
    m_fMoveTime = 0;
}

// The hero of the former camp fades out, then the hero of the new one fades in.
void CInitmilitaryDlg::run(const GUI::UpdateEventArgs& e) {
    constexpr float HalfTime = 0.25f;
    if (!m_bMoving) return;
    m_fMoveTime += e.d_timeSinceLastFrame;
    // The value falls from 1.2 at the start to 0.2 after 0.25 seconds and is back at 1.2 after
    // 0.5, so the picture does not vanish entirely.
    Child(Picture)->setAlpha(std::fabs(m_fMoveTime / HalfTime - 1) + 0.2f);
    // The flag limits the swap to one per move. Because this comes before the end is tested, even
    // a single frame longer than the whole fade changes the picture.
    if (m_fMoveTime >= HalfTime && !m_bSwapped) {
        m_bSwapped = true;
        SetPicture();
    }
    m_bMoving = m_fMoveTime < 2 * HalfTime;
}

// Shows the hero of m_iCamp, so SelectCamp() must have run before.
void CInitmilitaryDlg::SetPicture() {
    const GUI::Image* const hero =
        CIconManager::GetInstance()->GetRoleBigByID(m_vecCamps[m_iCamp].heroid);
    Child(Picture)->setProperty("Image", GUI::PropertyHelper::imageToString(hero));
}

// --- The name

void CInitmilitaryDlg::onSetCharacterName(const std::wstring& name) {
    Child(NameBox)->setText(name);
}

void CInitmilitaryDlg::HandleRandNameBtnClicked() {
    SetRandomName(*Child<GUI::Editbox>(NameBox));
}

void CInitmilitaryDlg::HandleEnterNameClicked() {
    const std::wstring name = Text(NameBox);
    // A name that fails the check keeps the naming dialog from opening.
    if (!CheckRoleName(name)) return;
    if (auto* dialog = CCreateNameDlg::GetSingletonDialogAndShowIt())
        dialog->SetCharacterName(name);
}

void CInitmilitaryDlg::HandleEnterGameClicked() {
    dravel::gsp::CCreateRole request;
    request.name = Text(NameBox);
    request.heroId = m_vecCamps[m_iCamp].heroid;
    // Nothing is sent with a refused name, and the keyboard stays attached so that the player can
    // correct it.
    if (!CheckRoleName(request.name)) return;
    SendToServer(request);
    CGameUImanager::GetInstance()->DetachIME();
}
