#pragma once

#include <array>
#include <vector>

#include "game/events/Activities.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"

struct MilestoneWindows;

// The activities that are running: a strip of their icons, and the panel of the one that is open.
// CEventDlg.cpp has the frame, ActivityPanels.cpp the panels.
class CEventDlg : public CSingletonDialog<CEventDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "event.layout"; }

    void Init();   // asks for the activities; it fills itself with the answer
    void Reset();  // hides and empties all panels
    // An activity that the table lacks ends the list; one of a kind without a panel is left out.
    void SetActivits(const std::vector<dravel::gsp::task::ActivityInfo>& activities);
    void OpenActivity(int row);
    void OpenActivityByID(int id);
    void RefreshActivity(const dravel::gsp::task::ActivityInfo& info);
    void Refresh();  // each frame
    void ChangeDay();
    // Takes a list that a new day brings, asked for or not, and leaves open what is; false for one
    // that the player has asked for.
    bool TakeNewDay(const std::vector<dravel::gsp::task::ActivityInfo>& activities);

    // Marks for news. They go by the order in which the server lists its activities.
    void onSetNflagWithType(int type);
    void setAllFlagvisible();  // puts them all out

protected:
    void OnCreate() override;

private:
    struct Panel;
    static const Panel Panels[];
    static const Panel* PanelOf(const CBaseEvent* activity);

    CBaseEvent* GetActivity(int row) const;  // null for none
    int FindRow(int id) const;               // -1 for none
    void ShowNews();
    // The open activity, for the panel of its kind.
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
    bool ShowGifts(const GUI::String& row, int64_t id);  // false without such a record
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
    std::vector<int> m_ids;  // of the whole list: some activities have no row
    int m_nOpenRow = -1;
    bool m_isNewDay = false;  // since the player has asked for the list

    std::array<Meal, 2> m_meals{};
    std::array<Watched<Meal>, 2> m_shownMeals;
    GUI::String m_signInCaption;
    ItemUnitPane m_weekPane;
    ItemUnitPane m_topUpPane;
    ItemUnitPane m_spendingPane;
    Countdown m_deadline;
    ItemStrip m_cardGifts;
};

// Sends the claim, and takes its news, one of NewsIds, off the list and the marks.
void ClaimActivity(const aio::Protocol& claim, int news);

// Opens the window on that activity.
void ShowTopUpActivity();
void ShowMonthCardActivity();

void ShowActivities(const dravel::gsp::task::SSendActivities& list);
