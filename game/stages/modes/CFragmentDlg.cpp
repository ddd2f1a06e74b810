/*
 * Lists the role's fragments four to a row and lets the role combine a full set or fight opponents
 * for a missing piece. A click in a fragment's row stores the piece in the dialog and asks the
 * server for opponents; the answer fills the second page, whose rows start a fight. After a fight
 * the dialog requests the opponents and the counters again. Both pages share one set of windows,
 * and ShowPage decides which are visible. The truce is counted down on each frame from the end
 * time that the server sent.
 */
#include "game/stages/modes/CFragmentDlg.h"

#include <algorithm>

#include "config/battle.h"
#include "config/chips.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/stages/PlayModes.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Item.h"
#include "protocols/Role.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Tab = "suipian/wuqi";
constexpr const char* BackButton = "suipian/case1/fanhui";
constexpr const char* OthersButton = "suipian/case1/huanyipi";
constexpr const char* FragmentList = "suipian/case1/wupin";
constexpr const char* ChallengerList = "suipian/case1/qiangduo";
constexpr const char* TimesSnatched = "suipian/case1/beiqiangcishu";
constexpr const char* SnatchesLeft = "suipian/case1/qiangduoshuliang";
constexpr const char* TruceTime = "suipian/case1/shunfighttime";

// An item that can stand in for missing pieces; onReshBtn adds the number of them in the bag to a
// fragment's own count.
constexpr int AnyFragment = 3471;
constexpr int MostTimesSnatched = 5;
// The slots also number the windows of the layout, so this must agree with the names that Part
// builds.
constexpr size_t SlotsOfRow = 4;
// rows that a list shows at first; few, because a row of fragments has many windows
constexpr int RowsAtFirst = 7;

// A row with up to four of the role's fragments.
class FragmentItem : public PaneItemUnit {
public:
    explicit FragmentItem(int64_t index) : PaneItemUnit(index, "suipianitem.layout") {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        for (size_t slot = 1; slot <= SlotsOfRow; ++slot) {
            if (const CChipsItem* piece = PieceIn(slot))
                ShowPiece(std::to_string(slot), *piece);
            else
                HideSlot(std::to_string(slot));
        }
    }

    void onReshBtn() {
        if (!GetWindow()) return;
        const int standIns = MainRole().GetItemNumByBaseID(BagTypes::Fragments, AnyFragment);
        for (size_t slot = 1; slot <= SlotsOfRow; ++slot)
            if (const CChipsItem* piece = PieceIn(slot))
                ShowButton(std::to_string(slot), *piece, standIns);
    }

private:
    // Maps a slot, counted from 1, to a place in the list, counted from 0: row 2, slot 3 gives 2 *
    // 4 + 3 - 1 = 10. Returns null past the end, which is how the last row gets its empty slots.
    // The list is read anew on each call, so the result follows the current bag.
    const CChipsItem* PieceIn(size_t slot) const {
        const std::vector<CChipsItem*> pieces = MainRole().GetChipsItems();
        const size_t index = GetIndex() * SlotsOfRow + slot - 1;
        return index < pieces.size() ? pieces[index] : nullptr;
    }

    // The slot's number appears twice in a path: slot 2 and "he" give "suipianitem/beas2/he2".
    GUI::Window* Part(const std::string& slot, const char* name) const {
        return Child("suipianitem/beas" + slot + "/" + name + slot);
    }

    void ShowPiece(const std::string& slot, const CChipsItem& piece) {
        SetFormationItemCellAttr(Child<GUI::ItemCell>("suipianitem/beas" + slot + "/item" + slot),
                                 piece.m_nIcon, piece.m_nColor, 0);
        Part(slot, "mingzi")->setText(piece.m_strName);
        Part(slot, "shuliang")
            ->setText(std::to_string(piece.m_nNum) + "/" + std::to_string(piece.m_nNeedNum));
        ShowButton(slot, piece, 0);
        // Both handlers copy the numbers they need and not the pointer, since the bag can change
        // before the click.
        OnClick(Part(slot, "duohe"), [id = piece.m_nID, key = piece.m_nKey] {
            IfOpen(&CFragmentDlg::AskForChallengers, id, key);
        });
        OnClick(Part(slot, "he"), [id = piece.m_nID] {
            chips::msg::CChipsCompose request;
            request.itemId = id;
            SendToServer(request);
        });
    }

    void ShowButton(const std::string& slot, const CChipsItem& piece, int standIns) {
        const bool isComplete = int64_t{piece.m_nNum} + standIns >= piece.m_nNeedNum;
        Part(slot, "duohe")->setVisible(!isComplete);
        Part(slot, "he")->setVisible(isComplete);
    }

    void HideSlot(const std::string& slot) {
        for (const char* name : {"item", "mingzi", "shuliang", "duohe", "he"})
            Part(slot, name)->hide();
        // The backgrounds of all slots lie under the first slot's window, and the first has no
        // number: slot 1 uses "suipiandi", slot 3 "suipiandi3".
        Child("suipianitem/beas1/suipiandi" + (slot == "1" ? "" : slot))->hide();
    }
};

// A row with a player or a computer opponent who holds the wanted fragment.
class FragmentEnemyItem : public PaneItemUnit {
public:
    FragmentEnemyItem(int64_t index, CFragmentDlg::Challenger challenger)
        : PaneItemUnit(index, "suipianchangeitem.layout"), m_challenger(std::move(challenger)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        // For a computer opponent heroId is a key into the table of NPCs, which also supplies the
        // name. For a player it is a key into the table of heroes, and the name comes from the
        // message.
        if (m_challenger.kind == chips::HolderKinds::Computer) {
            const auto& npc =
                battle::GetcbattlenpcconfigTableInstance().getRecorder(m_challenger.heroId);
            Fill(npc.name, npc);
        } else {
            Fill(m_challenger.name,
                 item::GetcheroconfigTableInstance().getRecorder(m_challenger.heroId));
        }
        OnClick("suipianchangeitem/buy1", [this] { IfOpen(&CFragmentDlg::Snatch, m_challenger); });
    }

private:
    // A template because the NPC and the hero are different record types that share the fields
    // read here. Level, color and grade come from the challenger, not from the record.
    template <class Record> void Fill(const std::wstring& name, const Record& figure) {
        SetPlainText(Child("suipianchangeitem/item"), name);
        SetNumber(Child("suipianchangeitem/buy2"), m_challenger.level);
        SetItemCellAttr(Child<GUI::ItemCell>("suipianchangeitem/item1"), figure.icon,
                        m_challenger.color, 0);

        const int side = figure.dravel;
        const char* const sign = side == 1 ? "Zchulight" : side == 2 ? "Zhanlight" : "Zqunlight";
        Child("suipianchangeitem/zhenyingicon")
            ->setProperty("Image", GetImagesetPath("newbattle11", sign));

        GUI::Window* const grade = Child("suipianchangeitem/pinjie");
        // Needs both a positive grade and a figure whose color is above 1; otherwise the window is
        // hidden and its image left alone.
        const bool hasGrade = m_challenger.grade > 0 && figure.color > 1;
        grade->setVisible(hasGrade);
        if (hasGrade) SetGradeImageToWindow(grade, m_challenger.color, m_challenger.grade);
    }

    CFragmentDlg::Challenger m_challenger;
};

}  // namespace

// The handlers are bound before the first request goes out and before the page is drawn. The two
// counters stay empty until the server's answer reaches InitNum.
void CFragmentDlg::OnCreate() {
    CDialog::OnCreate();
    ShowBarsOfMode();
    On(MainRole().m_eventItemChange, &CFragmentDlg::RefreshItem);
    On(MainRole().m_eventFrame, &CFragmentDlg::RefreshTime);
    On(MainRole().m_eventDayChange, [] { SendToServer(chips::msg::CGetChipsInfo()); });
    On([this](const chips::msg::SGetChipsInfo& info) {
        InitNum(info.fights, info.losses, info.truceEnd);
    });
    On<chips::msg::SChipsFight>(&CFragmentDlg::HandleFightEnd);

    OnClick(BackButton, &CFragmentDlg::HandleBack);
    if (GUI::Window* const others = FindChild(OthersButton))
        OnClick(others, &CFragmentDlg::HandleRefreshAromItem);
    OnClick("suipian/case1/mianzhan", &CFragmentDlg::HandleMianzhanClicked);
    m_fragments.SetPane(Child(FragmentList));
    m_fragments.m_iFirstPageCount = RowsAtFirst;
    m_fragments.m_iShowMoreIndex = 1;
    m_challengers.SetPane(Child(ChallengerList));
    m_challengers.m_iFirstPageCount = RowsAtFirst;
    Child(TimesSnatched)->setText("");
    Child(SnatchesLeft)->setText("");
    auto* const tab = MakeTab(Child<GUI::GroupButton>(Tab), 1);
    // Must be bound before initData, which may only select the tab and relies on this event to
    // draw the fragments.
    On(tab, GUI::GroupButton::EventSelectStateChanged, &CFragmentDlg::HandleSelectEquipType);

    SendToServer(chips::msg::CGetChipsInfo());
    initData();

    TakeNews(NewsIds::Fragments);
}

// Shows the page of fragments. If the tab is not selected yet, selects it, which has the same
// effect.
void CFragmentDlg::initData() {
    auto* const tab = Child<GUI::GroupButton>(Tab);
    if (tab->isSelected())
        RefreshItem();
    else
        tab->setSelected(true);
}

void CFragmentDlg::HandleOK() {
    OnClose();
    Show<CMainInterfaceNewDlg>();
}

// --- The counters and the truce

void CFragmentDlg::InitNum(long long snatchesUsed, long long timesSnatched, long long truceEnd) {
    // The server reports the snatches used, so the rest is the configured limit minus that: with a
    // limit of 10 and 3 used, 7 are left. Snatch checks this number.
    m_snatchesLeft = chips::GetCChipInfoTableInstance().getRecorder(1).fightTimes - snatchesUsed;
    m_truceEnd = truceEnd;
    if (haveMian() && IsVisible()) ShowTruce(true);
    Child(TimesSnatched)
        ->setText(std::to_string(timesSnatched) + "/" + std::to_string(MostTimesSnatched));
    SetNumber(Child(SnatchesLeft), m_snatchesLeft);
}

bool CFragmentDlg::haveMian() const {
    // An end time that has passed, or the initial 0, means that there is no truce.
    return SecondsUntil(m_truceEnd) > 0;
}

// Runs on each frame but goes on only when the number of whole seconds differs from the last one.
// When it reaches zero, the truce's windows are hidden.
void CFragmentDlg::RefreshTime() {
    const int seconds = SecondsUntil(m_truceEnd);
    if (!m_truceSeconds.Changes(seconds)) return;
    if (seconds > 0)
        Child(TruceTime)->setText(StringCover::intToTimeHMS(seconds));
    else
        ShowTruce(false);
}

void CFragmentDlg::ShowTruce(bool shown) {
    Child("suipian/case1/shengyumianzhan")->setVisible(shown);
    Child(TruceTime)->setVisible(shown);
    // Forgets the last number so that the next RefreshTime writes the label at once, even if the
    // second is still the same.
    if (shown) m_truceSeconds.Forget();
}

// Uses up one truce card, the first one found. Without a card it shows a tip and sends nothing.
void CFragmentDlg::HandleMianzhanClicked() {
    const std::vector<CItem*> cards =
        MainRole().GetItemsByBaseID(BagTypes::Items, KnownItems::TruceCard);
    if (cards.empty()) return ShowTip(L"免战牌数量不足，请前往商城购买");
    UseOneItem(BagTypes::Items, cards.front()->m_nKey);
}

// --- The two pages

void CFragmentDlg::ShowPage(bool ofChallengers) {
    // Sets every window that differs between the pages, so that switching leaves nothing behind
    // from the other one. The truce is shown only with the fragments, and the note about an empty
    // list only when the role has none.
    Child(BackButton)->setVisible(ofChallengers);
    ShowNote(OthersButton, ofChallengers);
    Child(ChallengerList)->setVisible(ofChallengers);
    Child(FragmentList)->setVisible(!ofChallengers);
    ShowTruce(!ofChallengers && haveMian());
    ShowNote("suipian/case1/none", !ofChallengers && MainRole().GetChipsItems().empty());
}

void CFragmentDlg::RefreshItem() {
    ShowPage(false);
    const size_t pieces = MainRole().GetChipsItems().size();
    // ShowPage has just made the list visible, so an empty one is hidden again after that call,
    // not before it.
    if (pieces == 0) return Child(FragmentList)->hide();
    m_fragments.Refill([&] {
        for (size_t row = 0; row <= pieces / SlotsOfRow; ++row)
            m_fragments.AddItemUnit(std::make_unique<FragmentItem>(row));
    });
}

void CFragmentDlg::RefreshBtn() {
    for (const auto& row : m_fragments.GetUnits())
        if (auto* fragments = dynamic_cast<FragmentItem*>(row.get())) fragments->onReshBtn();
}

// Keeps the whole answer, so RefreshEnemy can draw the page again without asking the server.
void CFragmentDlg::InitChallengers(const chips::msg::SGetChipsRoleInfo& message) {
    m_listChallengers = message.roles;
    RefreshEnemy();
}

void CFragmentDlg::RefreshEnemy() {
    ShowPage(true);
    std::vector<Challenger> present;
    // An entry with heroId 0 holds no opponent and gets no row.
    std::copy_if(m_listChallengers.begin(), m_listChallengers.end(), std::back_inserter(present),
                 [](const Challenger& challenger) { return challenger.heroId != 0; });
    m_challengers.Fill<FragmentEnemyItem>(present);
}

// --- Taking a fragment from an opponent

template <class Request> void CFragmentDlg::AskAboutPiece() const {
    // Does nothing until AskForChallengers has stored a piece. The request type is a parameter
    // because both requests name the piece through the same two fields.
    if (!m_piece) return;
    Request request;
    request.itemId = m_piece->id;
    request.itemKey = m_piece->key;
    SendToServer(request);
}

// Stores the piece first, because AskAboutPiece reads it from there. The page doesn't change yet;
// that happens when the answer reaches InitChallengers.
void CFragmentDlg::AskForChallengers(int itemId, int itemKey) {
    m_piece = {itemId, itemKey};
    m_challengers.ScrollTo(0);
    AskAboutPiece<chips::msg::CGetChipsRoleInfo>();
}

// Asks about the same piece as before, but with the request for other opponents, and starts the
// list from the top again.
void CFragmentDlg::HandleRefreshAromItem() {
    m_challengers.ScrollTo(0);
    AskAboutPiece<chips::msg::CRefreshChipsRoleInfo>();
}

// Relies on the count from the last InitNum and doesn't lower it here; the new count arrives after
// the fight. With none left, a dialog opens and no fight is requested.
void CFragmentDlg::Snatch(const Challenger& challenger) {
    if (m_snatchesLeft <= 0) {
        Show(&CConfirm2Dlg::Init, TopUpTruce);
        return;
    }
    chips::msg::CChipsFight request;
    request.kind = challenger.kind;
    request.roleId = challenger.roleId;
    request.level = challenger.level;
    SendToServer(request);
}

// A fight can change both the opponents and the counters, so both are requested again. Without a
// stored piece neither request is sent.
void CFragmentDlg::HandleFightEnd() {
    if (!m_piece) return;
    AskAboutPiece<chips::msg::CGetChipsRoleInfo>();
    SendToServer(chips::msg::CGetChipsInfo());
}

std::vector<MessageBinding> BindFragmentMessages() {
    return {CreatesWith<chips::msg::CGetChipsRoleInfo>(&CFragmentDlg::InitChallengers)};
}
