// Battles in the whole game, with the demo's pictures, effects and sounds.
#include <gmock/gmock.h>

#include "app/GameWindows.h"
#include "config/battle.h"
#include "config/item.h"
#include "demo/server/Fight.h"
#include "demo/server/Tables.h"
#include "demo/server/World.h"
#include "game/home/shared/Screens.h"
#include "game/role/battle/BattleEngine.h"
#include "game/role/battle/CBattleManager.h"
#include "game/role/battle/CBattler.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewEmailDlg.h"
#include "game/stages/CFormationDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/System.h"
#include "platform/Audio.h"
#include "protocols/RaidBoss.h"
#include "tests/engine/Stage.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/OtherLayouts.h"
#include "tests/game/role/battle/RandomScript.h"
#include "tests/game/ScreenTest.h"
#include "tests/TemporaryFolder.h"

namespace {

using namespace dravel::gsp;
using testing::_;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

// Plays battles inside the running game and checks what reaches the screen, the speakers and the
// windows afterwards. A test gets a script either by computing one with Fight or by filling in
// fighters and demos by hand, hands it to the game with Receive, and lets time pass with Wait or
// Frames. It then asks the one CBattleManager for its fighters, or draws the battle again into a
// recorder to learn where an image lies. Battles share that manager, countryInd and the battle
// engine, so a script has to be received before its fighters are looked up.
class DemoBattleTest : public ScreenTest {
protected:
    // An id from the table cbattlenpcconfig, whereas the ids such as 9101 come from cheroconfig.
    // Scripts put both into the same field of a fighter.
    static constexpr int Boss = 11094;
    static constexpr int PassiveBook = 5417;

    DemoBattleTest() {
        IgnoreBrokenWords();
        Enter("veteran");
    }

    static CBattleManager& Battle() { return *CBattleManager::GetInstance(); }
    // This is already true while the battle is loading and its ground is not yet shown. Tests that
    // care about the difference ask IsLoading or IsShown as well.
    static bool IsPlaying() {
        return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    }

    // Computes a battle of eight heroes of a camp, two of them in reserve, against three waves.
    server::Outcome Fight(int camp, int level) {
        server::Battle battle{
            {}, server::npcWaves(Boss, level, 3, 6), dravel::gsp::fight::BattleType::Campaign};
        for (int place = 1; place <= 8; ++place) {
            // Hero ids are built from the camp and the place: camp 1 and place 1 give 9101, camp 6
            // and place 8 give 9608. A camp outside the table's range would ask for records that
            // are not there.
            const auto& hero =
                item::GetcheroconfigTableInstance().getRecorder(9000 + camp * 100 + place);
            // All eight heroes get the same stats, so they differ only in id, colour and the skill
            // bound to them.
            battle.own.add({hero.id, hero.color, 0, {1500, 200, 100, 200, 30}, {{hero.bindskill}}});
        }
        return server::runBattle(battle, World().dice);
    }

    // Begins a battle with one hero, and waits until the pause after his entry is over.
    CBattler& EnterAlone() {
        CBattleManager::Script script;
        script.fighters[1] = {1, 100, 0, 9101, 3 << 4};
        Receive(script);
        Wait(3400);
        return *Battle().GetBattler(1);
    }

    // Draws the battle once more, and returns how it shows this image or parts of it.
    static std::vector<Vendrake::RecordingRenderer::Drawn> QuadsOf(const ImageSource& image) {
        struct Recorder final : Vendrake::EngineBase, Vendrake::RecordingRenderer {
            explicit Recorder(const CPicture& wanted) : wanted(wanted) {}
            Renderer* GetRenderer() override { return this; }
            bool DrawPicture(const Vendrake::DrawPictureParam& param) override {
                // Source coordinates are fractions of a picture, computed in floating point, so
                // the edges of a part may miss those of the whole by a tiny amount.
                constexpr float Rounding = 1e-5f;
                const Vendrake::FRECT& whole = wanted.GetPose().source;
                const Vendrake::FRECT& part = *param.source;
                // Many images share one picture file, so the picture alone does not identify an
                // image; the source rectangle must also lie within that of the wanted one.
                // Accepting smaller parts lets a card that is drawn in pieces be found, with one
                // quad for each piece.
                const bool isWanted =
                    param.picture == wanted.GetPicture() && part.left >= whole.left - Rounding &&
                    part.top >= whole.top - Rounding && part.right <= whole.right + Rounding &&
                    part.bottom <= whole.bottom + Rounding;
                if (!isWanted) return true;
                // The picture gets its entry before the base class handles the drawing.
                // try_emplace leaves an existing entry alone, so several quads of one picture do
                // no harm.
                pictures.try_emplace(param.picture);
                return RecordingRenderer::DrawPicture(param);
            }
            // Only a reference, so the CPictureRef in QuadsOf has to outlive the recorder; it does
            // because it is declared first.
            const CPicture& wanted;
        };
        const CPictureRef wanted(image);
        Recorder recorder(*wanted);
        SetBattleEngine(&recorder);
        Battle().Draw(0);
        // The recorder lives on this function's stack, so the engine pointer must be taken back
        // before returning, or the next drawing would use a dead object.
        SetBattleEngine(nullptr);
        return recorder.drawn;
    }
    static std::vector<Vendrake::FRECT> PlacesOf(const ImageSource& image) {
        std::vector<Vendrake::FRECT> places;
        for (const auto& quad : QuadsOf(image)) places.push_back(quad.place);
        return places;
    }

    // Calls look before each frame, so its last call sees the last state in which the battle was
    // still playing. The limit turns a battle that never ends into a failure instead of a hang. It
    // counts rounds, not time, so a look that waits by itself makes each round longer.
    template <class Look> void PlayToTheEnd(Look look) {
        for (int frames = 0; IsPlaying(); ++frames) {
            ASSERT_LT(frames, 30'000);
            look();
            Frames();
        }
    }
};

TEST_F(DemoBattleTest, ShowsEveryKindOfActionAndLeavesWhomTheServerLeaves) {
    std::set<int> kinds;
    for (int camp = 1; camp <= 6; ++camp) {
        const server::Outcome outcome = Fight(camp, camp);
        Receive(outcome.script);
        size_t opponents = 0;
        PlayToTheEnd([&] {
            // Counted afresh in each round, so that after the battle the number left over is that
            // of its last playing frame.
            opponents = 0;
            for (const CBattler* fighter : Battle().GetStageBattlers()) {
                kinds.insert(fighter->GetActionKind());
                // Being dead implies a strength of 0, but not the reverse: a fighter may have lost
                // everything before he is marked as dead. A failure here leaves only this lambda,
                // and the battle plays on.
                ASSERT_TRUE(!fighter->IsDead() || fighter->GetStrength() == 0);
                opponents += !fighter->IsFriendSide() && !fighter->IsDead();
            }
        });
        EXPECT_EQ(opponents == 0, outcome.won);
        EXPECT_EQ(Battle().IsWon(), outcome.won);
    }
    // The set holds different kinds only, so this size is reached when the six battles together
    // have shown every number from 0 to eActionEnterFade. A kind added after that one would have
    // to be named here instead.
    EXPECT_THAT(kinds, testing::SizeIs(1 + eActionEnterFade));
}

TEST_F(DemoBattleTest, HeroesFightWithTheStatsThatTheLineUpShows) {
    server::Player& role = Role();
    std::list<Troop>& troops = role.role.troops;
    // The book of the first place and the new hero of the last one make the line-up include a
    // passive skill and a hero from another camp. Both must be in place before refreshTroops
    // computes the stats.
    troops.front().skillKeys.push_back(server::giveItem(role, PassiveBook).itemKey);
    troops.back().heroKey = server::giveHero(role, 9201).heroKey;
    server::refreshTroops(role);
    Frames(5);

    size_t bonds = 0;
    for (const Troop& place : troops) {
        BattleStats shown;
        std::list<CHeroRelation> met;
        ASSERT_TRUE(MainRole().GetHeroInfoInTroop(place.heroKey, -1, shown, met));
        const server::Stats stats = server::fighterOf(role, place).stats;
        // The game and the server each compute the stats on their own and may round at different
        // steps, so they need to agree only to within 4.
        constexpr double Rounding = 4;
        EXPECT_NEAR(stats.army, shown.army, Rounding);
        EXPECT_NEAR(stats.attack, shown.attack, Rounding);
        EXPECT_NEAR(stats.defence, shown.defend, Rounding);
        EXPECT_NEAR(stats.wisdom, shown.wisdom, Rounding);
        bonds += met.size();
    }
    // Without a single bond among the heroes, the comparison above would say nothing about what
    // bonds add.
    EXPECT_GT(bonds, 0u);
}

TEST_F(DemoBattleTest, HasTheFilesOfEverySkillAndEveryHero) {
    const auto& heroes = item::GetcheroconfigTableInstance();
    for (const int id : server::idsOf(heroes)) {
        CBattleManager::Script script;
        // The upper four bits carry the colour of the card. id % 7 + 1 stays within 1 to 7, so the
        // heroes go through all seven: 9101 gives 9101 % 7 + 1 = 2.
        script.fighters[1] = {1, 100, 0, id, uint8_t((id % 7 + 1) << 4)};
        script.demos1.push_back({1, 1, int16_t(heroes.getRecorder(id).bindskill), 1, {}});
        // Only the first hero of a hundred, such as 9101 or 9201, also plays every skill of the
        // table; doing so for each hero would multiply the two tables.
        if (id % 100 == 1)
            for (const int skill : server::idsOf(item::GetcskillconfigTableInstance()))
                script.demos1.push_back({1, 0, int16_t(skill), 1, {}});
        // The third digit from the right is the camp: 9201 / 100 is 92, and 92 % 10 is 2.
        countryInd = id / 100 % 10;
        Receive(script);
        while (Battle().IsLoading()) Frames();
    }
}

TEST_F(DemoBattleTest, EveryPartOfACardHasItsPlace) {
    CBattleManager::Script script;
    // Shifting by four puts the colour into the upper half of the byte, so 3 << 4 is drawn with
    // GetHeroFrame(3) and the 5 << 4 of the next fighter with GetHeroFrame(5).
    script.fighters[1] = {1, 100, 0, 9101, 3 << 4};
    script.fighters[2] = {2, 100, 0, 9102, 5 << 4};
    script.fighters[8] = {8, 100, 0, Boss, 0};
    script.demos1.push_back({8, 0, 5100, 1, {{1, -100, fight::TargetDemo::Falls}}});
    Receive(script);
    Wait(2800);  // everybody has entered, and nobody has attacked yet
    // Places are left, top, right and bottom on a screen of 640 by 960. Each image must be drawn
    // exactly once, at exactly this place: a second quad fails as well as a shifted one.
    const struct {
        ImageSource image;
        Vendrake::FRECT place;
    } parts[] = {{GetHeroFrame(FrameRow::Background(countryInd)), {0, 0, 640, 960}},
                 {GetHeroFrame(3), {43, 519, 199, 736}},
                 {GetHeroImage(9101), {0, 512, 250, 747}},
                 {GetHeroFrame(5), {243, 519, 399, 736}},
                 {GetHeroImage(9102), {200, 512, 450, 747}},
                 {GetHeroFrame(FrameRow::Boss), {191.5, 87, 471.5, 412}},
                 {GetHeroFrame(FrameRow::BossCover), {166.5, 74.5, 496.5, 424.5}},
                 {GetHeroFrame(FrameRow::BadgeNeutral(1)), {192.5, 409.5, 242.5, 469.5}}};
    for (const auto& [image, place] : parts)
        EXPECT_THAT(PlacesOf(image),
                    ElementsAre(FieldsAre(place.left, place.top, place.right, place.bottom)));

    // By now the boss has felled fighter 1, so his frame is gone and another image stands where
    // his card was. Fighter 2 was not hit.
    Wait(4000);
    EXPECT_THAT(PlacesOf(GetHeroFrame(3)), IsEmpty());
    EXPECT_THAT(PlacesOf(GetGuiImage(L"newbattle11", L"tui")),
                ElementsAre(FieldsAre(60, 562, 183, 709)));
}

TEST_F(DemoBattleTest, ACardFallsIntoHalvesOrQuarters) {
    CBattleManager::Script script;
    script.fighters[2] = {2, 100, 0, 9101, 3 << 4};
    // One column gives two halves and two columns give four quarters. The last number is the
    // duration of the action in milliseconds.
    for (const auto& [kind, columns, time] :
         {std::tuple(eActionSplitDeath, 1, 1000), {eActionSplitDeathLong, 2, 1200}}) {
        Receive(script);
        Wait(2800);  // until the fighter has entered
        CBattler& fighter = *Battle().GetBattler(2);
        const int start = Battle().GetTime();
        fighter.PlayAction(kind, start);
        Wait(500);
        // The pieces move 20 units over the whole action. After 500 ms that is 10 for the halves
        // (20 * 500 / 1000) and about 8.3 for the quarters (20 * 500 / 1200). The time is read
        // from the battle, since Wait may not end on the exact millisecond.
        const float apart = 20 * float(Battle().GetTime() - start) / float(time);
        ASSERT_GT(apart, 5);
        const SLocation card = fighter.GetTrueLocation();
        // The frame is smaller than the hero's image and nearly centred on it: half of 250 less
        // half of 156, less 4, puts it 43 to the right, and half of 235 less half of 217, less 2,
        // puts it 7 down. Both layers must split by the same distance.
        const std::tuple<ImageSource, SLocation, SSize> layers[] = {
            {GetHeroImage(9101), card, {250, 235}},
            {GetHeroFrame(3), card + SLocation{125 - 78 - 4, 117.5f - 108.5f - 2}, {156, 217}}};
        for (const auto& [image, corner, size] : layers) {
            const std::vector<Vendrake::FRECT> pieces = PlacesOf(image);
            ASSERT_EQ(pieces.size(), size_t(2 * columns));
            for (int i = 0; i < 2 * columns; ++i) {
                // The pieces are drawn row by row, so of four quarters number 1 is the upper right
                // one and number 2 the lower left one.
                const int column = i % columns, row = i / columns;
                const float width = size.width / float(columns), height = size.height / 2;
                // Halves part only upwards and downwards; quarters also move aside, the left ones
                // to the left and the right ones to the right.
                const float aside = columns == 1 ? 0 : column == 0 ? -apart : apart;
                const float left = corner.x + float(column) * width + aside;
                const float top = corner.y + float(row) * height + (row == 0 ? -apart : apart);
                EXPECT_NEAR(pieces[i].left, left, 0.01) << i;
                EXPECT_NEAR(pieces[i].top, top, 0.01) << i;
                EXPECT_NEAR(pieces[i].right, left + width, 0.01) << i;
                EXPECT_NEAR(pieces[i].bottom, top + height, 0.01) << i;
            }
        }
    }
}

TEST_F(DemoBattleTest, TheFrameOfACardEntersWithIt) {
    CBattleManager::Script script;
    script.fighters[1] = {1, 100, 0, 9101, 3 << 4};
    script.fighters[2] = {2, 100, 0, 9102, 5 << 4};
    script.fighters[7] = {7, 100, 0, 9103, 2 << 4};
    Receive(script);
    while (Battle().GetBattler(1)->IsIdle()) Frames();
    Wait(700);
    // The first card is turned now, the second one is enlarged, and the opponent's is faint.
    constexpr float Angle = -0.5f, Scale = 1.2f, Alpha = 0.6f;
    const auto frame = [](int colour) { return QuadsOf(GetHeroFrame(colour)).at(0); };
    // The recorded place holds opposite corners as drawn, so the slope of its diagonal, less that
    // of an upright frame of 156 by 217, is the angle by which the frame is turned. Scaling does
    // not change it.
    const auto slope = [](float width, float height) { return std::atan2(height, width); };
    const Vendrake::FRECT turned = frame(3).place, straight = frame(5).place;
    EXPECT_NEAR(slope(turned.Width(), turned.Height()) - slope(156, 217), Angle, 0.01);
    EXPECT_NEAR(straight.Width(), 156 * Scale, 0.01);
    EXPECT_NEAR(straight.Height(), 217 * Scale, 0.01);
    // The alpha is in the top byte of the colour, and 0.6 of 255 is 153.
    EXPECT_NEAR(frame(2).colour >> 24, 255 * Alpha, 5);
}

TEST_F(DemoBattleTest, TheFramesOfACardLeaveWithIt) {
    CBattleManager::Script script;
    script.fighters[1] = {1, 100, 0, 9101, 3 << 4};
    script.fighters[8] = {8, 100, 0, Boss, 0};
    Receive(script);
    Wait(3400);  // until the pause after their entry is over
    const int start = Battle().GetTime();
    CBattler& knocked = *Battle().GetBattler(1);
    // The flight gets its target and starting point first; PlayAction then starts the action that
    // uses them.
    knocked.playHitFlyAction({500, 100}, knocked.GetCenter());
    knocked.PlayAction(eActionHitFly, start);
    Battle().GetBattler(8)->PlayAction(eActionFadeOut, start);
    Wait(200);
    // Fading out takes 400 ms, so after 200 ms about half of 255 is left. The later wait brings
    // the total to 600 ms, when nothing of the boss may be drawn any more.
    const float faint = 255 * (1 - float(Battle().GetTime() - start) / 400);
    const auto turn = [](const ImageSource& image, float width, float height) {
        const Vendrake::FRECT place = QuadsOf(image).at(0).place;
        return std::atan2(place.Height(), place.Width()) - std::atan2(height, width);
    };
    // Makes sure that the card really is turned; otherwise frame and image would agree simply by
    // both being upright.
    EXPECT_GT(std::abs(turn(GetHeroImage(9101), 250, 235)), 0.1);
    // Two angles from atan2 may differ by a full turn though they show the same direction. The
    // remainder by two pi brings such a difference back to about 0.
    EXPECT_NEAR(std::remainder(turn(GetHeroFrame(3), 156, 217) - turn(GetHeroImage(9101), 250, 235),
                               2 * std::acos(-1)),
                0, 0.01);
    for (const int row : {FrameRow::Boss, FrameRow::BossCover})
        EXPECT_NEAR(QuadsOf(GetHeroFrame(row)).at(0).colour >> 24, faint, 1) << row;
    Wait(400);
    for (const int row : {FrameRow::Boss, FrameRow::BossCover})
        EXPECT_THAT(QuadsOf(GetHeroFrame(row)), IsEmpty()) << row;
}

TEST_F(DemoBattleTest, WhoHasFadedOutAliveIsSeenWhenHeReturns) {
    constexpr int16_t Vanish = 5100, Reappear = 5101;
    AlteredRecords records;
    // The two skills are given actions for this test, so that the boss vanishes and reappears by a
    // skill without leaving the stage.
    records.Alter(item::GetcskillconfigTableInstance(), Vanish).action1 = eActionFadeOut;
    records.Alter(item::GetcskillconfigTableInstance(), Reappear).action1 = eActionPulse;
    CBattleManager::Script script;
    script.fighters[8] = {8, 100, 0, Boss, 0};
    script.fighters[13] = {13, 100, 0, 9101, 0};
    // The first entry replaces the boss with fighter 13 and the second one brings him back, so he
    // fades out and arrives. The two skills added next make him fade out and pulse, which is the
    // other way of returning.
    script.demos1 = {{0, 0, 0, 0, {{8, 13, 0}}}, {0, 0, 0, 0, {{13, 8, 0}}}};
    script.demos1.push_back({8, 0, Vanish, 0, {}});
    script.demos1.push_back({8, 0, Reappear, 0, {}});
    Receive(script);
    const int faction = battle::GetcbattlenpcconfigTableInstance().getRecorder(Boss).dravel;
    const auto alphas = [faction] {
        std::vector<int> found;
        for (const int row : {FrameRow::Boss, FrameRow::BossCover, FrameRow::BadgeNeutral(faction)})
            for (const auto& quad : QuadsOf(GetHeroFrame(row))) found.push_back(quad.colour >> 24);
        return found;
    };
    const CBattler& boss = *Battle().GetBattler(8);
    // Also stops when the battle ends, so an action that never comes leads to a failed expectation
    // and not to an endless loop.
    const auto playOn = [&](enumActions kind) {
        while (IsPlaying() && boss.GetActionKind() != kind) Frames();
    };
    for (const enumActions comes : {eActionArrive, eActionPulse}) {
        // Waiting for the action and then for eActionNone means looking only once it is over, when
        // its last state has to hold.
        for (const enumActions kind : {eActionFadeOut, eActionNone}) playOn(kind);
        EXPECT_THAT(alphas(), IsEmpty()) << comes;
        for (const enumActions kind : {comes, eActionNone}) playOn(kind);
        EXPECT_THAT(alphas(), ElementsAre(255, 255, 255)) << comes;
    }
}

// A long frame may skip the steps that turn and shrink a card back.
TEST_F(DemoBattleTest, ACardLiesStraightAfterEachActionThoughItsLastFrameWasLong) {
    CBattler& fighter = EnterAlone();
    for (const enumActions kind : {eActionLeap, eActionEnterDropTurn}) {
        fighter.PlayAction(kind, 0);
        // The first tick lands in the middle of the action and the second far behind its end, so
        // no tick falls on the steps in between. The fighter is driven directly here, with times
        // counted from the 0 given to PlayAction.
        for (const int now : {175, 5000}) fighter.Tick(now, 25);
        const auto card = QuadsOf(GetHeroImage(9101)).at(0).place;
        EXPECT_NEAR(card.Width(), 250, 0.01) << kind;
        EXPECT_NEAR(card.Height(), 235, 0.01) << kind;
    }
}

TEST_F(DemoBattleTest, TheAfterImagesOfALungeFade) {
    EnterAlone().PlayAction(eActionLunge, Battle().GetTime());
    // After 150 ms the card must be drawn more than once; after 950 ms only the card itself may be
    // left.
    Wait(150);
    EXPECT_GT(PlacesOf(GetHeroImage(9101)).size(), 1u);
    Wait(800);
    EXPECT_EQ(PlacesOf(GetHeroImage(9101)).size(), 1u);
}

TEST_F(DemoBattleTest, ABadgeSaysWhichFactionBeatsTheOtherExceptInTheCampaign) {
    constexpr int OtherBoss = 11014;
    AlteredRecords records;
    // Gives the two bosses different factions, 1 and 2, whatever the table says, so that one has
    // the advantage over the other.
    for (const auto& [id, faction] : {std::pair(Boss, 1), {OtherBoss, 2}}) {
        auto& record = records.Alter(battle::GetcbattlenpcconfigTableInstance(), id);
        record.battletype = 1;
        record.dravel = faction;
    }
    CBattleManager::Script script;
    script.fighters[1] = {1, 100, 0, 9101, 3 << 4};
    script.fighters[8] = {8, 100, 0, Boss, 0};
    script.fighters[13] = {13, 100, 0, OtherBoss, 0};
    // Fighter 13 takes the place of hero 1, which sets the two bosses against each other.
    script.demos1 = {{0, 0, 0, 1, {{1, 13, 0}}}, {8, 0, 5100, 1, {}}};
    for (const bool isCampaign : {false, true}) {
        script.battleKind = isCampaign ? fight::BattleType::Campaign : fight::BattleType::Plain;
        Receive(script);
        while (!Battle().GetStageBattler(13) || !Battle().AreAllIdle()) Frames();
        // The badge is 50 by 60, 5 to the left of the card's corner. It hangs 290 below that
        // corner for the boss on the far side, but starts level with it for the one on the near
        // side.
        const auto has = [&](const char* badge, const CBattler& boss, float below) {
            const auto [x, y] = boss.GetTrueLocation() + SLocation{-5, below};
            EXPECT_THAT(PlacesOf(GetGuiImage(L"newbattle11", s2ws(badge))),
                        ElementsAre(FieldsAre(x, y, x + 50, y + 60)))
                << badge << isCampaign;
        };
        has(isCampaign ? "faction1" : "faction1down", *Battle().GetBattler(8), 290);
        has(isCampaign ? "faction2" : "faction2up", *Battle().GetBattler(13), 0);
    }
}

TEST_F(DemoBattleTest, EachCampFightsOnItsGround) {
    for (int camp = 1; camp <= 6; ++camp) {
        countryInd = camp;
        Receive(CBattleManager::Script());
        Frames(2);
        for (int other = 1; other <= 6; ++other) {
            // The imagesets are counted from 0 and their images from 1: camp 1 has battleback1 in
            // newbattleback0.
            const ImageSource ground = GetGuiImage(L"newbattleback" + std::to_wstring(other - 1),
                                                   L"battleback" + std::to_wstring(other));
            EXPECT_EQ(PlacesOf(ground).size(), size_t(other == camp)) << camp << " " << other;
        }
    }
}

TEST_F(DemoBattleTest, TheGroundShakesForAMomentWhenTheCardsLand) {
    CBattleManager::Script script;
    script.fighters[2] = {2, 100, 0, 9101, 3 << 4};
    const ImageSource ground = GetHeroFrame(FrameRow::Background(countryInd));
    // A fixed seed makes random numbers drawn from this generator the same in each run.
    srand48(1);
    for (int battle = 0; battle < 2; ++battle) {
        Receive(script);
        // Counts the frames in which the ground is away from the corner of the screen. Of 200
        // frames at least one and at most five may be, in the second battle as in the first.
        int shaken = 0;
        for (int frame = 0; frame < 200; ++frame, Frames())
            for (const Vendrake::FRECT& place : PlacesOf(ground))
                shaken += place.left != 0 || place.top != 0;
        EXPECT_GT(shaken, 0);
        EXPECT_LE(shaken, 5);
    }
}

TEST_F(DemoBattleTest, EveryFighterOnTheFieldHasItsName) {
    CBattleManager::Script script;
    script.fighters[2] = {2, 100, 0, 9101, 3 << 4};
    Receive(script);
    Wait(2800);  // until the fighter has entered
    const TemporaryFolder folder;
    const auto look = [&] {
        const std::string file = folder.path / "battle.png";
        PlayAtOnce("picture " + file);
        return bytesOf(file);
    };
    const std::string named = look();
    // Two pictures in a row must be equal byte for byte, or a difference further down could come
    // from something that moves instead of from the name.
    EXPECT_TRUE(look() == named);
    PlayAtOnce("lose-context\nframes 5");
    EXPECT_TRUE(look() == named);
    // Taking the name away has to change the picture, which proves that the equal pictures before
    // did show it.
    Battle().GetBattler(2)->SetName(L"");
    EXPECT_FALSE(look() == named);
}

TEST_F(DemoBattleTest, NoTapReachesTheWindowsBehindIt) {
    Receive(Fight(1, 1).script);
    ASSERT_TRUE(IsPlaying());
    EXPECT_EQ(app::windows::obstacle("maincontrol/home"), "is hidden by a battle");
}

TEST_F(DemoBattleTest, TheFirstTapShowsTheSkipButtonAndTheSecondPressesIt) {
    CBattleManager::Script script = Fight(1, 1).script;
    // The four seconds waited below are well past this one, so the button may be used by the time
    // of the first tap.
    script.skipSeconds = 1;
    Receive(script);
    Wait(4000);
    for (const bool isLast : {false, true}) {
        Touch(platform::Finger::Down, 320, 920);
        Frames(2);
        Touch(platform::Finger::Up, 320, 920);
        Wait(500);
        EXPECT_EQ(IsPlaying(), !isLast);
    }
}

TEST_F(DemoBattleTest, OpensWithItsTipAndShowsNoOther) {
    const auto opening = [this](int number, const std::wstring& otherTip) {
        Wait(5000);  // until earlier tips have gone
        CBattleManager::Script script;
        script.battleNo = int16_t(number);
        // The angle bracket must come through as plain text and not be taken for the start of
        // markup.
        script.battleName = L"<T Ford";
        Receive(script);
        CGameUImanager::GetInstance()->AddMessageTip(otherTip);
        Wait(1000);
        const TemporaryFolder folder;
        const std::string file = folder.path / "opening.png";
        PlayAtOnce("picture " + file);
        return bytesOf(file);
    };
    // A battle numbered 0 has no tip, so its picture serves as the measure: another tip must leave
    // it unchanged, while the tip of battle 3 must alter it.
    const std::string bare = opening(0, L"");
    EXPECT_EQ(LastTip(), "");
    EXPECT_TRUE(opening(0, L"You have won") == bare);
    EXPECT_FALSE(opening(3, L"") == bare);
    EXPECT_EQ(LastTip(), "<T Ford, battle 3");
    Battle().OnBattleEnd();
    EXPECT_EQ(LastTip(), "") << "it ends with the battle";
}

TEST_F(DemoBattleTest, WhatLedToItStaysUntilItsGroundIsThere) {
    for (int battle = 0; battle < 2; ++battle) {
        Open<CFormationDlg>();
        // Right after the handlers have run the battle is playing but not yet drawn, and the
        // window that led to it must still be there, or a gap would be seen between them. The
        // second round shows that OnBattleEnd resets this.
        callHandlers(Fight(1, 1).script);
        EXPECT_TRUE(IsPlaying());
        EXPECT_FALSE(Battle().IsShown());
        EXPECT_TRUE(CFormationDlg::m_sSingletonDlg);
        Frames(2);
        EXPECT_TRUE(Battle().IsShown());
        EXPECT_FALSE(CFormationDlg::m_sSingletonDlg);
        Battle().OnBattleEnd();
    }
}

TEST_F(DemoBattleTest, APageThatOpensMeanwhileLeavesItItsMusic) {
    // A reference, so it follows the player's current music; a copy would still name the battle's
    // music after its end.
    const std::string& music = platform::Audio::instance().backgroundMusic();
    Receive(Fight(1, 1).script);
    Wait(4000);
    Open<CNewEmailDlg>();
    EXPECT_EQ(music, "sound/battle.mp3");
    Battle().OnBattleEnd();
    EXPECT_EQ(music, "sound/normal.mp3");
}

TEST_F(DemoBattleTest, TheKeyboardDoesNotCoverIt) {
    Open<CMsglistDlg>();
    PlayAtOnce("tap msglist/msglistcase/case/typeid\nkeyboard up");
    Receive(Fight(1, 1).script);
    PlayAtOnce("keyboard down");
}

TEST_F(DemoBattleTest, GoesOnThroughMishaps) {
    const auto script = Fight(1, 1).script;
    // The mishap comes while the battle is still loading, or after five seconds.
    for (const int wait : {0, 5000}) {
        for (const char* mishap :
             {"lose-context", "background\nwait 60000\nforeground", "lose-connection"}) {
            Receive(script);
            if (wait > 0) Wait(wait);
            ASSERT_EQ(Battle().IsLoading(), wait == 0);
            Play(mishap);
            // Fills up to five seconds in both cases, so the taps come equally late: 5000 after an
            // early mishap, 0 after a late one.
            Wait(5000 - wait);
            ASSERT_TRUE(IsPlaying()) << mishap;
            // The first tap may fall anywhere and only brings up the skip button; the second one
            // hits it.
            Play("tap 320 100\ntap 320 920");
            EXPECT_FALSE(IsPlaying()) << mishap;
        }
        // The last mishap of a round cuts the connection, so it is restored before the next round.
        Reconnect();
    }
}

TEST_F(DemoBattleTest, AnyScriptReachesItsResult) {
    Allow("");  // ignores all flaws, since random scripts name things that the tables lack
    RandomScript random(2, 5099);
    for (int battle = 0; battle < 12; ++battle) {
        const CBattleManager::Script script = random.Make();
        Receive(script);
        // Each round passes 250 ms on top of its frame, which gets through the battles in fewer
        // rounds.
        PlayToTheEnd([this] { Wait(250); });
        const bool isWon = script.result.outcome > 0;
        ASSERT_EQ(IsShown("battlereward"), isWon) << battle;
        ASSERT_EQ(IsShown("battlereward2"), !isWon) << battle;
        // Closes the result only after odd battles, so that the next script also arrives while a
        // result window is still open.
        if (battle % 2) Tap(isWon ? "battlereward/sure" : "battlereward2/sure");
    }
}

TEST_F(DemoBattleTest, EndsWithALogout) {
    const auto script = Fight(1, 1).script;
    Receive(script);
    Wait(5000);
    GetGameApplication()->WantExitGame();
    Frames();
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(platform::Audio::instance().backgroundMusic(), "sound/login.mp3");
    EXPECT_THAT(Battle().GetStageBattlers(), IsEmpty());

    Enter("veteran");
    Receive(script);
    EXPECT_TRUE(IsPlaying());
}

TEST_F(DemoBattleTest, ARaidBossLeadsBackToItsScreen) {
    CBattleManager::Script script;
    script.battleKind = dravel::gsp::fight::BattleType::RaidBoss;
    Receive(script);
    // With the server silent, the request for the raid boss's view stays unanswered, and the
    // effect can be examined before an answer changes the screen.
    SetAnswers(Answers::Off);
    PlayToTheEnd([] {});
    EXPECT_NE(CTexiaoDlg::m_sSingletonDlg, nullptr);
    EXPECT_TRUE(CGameUImanager::GetInstance()->IsWindowHaveEffect(nullptr));
    EXPECT_EQ(Sent<play::raidboss::CMainView>().size(), 1u);
    EXPECT_EQ(GUI::System::getSingleton().getTargetWindow({320, 915}, false)->getName(), "texiao")
        << "a second tap on \"Skip\" would press the page bar";
    EXPECT_EQ(WindowOf("texiao").getAlpha(), 1) << "a layout may fill it";
}

TEST_F(DemoBattleTest, TheEffectBeforeARaidBossTakesTheTapsThoughAScreenOpensAfterIt) {
    const OtherLayouts layouts([](OtherLayouts::Texts& texts) {
        std::string& text = texts["texiao.layout"];
        // Puts the property in front of the first one of the layout, so that this layout lets taps
        // pass through. The window has to take them all the same.
        text.insert(text.find("<Property"),
                    R"(<Property Name="MousePassThroughEnabled" Value="True"/>)");
    });
    layouts.use();
    Open<CTexiaoDlg>();
    // Only the effect's window is to be built from the altered layout; the screen opened next uses
    // the ordinary ones.
    OtherLayouts::useOurs();
    Open<CZhanmoDlg>();
    Wait(MillisecondsToSlideIn);
    const GUI::Vector2 middle(320, 480);
    EXPECT_EQ(GUI::System::getSingleton().getTargetWindow(middle, false)->getName(), "texiao");
}

TEST_F(DemoBattleTest, FindsItsImagesInTheImagesetsAndNoCrossForOneThatIsMissing) {
    const auto place = [](const ImageSource& image) {
        return std::tuple(image.value().file, image->left, image->top);
    };
    EXPECT_THAT(GetHeroFrame(7).value(), FieldsAre(L"newcardback14.tga", _, _, 156, 217));
    EXPECT_THAT(GetHeroImage(9101).value(), FieldsAre(L"roleinbattle0.tga", _, _, 250, 235));
    // Rows without a frame of their own, such as 0 and 25, fall back to that of row 1.
    for (const int row : {0, 25}) EXPECT_EQ(place(GetHeroFrame(row)), place(GetHeroFrame(1)));
    EXPECT_THAT(GetLinkedImage(1).value().file, testing::StartsWith(L"roleinbattle"));
    EXPECT_FALSE(GetLinkedImage(0));

    GUI::ImagesetManager::getSingleton()
        .get("roleinbattle3")
        .defineImage("19101", GUI::Rect(3, 4, 13, 24), {0, 0});
    // The name defined above is the hero's id with a 1 in front. The rectangle was given by its
    // edges, while the result has a width and a height: 13 - 3 is 10 and 24 - 4 is 20.
    EXPECT_THAT(GetMiddleHeroImage(9101).value(), FieldsAre(_, 3, 4, 10, 20));

    GUI::Imageset& grades = GUI::ImagesetManager::getSingleton().get("maincontrol21");
    grades.defineImage("equiplan9", GUI::Rect(1, 2, 11, 22), {0, 0});
    EXPECT_THAT(GetLittleIcon(3, 0x39).value(), FieldsAre(_, 1, 2, 10, 20));

    // Looking for a missing image is noted as a flaw, so it is allowed beforehand; the result must
    // then be empty and not some replacement picture.
    Allow("nothing");
    EXPECT_FALSE(GetGuiImage(L"newbattle11", L"nothing"));
}

}  // namespace
