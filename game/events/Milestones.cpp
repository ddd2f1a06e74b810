#include "game/events/Milestones.h"

#include "config/item.h"
#include "game/events/Activities.h"
#include "game/events/CEventDlg.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/elements/ItemCell.h"

using namespace dravel::gsp;

namespace {

template <class Request> void ClaimMark(int threshold, ActivityNews news) {
    Request request;
    request.threshold = threshold;
    ClaimActivity(request, news);
}

}  // namespace

MilestoneUnit::MilestoneUnit(const Windows& windows, int64_t index, int threshold, int itemId,
                             bool reached)
    : PaneItemUnit(index, GUI::String(windows.root) + ".layout"),
      m_nThreshold(threshold),
      m_windows(windows),
      m_nItemID(itemId),
      m_bReached(reached) {}

void MilestoneUnit::InitSelf() {
    PaneItemUnit::InitSelf();
    const GUI::String root = m_windows.root;
    OnClick(root + m_windows.button, &MilestoneUnit::Claim);
    Child(root + m_windows.button)->setEnabled(m_bReached);
    SetNumber(FindChild(root + "/mark"), m_nThreshold);

    const item::citemattr* const reward = FindItemRecord(m_nItemID);
    if (!reward) return;
    auto* const cell = Child<GUI::ItemCell>(root + m_windows.cell);
    Child(root + m_windows.name)->setText(ShowItem(cell, m_nItemID));
    Child(root + m_windows.description)->setText(reward->describe);
    ShowContentsOnTap(cell, m_nItemID);
}

CSumaddcashitemUnit::CSumaddcashitemUnit(int64_t index, int threshold, int itemId, bool reached)
    : MilestoneUnit({"sumaddcashitem", "/item", "/name", "/name11", "/buy"}, index, threshold,
                    itemId, reached) {}

void CSumaddcashitemUnit::Claim() {
    ClaimMark<task::CGainChargeReward>(m_nThreshold, NEWS_TOP_UP);
}

CLeijixiaohaoUnit::CLeijixiaohaoUnit(int64_t index, int threshold, int itemId, bool reached)
    : MilestoneUnit({"leijixiaohao", "/cell_img", "/txt_title", "/txt_info", "/btn_get"}, index,
                    threshold, itemId, reached) {}

void CLeijixiaohaoUnit::Claim() {
    ClaimMark<task::CGainConsumeReward>(m_nThreshold, NEWS_SPENDING);
}
