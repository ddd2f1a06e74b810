#pragma once

#include <array>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/social/CMailitem.h"
#include "protocols/Friends.h"

namespace GUI {
class GroupButton;
class RichEditbox;
}  // namespace GUI

// The friends and the invitations, on two tabs that share one list, and the search for a player.
// The dialog also has functions for letters and chat of its own, which the game does not use.
class CMsglistDlg : public CSingletonDialog<CMsglistDlg> {
public:
    enum Tab { Friends, Invitations };

    GUI::String GetLayoutFileName() const override { return "msglist.layout"; }

    Tab GetTab() const { return m_eTab; }
    void SelectTab(Tab tab);
    void Refresh();
    void RefreshFriend();
    void RefreshInvite();
    void DelFriend(int64_t roleId);
    void DelInvite(int64_t roleId);
    void SendMsg() {}  // called for the keyboard's return key

    void HandleSelectMsgType(const GUI::WindowEventArgs& e);
    void HandleSongAllTiClick();
    void HandleGetAllTiClick();
    void HandleMsglist_case_searchidBtnClicked();
    void HandleMsglistOnBack();

    // --- Letters that the dialog keeps itself
    static void AddSysMsgs(const std::list<dravel::gsp::msg::SysMsg>& letters);
    void RefreshAllMsg();
    void DelAllMsg();
    void DelSysMsg(int index);
    void HandleMsglist_clearBtnClicked();

    // --- Chat that the dialog keeps itself
    static void AddChatMsgs(const std::list<dravel::gsp::msg::ChatMsg>& lines);
    void RefreshChat();
    void HandleMsglist_case_msglistlist_fayanBtnClicked();
    void HandleMsglist_case_chat_editback_enterBtnClicked() {}
    // The box for RefreshChat(). The game never sets it.
    GUI::WindowRef<GUI::RichEditbox> m_pChatBox;

    // These lists stay when the dialog closes. ForgetSocialLists() clears them.
    static inline std::vector<dravel::gsp::friends::FriendInfo> m_vecFriInfo;
    static inline std::vector<dravel::gsp::friends::ImBy> m_vecInvMsg;
    static inline Letters m_vecSysMsg;
    static inline std::vector<dravel::gsp::msg::ChatMsg> m_vecChatMsg;

protected:
    void OnCreate() override;

private:
    void AskForList();
    void ShowFriendCount();

    std::array<GUI::GroupButton*, Invitations + 1> m_tabs{};
    Tab m_eTab = Friends;
    ItemUnitPane m_list;
};

// Shows the row of an invitation as a dialog. The game never opens it, and its buttons do nothing.
class CMsgitemDlg : public CSingletonDialog<CMsgitemDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "msgitem.layout"; }

    void HandleMsgitem_goBtnClicked() {}
    void HandleMsgitem_delBtnClicked() {}

protected:
    void OnCreate() override;
};
