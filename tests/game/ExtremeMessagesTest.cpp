// Well-formed messages of the server do no harm, whatever their values: nothing crashes, hangs or
// throws, and the game can be played afterwards. Overflows show under the sanitizers.
#include <cmath>
#include <random>

#include "protocols/Handlers.h"
#include "protocols/Role.h"
#include "tests/game/AllScreensTest.h"
#include "tests/protocols/Filled.h"

namespace {

using namespace dravel::gsp;

// Replaces a percentage of a message's values by extremes: all by the same kind, or each by a
// random kind.
class Extremes : public FieldValues {
public:
    enum Kind { Zero, MinusOne, Least, Most, One, Any };

    struct Mixture {
        Kind kind;
        unsigned percent;
    };

    Extremes(Mixture mixture, std::mt19937& dice) : mixture_(mixture), dice_(dice) {}

    int64_t number(int64_t present, int64_t least, int64_t most) override {
        // The small numbers are valid as types and positions, the others as ids in the demo's
        // tables.
        static constexpr int64_t Meaningful[] = {1, 1, 2,   2,    3,    4,    5,
                                                 6, 9, 103, 1031, 3001, 4151, 9106};
        return pick<int64_t>(present, {0, -1, least, most, oneOf(Meaningful)});
    }

    double fraction(double present) override {
        constexpr double Most = std::numeric_limits<float>::max();
        return pick(present, {0.0, std::nan(""), -Most, HUGE_VAL, Most});
    }

    std::wstring text(const std::wstring& present) override {
        static const std::wstring Hostile[] = {
            L"[colour='zz'][font='none'][image='set:a image:", L"<T t=\"x\" c=\"\"><B/></Q>&#0;&",
            L"%s%n%d $parameter1$ \\", std::wstring(L"\0\n\t\u202e\uffff\xd800", 6),
            L"-99999999999999999999"};
        return pick<std::wstring>(
            present, {L"", Hostile[0], Hostile[1], std::wstring(300, L'龙'), oneOf(Hostile)});
    }

    size_t count(size_t present, int depth) override {
        constexpr size_t Longest[] = {40, 7, 2};
        return pick<size_t>(present, {0, 1, 2, Longest[std::min(depth, 2)], 3});
    }

private:
    template <class T, size_t N> const T& oneOf(const T (&values)[N]) {
        return values[dice_() % N];
    }

    template <class T> T pick(const T& present, const std::array<T, Any>& extremes) {
        if (dice_() % 100 >= mixture_.percent) return present;
        if (mixture_.kind != Any) return extremes[mixture_.kind];
        return extremes[dice_() % 2 ? size_t{One} : dice_() % Any];
    }

    const Mixture mixture_;
    std::mt19937& dice_;
};

// The last two mixtures keep most values of a real message, so that more messages pass the game's
// checks.
constexpr Extremes::Mixture Mixtures[] = {
    {Extremes::Zero, 100}, {Extremes::MinusOne, 100}, {Extremes::Least, 100}, {Extremes::Most, 100},
    {Extremes::One, 100},  {Extremes::Any, 100},      {Extremes::Any, 30},    {Extremes::Any, 3},
};

// The parameter of a test is the index of its mixture, or of its first screen.
class ExtremeMessagesTest : public AllScreensTest, public testing::WithParamInterface<size_t> {
protected:
    explicit ExtremeMessagesTest(Start start = InTheWorld) : AllScreensTest(start) {
        AllowMissing();
        Allow("There is no image '");
        Allow("opening the XML document '*.imageset'");
        for (const MessageKind& kind : messageKinds()) {
            if (!kind.isFromServer()) continue;
            kinds.push_back(&kind);
            bindings_.push_back(bindHandler(kind.type, [this](const aio::Protocol& message) {
                auto& sample = samples_[message.getType()];
                if (!sample && !isExtreme_) sample.reset(message.Clone());
            }));
        }
        samples_[CBattleManager::Script::TYPE].reset(SomeBattle().Clone());
        if (start == InTheWorld) Enter("master");
    }

    // Makes an extreme message of this kind and runs its handlers. Does not run a frame afterwards.
    void Handle(const MessageKind& kind, size_t mixture) {
        const auto message = WellFormed(kind, Mixtures[mixture % std::size(Mixtures)]);
        if (!message) return;
        isExtreme_ = true;
        EXPECT_NO_THROW(message->Process(nullptr, 0)) << kind.name;
        isExtreme_ = false;
    }

    void ReceiveExtreme(const MessageKind& kind, size_t mixture) {
        Handle(kind, mixture);
        EXPECT_NO_THROW(Frames()) << kind.name;
    }

    // Opens the screen again if a message has closed it or started a battle. If the screen does not
    // open for the role any more, the role enters the world anew.
    void KeepOpen(const Screen& screen) {
        if (screen.isOpen() && !IsInBattle()) return;
        if (IsInBattle()) CBattleManager::GetInstance()->OnBattleEnd();
        try {
            OpenScreen(screen);
        } catch (const NothingToShow&) {
            Enter("master");
            OpenScreen(screen);
        }
    }

    std::vector<const MessageKind*> kinds;
    std::mt19937 dice{uint32_t(GTEST_FLAG_GET(random_seed) + GetParam())};

private:
    // Makes a message that unmarshal() accepts. Each new attempt replaces a smaller share of the
    // values. Null when all attempts fail.
    std::unique_ptr<aio::Protocol> WellFormed(const MessageKind& kind, Extremes::Mixture mixture) {
        for (; mixture.percent > 0; mixture.percent = mixture.percent * 3 / 4) {
            Extremes values(mixture, dice);
            auto message = kind.make(values, samples_[kind.type].get());
            try {
                ZERU::Marshal::OctetsStream bytes;
                message->marshal(bytes);
                message->unmarshal(bytes);
                return message;
            } catch (const ZERU::Marshal::Exception&) {
            }
        }
        return nullptr;
    }

    std::map<uint32_t, std::unique_ptr<aio::Protocol>> samples_;
    std::vector<MessageBinding> bindings_;
    bool isExtreme_ = false;
};

// Each run of this test takes a share of the screens. A screen gets all kinds of messages in random
// order, each kind with one mixture after the other. When a message closes the screen, the test
// opens it again and goes on with the next kind.
TEST_P(ExtremeMessagesTest, DoNoHarmOnAnyScreen) {
    for (size_t place = GetParam(); place < AllScreens().size(); place += std::size(Mixtures)) {
        const Screen& screen = AllScreens()[place];
        SCOPED_TRACE(screen.layout);
        std::shuffle(kinds.begin(), kinds.end(), dice);
        for (const MessageKind* kind : kinds) {
            KeepOpen(screen);
            const size_t first = dice();
            for (size_t i = 0; i < std::size(Mixtures) && screen.isOpen() && !IsInBattle(); ++i)
                Handle(*kind, first + i);
            if (!screen.isOpen() || IsInBattle()) continue;
            EXPECT_NO_THROW(Frames()) << kind->name;
        }
        Enter("master");
    }
    ExpectToGetOn();
}

TEST_P(ExtremeMessagesTest, EveryScreenOpensOnWhatTheMessagesHaveLeft) {
    for (const MessageKind* kind : kinds) ReceiveExtreme(*kind, GetParam());
    for (const Screen& screen : AllScreens()) {
        SCOPED_TRACE(screen.layout);
        if (IsInBattle()) CBattleManager::GetInstance()->OnBattleEnd();
        try {
            OpenScreen(screen);
        } catch (const NothingToShow&) {
        }
        screen.close();
    }
}

TEST_P(ExtremeMessagesTest, DoNoHarmDuringABattle) {
    const auto battle = SomeBattle();
    for (const MessageKind* kind : kinds) {
        if (!IsInBattle()) Receive(battle);
        ReceiveExtreme(*kind, GetParam());
    }
    Enter("master");
    ExpectToGetOn();
}

TEST_P(ExtremeMessagesTest, ABattleOfThemComesToAnEnd) {
    const auto isScript = [](auto* kind) { return kind->type == CBattleManager::Script::TYPE; };
    for (int battle = 0; battle < 2; ++battle) {
        ReceiveExtreme(**std::find_if(kinds.begin(), kinds.end(), isScript), GetParam());
        for (int seconds = 0; IsInBattle(); ++seconds) {
            ASSERT_LT(seconds, 3600);
            Wait(1000);
        }
    }
}

// These tests begin before a role has entered the world.
class ExtremeMessagesAtTheLoginTest : public ExtremeMessagesTest {
protected:
    ExtremeMessagesAtTheLoginTest() : ExtremeMessagesTest(AtTheLogin) {}

    static bool IsAt(const Screen& screen) {
        return screen.isOpen() &&
               GetGameApplication()->GetGameState() == CGameApplication::StateLogin;
    }
};

// Runs once for each screen that needs no role. The message with which a role enters the world
// comes last.
TEST_P(ExtremeMessagesAtTheLoginTest, DoNoHarm) {
    const Screen& screen = ShellScreens()[GetParam()];
    SCOPED_TRACE(screen.layout);
    std::shuffle(kinds.begin(), kinds.end(), dice);
    std::stable_partition(kinds.begin(), kinds.end(),
                          [](auto* kind) { return kind->type != SEnterWorld::TYPE; });
    Connect("newcomer");
    for (const MessageKind* kind : kinds) {
        if (!IsAt(screen)) {
            Connect("newcomer");
            OpenScreen(screen);
        }
        const size_t first = dice();
        for (size_t i = 0; i < std::size(Mixtures) && IsAt(screen); ++i) Handle(*kind, first + i);
        EXPECT_NO_THROW(Frames()) << kind->name;
    }
    Enter("master");
    ExpectToGetOn();
}

INSTANTIATE_TEST_SUITE_P(Each, ExtremeMessagesTest, testing::Range<size_t>(0, std::size(Mixtures)));
INSTANTIATE_TEST_SUITE_P(Each, ExtremeMessagesAtTheLoginTest,
                         testing::Range<size_t>(0, ShellScreens().size()));

}  // namespace
