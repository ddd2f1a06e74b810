// The look of a fighter: the pictures that it takes from the tables, and how it draws them.
#include <algorithm>

#include "config/battle.h"
#include "config/item.h"
#include "game/role/battle/Affectors.h"
#include "game/role/battle/CBattleField.h"
#include "game/role/battle/CBattler.h"
#include "protocols/Fight.h"
#include "util/WholeNumber.h"

using namespace dravel::gsp;

namespace {

constexpr SSize FrameSize{156, 217};
constexpr SSize BossFrameSize{280, 325};
constexpr SSize StampSize{123, 147};
constexpr SSize BadgeSize{50, 60};
constexpr float FirstStampScale = 6;
constexpr int BossType = 1;
constexpr int StandInBoss = 9002;

const auto& Hero(int id) {
    return item::GetcheroconfigTableInstance().getRecorder(id);
}

const auto& Figure(int id) {
    return battle::GetcbattlenpcconfigTableInstance().getRecorder(id);
}

SLocation MiddleOf(const CPicture& picture) {
    return picture.GetLocation() + picture.GetSize().Half();
}

void Centre(CPicture& picture, const SLocation& middle) {
    picture.SetLocation(middle - picture.GetSize().Half());
}

}  // namespace

void CBattler::Init(const fight::FighterInfo& info, bool opponentsAreHeroes) {
    m_heroId = info.heroId;
    m_maxStrength = m_strength = info.maxArmy;
    const bool isHeroFirst = IsFriendSide() || opponentsAreHeroes;
    // One id may be in both tables, so the side decides which table counts. For the player's side,
    // or when the opponents are heroes, an id in the hero table is a hero. Otherwise the fighter
    // is a hero only if the table of figures lacks the id.
    const bool isHero = isHeroFirst
                            ? item::GetcheroconfigTableInstance().hasRecorder(m_heroId)
                            : !battle::GetcbattlenpcconfigTableInstance().hasRecorder(m_heroId);
    m_isBoss = !isHeroFirst && !isHero && Figure(m_heroId).battletype == BossType;
    SetName(isHero ? Hero(m_heroId).name : Figure(m_heroId).name);

    // The colour lies above the low four bits of the quality: 0x35 gives 3, which InitForHero()
    // uses as the row of the frame.
    if (m_isBoss)
        InitForBoss(info.army);
    else
        InitForHero(info.quality >> 4, info.picLinkId, isHero);
    m_stamp = CPictureRef(GetGuiImage(L"newbattle11", L"tui"), StampSize);
    // DrawStamp() shrinks the stamp from this size, so it has to be set anew for each fighter that
    // takes this place.
    m_stamp->SetScale(FirstStampScale);
}

void CBattler::InitForHero(int colour, int pictureLink, bool isHero) {
    // A linked picture goes before the fighter's own one.
    ImageSource image = GetLinkedImage(pictureLink);
    if (!image) image = isHero ? GetHeroImage(m_heroId) : GetGUIImage(Figure(m_heroId).pic);
    m_figure = CPictureRef(image, FigureSize);
    m_frame = CPictureRef(GetHeroFrame(colour), FrameSize);
    // DrawCard() draws a cover whenever there is one, so a cover from an earlier boss must go.
    m_bossCover = {};
    InitBadges(0);
    InitBar(105);
}

// Only a boss shows that it starts with less than its full strength.
void CBattler::InitForBoss(int startingStrength) {
    const auto& figure = Figure(m_heroId);
    const ImageSource image = GetBigRoleImage(figure.pic);
    m_figure = CPictureRef(image ? image : GetMiddleHeroImage(StandInBoss));
    m_figure->SetSize(GetSize());
    m_frame = CPictureRef(GetHeroFrame(FrameRow::Boss));
    m_frame->SetSize(BossFrameSize);
    m_bossCover = CPictureRef(GetHeroFrame(FrameRow::BossCover));
    InitBadges(figure.dravel);
    InitBar(240);
    // 0 means that the boss starts with its full strength. Otherwise the top of the bar is
    // corrected here, after InitBar() has filled it. The middle part stays full, and DrawBar()
    // then lets it sink to the top part.
    if (startingStrength == 0) return;
    m_strength = startingStrength;
    m_bar.topFill = StrengthRatio();
}

void CBattler::InitBadges(int faction) {
    m_faction = faction >= 1 && faction <= 3 ? faction : 0;
    // The order matters: DrawBadge() takes entry 0, 1 or 2 for an advantage of -1, 0 or 1.
    const int rows[] = {FrameRow::BadgeUp(m_faction), FrameRow::BadgeNeutral(m_faction),
                        FrameRow::BadgeDown(m_faction)};
    for (size_t i = 0; i < std::size(rows); ++i)
        m_badges[i] = m_faction ? CPictureRef(GetHeroFrame(rows[i]), BadgeSize) : CPictureRef();
}

void CBattler::InitBar(int width) {
    m_bar.SetParts(20, 20);
    m_bar.SetPath(L"/image/roleyellow.tga", L"/image/roleorange.tga", L"/image/rolered.tga", 92, 6);
    m_bar.SetSize(width);
    m_bar.middleFill = m_bar.topFill = 1;
}

// Draws the card, then what lies on it, and hands the effects to the field's effect layer. Before
// Init() there is no figure, and nothing is drawn.
void CBattler::Draw() {
    if (!m_figure) return;
    // During an action the steps move the figure, so only an idle fighter is put back to its
    // place.
    if (IsIdle()) m_figure->SetLocation(GetLocation());
    DrawCard();
    // A card that has faded out completely shows no bar, name or badge either.
    if (m_figure->GetAlpha() > 0) {
        DrawBar();
        DrawName();
        DrawBadge();
    }
    if (m_isDead) DrawStamp();
    m_number.Render();

    PlaceBlood();
    m_field.RegistRenderItem(CBattleField::EffectLayer, &m_blood);
    if (m_hitEffect && m_hitEffect->IsPlaying())
        m_field.RegistRenderItem(CBattleField::EffectLayer, &*m_hitEffect);
    for (CEffect& effect : m_deathEffects)
        m_field.RegistRenderItem(CBattleField::EffectLayer, &effect);
}

void CBattler::PlaceNumber() {
    m_number.SetLocation(toWhole(GetCenter().x + 5), toWhole(GetCenter().y));
    m_number.SetScale(1.2f, 1.2f);
}

// Draw() calls this in each frame, so that the blood stays on the middle of a card that moves.
void CBattler::PlaceBlood() {
    m_blood.SetLocation(MiddleOf(*m_figure));
    m_blood.SetScale(m_isBoss ? 1.1f : 1.13f, m_isBoss ? 0.9f : 0.48f);
}

void CBattler::DrawCard() {
    if (IsStamped()) return;
    // The frame and the cover are placed from the middle of the figure, so a step needs to move
    // only the figure to move the whole card.
    const SLocation middle = MiddleOf(*m_figure) + (m_isBoss ? SLocation{4, 0} : SLocation{-4, -2});
    Centre(*m_frame, middle);
    // A boss is never cut into pieces; its card is drawn whole even in these actions.
    const bool isSplit = m_actionKind == eActionSplitDeath || m_actionKind == eActionSplitDeathLong;
    for (const CPicture* picture : {m_frame.get(), m_figure.get()}) {
        if (isSplit && !m_isBoss)
            DrawPieces(*picture, m_actionKind == eActionSplitDeath ? 1 : 2);
        else
            picture->Draw();
    }
    if (!m_bossCover) return;
    Centre(*m_bossCover, middle);
    m_bossCover->Draw();
}

// Draws one picture of a card that splits, as two rows of `columns` pieces.
void CBattler::DrawPieces(const CPicture& picture, int columns) const {
    // `from` and `part` are fractions of the picture. With two columns, piece 3 is in column 1 and
    // row 1: it starts at (0.5, 0.5) and moves towards (1, 1), the lower right.
    const SLocation part{1 / float(columns), 0.5f};
    for (int piece = 0; piece < 2 * columns; ++piece) {
        const auto column = float(piece % columns), row = float(piece / columns);
        const SLocation from{column * part.x, row * part.y};
        // A single column moves only up or down. The formula for two columns would give -1 and
        // push both pieces to the left.
        const SLocation outwards{columns == 1 ? 0 : 2 * column - 1, 2 * row - 1};
        SPicturePose pose = picture.GetPose();
        // The fraction becomes pixels through the size in the pose, so the pieces fit together
        // while the offset is 0.
        pose.location += SLocation{from.x * pose.size.width, from.y * pose.size.height};
        pose.location += outwards * m_splitOffset;
        picture.DrawPart(pose, from, from + part);
    }
}

void CBattler::DrawBar() {
    // After a loss the middle part follows the top part by one step per frame and stops there. If
    // the top part rises above it, it jumps up at once.
    m_bar.middleFill = std::max(m_bar.middleFill - m_barStep, m_bar.topFill);
    const SLocation ofBoss = IsFriendSide() ? SLocation{3, -12} : SLocation{13, 280};
    const auto [x, y] = GetTrueLocation() + (m_isBoss ? ofBoss : SLocation{73, 203});
    m_bar.Draw(toWhole(x), toWhole(y));
}

void CBattler::DrawName() const {
    if (m_isDead || m_field.IsEntering() || m_actionKind == eActionArrive) return;
    const SLocation ofBoss{IsFriendSide() ? 195.f : 135.f, 285};
    const auto [middle, top] = GetLocation() + (m_isBoss ? ofBoss : SLocation{125, 208});
    m_name.Render(middle - float(m_name.GetWidth() / 2), top);
}

void CBattler::DrawBadge() const {
    if (m_faction == 0 || m_isDead) return;
    // The result is used as an index into three badges, so it must stay within -1 to 1. Where
    // factions do not count, 0 picks the neutral badge.
    const int advantage = m_field.DoFactionsCount() ? IsLight(GetTarget()) : 0;
    CPicture* const badge = m_badges[advantage + 1].get();
    if (!badge) return;
    badge->SetLocation(GetTrueLocation() + SLocation{-5, IsFriendSide() ? 0.f : 290.f});
    badge->Draw();
}

// The stamp lies where the fighter stood, not where its card is: a card that was knocked flying may
// lie over the cards of others.
SLocation CBattler::GetStampLocation() const {
    return GetLocation() + SLocation{60, 50};
}

// The stamp takes the place of a fallen fighter's card. It appears large, shrinks, and trembles for
// some frames. It fades out when a reserve replaces the fighter.
void CBattler::DrawStamp() {
    constexpr int TremblingFrames = 8;
    constexpr float Shrinking = 0.9f;
    // A negative count delays the stamp: from -3, three frames pass without it. The count stops at
    // 8, where the trembling ends.
    const int frame = m_stampFrames;
    m_stampFrames = std::min(frame + 1, TremblingFrames);
    if (frame < 0) return;
    const SLocation trembling = frame < TremblingFrames ? Jitter() : SLocation();
    m_stamp->SetLocation(GetStampLocation() + trembling);
    // From 6, the first frame shows 5.1, then 4.2, 3.3, 2.4 and 1.5; from the sixth on the size is
    // 1.
    m_stamp->SetScale(std::max(m_stamp->GetScale() - Shrinking, 1.f));
    // The hidden card's figure still carries the alpha, so an action that fades the figure fades
    // the stamp as well.
    m_stamp->SetAlpha(m_figure->GetAlpha());
    m_stamp->Draw();
}
