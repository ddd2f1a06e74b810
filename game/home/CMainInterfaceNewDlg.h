#pragma once

#include <array>
#include <vector>

#include "game/home/Carousel.h"
#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ItemCell;
}
enum class News;

// The home screen: the troop's heroes on a carousel, and buttons that lead to other screens.
class CMainInterfaceNewDlg : public CSingletonDialog<CMainInterfaceNewDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "maininterfaceone.layout"; }

    void Refresh();  // shows and updates the status bar
    void onResetHerosOnMainPanel();
    void onResetHeroHeadItem();
    // Called each frame. A moving carousel moves by the same distance each time, whatever `seconds`
    // is.
    void run(float seconds);
    void OnSetPage(bool) { m_pageNum = 1; }

    // These show or hide the marks for news.
    void OnSetShowQiandao(bool shown);
    void OnSetShowHaoyou(bool shown);
    void OnSetShowHuodong(bool shown);
    void setNzhuanpanSteat(bool shown);

    // These do nothing.
    void OnSetShowBianqiang(bool) {}
    void OnRefreshBtnState() {}
    void ShowDianjiangFree(bool) {}
    void ShowBeautyFree(bool) {}
    void ShowMsgFree(bool) {}
    void ShowLianwuFree(bool) {}
    static inline bool m_bShowLianwu = false;  // whether the training hall has a free place
    void ShowSuiPian(bool) {}
    void ShowBossExist(bool) {}
    void Reset() {}
    void onShowHideSuiPian() {}

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    void CreateCarousel();
    void CreateButtons();
    void CreateHeads();
    void CheckNews();
    void LightMarks();
    void StartGuides();
    void HandleTroopChange();
    void HandleHeadClicked(int place);
    bool HandleTopClicked();
    void HandleClickShowNextPanel(const GUI::WindowEventArgs& e);

    void HandleCarouselMove(const GUI::MouseEventArgs& e);
    void HandleCarouselClicked();
    void onMouseUpHeadImageMove();
    void PlacePictures();

    Carousel m_carousel;
    std::array<GUI::Window*, 3> m_pictures{};  // left, centre, right
    std::array<GUI::ItemCell*, 5> m_heads{};
    std::vector<std::pair<News, GUI::Window*>> m_marks;
    int m_page = 1;  // counted from 1; the layout has only the first page
    bool m_turnsPage = false;
};
