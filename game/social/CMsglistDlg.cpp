/*
 * Shows friends and invitations in one pane and sends the requests that their buttons stand for.
 * Choosing a tab draws the stored list at once and asks the server for a new one; the answer then
 * draws it again. The lists are static, so they outlive the dialog, and rows work on copies of
 * their entries. Removing a friend or answering an invitation changes the list only when the
 * server's reply arrives, whereas taking a gift changes it immediately.
 */
#include "game/social/CMsglistDlg.h"

#include <algorithm>

#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/RichText.h"
#include "game/social/ChatLines.h"
#include "game/social/CTypeinDlg.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/PropertyHelper.h"
#include "protocols/Role.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* TabButtons[] = {"msglist/msglistcase/friend", "msglist/msglistcase/invite"};
constexpr const char* IdBox = "msglist/msglistcase/case/typeid";
constexpr const char* SearchButton = "msglist/msglistcase/case/searchid";
constexpr const char* List = "msglist/msglistcase/case/friendlist";
constexpr const char* FriendCount = "msglist/msglistcase/friendnumber";
constexpr const char* StaminaButton = "frienditem/back/give";

constexpr int InvitationMessage = 272;
constexpr int GiveMessage = 278;
constexpr int InvitationTitle = 311;
constexpr int TakeMessage = 312;

constexpr int FriendsAtFirst = 20;
constexpr int LevelsPerFriend = 5;
constexpr int8_t GiftWaits = 1;
// How many rows the list loads at first: few, because each row has many windows.
constexpr int FirstRows = 7;

// Builds a request whose content is just a role id. The caller names the type, as in
// About<friends::CDelFriend>(id).
template <class Request> Request About(int64_t roleId) {
    Request request;
    request.roleId = roleId;
    return request;
}

// Removes the first entry with this id and leaves the list alone when there is none, so a reply
// about an unknown role does no harm to it.
template <class Entry> void RemoveRole(std::vector<Entry>& entries, int64_t roleId) {
    const auto found = std::find_if(entries.begin(), entries.end(),
                                    [&](const Entry& entry) { return entry.roleId == roleId; });
    if (found != entries.end()) entries.erase(found);
}

// A row with a friend. Its stamina button has two uses, chosen by hasGift in the row's own copy:
// it takes a waiting gift, or gives one.
class CFrienditemUnit : public PaneItemUnit {
public:
    CFrienditemUnit(int index, friends::FriendInfo info)
        : PaneItemUnit(index, "frienditem.layout"), m_info(std::move(info)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        SetPlainText(Child("frienditem/back/name"), m_info.name);
        SetNumber(Child("frienditem/back/id"), m_info.roleId);
        SetNumber(Child("frienditem/back/level"), m_info.level);
        SetNumber(Child("frienditem/back/tianti"), m_info.ladder);
        SetNumber(Child("frienditem/back/xuezhan"), m_info.bloodBattle);
        Child("frienditem/back/add")->hide();
        // Without a waiting gift, the button keeps the label from the layout.
        if (m_info.hasGift == GiftWaits) SetMessage(Child(StaminaButton), TakeMessage);

        // The handlers below capture the id by value and need nothing else from the row. Stamina
        // is different: its handler changes the row's data and label.
        const int64_t id = m_info.roleId;
        OnClick("frienditem/back/look", [id] { WatchRole(id); });
        OnClick("frienditem/back/del", [id] { SendAndWait(About<friends::CDelFriend>(id)); });
        OnClick("frienditem/back/msg",
                [id] { Show(&CTypeinDlg::Init, CTypeinDlg::PrivateMessage, id); });
        OnClick(StaminaButton, &CFrienditemUnit::HandleStamina);
    }

private:
    // Does not wait for the server's answer: players tap one row after another, and taps during a
    // wait would be ignored.
    void HandleStamina() {
        // Giving leaves the row unchanged, so the button can be tapped again. After a gift is
        // taken, the next tap on the same row gives one.
        if (m_info.hasGift != GiftWaits) {
            SendToServer(About<friends::CToTi>(m_info.roleId));
            return;
        }
        SendToServer(About<friends::CGainTi>(m_info.roleId));
        m_info.hasGift = 0;
        // The row holds a copy, so the shared list needs the same change. Otherwise the next
        // Refresh() would build the row from the old entry and offer the gift again.
        for (friends::FriendInfo& listed : CMsglistDlg::m_vecFriInfo)
            if (listed.roleId == m_info.roleId) listed.hasGift = 0;
        SetMessage(Child(StaminaButton), GiveMessage);
    }

    friends::FriendInfo m_info;
};

// A row with an invitation.
class CMsgitemUnit : public PaneItemUnit {
public:
    CMsgitemUnit(int index, friends::ImBy invitation)
        : PaneItemUnit(index, "msgitem.layout"), m_invitation(std::move(invitation)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        SetMessage(Child("msgitem/text1"), InvitationTitle);
        // The name is a player's own text, so it is escaped before it goes into the message. The
        // row may grow to fit the result.
        ShowRowText(GetWindow(), Child("msgitem/text"),
                    StringCover::getMessageString(InvitationMessage,
                                                  EscapeTags(std::vector{m_invitation.name})));
        const int64_t id = m_invitation.roleId;
        // The row stays until the server answers with SAgree or SRefuse; DelInvite() then removes
        // it by role id.
        OnClick("msgitem/go", [id] { SendAndWait(About<friends::CAgree>(id)); });
        OnClick("msgitem/del", [id] { SendAndWait(About<friends::CRefuse>(id)); });
    }

private:
    friends::ImBy m_invitation;
};

}  // namespace

void CMsglistDlg::OnCreate() {
    CDialog::OnCreate();
    m_list.SetPane(Child(List));
    // Has to be set before the list is first filled, which SelectTab() at the end of this method
    // brings about.
    m_list.m_iFirstPageCount = FirstRows;
    OnClick("msglist/background/titleback/song", &CMsglistDlg::HandleSongAllTiClick);
    OnClick("msglist/background/titleback/ling", &CMsglistDlg::HandleGetAllTiClick);
    OnClick(SearchButton, &CMsglistDlg::HandleMsglist_case_searchidBtnClicked);
    for (const char* part : {IdBox, SearchButton, List}) Child(part)->show();
    for (const Tab tab : {Friends, Invitations}) {
        // The tab's number becomes the button's window id, from which HandleSelectMsgType() tells
        // the tabs apart.
        m_tabs[tab] = MakeTab(Child<GUI::GroupButton>(TabButtons[tab]), tab);
        On(m_tabs[tab], GUI::GroupButton::EventSelectStateChanged,
           &CMsglistDlg::HandleSelectMsgType);
    }
    // Social.cpp handles these two messages first, so Refresh() finds the new lists.
    On<friends::SFriendList>([this] {
        // The count is updated on either tab, because it stands outside the shared list.
        ShowFriendCount();
        Refresh();
    });
    On<friends::SImBy>(&CMsglistDlg::Refresh);
    On([this](const friends::SDelFriend& gone) { DelFriend(gone.roleId); });
    On([this](const friends::SAgree& answered) { DelInvite(answered.roleId); });
    On([this](const friends::SRefuse& answered) { DelInvite(answered.roleId); });
    // Asks again for the list of the current tab when the day changes.
    On(MainRole().m_eventDayChange, &CMsglistDlg::AskForList);

    // Without friends from an earlier list, the count is unknown until the server has answered.
    Child(FriendCount)->setText("");
    if (!m_vecFriInfo.empty()) ShowFriendCount();
    // The selection event leads to the first request and the first drawing, so the pane and the
    // handlers above must be ready by now.
    SelectTab(Friends);
    TakeNews(NewsIds::Friends);
}

void CMsglistDlg::SelectTab(Tab tab) {
    // Only marks the button. The change of m_eTab, the request and the drawing follow in
    // HandleSelectMsgType().
    m_tabs[tab]->setSelected(true);
}

void CMsglistDlg::HandleSelectMsgType(const GUI::WindowEventArgs& e) {
    // An id other than that of the invitations counts as the friends' tab. m_eTab has to change
    // first, since AskForList() and Refresh() both read it.
    m_eTab = e.window->getID() == Invitations ? Invitations : Friends;
    m_list.ClearPane();
    AskForList();
    CGameUImanager::GetInstance()->DetachIME();
    // Shows what is stored from earlier, so the player need not wait for the answer to the request
    // just sent.
    Refresh();
    // Hides the note about an empty list until the server has answered.
    if (m_list.GetUnits().empty()) m_list.ClearPane();
}

// Does not wait or draw anything. The handlers for SFriendList and SImBy, set in OnCreate(), show
// the answer.
void CMsglistDlg::AskForList() {
    if (m_eTab == Invitations)
        SendToServer(friends::CImBy());
    else
        SendToServer(friends::CFriendList());
}

// The keyboard stays open: the player may be typing an id when somebody else changes the list.
void CMsglistDlg::Refresh() {
    if (m_eTab == Friends)
        RefreshFriend();
    else
        RefreshInvite();
}

void CMsglistDlg::RefreshFriend() {
    m_list.Fill<CFrienditemUnit>(m_vecFriInfo);
}

void CMsglistDlg::RefreshInvite() {
    m_list.Fill<CMsgitemUnit>(m_vecInvMsg);
}

void CMsglistDlg::ShowFriendCount() {
    // One more friend for every five full levels, on top of 20. At level 42 this gives 42 / 5 = 8,
    // so 28, and with 12 friends the window reads "12/28".
    const int most = MainRole().GetRoleDetail().level / LevelsPerFriend + FriendsAtFirst;
    Child(FriendCount)->setText(std::to_string(m_vecFriInfo.size()) + "/" + std::to_string(most));
}

// The entry goes first, because both the count and the rows are made from the list.
void CMsglistDlg::DelFriend(int64_t roleId) {
    RemoveRole(m_vecFriInfo, roleId);
    ShowFriendCount();
    Refresh();
}

// Needs no new friend count: that is taken from m_vecFriInfo, which stays as it is here.
void CMsglistDlg::DelInvite(int64_t roleId) {
    RemoveRole(m_vecInvMsg, roleId);
    Refresh();
}

void CMsglistDlg::HandleSongAllTiClick() {
    // One request covers all friends. Unlike the button in a row, this one waits for the answer.
    SendAndWait(friends::CToAllTi());
}

void CMsglistDlg::HandleGetAllTiClick() {
    SendAndWait(friends::CGainAllTi());
}

void CMsglistDlg::HandleMsglist_case_searchidBtnClicked() {
    const GUI::String& id = Child(IdBox)->getText();
    // An empty box sends nothing and leaves the keyboard open for typing.
    if (id.empty()) return;
    WatchRole(GUI::PropertyHelper::stringToInt64(id));
    CGameUImanager::GetInstance()->DetachIME();
}

void CMsglistDlg::HandleMsglistOnBack() {
    OnClose();
    Show<CMainInterfaceNewDlg>();
}

// --- Letters that the dialog keeps itself

void CMsglistDlg::AddSysMsgs(const std::list<msg::SysMsg>& letters) {
    // Does not redraw: the caller has to call RefreshAllMsg() to see the letters.
    AddLetters(m_vecSysMsg, letters);
}

void CMsglistDlg::RefreshAllMsg() {
    // Uses the same pane as friends and invitations, so the letters replace their rows until the
    // next Refresh().
    m_list.Fill<CMailitem>(m_vecSysMsg, [this](int index) { DelSysMsg(index); });
}

void CMsglistDlg::DelAllMsg() {
    m_vecSysMsg.clear();
    RefreshAllMsg();
}

void CMsglistDlg::DelSysMsg(int index) {
    // Rows pass their position to the deleter. After a deletion, the letters behind it move up by
    // one, so the rows are built anew with new positions.
    if (DeleteLetter(m_vecSysMsg, index)) RefreshAllMsg();
}

void CMsglistDlg::HandleMsglist_clearBtnClicked() {
    // Leaves m_vecSysMsg as it is; DelAllMsg() is what empties it.
    SendToServer(msg::CClearSysMsg());
}

// --- Chat that the dialog keeps itself

void CMsglistDlg::AddChatMsgs(const std::list<msg::ChatMsg>& lines) {
    // New lines go to the end, so chat runs from oldest to newest, the reverse of the letters.
    m_vecChatMsg.insert(m_vecChatMsg.end(), lines.begin(), lines.end());
}

void CMsglistDlg::RefreshChat() {
    GUI::RichEditbox* const box = m_pChatBox.get();
    // Without a box there is nothing to draw into; the lines stay stored.
    if (!box) return;
    box->Clear();
    for (const msg::ChatMsg& line : m_vecChatMsg) AppendChatLine(box, line, {TextWhite, TextWhite});
    box->Refresh();
}

void CMsglistDlg::HandleMsglist_case_msglistlist_fayanBtnClicked() {
    Show<CTypeinDlg>();
}

void CMsgitemDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick("msgitem/go", &CMsgitemDlg::HandleMsgitem_goBtnClicked);
    OnClick("msgitem/del", &CMsgitemDlg::HandleMsgitem_delBtnClicked);
}
