/*
 * Drives GUI animations through a real System and checks what reaches the windows. Definitions
 * come from XML written into a sandbox or are built in code, then they are instantiated, given a
 * target and started, by a call or by an event of the window. Time arrives either as pulses
 * through the System, which reach the running instances together, or as direct steps of one
 * instance. The outcome is read back from window properties, the position of the instance, the
 * recorded events and the log. The fixture builds the System for each test and takes it down
 * afterwards.
 */
#include <functional>
#include <limits>
#include <utility>

#include "GUI/include/AnimationInstance.h"
#include "GUI/include/AnimationManager.h"
#include "GUI/include/Exceptions.h"
#include "tests/GUI/Files.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {
namespace {

// The System gets plain pointers to the renderer here and to the provider in the base class. Bases
// and members are built before the constructor body and destroyed after the destructor body, so
// both outlive the System.
class AnimationTest : public Files {
protected:
    // The sheet has to exist before add() is called, because add() hangs each new window below it.
    AnimationTest() {
        System::create(renderer, &provider, nullptr, nullptr, nullptr, "", "");
        sheet = windows().createWindow("DefaultWindow", "sheet");
        System::getSingleton().setGUISheet(sheet);
        window = add("w");
    }
    ~AnimationTest() override { System::destroy(); }

    static WindowManager& windows() { return WindowManager::getSingleton(); }
    static AnimationManager& manager() { return AnimationManager::getSingleton(); }
    // Passes on the answer of the System, which is false while the sheet is hidden.
    static bool pulse(float seconds) { return System::getSingleton().injectTimePulse(seconds); }

    Window* add(const String& name) const {
        Window* const added = windows().createWindow("DefaultWindow", name);
        sheet->addChildWindow(added);
        return added;
    }

    // Creates an animation that moves a window to the right by 100 pixels per second, beginning at
    // x = 0.
    static Animation* makeMove(const String& name, Animation::ReplayMode mode, float duration = 1) {
        // Position p gives x = 100 * p, since x goes from 0 to 1000 between the key frames at 0
        // and 10. The second key frame may lie beyond the duration: with the default of 1, x gets
        // no further than 100. Left and right edges move together, so the width stays 10.
        Animation* const animation = manager().createAnimation(name);
        animation->setReplayMode(mode);
        animation->setDuration(duration);
        Affector* const affector = animation->createAffector("UnifiedAreaRect", "URect");
        affector->createKeyFrame(0, "{{0,0},{0,0},{0,10},{0,10}}");
        affector->createKeyFrame(10, "{{0,1000},{0,0},{0,1010},{0,10}}");
        return animation;
    }
    // After start(false) the first pulse or step already counts in full, unlike a start by a
    // subscribed event, whose first pulse only applies position 0.
    static AnimationInstance* play(Animation* animation, Window* on) {
        AnimationInstance* const instance = manager().instantiateAnimation(animation);
        instance->setTargetWindow(on);
        instance->start(false);
        return instance;
    }
    // Reads the pixel part alone, which is enough because the key frames here keep the relative
    // part of x at 0.
    static float xOf(const Window* window) { return window->getXPosition().d_offset; }

    void load(const std::string& definitions) const {
        WriteDisk("some.xml", "<Animations>" + definitions + "</Animations>");
        manager().loadAnimationsFromXML("some.xml");
    }

    RecordingRenderer renderer{Size(1024, 768)};
    Window* sheet = nullptr;
    Window* window = nullptr;
};

// Runs a function when an event is fired.
struct Then {
    // Subscriptions keep the address of this object, so it has to stay in place for as long as the
    // event can be fired.
    std::function<void()> work;
    bool onEvent(const EventArgs&) { return work(), true; }
};

// Halfway, at position 1, x is 200. The text is its old 5 plus half of the tooltip's 40, which
// makes 25. Alpha is multiplied by 1 - 0.5 * 0.5 = 0.75, because the progression squares the way
// covered, so 0.5 becomes 0.375.
TEST_F(AnimationTest, AFileMovesAWindowWhenItsEventComes) {
    load(R"(
        <AnimationDefinition name="Slide" duration="2" replayMode="once">
            <Affector property="UnifiedAreaRect" interpolator="URect">
                <KeyFrame position="0" value="{{0,100},{0,0},{0,110},{0,10}}"/>
                <KeyFrame position="2" value="{{0,300},{0,0},{0,310},{0,10}}"/>
            </Affector>
            <Affector property="Alpha" interpolator="float" applicationMethod="relative multiply">
                <KeyFrame position="0" value="1"/>
                <KeyFrame position="2" value="0" progression="quadratic accelerating"/>
            </Affector>
            <Affector property="Text" interpolator="int" applicationMethod="relative">
                <KeyFrame position="0" value="0"/>
                <KeyFrame position="2" sourceProperty="Tooltip"/>
            </Affector>
            <Subscription event="Go" action="Start"/>
            <Subscription event="Wait" action="TogglePause"/>
        </AnimationDefinition>)");
    window->setPosition({{0, 40}, {0, 0}});
    window->setTooltipText("40");
    window->setText("5");
    window->setAlpha(0.5f);
    // Nothing starts the instance here. It waits for the event "Go", so the first pulse below
    // leaves the window as it was.
    manager().instantiateAnimation("Slide")->setTargetWindow(window);
    const auto fire = [&](const char* event) {
        EventArgs e;
        window->fireEvent(event, e);
    };
    const auto expectAt = [&](float x, const char* text, float alpha) {
        EXPECT_FLOAT_EQ(xOf(window), x);
        EXPECT_EQ(window->getText(), text);
        EXPECT_FLOAT_EQ(window->getAlpha(), alpha);
    };

    EventLog events;
    events.listen(window, {"AnimationStarted", "AnimationPaused", "AnimationUnpaused"});
    pulse(1);
    expectAt(40, "5", 0.5f);
    fire("Go");
    EXPECT_EQ(events.take(), "w:AnimationStarted");
    pulse(1);  // the first pulse after the start does not advance the animation yet
    expectAt(100, "5", 0.5f);
    pulse(1);
    expectAt(200, "25", 0.375f);
    // The first "Wait" pauses and the second resumes. The pulse between them must not move
    // anything.
    fire("Wait");
    pulse(1);
    expectAt(200, "25", 0.375f);
    fire("Wait");
    EXPECT_EQ(events.take(), "w:AnimationPaused w:AnimationUnpaused");
    // A pulse under a hidden sheet does not count. The next one, after the sheet is shown, is the
    // first to reach the resumed animation and does not advance it either, so the position is
    // still 1.
    sheet->hide();
    EXPECT_FALSE(pulse(1));
    sheet->show();
    pulse(1);
    expectAt(200, "25", 0.375f);
    // Position 1 plus 5 would be 6, but the mode "once" cuts it to the duration of 2 and ends the
    // run. The last key frames give x = 300, 5 + 40 = 45 and 0.5 * 0 = 0.
    pulse(5);
    expectAt(300, "45", 0);
    EXPECT_FALSE(manager().getAnimationInstanceAtIdx(0)->isRunning());

    // A new start must take its base values afresh. With those of the first run, the text would be
    // 5 and alpha 0.5 at position 0.
    window->setText("7");
    window->setAlpha(1);
    fire("Go");
    pulse(0);
    expectAt(100, "7", 1);

    AnimationInstance* const instance = manager().getAnimationInstanceAtIdx(0);
    instance->stop();
    // Without a sender the subscriptions are gone, so "Go" has no effect. Setting the sender again
    // brings them back.
    instance->setEventSender(nullptr);
    fire("Go");
    EXPECT_FALSE(instance->isRunning());

    instance->setEventSender(window);
    fire("Go");
    EXPECT_TRUE(instance->isRunning());
    // The shared pointer keeps the instance alive after its definition is destroyed, so that it
    // can still be asked whether it runs. The last "Go" shows that the window no longer reaches
    // it.
    const auto kept = instance->shared_from_this();
    manager().destroyAnimation("Slide");
    EXPECT_FALSE(kept->isRunning());
    fire("Go");
    EXPECT_FALSE(kept->isRunning());
}

// Misplaced elements are logged and passed over, while bad values end the loading with an
// exception. What was read before the failure stays.
TEST_F(AnimationTest, FilesAreReadUpToTheirFailure) {
    load(R"(<Affector/><AnimationDefinition name="a" replayMode="Once" autoStart="true">
            <KeyFrame/>
            <Affector property="Alpha" interpolator="float">
                <KeyFrame position="1"><KeyFrame position="2"/></KeyFrame><KeyFrame position="3"/>
            </Affector>
            <Subscription event="e" action="Restart"/>
        </AnimationDefinition>)");
    Animation* const a = manager().getAnimation("a");
    // The names of modes are case-sensitive: "Once" is not "once", so the mode is Loop.
    EXPECT_EQ(a->getReplayMode(), Animation::Loop);
    EXPECT_TRUE(a->getAutoStart());
    ASSERT_EQ(a->getNumAffectors(), 1u);
    // The key frames at 1 and 3 count. The one at 2 is nested in another key frame and is dropped,
    // like the one directly below the definition. These two make up the two log lines expected
    // below.
    EXPECT_EQ(a->getAffectorAtIdx(0)->getNumKeyFrames(), 2u);
    EXPECT_EQ(log.countOf("<Affector> is invalid at this location."), 1u);
    EXPECT_EQ(log.countOf("<KeyFrame> is invalid at this location."), 2u);
    // The unknown action "Restart" passes the loading and is refused only when the subscription is
    // made.
    EXPECT_THROW(manager().instantiateAnimation(a)->setEventSender(window),
                 InvalidRequestException);

    // In turn: a name already taken, a duration that is no number, an unknown interpolator and a
    // position that is not finite.
    const char* const failing[] = {
        R"(<AnimationDefinition name="a"/>)", R"(<AnimationDefinition name="z" duration="long"/>)",
        R"(<AnimationDefinition name="z"><Affector interpolator="double"/></AnimationDefinition>)",
        R"(<AnimationDefinition name="z"><Affector interpolator="int"><KeyFrame position="nan"/>
           </Affector></AnimationDefinition>)"};
    for (const char* definition : failing) {
        // The definition of "b" comes before the faulty one, so it must be there after the
        // exception.
        EXPECT_ANY_THROW(load(R"(<AnimationDefinition name="b"/>)" + std::string(definition)));
        manager().destroyAnimation("b");
        // With "b" gone, a count of 2 means that a partly read "z" stayed beside "a". It has to
        // go, as the next definition uses the same name.
        if (manager().getNumAnimations() == 2) manager().destroyAnimation("z");
    }
    EXPECT_EQ(log.countOf("loading of animations from file 'some.xml' has failed."), 4u);
    EXPECT_EQ(manager().getAnimation("a"), a);
    EXPECT_THROW(manager().loadAnimationsFromXML("missing.xml"), FileIOException);
}

TEST_F(AnimationTest, EachTypeIsInterpolatedInItsOwnWay) {
    // For numbers, absolute is value1 + (value2 - value1) * position, relative adds the base to
    // that, and multiplied is base * (1 + 2 * position). Whole numbers lose their fraction: for
    // uint at 0.25, 0.75 becomes 0 and 5 * 1.5 = 7.5 becomes 7. Results stop at the limits of the
    // type, as with the largest int or a colour channel at FF. String changes from value1 to
    // value2 at 0.5.
    const struct {
        const char *type, *base, *value1, *value2;
        float position;
        const char *absolute, *relative;
        // the base value times a factor between 1 and 3; String and bool keep the base value
        const char* multiplied;
    } cases[] = {
        {"String", "x", "a", "b", 0.25f, "a", "xa", "x"},
        {"String", "x", "a", "b", 0.5f, "b", "xb", "x"},
        {"bool", "True", "False", "True", 0.25f, "False", "False", "True"},
        {"float", "3", "0", "1", 0.5f, "0.5", "3.5", "6"},
        {"int", "-3", "0", "3", 0.5f, "1", "-2", "-6"},
        {"int", "2147483647", "3", "3", 0.007f, "3", "2147483647", "2147483647"},
        {"uint", "5", "0", "3", 0.25f, "0", "5", "7"},
        {"Size", "w:1 h:2", "w:0 h:2", "w:4 h:4", 0.5f, "w:2 h:3", "w:3 h:5", "w:2 h:4"},
        {"Point", "x:1 y:2", "x:0 y:2", "x:4 y:4", 0.5f, "x:2 y:3", "x:3 y:5", "x:2 y:4"},
        {"Vector3", "x:1 y:2 z:3", "x:0 y:2 z:0", "x:4 y:4 z:8", 0.5f, "x:2 y:3 z:4", "x:3 y:5 z:7",
         "x:2 y:4 z:6"},
        {"Rect", "l:1 t:2 r:3 b:4", "l:0 t:0 r:0 b:0", "l:2 t:4 r:6 b:8", 0.5f, "l:1 t:2 r:3 b:4",
         "l:2 t:4 r:6 b:8", "l:2 t:4 r:6 b:8"},
        {"colour", "40000000", "00000000", "FF0000FF", 1, "FF0000FF", "FF0000FF", "C0000000"},
        {"ColourRect", "40000000", "00000000", "tl:FF000000 tr:000000FF bl:00000000 br:00000000", 1,
         "tl:FF000000 tr:000000FF bl:00000000 br:00000000",
         "tl:FF000000 tr:400000FF bl:40000000 br:40000000",
         "tl:C0000000 tr:C0000000 bl:C0000000 br:C0000000"},
        {"UDim", "{0.5,3}", "{0,0}", "{1,8}", 0.25f, "{0.25,2}", "{0.75,5}", "{0.75,4.5}"},
        {"UVector2", "{{1,2},{3,4}}", "{{0,0},{0,0}}", "{{2,4},{6,8}}", 0.5f, "{{1,2},{3,4}}",
         "{{2,4},{6,8}}", "{{2,4},{6,8}}"},
        {"URect", "{{1,2},{3,4},{5,6},{7,8}}", "", "{{2,4},{6,8},{10,12},{14,16}}", 0.5f,
         "{{1,2},{3,4},{5,6},{7,8}}", "{{2,4},{6,8},{10,12},{14,16}}",
         "{{2,4},{6,8},{10,12},{14,16}}"},
        {"UBox", "{top:{1,2},left:{3,4},bottom:{5,6},right:{7,8}}", "",
         "{top:{2,4},left:{6,8},bottom:{10,12},right:{14,16}}", 0.5f,
         "{top:{1,2},left:{3,4},bottom:{5,6},right:{7,8}}",
         "{top:{2,4},left:{6,8},bottom:{10,12},right:{14,16}}",
         "{top:{2,4},left:{6,8},bottom:{10,12},right:{14,16}}"},
    };
    for (const auto& c : cases) {
        const Interpolator& i = *manager().getInterpolator(c.type);
        EXPECT_EQ(i.interpolateAbsolute(c.value1, c.value2, c.position), c.absolute) << c.type;
        EXPECT_EQ(i.interpolateRelative(c.base, c.value1, c.value2, c.position), c.relative)
            << c.type;
        EXPECT_EQ(i.interpolateRelativeMultiply(c.base, "1", "3", c.position), c.multiplied)
            << c.type;
    }
    EXPECT_THROW(manager().getInterpolator("double"), UnknownObjectException);
    Interpolator* const boolean = manager().getInterpolator("bool");
    // The name of the type is the key, so a second "bool" is refused until the first has been
    // removed.
    EXPECT_THROW(manager().addInterpolator(boolean), AlreadyExistsException);
    manager().removeInterpolator(boolean);
    EXPECT_THROW(manager().getInterpolator("bool"), UnknownObjectException);
    EXPECT_THROW(manager().removeInterpolator(boolean), UnknownObjectException);
}

// A quarter of the way from 0 to 10, linear gives 2.5, accelerating 10 * 0.25 * 0.25 = 0.625,
// decelerating 10 * sqrt(0.25) = 5, and discrete stays at 0 until the next key frame is reached.
TEST_F(AnimationTest, TheKeyFramesAroundThePositionGiveTheValue) {
    Animation* const animation = manager().createAnimation("a");
    animation->setDuration(4);
    Affector* const affector = animation->createAffector("Text", "float");
    affector->createKeyFrame(1, "0", KeyFrame::Discrete);
    KeyFrame* const last = affector->createKeyFrame(2, "10");
    AnimationInstance* const instance = manager().instantiateAnimation(animation);
    instance->setTarget(window);
    // Applies a position without starting the instance, so no time has to pass.
    const auto textAt = [&](float position) {
        instance->setPosition(position);
        instance->apply();
        return window->getText();
    };

    const std::pair<KeyFrame::Progression, const char*> quarterWay[] = {
        {KeyFrame::Linear, "2.5"},
        {KeyFrame::QuadraticAccelerating, "0.625"},
        {KeyFrame::QuadraticDecelerating, "5"},
        {KeyFrame::Discrete, "0"}};
    // The progression of the later key frame rules the way to it. The first one is Discrete
    // throughout, which does not disturb the other progressions. Before the first key frame and
    // after the last, the nearest value holds.
    for (const auto& [progression, text] : quarterWay) {
        last->setProgression(progression);
        EXPECT_EQ(textAt(0.5f), "0");
        EXPECT_EQ(textAt(1.25f), text);
        EXPECT_EQ(textAt(2), "10");
        EXPECT_EQ(textAt(3), "10");
    }

    // A position can hold one key frame and has to be finite. Refused calls leave the count as it
    // was.
    EXPECT_THROW(last->moveToPosition(1), InvalidRequestException);
    EXPECT_THROW(affector->createKeyFrame(2), InvalidRequestException);
    EXPECT_THROW(affector->createKeyFrame(std::numeric_limits<float>::infinity()),
                 InvalidRequestException);
    EXPECT_EQ(affector->getNumKeyFrames(), 2u);
    // The move makes this key frame the first. The one at 1 is now the later of the two, and its
    // Discrete progression holds "10" at 0.5, where a linear one would give "5".
    last->moveToPosition(0);
    EXPECT_EQ(affector->getKeyFrameAtIdx(0), last);
    EXPECT_EQ(textAt(0.5f), "10");
    affector->destroyKeyFrame(last);
    EXPECT_EQ(textAt(0.5f), "0");
}

// Landing exactly on the end is not yet a loop: 0.75 + 0.25 stays at 1. A step to 1.25 wraps to
// 0.25 in Loop and turns back to 0.75 in Bounce. From there a step of 1 goes to -0.25 and turns
// again to 0.25. A duration of 0 and steps far too long for the duration give position 0 without
// events.
TEST_F(AnimationTest, TheReplayModeSaysWhatComesAtTheEnd) {
    constexpr float Endless = std::numeric_limits<float>::infinity();
    const struct {
        Animation::ReplayMode mode;
        float duration;
        std::vector<float> steps;
        float position;
        const char* events;
    } cases[] = {
        {Animation::Once, 2, {1.5f}, 1.5f, ""},
        {Animation::Once, 2, {1.5f, 1, 1}, 2, "w:AnimationStopped w:AnimationEnded"},
        {Animation::Loop, 1, {0.75f, 0.25f}, 1, ""},
        {Animation::Loop, 1, {0.75f, 0.5f}, 0.25f, "w:AnimationLooped"},
        {Animation::Bounce, 1, {0.75f, 0.5f}, 0.75f, "w:AnimationLooped"},
        {Animation::Bounce, 1, {0.75f, 0.5f, 1}, 0.25f, "w:AnimationLooped w:AnimationLooped"},
        {Animation::Bounce, 1, {2.25f}, 0.25f, "w:AnimationLooped w:AnimationLooped"},
        {Animation::Loop, 0, {1}, 0, ""},
        {Animation::Bounce, 0, {1, 1}, 0, ""},
        {Animation::Loop, 1, {1e9f}, 0, ""},
        {Animation::Bounce, 1, {Endless}, 0, ""},
    };
    EventLog events;
    events.listen(window, {"AnimationStopped", "AnimationEnded", "AnimationLooped"});
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "mode " << c.mode << " for " << c.duration << " s, "
                                        << c.steps.size() << " steps from " << c.steps[0]);
        AnimationInstance* const instance = play(makeMove("a", c.mode, c.duration), window);
        for (const float step : c.steps) instance->step(step);
        // An exact comparison works because the steps are sums of binary fractions.
        EXPECT_EQ(instance->getPosition(), c.position);
        EXPECT_FLOAT_EQ(xOf(window), 100 * c.position);
        EXPECT_EQ(events.take(), c.events);
        // Frees the name "a" for the next case and takes the instance along.
        manager().destroyAnimation("a");
    }

    AnimationInstance* const instance = play(makeMove("a", Animation::Bounce), window);
    instance->step(1.25f);
    events.take();
    // The step before left it running backwards. If start() kept that direction, the next step
    // would turn at 0 and fire "AnimationLooped".
    instance->start(false);
    instance->step(0.5f);
    EXPECT_EQ(events.take(), "") << "it runs forwards again";
}

// A limit of -1 is off. Steps above the skip limit are dropped, while one equal to it is played.
// Skipping comes before cutting, so 0.75 with both limits plays 0 and not 0.125. Both limits look
// at the step before the speed is applied: 0.5 passes a limit of 0.5 although it moves the
// position by 1.
TEST_F(AnimationTest, LongStepsAreSkippedOrCut) {
    const struct {
        float skip, clamp, step, played;
    } cases[] = {{-1, -1, 0.75f, 0.75f},   {0.5f, -1, 0.75f, 0},
                 {0.5f, -1, 0.5f, 0.5f},   {-1, 0.125f, 0.75f, 0.125f},
                 {0.5f, 0.125f, 0.75f, 0}, {0.5f, 0.125f, 0.25f, 0.125f}};
    // A duration of 10 keeps the largest position, 2 * 0.75 = 1.5, far from the loop.
    AnimationInstance* const instance = play(makeMove("a", Animation::Loop, 10), window);
    instance->setSpeed(2);
    for (const auto& c : cases) {
        instance->setMaxStepDeltaSkip(c.skip);
        instance->setMaxStepDeltaClamp(c.clamp);
        instance->start(false);
        instance->step(c.step);
        EXPECT_EQ(instance->getPosition(), 2 * c.played) << c.skip << " " << c.clamp;
    }
    EXPECT_THROW(instance->step(-1), InvalidRequestException);
    EXPECT_THROW(instance->setSpeed(0), InvalidRequestException);
    manager().destroyAnimationInstance(instance);
    EXPECT_EQ(manager().getNumAnimationInstances(), 0u);
    EXPECT_THROW(manager().destroyAnimationInstance(instance), InvalidRequestException);
}

// Each case destroys something in the middle of a pulse, from a handler that the animation itself
// has set off. The pulse must still finish and serve the other instance.
TEST_F(AnimationTest, HandlersMayDestroyWhatIsBeingPlayed) {
    Window* const other = add("other");
    const struct {
        const char* what;
        const char* event;
        std::function<void(AnimationInstance*)> work;
    } cases[] = {
        {"instance", "AnimationLooped",
         [](AnimationInstance* instance) { manager().destroyAnimationInstance(instance); }},
        {"definition", "AnimationLooped", [](auto*) { manager().destroyAnimation("a"); }},
        {"definition as it writes", "Moved", [](auto*) { manager().destroyAnimation("a"); }},
        {"window as it writes", "Moved", [](auto*) { windows().destroyWindow("target"); }},
        {"affector as it writes", "Moved",
         [](AnimationInstance* instance) {
             Animation* const definition = instance->getDefinition();
             definition->destroyAffector(definition->getAffectorAtIdx(0));
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Animation* const animation = makeMove("a", Animation::Loop);
        // This second affector comes after the moving one, so there is work left when a "Moved"
        // handler destroys things.
        animation->createAffector("Alpha", "float")->createKeyFrame(0, "1");
        AnimationInstance* const instance = play(animation, add("target"));
        AnimationInstance* const next = play(makeMove("next", Animation::Loop), other);
        bool called = false;
        Then then{[&] {
            // The flag is set before the work runs, so an event fired again, even from within the
            // work, does not destroy twice.
            if (!std::exchange(called, true)) c.work(instance);
        }};
        // Declared after `then`, the connection ends before the object it calls is destroyed.
        const Event::ScopedConnection connection =
            instance->getEventReceiver()->subscribeEvent(c.event, {&Then::onEvent, &then});

        pulse(1.5f);
        EXPECT_TRUE(called);
        pulse(0.25f);
        // The untouched instance gets both pulses in full: 1.5 wraps to 0.5, and 0.25 more makes
        // 0.75.
        EXPECT_FLOAT_EQ(next->getPosition(), 0.75f);
        EXPECT_FLOAT_EQ(xOf(other), 75);

        // Once the window is really gone, a further pulse must find no instance that still moves
        // it. Only `next` may be running.
        windows().destroyWindow("target");
        windows().cleanDeadPool();
        pulse(0.125f);
        for (size_t i = 0; i < manager().getNumAnimationInstances(); ++i)
            EXPECT_EQ(manager().getAnimationInstanceAtIdx(i)->isRunning(),
                      manager().getAnimationInstanceAtIdx(i) == next);
        // Destroying a definition destroys its instances too, and it frees the names for the next
        // case.
        while (manager().getNumAnimations())
            manager().destroyAnimation(manager().getAnimationAtIdx(0));
        EXPECT_EQ(manager().getNumAnimationInstances(), 0u);
    }
}

// The handler runs while the first run is ending, and that ending must not undo the new start. The
// second pulse then plays from 0 to 0.5, which is x = 50.
TEST_F(AnimationTest, AnEndedAnimationMayBeStartedAnewByItsHandler) {
    AnimationInstance* const instance = play(makeMove("a", Animation::Once), window);
    Then again{[&] { instance->start(false); }};
    window->subscribeEvent("AnimationEnded", {&Then::onEvent, &again});
    pulse(2);
    pulse(0.5f);
    EXPECT_FLOAT_EQ(xOf(window), 50);
    EXPECT_TRUE(instance->isRunning());
}

// The failing instance is created first, so its error would hold up the other one if it ended the
// pulse.
TEST_F(AnimationTest, AnAnimationThatFailsStopsAlone) {
    Animation* const failing = manager().createAnimation("failing");
    failing->setDuration(1);
    failing->createAffector("NoSuchProperty", "float")->createKeyFrame(0, "1");
    AnimationInstance* const failed = play(failing, window);
    play(makeMove("a", Animation::Loop), window);
    EXPECT_TRUE(pulse(0.5f));
    EXPECT_FALSE(failed->isRunning());
    EXPECT_FLOAT_EQ(xOf(window), 50);
}

TEST_F(AnimationTest, AutoStartWaitsForATarget) {
    Animation* const animation = makeMove("a", Animation::Loop);
    animation->setAutoStart(true);
    AnimationInstance* const instance = manager().instantiateAnimation(animation);
    instance->setTargetWindow(nullptr);
    EXPECT_FALSE(instance->isRunning());
    instance->setTargetWindow(window);
    EXPECT_TRUE(instance->isRunning());
}

// The second pulse would wrap 1.25 to 0.25 and put the window at 25. As the handler destroys the
// instance at the loop, that value is never written.
TEST_F(AnimationTest, WhatAHandlerDestroysMovesItsWindowNoFurther) {
    AnimationInstance* const instance = play(makeMove("a", Animation::Loop), window);
    Then destroy{[&] { manager().destroyAnimationInstance(instance); }};
    window->subscribeEvent("AnimationLooped", {&Then::onEvent, &destroy});
    pulse(0.5f);
    EXPECT_FLOAT_EQ(xOf(window), 50);
    pulse(0.75f);
    EXPECT_FLOAT_EQ(xOf(window), 50);
}

TEST_F(AnimationTest, ANewTargetStartsFromItsOwnValues) {
    Animation* const brighter = manager().createAnimation("brighter");
    brighter->setDuration(4);
    Affector* const affector = brighter->createAffector("Alpha", "float");
    affector->setApplicationMethod(Affector::Relative);
    affector->createKeyFrame(0, "0");
    affector->createKeyFrame(4, "1");
    Window* const other = add("other");
    window->setAlpha(0.125f);
    other->setAlpha(0.5f);
    AnimationInstance* const instance = play(brighter, window);
    pulse(1);
    EXPECT_FLOAT_EQ(window->getAlpha(), 0.375f);
    instance->setTarget(other);
    pulse(0.5f);
    EXPECT_FLOAT_EQ(window->getAlpha(), 0.375f);
    EXPECT_FLOAT_EQ(other->getAlpha(), 0.875f);
}

TEST_F(AnimationTest, KeyFramesStandInTheOrderOfTheirPositions) {
    Animation* const animation = manager().createAnimation("a");
    Affector* const affector = animation->createAffector("Alpha", "float");
    KeyFrame* const late = affector->createKeyFrame(3, "1");
    KeyFrame* const early = affector->createKeyFrame(1, "0");
    EXPECT_EQ(affector->getKeyFrameAtIdx(0), early);
    EXPECT_EQ(affector->getKeyFrameAtIdx(1), late);
    EXPECT_THROW(affector->getKeyFrameAtIdx(2), InvalidRequestException);
    EXPECT_THROW(affector->createKeyFrame(3), InvalidRequestException);
    EXPECT_THROW(early->moveToPosition(3), InvalidRequestException);
    // Moving past the other key frame changes the order, so `early` now has index 1 and its old
    // position is empty.
    early->moveToPosition(5);
    EXPECT_EQ(early->getPosition(), 5);
    EXPECT_EQ(affector->getKeyFrameAtIdx(1), early);
    EXPECT_EQ(affector->getKeyFrameAtPosition(5), early);
    EXPECT_THROW(affector->getKeyFrameAtPosition(1), InvalidRequestException);

    Affector* const second = animation->createAffector();
    // An affector destroys only key frames of its own, and `late` belongs to the first one.
    EXPECT_THROW(second->destroyKeyFrame(late), InvalidRequestException);
    affector->destroyKeyFrame(late);
    EXPECT_EQ(affector->getNumKeyFrames(), 1u);
    EXPECT_EQ(animation->getAffectorAtIdx(1), second);
    EXPECT_THROW(animation->getAffectorAtIdx(2), InvalidRequestException);
    // Later affectors move down by one index when an earlier one goes.
    animation->destroyAffector(affector);
    EXPECT_EQ(animation->getAffectorAtIdx(0), second);
    EXPECT_THROW(animation->destroyAffector(affector), InvalidRequestException);

    // Event and action together identify a subscription, so one event may have several actions,
    // and removing one leaves the others.
    animation->defineAutoSubscription("Moved", "Start");
    animation->defineAutoSubscription("Moved", "Stop");
    EXPECT_THROW(animation->defineAutoSubscription("Moved", "Stop"), InvalidRequestException);
    animation->undefineAutoSubscription("Moved", "Start");
    EXPECT_THROW(animation->undefineAutoSubscription("Moved", "Start"), InvalidRequestException);
}

}  // namespace
}  // namespace GUI
