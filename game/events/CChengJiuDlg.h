#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Task.h"

// The achievements of the whole server, of the role and of its camp. The dialog opens when the
// server sends one of these lists.
class CChengJiuDlg : public CSingletonDialog<CChengJiuDlg> {
public:
    using Pages = dravel::gsp::task::AchievementPages;
    using Entry = dravel::gsp::task::GlobalAchievementInfo;  // has the fields of all pages

    GUI::String GetLayoutFileName() const override { return "chengjiu.layout"; }

    // These show a list of the server. They ignore an empty list, and a late one for a page that
    // the player has left.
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
