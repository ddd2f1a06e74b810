#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/shell/CSingleton.h"
#include "game/shell/ui/CWindowHandler.h"

class CBoxInfo;

// What happens when the player taps a button of a box: a lambda that takes nothing, or the
// CBoxInfo&. The box closes afterwards, unless it is told to KeepOpen(). It may outlive the dialog
// that opens it, which therefore hands in WhileOpen([this] { ... }).
class BoxAnswer {
public:
    BoxAnswer() = default;
    template <class Call> BoxAnswer(Call call) {
        if constexpr (std::is_invocable_v<Call>)
            m_call = [call](CBoxInfo&) { call(); };
        else
            m_call = call;
    }

    void operator()(CBoxInfo& box) const {
        if (m_call) m_call(box);
    }

private:
    std::function<void(CBoxInfo&)> m_call;
};

// A question to the player, in a window of its own.
class CBoxInfo : public CWindowHandler {
public:
    // For its answers.
    void KeepOpen() { m_bKeptOpen = true; }
    bool IsClosedByManager() const { return m_bClosedByManager; }  // and not by the player's tap

    int eType = 0;
    int64_t llUserID = 0;
    int64_t llUserID2 = 0;
    void* pUserData = nullptr;
    std::wstring strTitle;  // of a message box, like the time
    int iTime = 0;

private:
    friend class CMessageManager;

    struct Texts {
        const std::wstring& text;
        const std::wstring& ok;
        const std::wstring& cancel;
    };

    // False without a layout that fits; then there is no window.
    bool Open(const GUI::String& layout, void (CBoxInfo::*fill)(const Texts&), const Texts& texts);
    void FillConfirmBox(const Texts& texts);
    void FillMessageBox(const Texts& texts);
    void Fill(GUI::Window& frame, const Texts& texts);
    void SetVisible(bool visible);
    void Answer(const BoxAnswer& answer);
    void HandleTap(const BoxAnswer& answer);
    void OnWindowDestroyed() override;

    BoxAnswer m_ok;
    BoxAnswer m_cancel;
    bool m_bAnswering = false;
    bool m_bKeptOpen = false;
    bool m_bClosedByManager = false;
};

// Asks the player: in confirm boxes, several of which may be open, and in message boxes with a
// title, of which one is shown while the others wait.
class CMessageManager : public CSingleton<CMessageManager> {
public:
    // Types of confirm boxes. Of most types one box can be open at a time, and the player can go on
    // beside it; CMessageManager.cpp lists those with other rules. The types from 95 on are free.
    static constexpr int Question = 0;
    static constexpr int OneButton = 1;
    static constexpr int Proposal = 15;  // a question that can be open beside an ordinary one
    // Message boxes that are only recorded, without a window.
    static constexpr int FriendChat = 15;
    static constexpr int GroupChat = 17;

    ~CMessageManager();

    // --- Confirm boxes. A button without a caption keeps the layout's.
    // Null when an open box is in the way. The user id tells boxes of some types apart.
    CBoxInfo* AddConfirmBox(int type, const std::wstring& text, BoxAnswer ok, BoxAnswer cancel = {},
                            const std::wstring& okCaption = {},
                            const std::wstring& cancelCaption = {}, int64_t userID = 0,
                            int64_t userID2 = 0, void* userData = nullptr);
    bool CanOpenNewConfirmBox(int type, int64_t userID);   // closes those that a new one replaces
    void RemoveConfirmBox(CBoxInfo* box) { Remove(box); }  // without an answer
    void DeleteConfirmBox(CBoxInfo* box) { Cancel(box); }
    void CloseConfirmBox(int type, bool callCancel) { Close(m_confirmBoxes, type, callCancel); }
    void CloseAllConfirmBox() { Close(m_confirmBoxes, {}, true); }
    // An answer that only takes its box away.
    static void HandleDefaultCancelEvent(CBoxInfo& box);
    bool HaveConfirmBox(int type) const;
    static std::wstring GetConfirmTitleByType(int type);
    static int GetConfirmTitleID(int type);  // the number of that text

    // --- Message boxes
    CBoxInfo* AddMessageBox(const std::wstring& title, const std::wstring& text, BoxAnswer ok,
                            BoxAnswer cancel = {}, const std::wstring& okCaption = {},
                            const std::wstring& cancelCaption = {}, int type = 0, int time = 30000,
                            int64_t userID = 0, int64_t userID2 = 0, void* userData = nullptr);
    void CloseMessageBoxByType(int type, bool callCancel) {
        Close(m_messageBoxes, type, callCancel);
    }
    void CloseCurrentShowMessageBox() { Remove(m_pCurMessageBox); }
    void HideCurrentMessageBox() { ChangeCurrentShowMessageBox(nullptr); }
    void ChangeCurrentShowMessageBox(CBoxInfo* box);
    CBoxInfo* GetCurMessageBox() const { return m_pCurMessageBox; }

    bool HaveMessageBox(int type) const;
    bool IsHaveSameMessageBox(int type, int64_t userID, int64_t userID2) const;
    CBoxInfo* AlreadyHaveSameTitleMessageBox(const std::wstring& title) const;

    // The data of the box that is shown, then of the one being cancelled; null or -1 for none.
    void* GetUserData() const { return DataOf(m_pCurMessageBox); }
    int64_t GetUserID() const { return IdOf(m_pCurMessageBox); }
    int64_t GetUserID2() const { return Id2Of(m_pCurMessageBox); }
    void* GetAutoCloseMessageUserData() const { return DataOf(FindAutoClosing()); }
    int64_t GetAutoCloseMessageUserID() const { return IdOf(FindAutoClosing()); }
    int64_t GetAutoCloseMessageUserID2() const { return Id2Of(FindAutoClosing()); }

    // A chat that flashes has 1 as its second id. False without such a box.
    bool SetFriendChatFlash(int64_t id) { return Flash(FindChat(FriendChat, id)); }
    bool SetGroupChatFlash(int64_t id) { return Flash(FindChat(GroupChat, id)); }
    void CloseFriendChatBox(int64_t id) { Remove(FindChat(FriendChat, id)); }
    void CloseGroupChatBox(int64_t id) { Remove(FindChat(GroupChat, id)); }

    // --- What makes some questions pointless
    void OnBattleBegin();
    void OnMapChange();
    void OnAbsentTeamAndBeTeamLeader();

    CBroadcastEvent m_eventMessageBoxChange;  // which are there, or which is shown

private:
    friend class CBoxInfo;
    using Boxes = std::vector<std::unique_ptr<CBoxInfo>>;

    static void* DataOf(const CBoxInfo* box) { return box ? box->pUserData : nullptr; }
    static int64_t IdOf(const CBoxInfo* box) { return box ? box->llUserID : -1; }
    static int64_t Id2Of(const CBoxInfo* box) { return box ? box->llUserID2 : -1; }
    static bool Flash(CBoxInfo* chat);
    static std::unique_ptr<CBoxInfo> MakeBox(int type, BoxAnswer ok, BoxAnswer cancel,
                                             int64_t userID, int64_t userID2, void* userData);

    CBoxInfo* FindChat(int type, int64_t id) const;
    CBoxInfo* FindAutoClosing() const;

    // A box that has left already stays as it is.
    void Close(Boxes& boxes, std::optional<int> type, bool callCancel);
    void Cancel(CBoxInfo* box);
    void Remove(CBoxInfo* box);

    Boxes m_confirmBoxes;
    Boxes m_messageBoxes;
    CBoxInfo* m_pCurMessageBox = nullptr;
};
