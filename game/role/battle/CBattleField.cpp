/*
 * Keeps the fighters of a battle, works out where they stand and sorts their drawing. One list
 * owns the fighters, and a second one holds plain pointers to those on the field, so a fighter
 * must leave the second before it is destroyed in the first. Positions from 1 to 12 are turned
 * into columns, rows and screen places by arithmetic. Within a frame, DrawBattlers() draws the
 * idle fighters at once and puts the acting ones into layers, which DrawRenders() then draws from
 * the lowest to the highest.
 */
#include "game/role/battle/CBattleField.h"

#include <algorithm>

#include "game/role/battle/Affectors.h"
#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/CBattler.h"

namespace {

constexpr float ColumnMiddles[] = {117.5f, 317.5f, 517.5f};
// Indexed by (position - 1) / 3, so the order follows the numbering and not the screen: positions
// 1 to 3, 4 to 6, 7 to 9, 10 to 12. The two front rows, 629.5 and 348, lie next to each other.
constexpr float RowMiddles[] = {629.5f, 846.5f, 348, 131};
constexpr int RelocationTime = 200;
constexpr int Camps = 6;

}  // namespace

CBattleField::CBattleField() = default;
CBattleField::~CBattleField() = default;

// --- All fighters

CBattler* CBattleField::AddBattler(int id) {
    // An id stays unique: a second call with the same id makes no new fighter.
    if (CBattler* battler = GetBattler(id)) return battler;
    return m_battlers.emplace_back(std::make_unique<CBattler>(*this, id)).get();
}

CBattler* CBattleField::GetBattler(int id) const {
    for (const auto& battler : m_battlers)
        if (battler->GetBattleID() == id) return battler.get();
    return nullptr;
}

void CBattleField::RemoveBattler(int id) {
    // Must come before the erasure. It looks the fighter up in m_battlers, and m_stage would
    // otherwise keep a pointer to a destroyed fighter.
    RemoveStageBattler(id);
    const auto isIt = [id](const auto& battler) { return battler->GetBattleID() == id; };
    m_battlers.erase(std::remove_if(m_battlers.begin(), m_battlers.end(), isIt), m_battlers.end());
}

void CBattleField::RemoveAllBattler() {
    // The plain pointers go before the objects that they point to.
    m_stage.clear();
    m_battlers.clear();
}

void CBattleField::RemoveDeadBattlers() {
    // Runs backwards because RemoveBattler() erases from this list. An erasure at i moves only the
    // entries behind i, which have been checked already.
    for (size_t i = m_battlers.size(); i-- > 0;)
        if (m_battlers[i]->IsDead()) RemoveBattler(m_battlers[i]->GetBattleID());
}

// --- The fighters on the field

void CBattleField::AddStageBattler(CBattler* battler) {
    // A fighter entered twice would be ticked and drawn twice in each frame.
    if (std::count(m_stage.begin(), m_stage.end(), battler) == 0) m_stage.push_back(battler);
}

void CBattleField::RemoveStageBattler(int id) {
    m_stage.erase(std::remove(m_stage.begin(), m_stage.end(), GetBattler(id)), m_stage.end());
}

// The entry is overwritten in place, so the order of ticking and drawing stays the same. The old
// fighter remains in m_battlers and can still be found with GetBattler(). Nothing happens if it is
// not on the field.
void CBattleField::ReplaceStageBattler(CBattler* newcomer, CBattler* old) {
    const auto slot = std::find(m_stage.begin(), m_stage.end(), old);
    if (slot == m_stage.end()) return;
    *slot = newcomer;
    newcomer->SetPosition(old->GetPosition());
    Place(*newcomer);
}

// Ids take precedence: a number that is both the id of one fighter and the position of another
// yields the first.
CBattler* CBattleField::GetStageBattler(int id) const {
    for (CBattler* battler : m_stage)
        if (battler->GetBattleID() == id) return battler;
    return StandingAt(id);
}

CBattler* CBattleField::StandingAt(int position) const {
    for (CBattler* battler : m_stage)
        if (battler->GetPosition() == position) return battler;
    return nullptr;
}

// Walks through six positions, 1 to 6 or 7 to 12, and leaves out the empty ones. Dead fighters who
// are still on the field are included.
std::vector<CBattler*> CBattleField::GetSide(bool isPlayers) const {
    std::vector<CBattler*> side;
    const int first = Position::FirstOfSide(isPlayers);
    for (int position = first; position < first + 2 * Position::PerRow; ++position)
        if (CBattler* battler = StandingAt(position)) side.push_back(battler);
    return side;
}

bool CBattleField::IsAnyAlive(std::initializer_list<int> positions) const {
    return std::any_of(positions.begin(), positions.end(), [this](int position) {
        const CBattler* const battler = StandingAt(position);
        return battler && !battler->IsDead();
    });
}

// Also true when nobody is on the field, so a caller that waits for this does not hang.
bool CBattleField::AreAllIdle() const {
    return std::all_of(m_stage.begin(), m_stage.end(),
                       [](const CBattler* battler) { return battler->IsIdle(); });
}

void CBattleField::TickBattlers(int now, int delta) {
    m_now = now;
    // A fighter's Tick() must not add to or remove from m_stage, as that would invalidate this
    // loop.
    for (CBattler* battler : m_stage) battler->Tick(now, delta);
}

// --- Places of fighters

SLocation CBattleField::GetBattleLocation(int position) {
    if (!Position::IsOnField(position)) return {};
    // Position 8, for example, gives column 7 % 3 = 1 and row 7 / 3 = 2, which is the point
    // (317.5, 348).
    return {ColumnMiddles[(position - 1) % Position::PerRow],
            RowMiddles[(position - 1) / Position::PerRow]};
}

SLocation CBattleField::BossLocation() {
    // Halfway between the middle places of the two opposing rows: (317.5, 239.5).
    return (GetBattleLocation(8) + GetBattleLocation(11)) * 0.5f;
}

SSize CBattleField::GetBattlerSize(const CBattler* battler) {
    return battler->GetSize();
}

// The attacker strikes the opponents in its own column. If none of them lives, it strikes the
// rightmost column with a living opponent.
int CBattleField::GetVerticalFightPos(const CBattler* attacker) const {
    if (!attacker || !Position::IsOnField(attacker->GetPosition())) return -1;
    const int first = Position::FirstOfSide(!attacker->IsFriendSide());
    // The own column comes first, then the others from right to left. An attacker at position 5
    // has column 1 and checks 8 and 11; if one of them lives, the result is 1 + 1 + 3 = 5. If only
    // position 7 lives, column 0 is found and the result is 4.
    for (const int column : {(attacker->GetPosition() - 1) % Position::PerRow, 2, 1, 0})
        if (IsAnyAlive({first + column, first + column + Position::PerRow}))
            return column + 1 + (attacker->IsFriendSide() ? Position::PerRow : 0);
    return -1;
}

void CBattleField::Place(CBattler& battler) {
    const SLocation home = GetBattleLocation(battler.GetPosition());
    const bool isOpposingBoss = battler.IsBoss() && !battler.IsFriendSide();
    battler.SetTargetLocation(isOpposingBoss ? BossLocation() : home - CBattler::HeroSize.Half());
}

void CBattleField::RefreshBattleLocation() {
    for (CBattler* battler : m_stage) Place(*battler);
}

// The pictures of all cards slide from the field's top left corner to their places. Nobody sees it,
// because a card that stands still is drawn at its place.
void CBattleField::BeginRelocation() {
    m_relocationLeft = RelocationTime;
    RefreshBattleLocation();
}

void CBattleField::RelocationTick(int, int delta) {
    // Stops at 0, so that the cards stay at their places if ticks go on after the 200
    // milliseconds.
    m_relocationLeft = std::max(m_relocationLeft - delta, 0);
    // Grows from 0 to 1; with 150 milliseconds left it is 0.25. The cast prevents an integer
    // division.
    const float part = 1 - float(m_relocationLeft) / RelocationTime;
    for (CBattler* battler : m_stage) {
        const SLocation start = battler->GetRelocationStart();
        battler->SetTrueLocation(start + (battler->GetLocation() - start) * part);
    }
}

// The player's cards wait out of sight until they drop in. The opponents' cards stand at their
// places at once, and are translucent for a moment.
void CBattleField::EnterBattle() {
    constexpr SLocation OutOfSight{-280, 0};
    for (CBattler* battler : m_stage) {
        // Positions 2, 5, 8 and 11 form the middle column.
        const bool isInMiddle = battler->GetPosition() % Position::PerRow == 2;
        const enumActions drop = isInMiddle ? eActionEnterDrop : eActionEnterDropTurn;
        battler->PlayAction(battler->IsFriendSide() ? drop : eActionEnterFade, m_now);
        battler->SetTrueLocation(battler->IsFriendSide() ? OutOfSight : battler->GetLocation());
    }
    m_shakenFrames = 0;
    m_isShaking = false;
}

// --- Drawing

void CBattleField::LoadBackground(int camp) {
    // A ground that is already there is kept, so FreeBackground() has to come before a change of
    // camp.
    if (m_background || camp < 1 || camp > Camps) return;
    m_background = CPictureRef(GetHeroFrame(FrameRow::Background(camp)),
                               {GetBattleWidth(), GetBattleHeight()});
}

void CBattleField::ResetNames() {
    for (const auto& battler : m_battlers) battler->ResetName();
}

void CBattleField::DrawBackground(const SLocation& offset) const {
    if (!m_background) return;
    m_background->SetLocation(offset);
    m_background->Draw();
}

// The ground shakes for at most five frames of a battle, mostly up and down.
void CBattleField::DrawShakeBackground() {
    constexpr int Frames = 5;
    // The counter is reset only by EnterBattle(), so several short shakes share the same five
    // frames.
    if (!m_isShaking || m_shakenFrames == Frames) return DrawBackground();
    ++m_shakenFrames;
    const auto [x, y] = Jitter();
    DrawBackground({x, 4 * y});
}

// Acting fighters are drawn above those who stand still, and leaping fighters above both.
void CBattleField::DrawBattlers() {
    for (CBattler* battler : m_stage) {
        if (battler->IsIdle())
            battler->Draw();
        else if (battler->GetActionKind() != eActionLeap)
            RegistRenderItem(ActingLayer, battler);
    }
    // A second pass over the fighters, because items of one layer are drawn in the order of their
    // registration.
    for (CBattler* battler : m_stage)
        if (battler->GetActionKind() == eActionLeap) RegistRenderItem(ActingLayer, battler);
}

void CBattleField::RegistRenderItem(int layer, CEffect* effect) {
    if (layer >= 0 && layer < LayerCount) m_layers[layer].emplace_back(effect);
}

void CBattleField::RegistRenderItem(int layer, CBattler* battler) {
    if (layer >= 0 && layer < LayerCount) m_layers[layer].emplace_back(battler);
}

void CBattleField::DrawRenders() {
    for (const auto& layer : m_layers) {
        // By index, so that a fighter may register items in this layer while it is drawn.
        for (size_t i = 0; i < layer.size(); ++i) {
            // The pointer leads into the vector, which may move its items when it grows. It is
            // read before Render() begins and not used afterwards.
            if (auto* const* effect = std::get_if<CEffect*>(&layer[i]))
                (*effect)->Render();
            else
                std::get<CBattler*>(layer[i])->Draw();
        }
    }
}

// The layers hold plain pointers. Items have to be registered between this call and DrawRenders(),
// and must live until then.
void CBattleField::ClearRenders() {
    for (auto& layer : m_layers) layer.clear();
}
