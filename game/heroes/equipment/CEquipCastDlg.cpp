/*
 * Shows the piece to be recast beside its material and sends the request for the recast.
 * InitData() sets the keys and RefreshData() draws from them; it runs again when the role's items
 * change, so pieces are looked up by key each time and no pointer is kept. The material is a
 * second piece or, after a tap on the iron button, recast iron; m_bUseIron decides which one is
 * shown and sent. The dialog for choosing a material comes back through InitData() with the chosen
 * key.
 */
#include "game/heroes/equipment/CEquipCastDlg.h"

#include "config/attr.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "game/heroes/equipment/CEquipDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/ProgressBar.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Ok = "equipcast/case/ok";
constexpr int InfoMessage = 6;
constexpr int NoSecondPieceMessage = 40;
constexpr int NoMaterialMessage = 141;
constexpr int NoIronMessage = 254;
constexpr int64_t ClickPause = 5000;  // milliseconds

// The two boxes in each row of the table of values: the numbers at the end of their names, such as
// 5 for "equipcast/case/tips/list5".
constexpr int NoBox = -1;  // the row lacks this box
// The rows are used from the top by the attributes that have a value, so a row does not belong to
// a fixed attribute.
constexpr struct {
    int now;   // shows the present value
    int next;  // shows the value after the next refinement
} Rows[] = {{0, 5}, {1, 6}, {2, NoBox}, {NoBox, NoBox}, {NoBox, 9}};

int CountIrons() {
    return MainRole().GetItemNumByBaseID(BagTypes::Items, KnownItems::RecastIron);
}

// The key of another piece of the same kind that is neither improved nor worn; 0: none.
int FindSpare(const CEquipItem& piece) {
    for (const CItem* item : MainRole().GetItemsByBaseID(BagTypes::Equipment, piece.m_nID)) {
        const auto& other = static_cast<const CEquipItem&>(*item);
        if (&other != &piece && other.m_nLevel == 1 && other.m_nRefine == 0 && !WearerKeyOf(other))
            return other.m_nKey;
    }
    return 0;
}

}  // namespace

void EquipCastItemUnit::InitUnit(const CItem* item) const {
    EquipStrongItemUnit::InitUnit(item);
    for (GUI::Window* window : {name, level, frame, levelLabel}) window->setVisible(item);
}

void CEquipCastDlg::OnCreate() {
    RaiseStatusBar();
    CDialog::OnCreate();
    GetGameApplication()->IgnoreHastyTapsHere();
    m_pieceUnit = {{Child<GUI::ItemCell>("equipcast/case/item"), Child("equipcast/case/name"),
                    Child("equipcast/case/level"), Child("equipcast/case/color")},
                   Child("equipcast/case/nlevel1")};
    m_materialUnit = {{Child<GUI::ItemCell>("equipcast/case/add"), Child("equipcast/case/addname"),
                       Child("equipcast/case/level1"), Child("equipcast/case/color1")},
                      Child("equipcast/case/nlevel11")};
    m_materialUnit.Reset();
    OnClick(m_materialUnit.cell, &CEquipCastDlg::HandleChooseMaterial);
    OnClick(Ok, &CEquipCastDlg::HandleOkBtnClicked);
    OnClick("equipcast/case/ok1", &CEquipCastDlg::HandleIronBtnClicked);
    OnClick("equipcast/case/cansel", &CEquipCastDlg::HandleCancelBtnClicked);
    On(MainRole().m_eventItemChange, &CEquipCastDlg::RefreshData);
    On<item::SRefreshRenewEquip>(&CEquipCastDlg::ResetEquipUseKey);
}

void CEquipCastDlg::InitData(int itemKey, int materialKey, int enterWay) {
    m_iItemKey = itemKey;
    m_iMaterialKey = materialKey;
    m_iEnterWay = enterWay;
    RefreshData();
}

// Forgetting the key makes RefreshData() look for another spare piece, or leave the material's
// cell empty if there is none.
void CEquipCastDlg::ResetEquipUseKey() {
    m_iMaterialKey = 0;
    RefreshData();
}

// --- What the dialog shows

void CEquipCastDlg::RefreshData() {
    // When the last iron is used up, the dialog falls back to a second piece. This has to come
    // before the search for a spare, which is skipped while iron is in use.
    if (m_bUseIron && CountIrons() == 0) {
        ShowTip(NoIronMessage);
        m_bUseIron = false;
    }
    const CEquipItem* const piece = FindPiece(m_iItemKey);
    // A chosen material stays as long as the role has it. Once it is gone, a spare takes its
    // place, or 0 if there is none.
    if (piece && !m_bUseIron && !FindPiece(m_iMaterialKey)) m_iMaterialKey = FindSpare(*piece);
    m_pieceUnit.InitUnit(piece);
    ShowMaterial();
    // Without the piece, the two cells are up to date by now, and the rest keeps its last content.
    if (!piece) return;
    Child(Ok)->setEnabled(CanRecast(*piece));
    ShowAddHint(m_materialUnit.cell, !m_bUseIron && !FindPiece(m_iMaterialKey));
    SetMessage(Child("equipcast/case/tips/info"), InfoMessage);
    ShowTable(*piece);
    ShowProgress(*piece);
}

void CEquipCastDlg::ShowMaterial() {
    if (!m_bUseIron) return m_materialUnit.InitUnit(FindPiece(m_iMaterialKey));
    const item::citemattr& iron =
        item::GetcitemattrTableInstance().getRecorder(KnownItems::RecastIron);
    m_materialUnit.Reset();
    SetItemCellAttr(m_materialUnit.cell, iron.icon, iron.color, CountIrons());
}

void CEquipCastDlg::ShowTable(const CEquipItem& piece) {
    const auto showBox = [this](int number, bool shown) -> GUI::RichEditbox* {
        if (number == NoBox) return nullptr;
        auto* box = Child<GUI::RichEditbox>("equipcast/case/tips/list" + std::to_string(number));
        box->Clear();
        box->setVisible(shown);
        return box;
    };
    const auto* row = std::begin(Rows);
    for (const Attribute& attribute : Attributes) {
        const int now = piece.m_stats.*attribute.value;
        const int next = piece.m_nextRefine.*attribute.value;
        // An attribute that is 0 both now and after the refinement takes no row, and the others
        // move up. If only the first and the third have values, they fill boxes 0 and 5, then 1
        // and 6. The loop below hides the boxes that are left over.
        if (now == 0 && next == 0) continue;
        if (auto* box = showBox(row->now, true)) ShowNow(box, attribute, now);
        if (auto* box = showBox(row->next, true)) ShowNext(box, attribute, now, next);
        ++row;
    }
    for (; row != std::end(Rows); ++row) {
        showBox(row->now, false);
        showBox(row->next, false);
    }
}

void CEquipCastDlg::ShowProgress(const CEquipItem& piece) {
    const int need = attr::GetclevelconfigTableInstance().getRecorder(piece.m_nRefine + 1).equipexp;
    // Avoids a division by zero; the bar then keeps its last state. Otherwise 30 of 120 gives
    // 0.25.
    if (need > 0)
        Child<GUI::ProgressBar>("equipcast/case/tips/")
            ->setProgress(static_cast<float>(piece.m_nThird) / static_cast<float>(need));
}

// --- The dialog's buttons

void CEquipCastDlg::HandleChooseMaterial() {
    const CEquipItem* const piece = FindPiece(m_iItemKey);
    if (!piece) return;
    // The list includes the piece itself, so a single entry means that there is nothing to choose.
    if (MainRole().GetItemsByBaseID(BagTypes::Equipment, piece->m_nID).size() < 2)
        return ShowTip(NoSecondPieceMessage);
    // The chooser carries the enter way as its `partner` and gives it back through InitData().
    // Until then it is 0 here, and Cancel would open neither the line-up nor the list.
    const int enterWay = std::exchange(m_iEnterWay, 0);
    if (auto* chooser = Show<CEquipSaleDlg>())
        chooser->InitData(CEquipSaleDlg::RecastMaterial, m_iItemKey, enterWay, 0);
}

void CEquipCastDlg::HandleIronBtnClicked() {
    m_bUseIron = true;
    RefreshData();
}

void CEquipCastDlg::HandleOkBtnClicked() {
    const int64_t now = MainRole().GetRoleDetail().serverTime;
    // A tap within the pause is dropped without a message: after a request at 20000, a tap at
    // 24999 is ignored and one at 25000 counts. If the clock has gone back behind the last tap,
    // the button is not blocked.
    if (now >= m_llLastClick && now - m_llLastClick < ClickPause) return;
    if (!m_bUseIron && !FindPiece(m_iMaterialKey)) return ShowTip(NoMaterialMessage);
    if (!FindPiece(m_iItemKey)) return;
    // Set only after the checks, so a refused tap does not start the pause.
    m_llLastClick = now;
    if (m_bUseIron) {
        item::CRenewEquipByXuanTie request;
        request.itemKey = m_iItemKey;
        SendToServer(request);
    } else {
        item::CRenewEquip request;
        request.itemKey = m_iItemKey;
        request.materialKey = m_iMaterialKey;
        SendToServer(request);
    }
}

void CEquipCastDlg::HandleCancelBtnClicked() {
    OnClose();
    if (m_iEnterWay == FromLineup) ReturnToLineup(MainRole().GetEquipByWhichHero(m_iItemKey));
    if (m_iEnterWay == FromList) ReturnToEquipList(m_iItemKey);
}
