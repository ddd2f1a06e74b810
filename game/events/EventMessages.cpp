/*
 * Builds the table that ties server messages to the code that handles them. An Opens entry names a
 * dialog, the message that fills it and the requests that the message answers. An onMessage entry
 * has just a message and its handler, for news that changes data or, like a bill, starts the next
 * step of a purchase. The handlers take the data from the message and pass it on to the dialogs.
 */
#include "game/events/EventMessages.h"

#include "game/events/CChengJiuDlg.h"
#include "game/events/CEventDlg.h"
#include "game/events/CTimetaskDlg.h"
#include "game/events/shop/CAddCashDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "protocols/Exchange.h"

using namespace dravel::gsp;

namespace {

// List is deduced from the member function, so each call names just the message type. The lambda
// copies page and show, because it runs after this function has returned.
template <class Message, class List>
MessageBinding BindAchievements(int page, void (CChengJiuDlg::*show)(List)) {
    return Opens<CChengJiuDlg, Message, task::CGetAchievementInfo>(
        [page, show](const Message& message) {
            // OpenFor() may return null for the page, and then the list is not shown.
            if (CChengJiuDlg* const dialog = CChengJiuDlg::OpenFor(page))
                (dialog->*show)(message.achievements);
        });
}

}  // namespace

std::vector<MessageBinding> BindEventMessages() {
    return {
        // CBuyMonthCard counts as a request for the activities, too: the server sends them when the
        // card has been paid.
        Opens<CEventDlg, task::SSendActivities, task::CRequestActivities, exchange::CBuyMonthCard>(
            ShowActivities),
        onMessage<task::SMonthCardGet>(
            [](const auto&) { MainRole().GetRoleDetail().monthCardFlag1 = 0; }),
        onMessage<task::SSendHeroTimeTasks>(CTimetaskDlg::OnTasks),
        onMessage<task::SRefreshHeroTimeTask>(CTimetaskDlg::OnTaskBegun),

        BindAchievements<task::SSendGlobalAchievementInfo>(task::AchievementPages::Global,
                                                           &CChengJiuDlg::onRefreshQuanjuPanel),
        BindAchievements<task::SSendPersonalAchievementInfo>(task::AchievementPages::Personal,
                                                             &CChengJiuDlg::onRefreshPersionPanel),
        BindAchievements<task::SSendCampAchievementInfo>(task::AchievementPages::Camp,
                                                         &CChengJiuDlg::onRefreshCampPanel),

        Opens<CAddCashDlg, exchange::SReplyGoods, exchange::CRequestGoods,
              exchange::CRequestExchangeBill>(ShowGoods),
        onMessage<exchange::SReplyExchangeBill>(PayBill),
        Opens<CExchangeDlg, item::SRefreshTradeList, item::CRequestTradeList>(
            [](const auto& message) {
                // The dialog is fetched first, because RefreshTradeInfoList() fills the rows only
                // if the dialog is open.
                CExchangeDlg::GetSingletonDialog();
                CExchangeDlg::RefreshTradeInfoList(message.trades);
            }),
        Opens<CExchangeDlg, item::SRefreshTradeItem, item::CRequestTradeList>(
            [](const auto& message) {
                CExchangeDlg::GetSingletonDialog();
                CExchangeDlg::RefreshTradeInfoItem(message.trade);
            }),
    };
}
