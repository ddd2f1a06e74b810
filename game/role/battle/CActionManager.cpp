/*
 * Builds the timed actions of a fighter's card: entering, attacking, recoiling, fading and
 * falling. CreateAction() picks a function of Choreography by the kind of action; it adds steps
 * such as moves, turns and changes of size to a new CPictureAction, and its result becomes the
 * duration. All times are milliseconds from the start of the action, and steps may overlap. Places
 * are relative to the fighter's location at the time of creation. Some times and distances come
 * from the parameter table, the others are fixed here.
 */
#include "game/role/battle/CActionManager.h"

#include "game/role/battle/Affectors.h"
#include "game/role/battle/BattleParameters.h"
#include "game/role/battle/CBattler.h"

namespace {

// These are ids in the parameter table. Those ending in Window, FadeTimes and LeapPercent are read
// as pairs "first;second", the others as single numbers.
enum Parameter {
    EntryTime = 10101,
    EntryHeight = 10103,  // decides how far from its place an entering card starts
    // An arriving reserve moves this far beyond its place before it returns there. A card that
    // drops in lands a fraction of this distance away from its place.
    EntrySlack = 10104,
    LungeTime = 10201,
    WayOutWindow = 10202,
    FarHoldWindow = 10203,
    WayBackWindow = 10204,
    HomeHoldWindow = 10205,
    TailInterval = 10206,
    TailLife = 10207,
    TailWindow = 10208,
    FadeTimes = 10209,  // durations of the fading and of the whole action
    ArrivalTime = 10210,
    ArrivalWindow = 10211,
    SettleWindow = 10212,
    LeapPercent = 10214,  // the size at the top of the leap
    LeapRiseWindow = 10215,
};

int Number(Parameter id) {
    return IntValue(id).value;
}

STimeWindow Window(Parameter id) {
    const IntPairValue times(id);
    return {times.first, times.second};
}

// Builds the actions. Each public function adds the steps of one kind of action and returns its
// duration.
class Choreography {
public:
    // The location is read once, so an action must be created when the fighter has its final
    // place.
    Choreography(CPictureAction& action, CBattler& fighter)
        : m_action(action), m_fighter(fighter), m_own(fighter.GetLocation()) {}

    int Lunge() {
        const SLocation far = m_own + Forward(60);
        Move(m_own, far, Window(WayOutWindow));
        // Holding a place is a move from it to itself, which sets the same location throughout its
        // window.
        Move(far, far, Window(FarHoldWindow));
        Move(far, m_own, Window(WayBackWindow));
        Move(m_own, m_own, Window(HomeHoldWindow));
        Add<CAffectorTails>(Number(TailInterval), Number(TailLife), Window(TailWindow));
        return Number(LungeTime);
    }

    // On the player's side, Forward(-80) is 80 pixels down: the card is pushed back by 80, swings
    // 40 forward, 13 back, and returns.
    int RecoilVertical() { return Recoil(Forward(-80), Forward(40), Forward(-13)); }
    int RecoilHorizontal() { return Recoil({30, 0}, {-18, 0}, {8, 0}); }

    int EnterDrop() {
        const int position = m_fighter.GetPosition();
        const bool isLow = position == 2 || position == 11;
        // This divides whole numbers: a slack of 33 gives 6.
        const auto slack = float(Number(EntrySlack) / 5);
        const SLocation landing = m_own + SLocation{0, isLow ? slack : -slack};
        // y grows downwards, so subtracting starts the card above its place. Positions 2 and 11
        // start less high and land below their place; the others land above it.
        const SLocation above = m_own - SLocation{0, (isLow ? 1.5f : 2) * Height()};
        Scale(1.2f, 1.2f, {0, 200});
        Move(above, landing, {900, 1200});
        return Land(landing);
    }

    int Pulse() {
        Scale(1, 1.3f, {0, 200});
        Alpha(1, 0.75f, {0, 200});
        Scale(1.3f, 1, {200, 400});
        Alpha(0.75f, 1, {200, 400});
        // The steps end at 400; for the remaining second the card rests.
        return 1400;
    }

    int FadeOut() {
        const IntPairValue times(FadeTimes);
        Alpha(1, 0, {0, times.first});
        return times.second;
    }

    int Arrive() {
        const SLocation beyond = m_own + Forward(float(Number(EntrySlack)));
        // The card comes from behind its place, passes it by the slack and then settles back.
        Move(m_own - Forward(Height()), beyond, Window(ArrivalWindow));
        Move(beyond, m_own, Window(SettleWindow));
        return Number(ArrivalTime);
    }

    int Leap() {
        constexpr int Duration = 1200;
        const CBattler* const target = m_fighter.GetSingleTarget();
        // Half the fighter's size is taken off so that the two cards would share a middle. The
        // landing is then 80 pixels short of that, on the fighter's own side. Without a single
        // target, the fighter's own place is used instead.
        const SLocation onto = target ? target->GetCenter() - m_fighter.GetSize().Half() : m_own;
        const SLocation landing = onto - Forward(80);
        // The table holds a percentage: 150 gives a size of 1.5.
        const float peak = float(IntPairValue(LeapPercent).first) / 100;
        Scale(1, peak, Window(LeapRiseWindow));
        Scale(peak, 1, {100, 250});
        Move(m_own, landing, Window(WayOutWindow));
        Move(landing, landing, {100, 450});
        Rotate(-0.6f, 0.6f, {100, 250});
        Rotate(0.6f, 0, {250, 400});
        // A turn sets nothing after its window, so a last frame at 390 would leave the card
        // slightly askew. This step sets the angle to 0 in the frames that follow.
        Rotate(0, 0, {400, Duration});
        Move(landing, m_own, {430, 530});
        Move(m_own, m_own, {530, 600});
        return Duration;
    }

    int SplitDeath() { return Split(1000); }
    int SplitDeathLong() { return Split(1200); }

    int HitFly() {
        const auto [attacker, target] = m_fighter.GetKnockBack();
        // An attacker at the same place gives no direction to fly in, so the action gets no steps
        // and lasts 0 ms.
        if (attacker.x == target.x && attacker.y == target.y) return 0;
        Scale(1, 1, {0, 100});
        Scale(1, 1.2f, {100, 200});
        // In the same column the card flies straight away from the attacker: above the screen if
        // the attacker is below it, otherwise below the screen's 960 pixels.
        if (attacker.x == target.x) {
            FlyOut({m_own.x, attacker.y > target.y ? -260.f : 980.f}, {200, 700});
            return 700;
        }

        // The first row is for opponents, the second for the player's fighters. Each row has the
        // flight away from an attacker on the right, then the one away from an attacker on the
        // left.
        static constexpr struct {
            float angle;
            int spinTime;
            SLocation out;
        } Flights[2][2] = {{{-7.2f, 700, {50, -280}}, {5.0f, 400, {500, -280}}},
                           {{-6.4f, 400, {50, 1010}}, {7.2f, 700, {520, 1010}}}};
        // An opponent hit from the left takes row 0, entry 1: it flies to (500, -280) while
        // turning by 5.0 in 400 ms, and the action lasts 700 ms.
        const auto& flight = Flights[m_fighter.IsFriendSide()][attacker.x < target.x];
        Rotate(0, flight.angle, {0, flight.spinTime});
        FlyOut(flight.out, {0, 400});
        return flight.spinTime + 300;
    }

    int Hide() {
        Add<CAffectorDelay>(STimeWindow{0, 600}, &m_fighter);
        return 600;
    }

    int Die() {
        // Both steps look only at the end of their window, so the start at 400 has no influence.
        Add<CAffectorDelayEffect>(STimeWindow{0, 350}, &m_fighter);
        Add<CAffectorDelay>(STimeWindow{400, 800}, &m_fighter);
        return 800;
    }

    int EnterDropTurn() {
        const int position = m_fighter.GetPosition();
        // Positions 1, 4, 7 and 10 come from the left, the others from the right.
        const float side = position % 3 == 1 ? -1 : 1;  // -1: the card comes from the left
        const bool isWide = position == 4 || position == 6 || position == 7 || position == 9;
        const int slack = Number(EntrySlack);
        const int64_t height = Number(EntryHeight);
        // The card lands a little past its place: coming from the right with a slack of 40, it
        // lands 10 pixels to the left and 8 below.
        const SLocation landing = m_own + SLocation{-side * float(slack / 4), float(slack / 5)};
        // The 64-bit height keeps the product from overflowing. A height of 500 gives 400 pixels
        // aside for the wide positions and 125 for the others.
        const auto aside = float(isWide ? 8 * height / 10 : height / 4);
        const SLocation above = m_own + SLocation{side * aside, -2.1f * Height()};
        const float angle = side * (isWide ? 0.4f : 0.5f);
        Scale(1.2f, 1.2f, {0, 200});
        // This sets the starting place from the first frame on. The fall begins only at 700, and
        // no step moves the card in between.
        Move(above, above, {0, 200});
        Rotate(0, angle, {0, 200});
        Rotate(angle, angle, {200, 1100});
        Rotate(angle, 0, {1100, 1200});
        // The turn above may stop just short of 0, so the angle is held at 0 until the end.
        Rotate(0, 0, {1200, Number(EntryTime)});
        Move(above, landing, {700, 1200});
        return Land(landing);
    }

    int EnterFade() {
        Alpha(1, 0.6f, {0, 200});
        Alpha(0.6f, 0.6f, {200, 1200});
        Alpha(0.6f, 1, {1200, 1600});
        Alpha(1, 1, {1600, 1800});
        return Number(EntryTime);
    }

private:
    int Recoil(SLocation first, SLocation second, SLocation third) {
        Move(m_own, m_own + first, {0, 100});
        Move(m_own + first, m_own + second, {100, 200});
        Move(m_own + second, m_own + third, {200, 280});
        Move(m_own + third, m_own, {280, 350});
        // The movement ends at 350, and the card rests for the remaining 650 ms.
        return 1000;
    }

    // The card slams down, and slides to its place.
    int Land(SLocation landing) {
        // These times are fixed, so a caller must have brought the card to `landing` before 1400.
        // Both entries that use this arrive at 1200.
        Alpha(1, 0.5f, {1400, 1500});
        Scale(1.2f, 0.9f, {1400, 1500});
        Add<CAffectorSpring>(STimeWindow{1400, 1600}, m_fighter.GetField());
        Alpha(0.6f, 1, {1600, 1700});
        Scale(0.9f, 1, {1600, 1700});
        // The slide starts when the card has reached its smallest size, and it ends after the card
        // has grown back.
        Move(landing, m_own, {1500, 1850});
        return Number(EntryTime);
    }

    int Split(int time) {
        Add<CAffectorShake>(m_own, STimeWindow{0, 300});
        Add<CAffectorSplit2>(STimeWindow{0, time}, &m_fighter).setMaxOffset(20);
        // An offset left from an earlier split would show until the new step first sets it.
        m_fighter.SetSplitOffset(0);
        // The fighter falls once `time` is over, and the action goes on for 300 ms after that.
        return time + 300;
    }

    static float Height() { return float(Number(EntryHeight)); }
    // An offset towards the enemy.
    SLocation Forward(float pixels) const {
        // The player's fighters face up the screen, where y gets smaller.
        return {0, m_fighter.IsFriendSide() ? -pixels : pixels};
    }

    template <class Affector, class... Arguments> Affector& Add(Arguments&&... arguments) {
        auto affector = std::make_unique<Affector>(std::forward<Arguments>(arguments)...);
        // The reference is taken before the move, because `affector` is null afterwards. The
        // action owns the step; the caller may still adjust it, as Split() does.
        Affector& added = *affector;
        m_action.AddAffector(std::move(affector));
        return added;
    }
    void Move(SLocation from, SLocation to, STimeWindow window) {
        Add<CAffectorMove>(from, to, window);
    }
    void Scale(float from, float to, STimeWindow window) { Add<CAffectorScale>(from, to, window); }
    void Alpha(float from, float to, STimeWindow window) { Add<CAffectorAlpha>(from, to, window); }
    void Rotate(float from, float to, STimeWindow window) {
        // The card turns about its middle, given as an offset from its upper left corner.
        Add<CAffectorRotate>(CBattler::FigureSize.Half(), from, to, window);
    }
    // The fighter falls at the end of its flight.
    void FlyOut(SLocation to, STimeWindow window) {
        Add<CAffectorRepulse>(m_own, to, window, &m_fighter);
    }

    CPictureAction& m_action;
    CBattler& m_fighter;
    const SLocation m_own;
};

// The functions that build the actions, in the order of enumActions from eActionLunge on.
constexpr int (Choreography::*Kinds[])() = {&Choreography::Lunge,
                                            &Choreography::RecoilVertical,
                                            &Choreography::RecoilHorizontal,
                                            &Choreography::EnterDrop,
                                            &Choreography::Pulse,
                                            &Choreography::FadeOut,
                                            &Choreography::Arrive,
                                            &Choreography::Leap,
                                            &Choreography::SplitDeath,
                                            &Choreography::SplitDeathLong,
                                            &Choreography::HitFly,
                                            &Choreography::Hide,
                                            &Choreography::Die,
                                            &Choreography::EnterDropTurn,
                                            &Choreography::EnterFade};
// This compares only the number of entries. Two functions in the wrong order would compile and
// play each other's action.
static_assert(std::size(Kinds) == eActionEnterFade);

}  // namespace

std::unique_ptr<CPictureAction> CActionManager::CreateAction(enumActions kind, CBattler* fighter) {
    // For a kind outside the table the result is null. For the others `fighter` must not be null,
    // as it is dereferenced below.
    if (kind < eActionLunge || kind > eActionEnterFade) return nullptr;
    auto action = std::make_unique<CPictureAction>(fighter);
    Choreography steps(*action, *fighter);
    // This one call both adds the steps to the action and yields its duration.
    action->SetDuration((steps.*Kinds[kind - eActionLunge])());
    return action;
}
