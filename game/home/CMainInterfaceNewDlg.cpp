/*
 * Builds the home screen and keeps its carousel, row of heads, buttons and news marks in step with
 * the role's data. MainRole().m_nHomeHero is the shared position: taps on heads and turns of the
 * carousel write it, and onResetHerosOnMainPanel() clamps it and draws the three pictures from it.
 * m_carousel works out the motion, while this class passes it the mouse events and, once a frame,
 * lets it go on. Creation looks up the child windows first and fills them last, since the
 * refreshing methods need the stored window pointers.
 */
#include "game/home/CMainInterfaceNewDlg.h"

#include <algorithm>

#include "game/events/CEventDlg.h"
#include "game/events/shop/CExchangeDlg.h"
#include "game/events/shop/CShopDlg.h"
#include "game/heroes/CHeroDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/heroes/troop/CTeamOperDlg.h"
#include "game/home/CMainControlDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/HomeScreens.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "game/stages/modes/CLuckytableDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "platform/Log.h"
#include "protocols/Exchange.h"
#include "protocols/Play.h"
#include "protocols/Role.h"

using namespace dravel::gsp;
using namespace home_screens;

namespace {

constexpr const char* CarouselArea = "maininterface/case/di";
constexpr const char* TopArea = "maininterface/case/top";
constexpr const char* RewardsButton = "maininterface/wodezhenrong/xinlu";
constexpr const char* WheelMark = "maininterface/nzhuanpan";
constexpr const char* Advertisement = "set:ad image:0";

// Ids of the two arrows. They lie above those of the buttons, which run from 0 to 12, and
// HandleClickShowNextPanel() tells the direction by them.
constexpr int PreviousPageId = 14, NextPageId = 15;

// CreateButtons() copies these pairs into m_marks, which LightMarks() goes through, so a kind of
// news without a row here lights nothing there.
constexpr struct {
    News news;
    const char* window;
} Marks[] = {{News::SignIn, SignInMark},
             {News::Activities, ActivitiesMark},
             {News::Friends, FriendsMark},
             {News::LuckyWheel, WheelMark}};

// The steps of the guide that point at a button of this screen.
constexpr struct {
    int step;
    const char* button;
} Guides[] = {{GuideBackpack, BackpackButton}, {GuideRewards, RewardsButton}};

void OpenBackpack() {
    FinishGuideStepIfDue(GuideBackpack);
    Show<CMainPackDlg>();
}

// The buttons of the screen, and what each opens. The index of a button is also its window's id.
constexpr struct {
    const char* window;
    // A plain function pointer, so the lambdas below may capture nothing, or they would not
    // convert to it.
    void (*open)();
} Buttons[] = {
    {RewardsButton, OpenRewards},
    {"maininterface/wodezhenrong/huodong", [] { Show(&CEventDlg::Init); }},
    {"maininterface/face1/haoyou", [] { Show<CMsglistDlg>(); }},
    {"maininterface/face1/liaotian", [] { Show<CNewChatDlg>(); }},
    {"maininterface/face/xiake", [] { Show<CHeroDlg>(); }},
    {"maininterface/face/equip", OpenEquipment},
    {"maininterface/face/plan", OpenSkills},
    {"maininterface/face/peiyuan", [] { Show(&CTeamOperDlg::InitData, CTeamOperDlg::ToHome); }},
    {"maininterface/face/shop", [] { Show<CShopDlg>(); }},
    {BackpackButton, OpenBackpack},
    {"maininterface/face/exchange", [] { Show<CExchangeDlg>(); }},
    {"maininterface/face/gm1", [] { OpenWheel(play::turntable::WheelIds::Ordinary); }},
    {"maininterface/face/gm2", [] { SendToServer(exchange::CRequestGoods()); }},
};

// This is also the last position of the carousel, because the heroes count from 1 there: three
// heroes give the positions 0 to 3.
int TroopSize() {
    return static_cast<int>(MainRole().GetRoleDetail().troops.size());
}

// Position 0 of the carousel is the advertisement; the heroes of the troop follow.
void ShowPosition(GUI::Window* picture, int position) {
    if (position == 0) return picture->setProperty("Image", Advertisement);
    // Position 3 stands for the hero at index 2. If there is no hero, the window keeps the picture
    // it had.
    if (const CHero* hero = HeroAt(position - 1))
        SetPicture(picture, CIconManager::GetInstance()->GetRoleBigByID(hero->m_nID));
}

}  // namespace

void CMainInterfaceNewDlg::OnCreate() {
    CDialog::OnCreate();
    CreateCarousel();
    CreateButtons();
    CreateHeads();
    // The handlers are connected after the windows are looked up, because a troop change draws
    // into m_pictures and m_heads. They are connected before CheckNews(), so that news reported
    // during that check can light its mark.
    On(MainRole().m_eventTroopChange, &CMainInterfaceNewDlg::HandleTroopChange);
    On(MainRole().m_eventNewsChange, &CMainInterfaceNewDlg::LightMarks);
    On<play::SPlayStatus>(&CMainInterfaceNewDlg::Refresh);
    // StartGuides() is reached only from here, so without renderAfterShow this screen starts no
    // steps of the guide.
    if (renderAfterShow)
        On(GetWindow(), GUI::Window::EventCreateWndEffectEnd, &CMainInterfaceNewDlg::StartGuides);

    CheckNews();
    SetBigHeroBackImagesetToWindow(Child(CarouselArea), MainRole().GetRoleDetail().camp);
    HandleTroopChange();
}

void CMainInterfaceNewDlg::DestroyDialog() {
    CSingletonDialog::DestroyDialog();
    IfOpen(&CMainControlDlg::setSelectFalse);
}

void CMainInterfaceNewDlg::CreateButtons() {
    uint32_t id = 0;
    for (const auto& button : Buttons) {
        Child(button.window)->setID(id++);
        // The handler keeps a reference to the row of the table. The row outlives the screen,
        // since Buttons has static storage.
        OnClick(button.window, [&button] { button.open(); });
    }
    for (const auto& mark : Marks)
        m_marks.emplace_back(mark.news, Child(mark.window)).second->hide();

    for (const auto& [name, arrowId] : {std::pair("maininterface/zuojiantou", PreviousPageId),
                                        std::pair("maininterface/youjiantou", NextPageId)}) {
        Child(name)->setID(arrowId);
        Child(name)->hide();
        OnClick(name, &CMainInterfaceNewDlg::HandleClickShowNextPanel);
    }
    m_page = m_pageNum + 1;

    GUI::Window* top = Child(TopArea);
    top->show();
    top->setEnabled(true);
    top->setMousePassThroughEnabled(false);
    OnClick(top, &CMainInterfaceNewDlg::HandleTopClicked);
}

void CMainInterfaceNewDlg::CreateHeads() {
    for (int place = 0; place < int(m_heads.size()); ++place) {
        m_heads[place] = Child<GUI::ItemCell>("maininterface/heads/" + std::to_string(place + 1));
        m_heads[place]->setID(place);
        // A press does not highlight a head: only a tap chooses its hero.
        m_heads[place]->setSelectsOnPress(false);
        OnClick(m_heads[place], [this, place] { HandleHeadClicked(place); });
    }
}

void CMainInterfaceNewDlg::Refresh() {
    ShowStatusBar(true);
}

void CMainInterfaceNewDlg::HandleTroopChange() {
    onResetHerosOnMainPanel();
    onResetHeroHeadItem();
    Refresh();
}

// Goes through all five places, not just those that the troop fills, so a place whose hero has
// left gets the default frame.
void CMainInterfaceNewDlg::onResetHeroHeadItem() {
    for (int place = 0; place < int(m_heads.size()); ++place) {
        const CHero* hero = HeroAt(place);
        SetItemCellAttr(m_heads[place], hero);
        if (!hero) SetDefaultFrame(m_heads[place]);
    }
}

// Heads count from 0, so a tap on the third head (place 2) sets position 3. A head beyond the
// troop is empty, and a tap on it changes nothing.
void CMainInterfaceNewDlg::HandleHeadClicked(int place) {
    if (place >= TroopSize()) return;
    MainRole().m_nHomeHero = place + 1;
    onResetHerosOnMainPanel();
}

bool CMainInterfaceNewDlg::HandleTopClicked() {
    return OpenConsole();
}

void CMainInterfaceNewDlg::HandleClickShowNextPanel(const GUI::WindowEventArgs& e) {
    if (m_turnsPage) return;
    const int id = static_cast<int>(e.window->getID());
    platform::log(platform::LogPriority::Debug, "main",
                  "CMainInterfaceNewDlg  HandleClickShowNextPanel id: %d \n", id);
    m_page += id == PreviousPageId ? -1 : 1;
    m_turnsPage = true;
}

void CMainInterfaceNewDlg::StartGuides() {
    IfOpen(&CTopControlDialog::showNewGuide);
    // No item's card is open or may still come: the player was ahead of the guide.
    if (!CItemrewardDlg::m_sSingletonDlg && !GetGameApplication()->IsWaiting())
        SkipGuideSteps({GuideItemCard, GuideHomePageAgain, GuideRewardCard});
    // Due steps are looked for after the skipping above, so one that becomes due through it can
    // start at once.
    for (const auto& guide : Guides)
        if (IsGuideStepDue(guide.step))
            StartGuideStep(guide.step, GetWindow(), Child(guide.button));
    IfOpen(&CMainControlDlg::GoOnWithGuide);
}

// --- Marks for news

// The server does not report when there are enough fragments to make an item, so the game checks
// it.
void CMainInterfaceNewDlg::CheckNews() {
    MainRole().onCheckNotifyShow();
    IfOpen(&CMainControlDlg::SelectMainPage, PageHome);
    // The first check ran before this news was added, so adding it calls for a second one. Without
    // enough fragments the news is withdrawn, and no further check follows.
    if (MainRole().onShowSuiPianFree()) {
        AddNews(NewsIds::Fragments);
        MainRole().onCheckNotifyShow();
    } else {
        TakeNews(NewsIds::Fragments);
    }
}

// Only shows marks. A mark whose news is gone stays lit until one of the setters below hides it.
void CMainInterfaceNewDlg::LightMarks() {
    for (const auto& [news, mark] : m_marks)
        if (MainRole().HasNews(news)) mark->show();
}

// Like the three setters after it, this changes the window alone and not the role's news. A mark
// hidden here comes back at the next change of news if MainRole() still has that news.
void CMainInterfaceNewDlg::OnSetShowQiandao(bool shown) {
    Child(SignInMark)->setVisible(shown);
}

void CMainInterfaceNewDlg::OnSetShowHaoyou(bool shown) {
    Child(FriendsMark)->setVisible(shown);
}

void CMainInterfaceNewDlg::OnSetShowHuodong(bool shown) {
    Child(ActivitiesMark)->setVisible(shown);
}

void CMainInterfaceNewDlg::setNzhuanpanSteat(bool shown) {
    Child(WheelMark)->setVisible(shown);
}

// --- The carousel

void CMainInterfaceNewDlg::CreateCarousel() {
    GUI::Window* area = Child(CarouselArea);
    area->setRiseOnClickEnabled(false);  // a press must not raise it above the buttons
    On(area, GUI::Window::EventMouseButtonDown, [this] {
        if (MainRole().m_bHomeHeroMoves) m_carousel.Press();
    });
    On(area, GUI::Window::EventMouseMove, &CMainInterfaceNewDlg::HandleCarouselMove);
    // Leaving the area counts as letting go, as the button may then be released where the area
    // gets no event.
    for (const GUI::String& end : {GUI::Window::EventMouseButtonUp, GUI::Window::EventMouseLeaves})
        On(area, end, [this] {
            if (MainRole().m_bHomeHeroMoves) m_carousel.Release();
        });
    OnClick(area, &CMainInterfaceNewDlg::HandleCarouselClicked);
    On(MainRole().m_eventFrame, [this] { run(MainRole().GetFrameSeconds()); });
    CGameUImanager::GetInstance()->AddUIEffect(area,
                                               L"geffect/skill/orange_particle/orangeparticle");

    for (size_t i = 0; i < m_pictures.size(); ++i) {
        m_pictures[i] = Child("maininterface/case/di/headimage" + std::to_string(i + 1));
        // The pictures would otherwise catch the mouse events that the area listens for.
        m_pictures[i]->setMousePassThroughEnabled(true);
    }
}

// Draws the position and its two neighbours, and brings the carousel to rest. The troop may have
// shrunk, so the position is clamped first: 5 becomes 3 when three heroes are left. With an empty
// troop the position is 0, all three pictures are blank, without even the advertisement, and
// m_bHomeHeroMoves stops drags and clicks.
void CMainInterfaceNewDlg::onResetHerosOnMainPanel() {
    const int last = TroopSize();
    MainRole().m_bHomeHeroMoves = last > 0;
    int& position = MainRole().m_nHomeHero;
    position = std::clamp(position, 0, last);
    for (const Carousel::Step step : {Carousel::Previous, Carousel::None, Carousel::Next}) {
        // The difference turns the step into an index: 0 for left, 1 for centre, 2 for right. This
        // relies on the three enumerators having consecutive values in that order.
        GUI::Window* picture = m_pictures[step - Carousel::Previous];
        if (last > 0)
            ShowPosition(picture, Carousel::Turn(position, step, last));
        else
            picture->setProperty("Image", "");
    }
    // This comes before PlacePictures(), which reads the places from m_carousel.
    m_carousel.Rest();
    PlacePictures();
}

void CMainInterfaceNewDlg::HandleCarouselMove(const GUI::MouseEventArgs& e) {
    if (MainRole().m_bHomeHeroMoves && m_carousel.Move(e.moveDelta.d_x, e.position.d_x))
        PlacePictures();
}

void CMainInterfaceNewDlg::HandleCarouselClicked() {
    if (!MainRole().m_bHomeHeroMoves || m_carousel.IsOutOfBounds()) return;
    // Position 0 leads to the events. A hero's position is one more than his cell in the lineup,
    // so position 3 selects cell 2.
    const int position = MainRole().m_nHomeHero;
    if (position == 0)
        Show(&CEventDlg::Init);
    else if (CMyBattleHerosDlg* lineup = Show(&CMyBattleHerosDlg::Init))
        lineup->SelectCell(position - 1);
}

void CMainInterfaceNewDlg::run(float /*seconds*/) {
    if (m_carousel.IsMoving()) onMouseUpHeadImageMove();
}

// Called each frame while the carousel moves. As long as Snap() gives None, the pictures just
// follow the motion. Otherwise the windows change roles: for Next, left, centre, right become
// centre, right, left, so the right window is now in the middle; for Previous the left one is.
void CMainInterfaceNewDlg::onMouseUpHeadImageMove() {
    const Carousel::Step step = m_carousel.Snap();
    if (step == Carousel::None) return PlacePictures();

    // The window that has come in becomes the centre one.
    std::rotate(m_pictures.begin(), m_pictures.begin() + (step == Carousel::Next ? 1 : 2),
                m_pictures.end());
    // The position must change before the redraw, which takes all three pictures from it.
    MainRole().m_nHomeHero = Carousel::Turn(MainRole().m_nHomeHero, step, TroopSize());
    onResetHerosOnMainPanel();
}

void CMainInterfaceNewDlg::PlacePictures() {
    const Carousel::Picture places[] = {m_carousel.left, m_carousel.centre, m_carousel.right};
    for (size_t i = 0; i < m_pictures.size(); ++i) {
        const auto [x, size] = places[i];
        // Centres the square picture vertically, in pixels: a size of 400 in a parent 600 high
        // gives y = 100.
        const float y = (m_pictures[i]->getParentPixelHeight() - size) / 2;
        m_pictures[i]->setArea({0, x}, {0, y}, {0, size}, {0, size});
    }
}
