/*
 * Takes message tips through their life with injected time pulses and taps, and checks their
 * fading, height, size and end. The fixture registers a tip type with a rich editbox inside it,
 * and show() makes a tip of the wanted kind under the name "tip". The tests inject the time
 * themselves, so the sum of the pulses since a tip was made or reset tells which phase it has to
 * be in.
 */
#include "GUI/include/elements/MessageTip.h"

#include "tests/GUI/elements/RichText.h"

namespace GUI {
namespace {

class MessageTipTest : public RichText {
protected:
    MessageTipTest() {
        addFont("simhei-12");
        addType("Test/MessageTip", "GUI/MessageTip",
                {{{"Test/RichEditbox",
                   MessageTip::RichEditboxNameSuffix,
                   {{0, 0}, {0, 0}, {1, 0}, {1, 0}}}}});
    }

    MessageTip* show(TipType type) {
        auto* const tip =
            static_cast<MessageTip*>(make("tip", sheet, Rect(300, 0, 620, 20), "Test/MessageTip"));
        tip->SetTipsType(type);
        tip->setText("<T t=\"Hello\"/>");
        return tip;
    }
    static bool isThere() { return windows().isWindowPresent("tip"); }
};

TEST_F(MessageTipTest, FadesAndEndsInItsTime) {
    const struct {
        TipType type;
        float fades, ends;
    } cases[] = {{FloatingTip, 1, 2}, {BoardTip, 3, 4}};
    for (const auto& c : cases) {
        MessageTip* const tip = show(c.type);
        log.listen(tip, {"StartFade"});
        // The first pulse lands halfway through the fade-in. The later ones stop 0.1 s before and
        // 0.1 s after each limit: for FloatingTip at 0.9 and 1.1 s, then at 1.9 and 2.1 s.
        system().injectTimePulse(0.1f);
        EXPECT_FLOAT_EQ(tip->getAlpha(), 0.5f);
        system().injectTimePulse(c.fades - 0.2f);
        EXPECT_EQ(tip->getAlpha(), 1);
        EXPECT_EQ(log.take(), "");
        system().injectTimePulse(0.2f);
        system().injectTimePulse(c.ends - c.fades - 0.2f);
        EXPECT_EQ(log.take(), "tip:StartFade");
        EXPECT_TRUE(isThere());
        system().injectTimePulse(0.2f);
        EXPECT_FALSE(isThere());
    }
}

TEST_F(MessageTipTest, CanStayOn) {
    MessageTip* const tip = show(FloatingTip);
    log.listen(tip, {"StartFade"});
    system().injectTimePulse(1.5f);
    // At 1.5 s the tip is already fading and starts over. It fades a second time and is gone 1.9 s
    // later, sooner than the 2 s of a fresh one.
    tip->StayOn();
    system().injectTimePulse(1.5f);
    EXPECT_EQ(log.take(), "tip:StartFade tip:StartFade");
    EXPECT_TRUE(isThere());
    system().injectTimePulse(0.4f);
    EXPECT_FALSE(isThere());
}

TEST_F(MessageTipTest, CanBeginAnew) {
    MessageTip* const tip = show(BoardTip);
    log.listen(tip, {"StartFade"});
    for (int time = 0; time < 2; ++time) {
        tip->InitSysMsgParamter();
        EXPECT_EQ(tip->getText(), "");
        system().injectTimePulse(0.1f);
        EXPECT_FLOAT_EQ(tip->getAlpha(), 0.5f);
        // This makes 1.9 s, when a BoardTip would not fade yet, so the reset has also brought back
        // the times of a FloatingTip.
        system().injectTimePulse(1.8f);
        EXPECT_EQ(log.take(), "tip:StartFade");
    }
    system().injectTimePulse(0.2f);
    EXPECT_FALSE(isThere());
}

TEST_F(MessageTipTest, GlidesUpToItsHeight) {
    MessageTip* const tip = show(FloatingTip);
    const auto frame = [&] {
        system().injectTimePulse(0.01f);
        return tip->getYPosition().d_scale;
    };
    EXPECT_EQ(frame(), 0.5f);
    tip->SetTargetHeight(0.4f);
    // The glide starts close to its target and moves 0.007 a frame. 0.396 is past the target, so
    // the next frame settles on exactly 0.4.
    EXPECT_FLOAT_EQ(frame(), 0.403f);
    EXPECT_FLOAT_EQ(frame(), 0.396f);
    EXPECT_EQ(frame(), 0.4f);
    EXPECT_EQ(frame(), 0.4f);
    tip->InitSysMsgParamter();
    EXPECT_EQ(frame(), 0.5f) << "where a new one is";
    tip->SetTipsType(BoardTip);
    tip->SetTargetHeight(0.1f);
    EXPECT_FLOAT_EQ(frame(), 0.193f) << "this type begins higher up";
}

TEST_F(MessageTipTest, TakesTheSizeOfItsText) {
    MessageTip* const tip = show(FloatingTip);
    EXPECT_EQ(tip->getPixelSize(), Size(320, 31));
    EXPECT_EQ(tip->getRichEditbox()->getFont()->getName(), "simhei-12");
    tip->disable();
    tip->setText("<T t=\"Hi\"/>");
    EXPECT_EQ(tip->getPixelSize(), Size(34, 28));
    tip->SetTipsType(BoardTip);
    EXPECT_EQ(tip->getPixelSize(), Size(824, 40));
    tip->InitSysMsgParamter();
    EXPECT_EQ(tip->getPixelSize(), Size(34, 35));
    // The box keeps its lines, although the reset empties the tip's own text.
    EXPECT_EQ(lines(*tip->getRichEditbox()), "Hi");
}

TEST_F(MessageTipTest, AFloatingOneGoesAtATap) {
    show(FloatingTip);
    tap(310, 5);
    EXPECT_FALSE(isThere());
    system().renderGUI();
    log.listen(sheet, {"MouseButtonDown"});
    show(BoardTip);
    tap(310, 5);
    EXPECT_TRUE(isThere());
    EXPECT_EQ(log.take(), "sheet:MouseButtonDown") << "the touch goes through it";
    // The BoardTip has survived the tap, so its name has to be freed for the next tip.
    windows().destroyWindow("tip");
    show(FloatingTip)->getRichEditbox()->setMousePassThroughEnabled(true);
    tap(310, 5);
    EXPECT_FALSE(isThere()) << "beside its text";
}

}  // namespace
}  // namespace GUI
