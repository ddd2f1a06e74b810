/*
 * Turns messages about fights and buffs into coloured lines of a rich text box. A fight told on
 * its own and a buff are written at once, while the fights of a round wait in a queue, of which
 * each call of PlayNextBatch() writes a part. SetBox() has to come first, because the members that
 * write the log use that box without a check. The lists of both sides' roles go to boxes that the
 * caller passes, and need neither the log's box nor the queue.
 */
#include "game/stages/campwar/CampWarLog.h"

#include <algorithm>
#include <cstdlib>

#include "config/battle.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "GUI/include/elements/RichEditbox.h"

using namespace dravel::gsp;
using campwar::msg::SStartCampWarFight;

namespace {

constexpr uint32_t Cyan = 0xFF00FFFF;
constexpr uint32_t Magenta = 0xFFFF00FF;
constexpr uint32_t Blue = 0xFF0000FF;
constexpr uint32_t PaleBlue = 0xAAAAAAFF;
constexpr uint32_t GuardGold = 0xFFFFC125;
constexpr uint32_t SelfGold = 0xFFEEB422;

// The order follows the numbers in the message's `kind`; the first two are the fights of the
// player's own role.
enum FightKind { OwnAgainstComputer, OwnAgainstRole, RoleAgainstRole, RoleAgainstComputer };

const std::wstring& OwnName() {
    return MainRole().GetRoleDetail().roleName;
}

uint32_t ColourOfFriend(const std::wstring& name) {
    return name == OwnName() ? Cyan : TextGreen;
}

bool Holds(const CampWarLog::Roles& roles, const std::wstring& name) {
    return std::any_of(roles.begin(), roles.end(),
                       [&name](const campwar::RRoleInfo& role) { return role.name == name; });
}

std::wstring AnyComputerName() {
    const auto& figures = battle::GetcbattlenpcconfigTableInstance();
    const std::vector<int> ids = idsOf(figures);
    // The name is picked at random, just for the text. The check for an empty table also avoids a
    // division by zero.
    return ids.empty() ? L"" : figures.getRecorder(ids[lrand48() % ids.size()]).name;
}

void AppendNumber(GUI::RichEditbox* box, const wchar_t* before, int number, const wchar_t* after) {
    AppendRun(box, before);
    AppendRun(box, std::to_string(number), Magenta);
    AppendRun(box, after);
}

void AppendGuard(GUI::RichEditbox* box, const std::wstring& name, uint32_t colour) {
    AppendRun(box, L"神卫", GuardGold);
    AppendRun(box, name, colour);
    box->AppendBreak();
}

void ShowTop(GUI::RichEditbox* box) {
    box->Refresh();
    box->HandleTop();
}

}  // namespace

bool IsOwnFight(const SStartCampWarFight& fight) {
    return fight.kind == OwnAgainstComputer || fight.kind == OwnAgainstRole;
}

void CampWarLog::SetBox(GUI::RichEditbox* box) {
    m_pBox = box;
    m_pBox->SetSrollBarLockTime(30);  // seconds
}

void CampWarLog::Clear() {
    m_queue.clear();
    m_pBox->SetLockState(false);
    m_pBox->Clear();
    m_pBox->Refresh();
}

// --- Single lines

void CampWarLog::WriteFight(const SStartCampWarFight& fight) {
    const bool won = fight.result == campwar::FightResults::Won;
    if (!won && fight.result != campwar::FightResults::Lost) return;
    const bool againstComputer =
        fight.kind == OwnAgainstComputer || fight.kind == RoleAgainstComputer;
    AppendRun(m_pBox, IsOwnFight(fight) ? L"您" : fight.firstName);
    AppendRun(m_pBox, won ? L"战胜了" : L"败给了", won ? Blue : Magenta);
    AppendRun(m_pBox, againstComputer ? AnyComputerName() : fight.secondName, PaleBlue);
    AppendNumber(m_pBox, L"获得了", fight.score, L"点积分");
    m_pBox->AppendBreak();
    m_pBox->Refresh();
}

void CampWarLog::WriteBuff(const std::wstring& name, int buffType, const Roles& enemies) {
    static constexpr const wchar_t* Buffs[] = {L"血量", L"攻击", L"防御", L"智力"};
    const uint32_t colour = Holds(enemies, name) ? TextRed : TextGreen;
    AppendRun(m_pBox, name, colour);
    AppendRun(m_pBox, L"释放了全局buff");
    // The cast turns a negative type into a huge number, so this one check also covers -1; the
    // line then has no name of a buff.
    if (static_cast<size_t>(buffType) < std::size(Buffs))
        AppendRun(m_pBox, Buffs[buffType], colour);
    m_pBox->AppendBreak();
    m_pBox->Refresh();
}

// --- The fights of a round

void CampWarLog::Queue(const std::list<campwar::CampWarMessage>& fights) {
    if (fights.size() != 1) m_queue.clear();
    m_queue.insert(m_queue.end(), fights.begin(), fights.end());
    // 19 fights make batches of 1: fourteen calls write 14, and the fifteenth writes the remaining
    // 5. With 45 fights, batches of 4 are done after twelve calls.
    m_batchSize = std::max<size_t>(m_queue.size() / 10, 1);
    m_batchesLeft = BatchCount;
}

void CampWarLog::PlayNextBatch() {
    if (m_queue.empty()) return;
    // The count cannot fall below 0: the fifteenth call empties the queue, and only Queue() fills
    // it again and resets the count.
    const size_t count = --m_batchesLeft == 0 ? m_queue.size() : m_batchSize;
    for (size_t i = 0; i < count && !m_queue.empty(); ++i, m_queue.pop_front()) {
        AppendRoundFight(m_queue.front());
        m_pBox->AppendBreak();
    }
    m_pBox->Refresh();
}

void CampWarLog::AppendRoundFight(const campwar::CampWarMessage& fight) {
    // Relies on Bye lying between Lost and Won in value.
    if (fight.result < campwar::FightResults::Lost || fight.result > campwar::FightResults::Won)
        return;
    AppendRun(m_pBox, fight.name, ColourOfFriend(fight.name));
    // A bye has no opponent, so only the name and perhaps a score are written.
    if (fight.result == campwar::FightResults::Bye) {
        AppendRun(m_pBox, L"本轮运气不错轮空了");
    } else {
        AppendRun(m_pBox, fight.result == campwar::FightResults::Won ? L"战胜了" : L"败给了");
        AppendRun(m_pBox, fight.opponentName, TextRed);
        if (fight.winStreak > 0) AppendNumber(m_pBox, L"获得了", fight.winStreak, L"连胜");
    }
    if (fight.score > 0) AppendNumber(m_pBox, L"，获得了", fight.score, L"积分");
}

// --- Who fights

void CampWarLog::ListOwnRoles(GUI::RichEditbox* box, const Roles& roles) {
    box->Clear();
    for (const campwar::RRoleInfo& role : roles)
        AppendGuard(box, role.name, ColourOfFriend(role.name));
    // The list names the guards of a side; a player who is not among them gets a line with another
    // label.
    if (!Holds(roles, OwnName())) {
        AppendRun(box, L"自己", SelfGold);
        AppendRun(box, OwnName(), Cyan);
        box->AppendBreak();
    }
    ShowTop(box);
}

void CampWarLog::ListEnemyRoles(GUI::RichEditbox* box, const Roles& roles) {
    box->Clear();
    for (const campwar::RRoleInfo& role : roles) AppendGuard(box, role.name, TextRed);
    ShowTop(box);
}
