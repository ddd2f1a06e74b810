/*
 * Builds two tables of dialogs, one for a role in the world and one for the time before that. Each
 * entry carries a layout name and the functions that open, close and test its dialog. Content is
 * looked up or requested when an entry is opened, not when the table is built, so the tables can
 * exist before any role does. An entry that finds no hero or item throws NothingToShow, which
 * callers can catch to go on with other screens. Where content comes from the server, the dialog
 * is filled once the answer is handled, so the caller has to run a frame after opening it.
 */
#include "tests/game/AllScreens.h"

#include "config/task.h"
#include "game/events/CChengJiuDlg.h"
#include "game/events/CConfirm4Dlg.h"
#include "game/events/CEventDlg.h"
#include "game/events/CLeijiChongzhiDlg.h"
#include "game/events/CNewRoleRewardDlg.h"
#include "game/events/CSigninRewardDlg.h"
#include "game/events/CTimetaskDlg.h"
#include "game/events/CWeekdaysDlg.h"
#include "game/events/shop/CAddCashDlg.h"
#include "game/events/shop/CBuyconfirmDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/events/shop/CShopDlg.h"
#include "game/events/shop/CVipsDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/CHeroShowDlg.h"
#include "game/heroes/CHeroTransferDlg.h"
#include "game/heroes/CHeroUpgradeDlg.h"
#include "game/heroes/CMilitaryinfoDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/CTujianDlg.h"
#include "game/heroes/CUpgradeDlg.h"
#include "game/heroes/equipment/CEquipCastDlg.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CEquipStrongDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/heroes/equipment/CSkillstrongDlg.h"
#include "game/heroes/troop/CBeautyDlg.h"
#include "game/heroes/troop/ChooseTeamLeaderDlg.h"
#include "game/heroes/troop/ChooseTeamMatesDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CBaseinfomationDlg.h"
#include "game/home/CBianQiangDlg.h"
#include "game/home/CChangenameDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CLevelUpDlg.h"
#include "game/home/CLevelUpGuideDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CMainInterfaceDialog.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/CMessagetipsDlg.h"
#include "game/home/CSettingDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/CShowItemsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CCreateNameDlg.h"
#include "game/shell/login/CInitmilitaryDlg.h"
#include "game/shell/login/CLoginAccountDialog.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/login/CNetworkDlg.h"
#include "game/shell/login/CRandomnameDlg.h"
#include "game/shell/login/CRoleChooseDlg.h"
#include "game/shell/login/CScreenDlg.h"
#include "game/shell/login/CSelectServers.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "game/shell/ui/CWaitingDlg.h"
#include "game/social/CGMDialog.h"
#include "game/social/CInputidDlg.h"
#include "game/social/CLookDlg.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "game/social/CNewEmailDlg.h"
#include "game/social/CTypeinDlg.h"
#include "game/social/CTypeshareDlg.h"
#include "game/stages/campwar/CZhenyingchooseDlg.h"
#include "game/stages/campwar/CZhenyingDlg.h"
#include "game/stages/campwar/CZhenyingFightChooseDlg.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CBattleFailResultDlg.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "game/stages/CBattleResultDlg.h"
#include "game/stages/CFormationDlg.h"
#include "game/stages/CFriendshipRewardDlg.h"
#include "game/stages/CJuqingDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "game/stages/CStageInfoRewardDlg.h"
#include "game/stages/CStageInfoShowDlg.h"
#include "game/stages/CStageInfoShowExpDlg.h"
#include "game/stages/CStagesDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CLianLianKanDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "game/stages/modes/CTanxianDlg.h"
#include "game/stages/modes/CTanxianResultDlg.h"
#include "game/stages/modes/CTiantiDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "game/stages/modes/CZhanmofriendDlg.h"
#include "game/stages/StageParts.h"
#include "GUI/include/Window.h"
#include "protocols/Exchange.h"
#include "protocols/Fight.h"
#include "protocols/Helper.h"
#include "protocols/Turntable.h"

namespace {

// Hands out the record by reference, so the stage dialogs below get the table's own record and not
// a copy made here.
const auto& battle(int id) {
    return dravel::gsp::task::GetcguankaconfigTableInstance().getRecorder(id);
}

// Passes a pointer through, or throws if it is null. Because it returns its argument, a lookup can
// be checked in the middle of an expression, and a pointer to const stays one, since Thing is
// deduced with its const.
template <class Thing> Thing* needed(Thing* thing) {
    if (!thing) throw NothingToShow();
    return thing;
}

// Works on containers of pointers. The test for emptiness has to come before front(), which is
// undefined for an empty container. Both an empty container and a null first element end in
// NothingToShow, so the caller always gets a pointer it can use.
template <class Items> auto* firstIn(const Items& items) {
    return needed(items.empty() ? nullptr : items.front());
}

// Two steps: position 0 of the troop list gives a hero's key, and the key gives the hero. If the
// lookup ends in null, for example because that hero is not in the column, needed() throws instead
// of passing null to a dialog.
const CHero* captain() {
    return needed(
        MainRole().GetHeroColumn().GetHeroByKey(MainRole().GetHeroKeyInTroopListByPos(0)));
}

// Gives a reference to the item that the role holds, so a caller can take its address, as for
// CEquipTipsDlg, or read its m_nKey, as for CEquipStrongDlg. An empty bag throws NothingToShow
// before any InitData() is reached.
const CItem& firstOf(int bag) {
    return *firstIn(MainRole().GetItemsByBag(bag));
}

// Has the signature of a fill function, so the table names it directly without a lambda. The
// dialog's own window serves as the row, and the text goes to a child of that window.
void showInvitation(CMsgitemDlg& notice) {
    GUI::Window* const row = notice.GetWindow();
    ShowRowText(row, row->getChild("msgitem/text"), L"Ulf would like to be your friend.");
}

// The request names the id of the present role, so it needs no second role in the world. Nothing
// is written into the dialog here: its content depends on the server's answer, which is handled in
// a later frame.
void lookAtOneself() {
    dravel::gsp::CWatchRole request;
    request.roleId = MainRole().GetRoleDetail().roleId;
    SendToServer(request);
}

// Makes a helper's message by hand, so that the reward dialog can open without a battle or a
// request. Fields that are not set here keep what the message's constructor gives them. The name
// and the values 60, 9304 and 3 recur in the first row for CZhanmofriendDlg below.
dravel::gsp::helper::msg::SGetHelperInfo someHelper() {
    dravel::gsp::helper::msg::SGetHelperInfo helper;
    helper.name = L"Ulf";
    helper.camp = 3;
    helper.heroLevel = 60;
    helper.heroId = 9304;
    helper.reward = 5;
    return helper;
}

void askForFirstWheel() {
    dravel::gsp::play::turntable::CMainView request;
    // The assignment runs from right to left: the role's wheel kind becomes 1 first, and the
    // request then takes the same value. Both are set before the request is sent, so the role and
    // the server's answer refer to the same wheel.
    request.wheel = MainRole().m_nWheelKind = 1;
    SendToServer(request);
}

// The notice of a new level. At some levels it opens CLevelUpGuideDlg too.
template <class Dialog> Screen levelUp(const char* layout, int level) {
    // Layout and isOpen come from the ordinary entry for Dialog, while open and close are replaced
    // below. With CLevelUpGuideDlg as Dialog, the entry therefore still opens CLevelUpDlg, but
    // isOpen tells whether the guide has appeared.
    Screen notice = screen<Dialog>(layout);
    // Captures the level by value, because the function is stored in the table and runs long after
    // levelUp() has returned.
    notice.open = [level] {
        // Has to be set before the notice is shown, as Show() is given no level here. The table
        // uses 5 for the plain notice and 12 for the one with the guide.
        MainRole().m_nNewLevel = level;
        needed(Show<CLevelUpDlg>());
    };
    // Closes both dialogs whichever one the entry is for, since opening the notice can bring up
    // the guide as well. A dialog left behind would still be there when the next screen opens.
    notice.close = [] {
        CLevelUpGuideDlg::CloseDialog();
        CLevelUpDlg::CloseDialog();
    };
    return notice;
}

// Lists each dialog with what it needs to show something. The lambdas capture nothing, because
// screen() takes a plain function pointer; this is why ids and sample values stand inside their
// bodies. With `auto&` the parameter becomes the Dialog named in the template argument. An entry
// without a function is just opened, with the empty default of screen().
std::vector<Screen> makeScreens() {
    // The position of an entry matters to tests that divide the list by index. ExtremeMessagesTest
    // has eight mixtures, so its run with parameter 1 takes the entries 1, 9, 17 and so on; an
    // entry inserted here moves all later ones to another run.
    return {
        screen<CMyBattleHerosDlg>("roleinformation", [](auto& d) { d.Init(); }),
        screen<CEquipDlg>("equip", [](auto& d) { d.InitData(CEquipDlg::Equipment); }),
        screen<CEquipTipsDlg>(
            "equiptips", [](auto& d) { d.InitData(&firstOf(BagTypes::Equipment), FromList, 0); }),
        screen<CEquipStrongDlg>(
            "equipstrong", [](auto& d) { d.InitData(firstOf(BagTypes::Equipment).m_nKey, 0); }),
        screen<CEquipCastDlg>(
            "equipcast", [](auto& d) { d.InitData(firstOf(BagTypes::Equipment).m_nKey, 0, 0); }),
        screen<CEquipSaleDlg>("equipsale", [](auto& d) { d.InitData(d.Sell, 0, 0, 0); }),
        screen<CSkillstrongDlg>(
            "skillstrong", [](auto& d) { d.InitData(0, firstOf(BagTypes::Skills).m_nKey, {}, 0); }),
        screen<CMainPackDlg>("mainpack"),
        screen<CItemrewardDlg>(
            "itemreward", [](auto& d) { d.InitData(firstOf(BagTypes::Items).m_nKey, 3001, 2); }),
        screen<CShowItemsDlg>("showitems",
                              [](auto& d) {
                                  // Asks for one particular base id instead of the first item of
                                  // the bag, so the role has to own an item 3803. Otherwise the
                                  // list is empty and firstIn() throws.
                                  d.initWithItem(
                                      firstIn(MainRole().GetItemsByBaseID(BagTypes::Items, 3803)));
                              }),
        screen<CChangenameDlg>("randomname2"),
        screen<CTopControlDialog>("topcontrol", [](CTopControlDialog& bar) { bar.InitData(); }),
        screen<CMainControlDlg>("maincontrol"),
        screen<CMessagetipsDlg>("messagetips"),
        screen<CSettingDlg>("setting"),
        screen<CBaseinfomationDlg>("baseinfomation",
                                   [](CBaseinfomationDlg& page) { page.InitData(); }),
        screen<CConfirm2Dlg>("confirm2", [](CConfirm2Dlg& box) { box.Init(TopUpStamina); }),
        levelUp<CLevelUpDlg>("confirm3", 5),
        levelUp<CLevelUpGuideDlg>("levelupguide", 12),
        screen<CStagesDlg>("createcopy", [](auto& list) { list.SetStageTop(103); }),
        screen<CStageInfoDlg>("createcopylevel", [](auto& stage) { stage.InitData(103); }),
        screen<CStageInfoShowDlg>(
            "stageimageitem", [](auto& detail) { detail.InitData(battle(1039), 0, 1039, 3, 0); }),
        screen<CStageInfoShowExpDlg>("stageimageexp",
                                     [](auto& detail) { detail.InitData(battle(1031), 8, 1031); }),
        screen<CStageInfoRewardDlg>("stagerewarditem",
                                    [](auto& reward) {
                                        reward.InitData({{0, 4151, 3}}, 900, 90);
                                    }),
        screen<CJuqingDlg>("juqing", [](auto& story) { story.onInitDataWithRecord(1041); }),
        screen<CBattleFriendChooseDlg>("zhuzhanxuanzehaoyou",
                                       [](auto&) { PrepareStageBattle(1041); }),
        screen<CFormationDlg>("zhenxingnew", [](auto&) { CFormationDlg::Edit(); }),
        screen<CBattleResultDlg>("battlewin",
                                 [](auto& result) {
                                     // Both battle results take ten values in the same order. This
                                     // one has rewards and a positive first value; the lost battle
                                     // below has -7 there and zeros up to the last.
                                     result.Init({4, 2, 900, 90, 0, 0, -1, 4151, 1, {}}, 2);
                                 }),
        screen<CBattleFailResultDlg>("battlelose",
                                     [](auto& result) {
                                         result.Init({-7, 0, 0, 0, 0, 0, 0, 0, 0, {}}, 2);
                                     }),
        screen<CFriendshipRewardDlg>(
            "friendshipreward", [](auto& box) { box.onRefreshWithSGetHelperInfo(someHelper()); }),
        screen<CEventDlg>("event", [](auto& page) { page.Init(); }),
        screen<CLeijiChongzhiDlg>(
            "leijichongzhi",
            [](auto&) { SendToServer(dravel::gsp::task::CRequestChargeActivity()); }),
        screen<CWeekdaysDlg>("weekdays"),
        screen<CTimetaskDlg>("timetask", [](auto& hall) { hall.Init(); }),
        screen<CConfirm4Dlg>("confirm4", [](auto& box) { box.Init(captain()->m_nKey, 1); }),
        screen<CChengJiuDlg>("chengjiu",
                             [](auto&) { SendToServer(dravel::gsp::task::CGetAchievementInfo()); }),
        screen<CNewRoleRewardDlg>("newrolereward"),
        screen<CSigninRewardDlg>("signinreward"),
        screen<CShopDlg>("shop"),
        screen<CBuyconfirmDlg>(
            "buyconfirm",
            [](auto& box) { box.Init(needed(MainRole().GetShopItemColumn().GetItemByKey(1))); }),
        screen<CExchangeDlg>("exchange"),
        screen<CAddCashDlg>("addcash",
                            [](auto&) { SendToServer(dravel::gsp::exchange::CRequestGoods()); }),
        screen<CVipsDlg>("vips", [](auto& list) { list.Init(); }),
        screen<CVipitemDlg>("vipitem"),
        screen<CMainInterfaceNewDlg>("maininterfaceone"),
        screen<CMainInterfaceDialog>("maininterface"),
        screen<CBianQiangDlg>("bianqiang"),
        screen<CZhenyingFightDlg>("zhenying"),
        screen<CZhenyingFightChooseDlg>("zhenyingchoosenew"),
        screen<CZhenyingDlg>("zhenying-former", [](auto& d) { d.RefreshCommonInfo(120, 7, 35); }),
        screen<CZhenyingchooseDlg>("zhenyingchoose"),
        screen<CTiantiDlg>("tianti",
                           [](auto&) { SendToServer(dravel::gsp::fight::msg::CEnterLadder()); }),
        screen<CXuezhanDlg>("xuezhan"),
        screen<CZhanmoDlg>("zhanmo"),
        screen<CZhanmofriendDlg>(
            "zhanmofriend",
            [](auto& list) {
                // The two helpers differ in every value, so a row that shows the data of the other
                // can be recognised.
                list.ShowHelpers({{1, L"Ulf", 60, 9304, 3}, {2, L"Tilda", 58, 9201, 4}});
            }),
        screen<CTanxianDlg>("tanxian"),
        screen<CTanxianResultDlg>("tanzhanbao"),
        screen<CFragmentDlg>("suipiannew"),
        screen<CLuckytableDlg>("luckytable", [](auto&) { askForFirstWheel(); }),
        screen<CLianLianKanDlg>("antiquegame",
                                [](CLianLianKanDlg& game) { game.LaunchGame(3, 0); }),
        screen<CHeroDlg>("military", [](CHeroDlg& list) { list.InitData(); }),
        screen<CHeroInfoDlg>(
            "militaryinformation",
            [](CHeroInfoDlg& card) { card.InitData(captain(), CHeroInfoDlg::FromList, -1); }),
        screen<CHeroUpgradeDlg>("militaryevolution",
                                [](CHeroUpgradeDlg& page) { page.InitData(captain(), nullptr); }),
        screen<CHeroTransferDlg>("militarytransfer",
                                 [](CHeroTransferDlg& page) { page.InitData(captain(), nullptr); }),
        screen<CHeroSelectDlg>("militarychoose",
                               [](CHeroSelectDlg& chooser) {
                                   chooser.InitTroopData(CHeroSelectDlg::EditorPlace, 0, nullptr,
                                                         nullptr);
                               }),
        screen<CHeroXiulianDlg>("militarystrong",
                                [](CHeroXiulianDlg& page) { page.InitData(captain()); }),
        screen<CUpgradeDlg>("peiyangconfirm",
                            [](CUpgradeDlg& box) { box.Init(99, CHeroXiulianDlg::ForGold, 1); }),
        screen<CSolderGetDlg>("militarystyle"),
        screen<CHeroShowDlg>("heronine",
                             [](CHeroShowDlg& box) {
                                 // Nine different numbers, so that no two places get the same one.
                                 box.InitData({1, 2, 3, 4, 5, 6, 7, 8, 9});
                             }),
        screen<CTujianDlg>("tujian",
                           [](CTujianDlg&) {
                               // A static call, so the parameter has no name. It still comes after
                               // the dialog has opened, because screen() runs the fill function
                               // last.
                               CTujianDlg::RefreshTujianInfoList({-1, -1});
                           }),
        screen<CMilitaryinfoDlg>("militaryinfo",
                                 [](CMilitaryinfoDlg& card) {
                                     // A local entry that lasts until this lambda returns; its
                                     // address is valid during the InitData() call below.
                                     STujianItemInfo entry;
                                     // Uses the captain's m_nID, whereas CConfirm4Dlg above is
                                     // given the m_nKey of the same hero.
                                     entry.hero.Init(captain()->m_nID);
                                     card.InitData(&entry);
                                 }),
        screen<CTeamOperDlg>("teamoperation", [](CTeamOperDlg& editor) { editor.Refresh(); }),
        screen<ChooseTeamLeaderDlg>("xuanzeduizhang"),
        screen<ChooseTeamMatesDlg>("xuanzeduiyuan"),
        screen<CBeautyDlg>("whorehouse"),
        screen<CNewChatDlg>("chat"),
        screen<CTypeinDlg>("typein"),
        screen<CMsglistDlg>("msglist"),
        screen<CMsgitemDlg>("msgitem", showInvitation),
        screen<CLookDlg>("look", [](auto&) { lookAtOneself(); }),
        screen<CNewEmailDlg>("email"),
        screen<CInputidDlg>("inputid"),
        screen<CTypeshareDlg>("typeshare", [](auto& d) { d.Share(d.Troop, {}); }),
        screen<CGMDialog>("gm"),
    };
}

}  // namespace

// The table is built on the first call and then kept until the program ends, so callers may hold
// references to its entries across tests. Building it looks up no hero or item, hence it does not
// matter which role, if any, is in the world at that time.
const std::vector<Screen>& AllScreens() {
    static const std::vector<Screen> Screens = makeScreens();
    return Screens;
}

// The fill functions here use fixed values and never MainRole(), so these dialogs can open at the
// login. The table has to be buildable without a running game too: the tests at the login take its
// size as the end of their parameter range, which GoogleTest evaluates before any fixture exists.
const std::vector<Screen>& ShellScreens() {
    static const std::vector<Screen> Screens = {
        screen<CLoginDialog>("logindialog"),
        screen<CLoginAccountDialog>("loginname"),
        screen<CLogininfoDlg>("logininfo",
                              [](auto& notes) { notes.SetText(L"The ferry runs again."); }),
        screen<CSelectServers>("selectserver",
                               [](auto& list) { list.SetLastSelectServer(L"Six Rivers"); }),
        screen<CNetworkDlg>("network"),
        screen<CScreenDlg>("screen"),
        screen<CInitmilitaryDlg>("initmilitary"),
        screen<CRandomnameDlg>("randomname"),
        screen<CCreateNameDlg>("randomname3"),
        screen<CRoleChooseDlg>("rolechoose",
                               [](auto& choice) {
                                   // Two roles are passed in directly, so there is something to
                                   // choose from without a list from the server.
                                   choice.initData({{1, L"Ada", 60}, {2, L"Bram", 30}});
                               }),
        screen<CTexiaoDlg>("texiao"),
        screen<CWaitingDlg>("wait"),
    };
    return Screens;
}
