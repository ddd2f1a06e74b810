#pragma once

#include <array>
#include <vector>

#include "game/events/Activities.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"

struct MilestoneWindows;

// The activities that are running: a strip with their icons, and the panel of the open activity.
// CEventDlg.cpp handles the strip, ActivityPanels.cpp the panels.
class CEventDlg : public CSingletonDialog<CEventDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "event.layout"; }

    void Init();   // requests the activities; the answer fills the dialog
    void Reset();  // hides all panels, and empties the rows of gifts
    // Shows the activities up to the first one that has no record in the table ceventconfig.
    // Activities without a panel are left out.
    void SetActivits(const std::vector<dravel::gsp::task::ActivityInfo>& activities);
    void OpenActivity(int row);
    void OpenActivityByID(int id);
    void RefreshActivity(const dravel::gsp::task::ActivityInfo& info);
    void Refresh();  // called each frame
    void ChangeDay();
    // Updates the dialog with this list. The open activity stays open if the list still contains
    // it. Returns false, without any change, if the day has not changed since the player requested
    // the list, or if no activity is shown.
    bool TakeNewDay(const std::vector<dravel::gsp::task::ActivityInfo>& activities);

    // Marks for news. Each type of news marks a fixed row, so the marks rely on the order of the
    // server's list.
    void onSetNflagWithType(int type);
    void setAllFlagvisible();  // hides all marks

protected:
    void OnCreate() override;

private:
    struct Panel;
    static const Panel Panels[];
    static const Panel* PanelOf(const CBaseEvent* activity);

    CBaseEvent* GetActivity(int row) const;  // null for none
    int FindRow(int id) const;               // -1 for none
    void ShowNews();
    // The open activity, whose type must be `Event`.
    template <class Event> const Event& GetOpen() const {
        return dynamic_cast<const Event&>(*GetActivity(m_nOpenRow));
    }

    void CreatePanels();
    void ResetPanels();
    void InitLiangCang();
    void RefreshLiangCang();
    void HandleMealClicked(const GUI::WindowEventArgs& e);
    void InitQiandao();
    void InitShengji();
    void ShowLevelRows(int count);
    void HandleLevelGiftClicked(const GUI::WindowEventArgs& e);
    bool ShowGifts(const GUI::String& row, int64_t id);  // false for an unknown id
    void ShowGift(const GUI::String& row, int place, int itemId, int count);
    void InitWeek();
    template <class Row, class Record, class View>
    void InitMilestones(const MilestoneWindows& windows, ItemUnitPane& list, const Record& record,
                        const View& view);
    void InitAddCash();
    void RefreshAddCash();
    void InitLeijixiaohao();
    void RefreshLeijixiaohao();
    void InitYueka();

    ItemStrip m_rows;
    std::vector<int> m_ids;  // ids of the server's whole list; some activities have no row
    int m_nOpenRow = -1;
    bool m_isNewDay = false;  // whether the day has changed since the player requested the list

    std::array<Meal, 2> m_meals{};
    std::array<Watched<Meal>, 2> m_shownMeals;
    GUI::String m_signInCaption;
    ItemUnitPane m_weekPane;
    ItemUnitPane m_topUpPane;
    ItemUnitPane m_spendingPane;
    Countdown m_deadline;
    ItemStrip m_cardGifts;
};

// Sends the claim. Removes `news`, one of NewsIds, from the role's list of news, and hides its
// marks.
void ClaimActivity(const aio::Protocol& claim, int news);

// These open CEventDlg with the activity for topping up, or with the month card.
void ShowTopUpActivity();
void ShowMonthCardActivity();

void ShowActivities(const dravel::gsp::task::SSendActivities& list);
