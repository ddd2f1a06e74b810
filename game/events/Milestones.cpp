/*
 * Fills and claims the rows of rewards that are due at a certain amount of gold.
 * MilestoneUnit::InitSelf() serves both kinds of row, with the window names that the subclass
 * passes to the constructor. A tap on the button reaches the subclass's Claim(), which picks the
 * request type and the news id for ClaimMark().
 */
#include "game/events/Milestones.h"

#include "config/item.h"
#include "game/events/Activities.h"
#include "game/events/CEventDlg.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

// The request identifies the reward by its threshold; neither the row nor the item is sent.
template <class Request> void ClaimMark(int threshold, int news) {
    Request request;
    request.threshold = threshold;
    ClaimActivity(request, news);
}

}  // namespace

void MilestoneUnit::InitSelf() {
    PaneItemUnit::InitSelf();
    const GUI::String root = m_windows.root;
    OnClick(root + m_windows.button, &MilestoneUnit::Claim);
    Child(root + m_windows.button)->setEnabled(m_mark.isReached);
    SetNumber(FindChild(root + "/mark"), m_mark.threshold);

    const item::citemattr* const reward = FindItemRecord(m_mark.itemId);
    // ListMilestones() passes item id 0 if the record has fewer items than thresholds. Without a
    // table record, the row keeps its mark and button but shows no item.
    if (!reward) return;
    auto* const cell = Child<GUI::ItemCell>(root + m_windows.cell);
    Child(root + m_windows.name)->setText(ShowItem(cell, m_mark.itemId));
    Child(root + m_windows.description)->setText(DescribeItem(*reward, 1));
    ShowContentsOnTap(cell, m_mark.itemId);
}

CSumaddcashitemUnit::CSumaddcashitemUnit(int64_t index, const Milestone& mark)
    : MilestoneUnit({"sumaddcashitem", "/item", "/name", "/name11", "/buy"}, index, mark) {}

void CSumaddcashitemUnit::Claim() {
    ClaimMark<task::CGainChargeReward>(m_mark.threshold, NewsIds::TopUp);
}

CLeijixiaohaoUnit::CLeijixiaohaoUnit(int64_t index, const Milestone& mark)
    : MilestoneUnit({"leijixiaohao", "/cell_img", "/txt_title", "/txt_info", "/btn_get"}, index,
                    mark) {}

void CLeijixiaohaoUnit::Claim() {
    ClaimMark<task::CGainConsumeReward>(m_mark.threshold, NewsIds::Spending);
}
