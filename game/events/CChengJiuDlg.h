#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// The achievements of the whole server, of the role and of its camp. The server's lists open it.
class CChengJiuDlg : public CSingletonDialog<CChengJiuDlg> {
public:
    using Pages = dravel::gsp::task::AchievementPages;
    using Entry = dravel::gsp::task::GlobalAchievementInfo;  // has the fields of all pages

    GUI::String GetLayoutFileName() const override { return "chengjiu.layout"; }

    // An empty list changes nothing, and neither does a late one for a page that was left.
    void onRefreshQuanjuPanel(const std::vector<dravel::gsp::task::GlobalAchievementInfo>& list);
    void onRefreshPersionPanel(const std::vector<dravel::gsp::task::PersonalAchievementInfo>& list);
    void onRefreshCampPanel(const std::vector<dravel::gsp::task::CampAchievementInfo>& list);
    void HandleSelectChengJiuType(const GUI::WindowEventArgs& e);

    // The open one as it is, or a new one for that page.
    static CChengJiuDlg* OpenFor(int page);

protected:
    void OnCreate() override;

private:
    void ShowList(int page, const std::vector<Entry>& list);

    int m_page = Pages::Global;
    ItemUnitPane m_pane;
};
