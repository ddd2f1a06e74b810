#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/shell/CSingleton.h"
#include "game/shell/ui/CWindowHandler.h"

// What happens when the player taps a button of a box, which has closed by then. A box may outlive
// the dialog that opens it, which therefore hands in WhileOpen([this] { ... }).
using BoxAnswer = std::function<void()>;

// A question to the player, in a window of its own.
class CBoxInfo : public CWindowHandler {
public:
    CBoxInfo(const GUI::String& layout, int type, BoxAnswer ok, BoxAnswer cancel);

    // A button without a caption keeps the layout's. The hide button lets the box wait.
    void SetButtons(GUI::Window* okButton, const std::wstring& okCaption, GUI::Window* cancelButton,
                    const std::wstring& cancelCaption, GUI::Window* hideButton = nullptr);

    const int eType;
    int64_t llUserID = 0;
    std::wstring strTitle;
    const BoxAnswer ok;
    const BoxAnswer cancel;

private:
    void HandleOk();
    void HandleCancel();
    void HandleHide();
    void HandleDestruction();
};

// Asks the player: in confirm boxes, several of which may be open, and in message boxes with a
// title, of which one is shown while the others wait.
class CMessageManager : public CSingleton<CMessageManager> {
public:
    // The type with a single button. Some others have rules of their own; the rest can be open
    // once.
    static constexpr int ONE_BUTTON = 1;

    ~CMessageManager();

    // Null when an open box is in the way. The user id tells boxes of some types apart.
    CBoxInfo* AddConfirmBox(int type, const std::wstring& text, BoxAnswer ok, BoxAnswer cancel = {},
                            const std::wstring& okCaption = {},
                            const std::wstring& cancelCaption = {}, int64_t userID = 0);
    void CloseConfirmBox(int type, bool callCancel) { Close(m_confirmBoxes, type, callCancel); }
    void CloseAllConfirmBox() { Close(m_confirmBoxes, {}, true); }
    bool HaveConfirmBox(int type) const;

    CBoxInfo* AddMessageBox(const std::wstring& title, const std::wstring& text, BoxAnswer ok,
                            BoxAnswer cancel = {}, const std::wstring& okCaption = {},
                            const std::wstring& cancelCaption = {}, int type = 0);
    void CloseMessageBoxByType(int type, bool callCancel) {
        Close(m_messageBoxes, type, callCancel);
    }
    void ChangeCurrentShowMessageBox(CBoxInfo* box);  // none lets all of them wait
    CBoxInfo* GetCurMessageBox() const { return m_pCurMessageBox; }

    // Takes a box away, whichever it is, and then calls the answer. One that has left already stays
    // without it.
    void Close(CBoxInfo& box, const BoxAnswer& answer = {});

    CBroadcastEvent m_eventMessageBoxChange;  // which are there, or which is shown

private:
    using Boxes = std::vector<std::unique_ptr<CBoxInfo>>;

    void Close(Boxes& boxes, std::optional<int> type, bool callCancel);
    bool CanOpenNewConfirmBox(int type, int64_t userID);

    Boxes m_confirmBoxes;
    Boxes m_messageBoxes;
    CBoxInfo* m_pCurMessageBox = nullptr;
};
