/*
 * Builds one folded row for each known stage and rebuilds all rows whenever the role's stages
 * change. A tap on a row goes through the dialog to ShowItemUnitDetail(), which folds the open
 * row, unfolds the tapped one and stacks all rows anew. A row gets its description and drops when
 * it is first unfolded. Its buttons call the functions of StageParts, which send the requests.
 */
#include "game/stages/CStagesDlg.h"

#include <array>
#include <cmath>

#include "config/task.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/stages/StageParts.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"

using namespace dravel::gsp;

namespace {

constexpr int StarsMessage = 317;
constexpr int NotOpenMessage = 179;
constexpr int DropCells = 3;

// Rounds down to whole pixels, so that the tops of stacked rows, which are sums of these heights,
// are whole numbers too.
float HeightOf(const GUI::Window* window) {
    return std::floor(window->getPixelSize().d_height);
}

}  // namespace

// The row of a chapter. It copies what it needs of `stage`, because a message of the server may
// replace that object.
class StageItemUnit : public CWindowHandler {
public:
    StageItemUnit(const CStageInfo& stage, int64_t index)
        : m_config(*stage.m_pConfig), m_hasAward(stage.m_bAward), m_index(index) {
        Load("createcopyitem.layout", std::to_string(index));
        // The whole row reacts to a tap, not just one part of it, so three windows share the
        // handler.
        for (GUI::Window* window : {GetWindow(), Part(""), Part("/item")})
            On(window, GUI::Window::EventMouseClick, &StageItemUnit::HandleStageUnitClicked);
        OnClick(Part("/go"), &StageItemUnit::HandleEnterBtnClicked);
        OnClick(Part("/reward"), &StageItemUnit::HandleGetRewardBtnClicked);
        OnClick(Part("/clearance"), &StageItemUnit::HandleClearanceBtnClicked);
        FillHead(stage);
        FillFigures();
        Hide();
    }
    ~StageItemUnit() override { Unload(); }

    int GetStageId() const { return m_config.id; }
    float GetListHeight() const { return HeightOf(Part("/list")); }
    // The visibility of the list is the only record of whether the row is unfolded. Show() and
    // Hide() must therefore change it together with the height.
    bool IsShow() const { return Part("/list")->isVisible(true); }

    void Hide() {
        m_pWindow->setHeight({0, HeightOf(Part(""))});
        Part("/list")->hide();
    }

    void Show() {
        // With a back of 100 pixels and a list of 200, the unfolded row is 300 high. The rows
        // below do not move by themselves; ShowItemUnitDetail() places them.
        m_pWindow->setHeight({0, HeightOf(Part("")) + GetListHeight()});
        Part("/list")->show();
        // std::exchange returns the old flag, so the detail is filled only at the first unfolding.
        // A rebuild makes new row objects, which fill theirs again.
        if (!std::exchange(m_isFilled, true)) FillDetail();
    }

private:
    template <class T = GUI::Window> T* Part(const std::string& name) const {
        return Child<T>("createcopyitem/back" + name);
    }

    void FillHead(const CStageInfo& stage) {
        // A negative state means that the stage is not open yet. From 0 on, the state is the
        // number of stars won.
        const bool isOpened = stage.m_nState >= 0;
        ShowStageHead(Part<GUI::ItemCell>("/item"), Part("/name"), m_config);
        Part("/name11")->setText(isOpened ? StarsText(StarsMessage, stage.m_nState, m_config)
                                          : L"");
        // The level is checked first. A role below it keeps a working button, and a tap on that
        // ends in the tip of EnterStage(). Only a stage that is not open, at a sufficient level,
        // disables the button.
        if (MainRole().GetRoleDetail().level < m_config.levlimit) {
            SetMessage(Part("/go"), StageLevelMessage, {std::to_wstring(m_config.levlimit)});
        } else if (!isOpened) {
            Part("/go")->disable();
            SetMessage(Part("/go"), NotOpenMessage);
        }
        Part("/reward")->setVisible(stage.m_nState == AllStarsOfStage && !stage.m_bFlag);
        Part("/clearance")->setVisible(m_hasAward);
    }

    void FillFigures() {
        Part("/list")->setClippedByParent(true);
        Part("/list/shengwang")->setText(m_config.rewardshengwang);
        Part("/list/shengwang")->hide();
        Part("/list/exp")->setText(m_config.rewardexp);
        Part("/list/yinliang")->setText(m_config.rewardemoney);
        // All cells start hidden, because FillDetail() shows only those that have an item.
        for (int number = 1; number <= DropCells; ++number) Drop(number).Hide();
    }

    // Shows the reward for clearing the stage while it can be claimed, otherwise what the battles
    // drop.
    void FillDetail() {
        using Items = std::array<std::pair<int, int>, DropCells>;
        const task::cfubenconfig& c = m_config;
        const Items items =
            m_hasAward
                ? Items{{{c.dropitem1, c.dropitem1color},
                         {c.dropitem2, c.dropitem2color},
                         {c.dropitem3, c.dropitem3color}}}
                : Items{
                      {{c.drop1, c.drop1color}, {c.drop2, c.drop2color}, {c.drop3, c.drop3color}}};
        const bool hasAny = items[0].first > 0;
        Part("/list/info")->setText(c.describe);
        Part("/list/shengwang1")->setVisible(hasAny && !m_hasAward);
        if (hasAny) Part("/list/clearancetext")->setVisible(m_hasAward);
        // The first id that is not positive ends the list: ids 501, 0, 502 fill only the first
        // cell.
        for (int i = 0; i < DropCells && items[i].first > 0; ++i)
            Drop(i + 1).ShowReward(items[i].first, items[i].second);
    }

    DropCell Drop(int number) const { return {Part("/list"), number}; }

    // The row cannot unfold alone, since another may have to fold and those below must move. So it
    // hands its index to the dialog.
    void HandleStageUnitClicked() { IfOpen(&CStagesDlg::ShowItemUnitDetail, m_index); }
    void HandleEnterBtnClicked() { EnterStage(m_config); }
    void HandleGetRewardBtnClicked() { ClaimStarReward(m_config.id); }
    void HandleClearanceBtnClicked() { ClaimClearance(m_config.id); }

    const task::cfubenconfig m_config;
    const bool m_hasAward;
    const int64_t m_index;
    bool m_isFilled = false;
};

// Defined here and not in the header, because destroying the unique_ptrs in m_rows needs the
// complete StageItemUnit.
CStagesDlg::CStagesDlg() = default;
CStagesDlg::~CStagesDlg() = default;

void CStagesDlg::OnCreate() {
    CDialog::OnCreate();
    m_pane = Child<GUI::ScrollablePane>("createcopy/case/equiplist");
    InitData();
    On(MainRole().m_eventStageChange, &CStagesDlg::InitData);
}

void CStagesDlg::InitData() {
    ShowStatusBar(true);
    // Clear() empties the pane, so the position is read before it and set again once the new rows
    // are in.
    const float position = m_pane->getVerticalScrollPosition();
    Clear();
    const auto& stages = MainRole().GetStages().GetStages();
    // Runs backwards, so the stage with the highest key gets row 0 at the top.
    for (auto stage = stages.rbegin(); stage != stages.rend(); ++stage) {
        // Taken before the row is added, so it equals the row's place in m_rows.
        // ShowItemUnitDetail() relies on that.
        const size_t index = m_rows.size();
        GUI::Window* const row =
            m_rows.emplace_back(std::make_unique<StageItemUnit>(*stage->second, index))
                ->GetWindow();
        m_pane->addChildWindow(row);
        // All rows are still folded here and share a layout, so a multiple of one height will do:
        // at 100 pixels, row 3 starts at 300.
        row->setPosition({{0, 0}, {0, float(index) * HeightOf(row)}});
    }
    m_pane->setVerticalScrollPosition(position);
}

// Empties m_rows before the first row is unloaded, so nothing that runs meanwhile finds a
// half-removed row. Ownership then passes to Retire(). The destructor calls Unload() once more.
void CStagesDlg::Clear() {
    for (std::unique_ptr<StageItemUnit>& row : std::exchange(m_rows, {})) {
        row->Unload();
        Retire(std::move(row));
    }
}

// If this folds a row above the chosen one, it also scrolls back by the height that is gone, so
// that the chosen row keeps its place on the screen.
void CStagesDlg::ShowItemUnitDetail(int64_t index) {
    GUI::Scrollbar& bar = *m_pane->getVertScrollbar();
    float offset = bar.getScrollPosition();
    float top = 0;
    for (int64_t i = 0; i < int64_t(m_rows.size()); ++i) {
        StageItemUnit& row = *m_rows[i];
        // An open row is folded whether it was chosen or not. Choosing the open row thus leaves
        // all rows folded.
        if (row.IsShow()) {
            row.Hide();
            // With row 1 open and a list of 200 pixels, choosing row 3 at offset 500 scrolls to
            // 300. A fold below the chosen row changes nothing above it.
            if (i < index) offset -= row.GetListHeight();
        } else if (i == index) {
            row.Show();
        }
        // Uses the heights just set: rows of 100, 300 and 100 pixels start at 0, 100 and 400.
        row.GetWindow()->setPosition({{0, 0}, {0, top}});
        top += HeightOf(row.GetWindow());
    }
    bar.setScrollPosition(offset);
}

void CStagesDlg::SetStageTop(int stageId) {
    for (size_t index = 0; index < m_rows.size(); ++index) {
        if (m_rows[index]->GetStageId() != stageId) continue;
        ShowItemUnitDetail(int64_t(index));
        const GUI::Window& row = *m_rows[index]->GetWindow();
        // Read after ShowItemUnitDetail(), which has just written this offset. An unknown stage id
        // never gets here and changes nothing.
        return m_pane->getVertScrollbar()->setScrollPosition(row.getYPosition().d_offset);
    }
}
