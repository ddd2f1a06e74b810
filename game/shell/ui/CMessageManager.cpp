/*
 * Opens the game's confirm boxes and message boxes, runs the handler of the button that was
 * tapped, and closes them. MakeBox() stores the data, Open() builds the window, and one of two
 * lists then owns the box. Several confirm boxes can be visible together, while message boxes wait
 * hidden behind the one in m_pCurMessageBox. A tap runs the handler and then destroys the window,
 * which leads to Remove(); when the manager closes a box, Cancel() runs the cancel handler first.
 * Handlers may open and close boxes, so much of the order here protects the lists and the running
 * box.
 */
#include "game/shell/ui/CMessageManager.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "platform/Guard.h"
#include "util/MessageText.h"

namespace {

// Types of confirm boxes with special rules. PerUser: one box for each user id. Replacing: a new
// box replaces the open one. Modal: the box opens as a modal window. UnansweredAtTheEnd: when the
// manager is destroyed, it closes the box without calling a handler.
constexpr int PerUser[] = {3, 11, 64};
constexpr int Replacing[] = {6, 8, 14, 16, 18, 26, 27, 30, 33, 60};
constexpr int Modal[] = {3,  9,  18, 19, 26, 27, 30, 37, 42, 43, 45, 46, 49, 52, 54, 55, 56,
                         59, 66, 69, 71, 77, 79, 83, 84, 85, 86, 88, 89, 91, 92, 93, 94};
// OnBattleBegin() closes these in the order given here, calling their cancel handlers.
constexpr int EndedByBattle[] = {35, 36, 2, 54};
constexpr int UnansweredAtTheEnd = 92;

// Types of message boxes with special rules.
constexpr int TeamOffer = 1;    // closed by OnAbsentTeamAndBeTeamLeader()
constexpr int TeamCall = 8;     // likewise
constexpr int OfThisPlace = 6;  // closed when the map changes
constexpr int Urgent = 9;       // the player cannot hide it

// The windows of a box, by their index in its frame.
enum Part { OkButton, CancelButton, TextWindow, HideButton, TitleFrame };

// The children of a frame in the layout must stand in the order of Part. Too few of them raise an
// exception, which the guard in Open() turns into a box that fails to open.
GUI::Window& PartOf(const GUI::Window& frame, size_t place) {
    if (place >= frame.getChildCount())
        throw GUI::InvalidRequestException("the layout of a box has too few windows");
    return *frame.getChildAtIdx(place);
}

template <size_t Count> bool IsOneOf(const int (&types)[Count], int type) {
    return std::find(std::begin(types), std::end(types), type) != std::end(types);
}

// Returns the first match in the order in which the boxes were added, or null. The list keeps the
// ownership.
template <class Matches>
CBoxInfo* FindBox(const std::vector<std::unique_ptr<CBoxInfo>>& boxes, Matches matches) {
    for (const auto& box : boxes)
        if (matches(*box)) return box.get();
    return nullptr;
}

}  // namespace

// --- A single box

bool CBoxInfo::Open(const GUI::String& layout, void (CBoxInfo::*fill)(const Texts&),
                    const Texts& texts) {
    const bool opened = platform::guarded("a box", [&] {
        // The generated name lets several boxes made from the same layout exist at once.
        Load(layout, GUI::WindowManager::getSingleton().generateUniqueWindowName());
        m_pWindow->setUserData(pUserData);
        if (GUI::Window* sheet = GUI::System::getSingleton().getGUISheet())
            sheet->addChildWindow(GetWindow());
        (this->*fill)(texts);
    });
    // Clears away a window that was only partly built. The box is in no list yet, so Remove()
    // would find nothing to do for it.
    if (!opened) Unload();
    return opened;
}

void CBoxInfo::FillConfirmBox(const Texts& texts) {
    // In this layout the frame is the first child of the window; in the layout of a message box
    // the window is the frame itself.
    GUI::Window& frame = PartOf(*GetWindow(), 0);
    Fill(frame, texts);
    if (eType == CMessageManager::OneButton) {
        GUI::Window& ok = PartOf(frame, OkButton);
        // Centres the only button: half of the frame's width, less half of its own. In a frame of
        // 400 pixels, a button of 120 starts at 200 - 60 = 140.
        ok.setXPosition({0.5f, -ok.getPixelSize().d_width / 2});
        PartOf(frame, CancelButton).hide();
    }
    m_pWindow->setAlwaysOnTop(true);
    if (IsOneOf(Modal, eType)) m_pWindow->setModalState(true);
}

void CBoxInfo::FillMessageBox(const Texts& texts) {
    GUI::Window& frame = *GetWindow();
    Fill(frame, texts);
    PartOf(PartOf(frame, TitleFrame), 0).setText(strTitle);
    GUI::Window& hide = PartOf(frame, HideButton);
    OnClick(&hide, [] { CMessageManager::GetInstance()->HideCurrentMessageBox(); });
    if (eType == Urgent) {
        hide.hide();
        // The cancel button moves to the place that the hidden button leaves free.
        PartOf(frame, CancelButton).setXPosition(hide.getXPosition());
    }
    // Each message box starts hidden; ChangeCurrentShowMessageBox() shows the one whose turn it
    // is.
    frame.hide();
}

void CBoxInfo::Fill(GUI::Window& frame, const Texts& texts) {
    PartOf(frame, TextWindow).setText(texts.text);
    // An empty caption leaves the one from the layout in place.
    if (!texts.ok.empty()) PartOf(frame, OkButton).setText(texts.ok);
    if (!texts.cancel.empty()) PartOf(frame, CancelButton).setText(texts.cancel);
    // The click handlers keep a plain pointer to the box, so it must live at least as long as its
    // window.
    OnClick(&PartOf(frame, OkButton), [this] { HandleTap(m_ok); });
    OnClick(&PartOf(frame, CancelButton), [this] { HandleTap(m_cancel); });
}

void CBoxInfo::SetVisible(bool visible) {
    // Chat boxes have no window.
    if (m_pWindow) m_pWindow->setVisible(visible);
}

// A handler may cancel its own box while it runs. The cancel handler is not called then.
void CBoxInfo::Answer(const BoxAnswer& answer) {
    if (m_bAnswering) return;
    m_bAnswering = true;
    platform::guarded("the answer of a box", [&] { answer(*this); });
    // The handler may already have removed this box, yet its member is written here. Retire()
    // therefore has to keep a removed box alive until its handler has returned.
    m_bAnswering = false;
}

void CBoxInfo::HandleTap(const BoxAnswer& answer) {
    // Reset before the handler runs, so a handler that wants the box to stay has to ask for it on
    // each tap.
    m_bKeptOpen = false;
    Answer(answer);
    if (!m_bKeptOpen) Unload();
}

// The box ends with its window, no matter who destroys the window.
void CBoxInfo::OnWindowDestroyed() {
    // Without a manager there is no list to leave.
    if (CMessageManager* const boxes = CMessageManager::GetInstance()) boxes->Remove(this);
}

std::unique_ptr<CBoxInfo> CMessageManager::MakeBox(int type, BoxAnswer ok, BoxAnswer cancel,
                                                   int64_t userID, int64_t userID2,
                                                   void* userData) {
    auto box = std::make_unique<CBoxInfo>();
    box->eType = type;
    box->m_ok = std::move(ok);
    box->m_cancel = std::move(cancel);
    box->llUserID = userID;
    box->llUserID2 = userID2;
    box->pUserData = userData;
    return box;
}

// --- Confirm boxes

CBoxInfo* CMessageManager::AddConfirmBox(int type, const std::wstring& text, BoxAnswer ok,
                                         BoxAnswer cancel, const std::wstring& okCaption,
                                         const std::wstring& cancelCaption, int64_t userID,
                                         int64_t userID2, void* userData) {
    // Comes first because it may close the box that the new one replaces. If the new one then
    // fails to open, the old one is gone all the same.
    if (!CanOpenNewConfirmBox(type, userID)) return nullptr;
    auto box = MakeBox(type, std::move(ok), std::move(cancel), userID, userID2, userData);
    if (!box->Open("MessageBox.layout", &CBoxInfo::FillConfirmBox,
                   {text, okCaption, cancelCaption}))
        return nullptr;
    // The pointer stays valid when the list grows, because the list holds pointers to the boxes
    // and not the boxes themselves.
    return m_confirmBoxes.emplace_back(std::move(box)).get();
}

// A box whose handler is running does not prevent another one: the handler may ask the next
// question.
bool CMessageManager::CanOpenNewConfirmBox(int type, int64_t userID) {
    // This question has a side effect: for a replacing type, the open box is cancelled even if the
    // caller then opens nothing.
    if (IsOneOf(Replacing, type)) CloseConfirmBox(type, true);
    // A type in PerUser is refused only for the same user: with type 3 open for user 5, user 6
    // still gets a box. Other types are refused whatever the user id.
    return !FindBox(m_confirmBoxes, [&](const CBoxInfo& box) {
        return box.eType == type && !box.m_bAnswering &&
               (box.llUserID == userID || !IsOneOf(PerUser, type));
    });
}

void CMessageManager::HandleDefaultCancelEvent(CBoxInfo& box) {
    // During Cancel() the box is removed by Cancel() itself once this handler returns.
    if (!box.IsClosedByManager()) GetInstance()->RemoveConfirmBox(&box);
}

bool CMessageManager::HaveConfirmBox(int type) const {
    // Also counts a box whose handler is running, so this can be true while CanOpenNewConfirmBox()
    // allows another one.
    return FindBox(m_confirmBoxes, [type](const CBoxInfo& box) { return box.eType == type; });
}

std::wstring CMessageManager::GetConfirmTitleByType(int type) {
    return BWLD_UTILS::GETSTRING(GetConfirmTitleID(type));
}

int CMessageManager::GetConfirmTitleID(int type) {
    static constexpr struct {
        int firstType, lastType, firstTitle;
    } Runs[] = {{0, 0, 1979},   {2, 3, 1980},   {4, 4, 1979},   {5, 34, 1982},
                {37, 39, 2012}, {41, 41, 2026}, {42, 48, 2015}, {50, 51, 2022},
                {53, 53, 2024}, {57, 57, 2025}, {60, 60, 2027}, {63, 63, 2028},
                {65, 65, 2029}, {68, 69, 2030}, {74, 75, 2032}, {89, 89, 2569}};
    constexpr int AnyOther = 2034;
    // Titles follow one another within a run: type 7 gives 1982 + 7 - 5 = 1984. Type 36 lies
    // between two runs and gets AnyOther.
    for (const auto& run : Runs)
        if (type >= run.firstType && type <= run.lastType)
            return run.firstTitle + type - run.firstType;
    return AnyOther;
}

// --- Message boxes

CBoxInfo* CMessageManager::AddMessageBox(const std::wstring& title, const std::wstring& text,
                                         BoxAnswer ok, BoxAnswer cancel,
                                         const std::wstring& okCaption,
                                         const std::wstring& cancelCaption, int type, int time,
                                         int64_t userID, int64_t userID2, void* userData) {
    auto box = MakeBox(type, std::move(ok), std::move(cancel), userID, userID2, userData);
    box->strTitle = title;
    box->iTime = time;
    // A chat is only an entry in the list, without a window, so its text and captions are not used
    // here.
    const bool isChat = type == FriendChat || type == GroupChat;
    if (!isChat && !box->Open("SpecialMessageBox.layout", &CBoxInfo::FillMessageBox,
                              {text, okCaption, cancelCaption}))
        return nullptr;
    CBoxInfo* const added = m_messageBoxes.emplace_back(std::move(box)).get();
    // A box that still awaits its answer stays in front and the new one waits hidden. If the new
    // box is added by the handler of the current one, it takes over at once.
    const bool waits = m_pCurMessageBox && !m_pCurMessageBox->m_bAnswering;
    ChangeCurrentShowMessageBox(waits ? m_pCurMessageBox : added);
    return added;
}

void CMessageManager::ChangeCurrentShowMessageBox(CBoxInfo* box) {
    if (m_pCurMessageBox && m_pCurMessageBox != box) m_pCurMessageBox->SetVisible(false);
    m_pCurMessageBox = box;
    if (box) box->SetVisible(true);
    // Raised even if the same box stays in front, since AddMessageBox() relies on this to announce
    // a waiting box.
    m_eventMessageBoxChange.Bingo();
}

bool CMessageManager::HaveMessageBox(int type) const {
    return FindBox(m_messageBoxes, [type](const CBoxInfo& box) { return box.eType == type; });
}

bool CMessageManager::IsHaveSameMessageBox(int type, int64_t userID, int64_t userID2) const {
    return FindBox(m_messageBoxes, [&](const CBoxInfo& box) {
        // For a chat, llUserID2 is the mark set by Flash(), so the result there depends on whether
        // the chat has been flashed.
        return box.eType == type && box.llUserID == userID && box.llUserID2 == userID2;
    });
}

CBoxInfo* CMessageManager::AlreadyHaveSameTitleMessageBox(const std::wstring& title) const {
    return FindBox(m_messageBoxes, [&](const CBoxInfo& box) { return box.strTitle == title; });
}

CBoxInfo* CMessageManager::FindAutoClosing() const {
    // Cancel() sets this flag before it calls the cancel handler, so code called from that handler
    // can find the box that is closing.
    return FindBox(m_messageBoxes, [](const CBoxInfo& box) { return box.m_bClosedByManager; });
}

CBoxInfo* CMessageManager::FindChat(int type, int64_t id) const {
    return FindBox(m_messageBoxes,
                   [&](const CBoxInfo& box) { return box.eType == type && box.llUserID == id; });
}

bool CMessageManager::Flash(CBoxInfo* chat) {
    // Chat boxes use the second user id as a mark. A null chat is left alone and gives false.
    if (chat) chat->llUserID2 = 1;
    return chat;
}

// --- Closing boxes

void CMessageManager::OnBattleBegin() {
    OnMapChange();
    for (int type : EndedByBattle) CloseConfirmBox(type, true);
}

void CMessageManager::OnMapChange() {
    HideCurrentMessageBox();
    CloseMessageBoxByType(OfThisPlace, false);
}

void CMessageManager::OnAbsentTeamAndBeTeamLeader() {
    CloseMessageBoxByType(TeamCall, true);
    CloseMessageBoxByType(TeamOffer, false);
}

CMessageManager::~CMessageManager() {
    Close(m_messageBoxes, {}, true);
    // Must come before CloseAllConfirmBox(), which would otherwise cancel this box with a call of
    // its handler.
    CloseConfirmBox(UnansweredAtTheEnd, false);
    CloseAllConfirmBox();
}

// The boxes are listed first, because their handlers may open and close others.
void CMessageManager::Close(Boxes& boxes, std::optional<int> type, bool callCancel) {
    std::vector<CBoxInfo*> closing;
    for (const auto& box : boxes)
        if (!type || box->eType == type) closing.push_back(box.get());
    // A handler may already have closed a later box of this copy. Cancel() and Remove() first look
    // for the address in the lists, so such a pointer is never followed. Boxes opened meanwhile
    // are not in the copy and stay open.
    for (CBoxInfo* box : closing) callCancel ? Cancel(box) : Remove(box);
}

void CMessageManager::Cancel(CBoxInfo* box) {
    const auto isIt = [box](const CBoxInfo& each) { return &each == box; };
    if (!FindBox(m_confirmBoxes, isIt) && !FindBox(m_messageBoxes, isIt)) return;
    // Set before the answer, because HandleDefaultCancelEvent() reads it to leave the removal to
    // this function.
    box->m_bClosedByManager = true;
    box->Answer(box->m_cancel);
    // Does nothing if the handler has removed the box itself.
    Remove(box);
}

void CMessageManager::Remove(CBoxInfo* box) {
    for (Boxes* boxes : {&m_confirmBoxes, &m_messageBoxes}) {
        const auto found = std::find_if(boxes->begin(), boxes->end(),
                                        [box](const auto& each) { return each.get() == box; });
        if (found == boxes->end()) continue;
        // The box leaves the list before its window is destroyed, because OnWindowDestroyed()
        // calls Remove() again; that inner call then finds nothing and returns. The local pointer
        // keeps the box alive meanwhile.
        std::unique_ptr<CBoxInfo> closed = std::move(*found);
        boxes->erase(found);
        box->Unload();
        Retire(std::move(closed));
        // Cleared before the event, so that listeners do not meet the removed box as the current
        // one. No waiting box is brought to the front here.
        if (m_pCurMessageBox == box) m_pCurMessageBox = nullptr;
        if (boxes == &m_messageBoxes) m_eventMessageBoxChange.Bingo();
        return;
    }
}
