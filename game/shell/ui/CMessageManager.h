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

// The handler of a box's button: a function that takes nothing, or the CBoxInfo&. The box closes
// afterwards, unless the handler calls KeepOpen(). A box may outlive the dialog that opens it, so
// wrap a handler that uses the dialog: WhileOpen([this] { ... }).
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

// A question to the player, usually in a window of its own.
class CBoxInfo : public CWindowHandler {
public:
    // Called by the handlers of its buttons. Has no effect when the manager closes the box.
    void KeepOpen() { m_bKeptOpen = true; }
    bool IsClosedByManager() const { return m_bClosedByManager; }  // not by the player's tap

    int eType = 0;
    int64_t llUserID = 0;
    int64_t llUserID2 = 0;
    void* pUserData = nullptr;
    std::wstring strTitle;  // empty for a confirm box
    int iTime = 0;          // as given to AddMessageBox(); has no effect

private:
    friend class CMessageManager;

    struct Texts {
        const std::wstring& text;
        const std::wstring& ok;
        const std::wstring& cancel;
    };

    // False when the layout is missing, or lacks a window that the box needs.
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

// Asks the player questions. Several confirm boxes may be open at once. Message boxes have a title;
// at most one of them is shown at a time.
class CMessageManager : public CSingleton<CMessageManager> {
public:
    // Types of confirm boxes. Most types allow one open box each, and are not modal;
    // CMessageManager.cpp lists the types with other rules.
    static constexpr int Question = 0;
    static constexpr int OneButton = 1;
    static constexpr int Proposal = 15;  // a question that can be open beside one of type Question
    // Types of message boxes that have no window and are only recorded.
    static constexpr int FriendChat = 15;
    static constexpr int GroupChat = 17;

    ~CMessageManager();

    // --- Confirm boxes. A button with an empty caption keeps the caption of the layout. The result
    // is null when the box cannot be built, or when an open box of the same type allows no other;
    // some types allow one box for each user id.
    CBoxInfo* AddConfirmBox(int type, const std::wstring& text, BoxAnswer ok, BoxAnswer cancel = {},
                            const std::wstring& okCaption = {},
                            const std::wstring& cancelCaption = {}, int64_t userID = 0,
                            int64_t userID2 = 0, void* userData = nullptr);
    // Returns whether a new box may open. Before that, closes the boxes that the new one replaces.
    bool CanOpenNewConfirmBox(int type, int64_t userID);
    void RemoveConfirmBox(CBoxInfo* box) { Remove(box); }  // calls no handler
    void DeleteConfirmBox(CBoxInfo* box) { Cancel(box); }
    void CloseConfirmBox(int type, bool callCancel) { Close(m_confirmBoxes, type, callCancel); }
    void CloseAllConfirmBox() { Close(m_confirmBoxes, {}, true); }
    // A handler that only closes its box.
    static void HandleDefaultCancelEvent(CBoxInfo& box);
    bool HaveConfirmBox(int type) const;
    static std::wstring GetConfirmTitleByType(int type);
    static int GetConfirmTitleID(int type);  // the number of the title's text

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

    // The data of the message box that is shown; null or -1 when there is none.
    void* GetUserData() const { return DataOf(m_pCurMessageBox); }
    int64_t GetUserID() const { return IdOf(m_pCurMessageBox); }
    int64_t GetUserID2() const { return Id2Of(m_pCurMessageBox); }
    // For the cancel handler of a message box that the manager closes: the data of this box.
    // Otherwise null or -1.
    void* GetAutoCloseMessageUserData() const { return DataOf(FindAutoClosing()); }
    int64_t GetAutoCloseMessageUserID() const { return IdOf(FindAutoClosing()); }
    int64_t GetAutoCloseMessageUserID2() const { return Id2Of(FindAutoClosing()); }

    // SetFriendChatFlash() and SetGroupChatFlash() mark the box of a chat as flashing: its second
    // id becomes 1. They return false when the chat has no box.
    bool SetFriendChatFlash(int64_t id) { return Flash(FindChat(FriendChat, id)); }
    bool SetGroupChatFlash(int64_t id) { return Flash(FindChat(GroupChat, id)); }
    void CloseFriendChatBox(int64_t id) { Remove(FindChat(FriendChat, id)); }
    void CloseGroupChatBox(int64_t id) { Remove(FindChat(GroupChat, id)); }

    // --- Events that make some questions pointless
    void OnBattleBegin();
    void OnMapChange();
    void OnAbsentTeamAndBeTeamLeader();

    // Fired when a message box is added, removed, shown or hidden.
    CBroadcastEvent m_eventMessageBoxChange;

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

    // These do nothing to a box that has already been removed.
    void Close(Boxes& boxes, std::optional<int> type, bool callCancel);
    void Cancel(CBoxInfo* box);
    void Remove(CBoxInfo* box);

    Boxes m_confirmBoxes;
    Boxes m_messageBoxes;
    CBoxInfo* m_pCurMessageBox = nullptr;
};
