#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// Lists the achievements of the whole server, of the role or of its camp, a page for each.
class CChengJiuDlg : public CSingletonDialog<CChengJiuDlg> {
public:
    using Pages = dravel::gsp::task::AchievementPages;
    // The entries of the personal page and of the camp's page are converted to this type.
    using Entry = dravel::gsp::task::GlobalAchievementInfo;

    GUI::String GetLayoutFileName() const override { return "chengjiu.layout"; }

    // Each onRefresh function shows a list from the server. It ignores an empty list, and a late
    // list for a page that the player has left.
    void onRefreshQuanjuPanel(const std::vector<dravel::gsp::task::GlobalAchievementInfo>& list);
    void onRefreshPersionPanel(const std::vector<dravel::gsp::task::PersonalAchievementInfo>& list);
    void onRefreshCampPanel(const std::vector<dravel::gsp::task::CampAchievementInfo>& list);
    void HandleSelectChengJiuType(const GUI::WindowEventArgs& e);

    // Returns the dialog as it is if it is open. Otherwise opens it with this page.
    static CChengJiuDlg* OpenFor(int page);

protected:
    void OnCreate() override;

private:
    void ShowList(int page, const std::vector<Entry>& list);

    int m_page = Pages::Global;
    ItemUnitPane m_pane;
};
