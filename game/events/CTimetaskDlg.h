#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

namespace dravel::gsp::task {
struct HeroTimeTask;
struct SRefreshHeroTimeTask;
struct SSendHeroTimeTasks;
}  // namespace dravel::gsp::task

// The training hall, where heroes go on timed tasks. m_CurDoTasks in the role's data has the hall's
// four places. Static functions keep them current, even while the dialog is closed.
class CTimetaskDlg : public CSingletonDialog<CTimetaskDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "timetask.layout"; }

    void Init() { ResortTaskList(); }
    void ResortTaskList();     // lists today's remaining tasks that need at most the next VIP level
    void RefreshCanDoTasks();  // shows the four places

    static void Refresh();  // called each frame
    static void ChangeDay();
    static int GetNewTaskPos();  // the first free place, or -1

    // These update the role's data when the server has sent tasks.
    static void OnTasks(const dravel::gsp::task::SSendHeroTimeTasks& message);
    static void OnTaskBegun(const dravel::gsp::task::SRefreshHeroTimeTask& message);
    static void InitTaskInfo();
    static void RefreshTaskInfo(const dravel::gsp::task::HeroTimeTask& task);
    static void RefreshEndTasks(const std::vector<uint8_t>& ids);

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_pane;
    std::array<Watched<std::pair<int, int>>, 4> m_shownPlaces;  // state and seconds left
};
