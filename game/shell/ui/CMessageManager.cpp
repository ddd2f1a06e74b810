#include "game/shell/ui/CMessageManager.h"

#include <algorithm>

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "platform/Guard.h"

namespace {

// Confirm boxes that are told apart by their user, those that take the place of a former one, and
// those that let the player do nothing else.
constexpr int perUser[] = {3, 11, 64};
constexpr int replacing[] = {6, 8, 14, 16, 18, 26, 27, 30, 33, 60};
constexpr int modal[] = {3,  9,  18, 19, 26, 27, 30, 37, 42, 43, 45, 46, 49, 52, 54, 55, 56,
                         59, 66, 69, 71, 77, 79, 83, 84, 85, 86, 88, 89, 91, 92, 93, 94};

// Message boxes that cannot be put aside.
constexpr int Urgent = 9;

std::unique_ptr<CBoxInfo> makeBox(const GUI::String& layout, int type, const BoxAnswer& ok,
                                  const BoxAnswer& cancel) {
    std::unique_ptr<CBoxInfo> box;
    platform::guarded("a box", [&] { box = std::make_unique<CBoxInfo>(layout, type, ok, cancel); });
    return box;
}

template <size_t Count> bool isOneOf(const int (&types)[Count], int type) {
    return std::find(std::begin(types), std::end(types), type) != std::end(types);
}

}  // namespace

// --- A box

CBoxInfo::CBoxInfo(const GUI::String& layout, int type, BoxAnswer okAnswer, BoxAnswer cancelAnswer)
    : eType(type), ok(std::move(okAnswer)), cancel(std::move(cancelAnswer)) {
    Load(layout, GUI::WindowManager::getSingleton().generateUniqueWindowName());
    On(GetWindow(), GUI::Window::EventDestructionStarted, &CBoxInfo::HandleDestruction);
    GUI::System::getSingleton().getGUISheet()->addChildWindow(GetWindow());
}

void CBoxInfo::SetButtons(GUI::Window* okButton, const std::wstring& okCaption,
                          GUI::Window* cancelButton, const std::wstring& cancelCaption,
                          GUI::Window* hideButton) {
    if (!okCaption.empty()) okButton->setText(okCaption);
    if (!cancelCaption.empty()) cancelButton->setText(cancelCaption);
    On(okButton, GUI::PushButton::EventClicked, &CBoxInfo::HandleOk);
    On(cancelButton, GUI::PushButton::EventClicked, &CBoxInfo::HandleCancel);
    if (hideButton) On(hideButton, GUI::PushButton::EventClicked, &CBoxInfo::HandleHide);
}

void CBoxInfo::HandleOk() {
    CMessageManager::GetInstance()->Close(*this, ok);
}

void CBoxInfo::HandleCancel() {
    CMessageManager::GetInstance()->Close(*this, cancel);
}

void CBoxInfo::HandleHide() {
    CMessageManager::GetInstance()->ChangeCurrentShowMessageBox(nullptr);
}

// However its window goes, the box goes with it.
void CBoxInfo::HandleDestruction() {
    if (CMessageManager* const boxes = CMessageManager::GetInstance()) boxes->Close(*this);
}

// --- Confirm boxes

CBoxInfo* CMessageManager::AddConfirmBox(int type, const std::wstring& text, BoxAnswer ok,
                                         BoxAnswer cancel, const std::wstring& okCaption,
                                         const std::wstring& cancelCaption, int64_t userID) {
    if (!CanOpenNewConfirmBox(type, userID)) return nullptr;
    std::unique_ptr<CBoxInfo> box = makeBox("MessageBox.layout", type, ok, cancel);
    if (!box) return nullptr;
    box->llUserID = userID;
    GUI::Window* const frame = box->GetWindow()->getChildAtIdx(0);
    GUI::Window* const okButton = frame->getChildAtIdx(0);
    GUI::Window* const cancelButton = frame->getChildAtIdx(1);
    box->SetButtons(okButton, okCaption, cancelButton, cancelCaption);
    frame->getChildAtIdx(2)->setText(text);
    if (type == ONE_BUTTON) {
        cancelButton->hide();
        okButton->setXPosition({0.5f, -okButton->getPixelSize().d_width / 2});
    }
    box->GetWindow()->setAlwaysOnTop(true);
    if (isOneOf(modal, type)) box->GetWindow()->setModalState(true);
    return m_confirmBoxes.emplace_back(std::move(box)).get();
}

bool CMessageManager::CanOpenNewConfirmBox(int type, int64_t userID) {
    if (isOneOf(replacing, type)) CloseConfirmBox(type, true);
    return std::none_of(m_confirmBoxes.begin(), m_confirmBoxes.end(), [&](const auto& box) {
        return box->eType == type && (box->llUserID == userID || !isOneOf(perUser, type));
    });
}

bool CMessageManager::HaveConfirmBox(int type) const {
    return std::any_of(m_confirmBoxes.begin(), m_confirmBoxes.end(),
                       [type](const auto& box) { return box->eType == type; });
}

// --- Message boxes

CBoxInfo* CMessageManager::AddMessageBox(const std::wstring& title, const std::wstring& text,
                                         BoxAnswer ok, BoxAnswer cancel,
                                         const std::wstring& okCaption,
                                         const std::wstring& cancelCaption, int type) {
    std::unique_ptr<CBoxInfo> box = makeBox("SpecialMessageBox.layout", type, ok, cancel);
    if (!box) return nullptr;
    box->strTitle = title;
    const std::vector<GUI::Window*>& parts = box->GetWindow()->getChildren();
    GUI::Window* const cancelButton = parts.at(1);
    GUI::Window* const hideButton = parts.at(3);
    box->SetButtons(parts.at(0), okCaption, cancelButton, cancelCaption, hideButton);
    parts.at(2)->setText(text);
    parts.at(4)->getChildAtIdx(0)->setText(title);
    if (type == Urgent) {
        hideButton->hide();
        cancelButton->setXPosition(hideButton->getXPosition());
    }
    box->GetWindow()->hide();
    CBoxInfo* const added = m_messageBoxes.emplace_back(std::move(box)).get();
    ChangeCurrentShowMessageBox(m_pCurMessageBox ? m_pCurMessageBox : added);
    return added;
}

void CMessageManager::ChangeCurrentShowMessageBox(CBoxInfo* box) {
    if (m_pCurMessageBox && m_pCurMessageBox != box) m_pCurMessageBox->GetWindow()->hide();
    m_pCurMessageBox = box;
    if (box) box->GetWindow()->show();
    m_eventMessageBoxChange();
}

// --- Closing

CMessageManager::~CMessageManager() {
    CloseAllConfirmBox();
    Close(m_messageBoxes, {}, true);
}

// An answer may open and close others.
void CMessageManager::Close(Boxes& boxes, std::optional<int> type, bool callCancel) {
    std::vector<CBoxInfo*> closing;
    for (const auto& box : boxes)
        if (!type || box->eType == type) closing.push_back(box.get());
    for (CBoxInfo* box : closing) Close(*box, callCancel ? box->cancel : BoxAnswer());
}

void CMessageManager::Close(CBoxInfo& box, const BoxAnswer& answer) {
    for (Boxes* boxes : {&m_confirmBoxes, &m_messageBoxes}) {
        const auto found = std::find_if(boxes->begin(), boxes->end(),
                                        [&box](const auto& each) { return each.get() == &box; });
        if (found == boxes->end()) continue;
        std::unique_ptr<CBoxInfo> closed = std::move(*found);
        boxes->erase(found);
        box.Unload();
        Retire(std::move(closed));
        if (m_pCurMessageBox == &box) m_pCurMessageBox = nullptr;
        if (boxes == &m_messageBoxes) m_eventMessageBoxChange();
        if (answer) answer();
        return;
    }
}
