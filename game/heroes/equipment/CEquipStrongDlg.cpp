/*
 * Shows a piece of equipment's level and attribute values beside those of its next level, and asks
 * the server to enhance it. InitData() stores the key and RefreshData() finds the piece by it
 * again on every item change, so no pointer to the piece outlives a call. Enhance() only sends a
 * request; new values appear when the role's item event fires. The cancel button uses the way in
 * to decide which screen comes back.
 */
#include "game/heroes/equipment/CEquipStrongDlg.h"

#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Item.h"
#include "util/MessageText.h"

namespace {

constexpr const char* Ok = "equipstrong/case/ok";
constexpr const char* OneClick = "equipstrong/case/yijian";
constexpr int OneClickLevel = 14;
constexpr int CostMessage = 4;
// The number of rows in the table of values. The first RowCount boxes show the present values, the
// others the values at the next level.
constexpr int RowCount = 5;

}  // namespace

void CEquipStrongDlg::OnCreate() {
    RaiseStatusBar();
    CDialog::OnCreate();
    m_unit = {Child<GUI::ItemCell>("equipstrong/case/item"), Child("equipstrong/case/name"),
              Child("equipstrong/case/nlevel2"), Child("equipstrong/case/nlevel")};
    OnClick(Ok, [this] { Enhance(false); });
    OnClick(OneClick, [this] { Enhance(true); });
    OnClick("equipstrong/case/cansel", &CEquipStrongDlg::HandleCancelBtnClicked);
    On(MainRole().m_eventItemChange, &CEquipStrongDlg::RefreshData);
}

void CEquipStrongDlg::InitData(int itemKey, int enterWay) {
    m_iItemKey = itemKey;
    m_iEnterWay = enterWay;
    RefreshData();
}

void CEquipStrongDlg::RefreshData() {
    const bool hasOneClick = MainRole().GetRoleDetail().level >= OneClickLevel;
    const CEquipItem* const piece = FindPiece(m_iItemKey);
    // One-click enhancing needs role level 14 as well as a piece that can be enhanced; at level 13
    // the button is disabled and its caption hidden.
    Child(OneClick)->setEnabled(hasOneClick && (!piece || CanEnhance(*piece)));
    Child("equipstrong/case/yijiantext")->setVisible(hasOneClick);
    m_unit.InitUnit(piece);
    if (!piece) return;
    SetMessage(Child("equipstrong/case/tips/info"), CostMessage,
               {std::to_wstring(EnhanceCost(*piece))});
    ShowTable(*piece);
    Child(Ok)->setEnabled(CanEnhance(*piece));
}

// Boxes i and RowCount + i form one row. Row 0 is the level, which leaves four rows for
// attributes.
void CEquipStrongDlg::ShowTable(const CEquipItem& piece) {
    GUI::RichEditbox* boxes[2 * RowCount];
    for (int i = 0; i < 2 * RowCount; ++i) {
        boxes[i] = Child<GUI::RichEditbox>("equipstrong/case/tips/list" + std::to_string(i));
        boxes[i]->Clear();
    }
    const std::wstring level = StringCover::getMessageString(LevelMessage);
    ShowRun(boxes[0], level + std::to_wstring(piece.m_nLevel));
    ShowRun(boxes[RowCount], level + std::to_wstring(piece.m_nLevel + 1));
    int rows = 1;
    for (const Attribute& attribute : Attributes) {
        const int now = piece.m_stats.*attribute.value;
        // Attributes that are zero now take no row, so the filled rows stay without gaps. Once
        // rows reaches 5 the rest are dropped, which keeps RowCount + rows inside the array.
        if (now == 0 || rows == RowCount) continue;
        ShowNow(boxes[rows], attribute, now);
        ShowNext(boxes[RowCount + rows], attribute, now, piece.m_nextLevel.*attribute.value);
        ++rows;
    }
    // With two non-zero attributes rows is 3, so boxes 0 to 2 and 5 to 7 are shown and 3, 4, 8 and
    // 9 are hidden.
    for (int i = 0; i < 2 * RowCount; ++i) boxes[i]->setVisible(i % RowCount < rows);
}

void CEquipStrongDlg::Enhance(bool oneClick) {
    // The piece can disappear while the dialog is open, and then nothing is sent.
    if (!FindPiece(m_iItemKey)) return;
    dravel::gsp::item::CRefineEquip request;
    request.itemKey = m_iItemKey;
    request.oneClick = oneClick;
    SendToServer(request);
}

void CEquipStrongDlg::HandleCancelBtnClicked() {
    OnClose();
    if (m_iEnterWay == FromList) ReturnToEquipList(m_iItemKey);
    // The dialog knows only the piece, so the hero to return to is looked up from its key.
    if (m_iEnterWay == FromLineup) ReturnToLineup(MainRole().GetEquipByWhichHero(m_iItemKey));
}
