/*
 * Drives the dialog where a new player picks one of six camps and a name. The camp tests read the
 * selected icon, the sparkling icon and the hero's picture separately, since the selection changes
 * at once while the picture follows after a fade. The name tests cover drawing a name, a table
 * that has none, and typing.
 */
#include "game/shell/login/CInitmilitaryDlg.h"

#include <algorithm>
#include <utility>

#include "config/game.h"
#include "game/shell/ui/CGameUImanager.h"
#include "GUI/include/GestureRecognizers.h"
#include "GUI/include/Window.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/ScreenTest.h"

namespace {

constexpr int CampCount = 6;
constexpr const char* Hero = "initmilitary/image";

class CInitmilitaryDlgTest : public ScreenTest {
protected:
    // Feeds a recognizer of its own and hands it straight to the dialog. The way is made in two
    // moves, so Pan(100, 0) goes to (10, 0) and then to (100, 0), with frames between them.
    void Pan(float x, float y) {
        GUI::Gesture::GUIPanGestureRecognizer pan;
        GUI::MouseEventArgs e(dialog.GetWindow());
        pan.onMouseButtonDown(e);
        for (const float part : {0.1F, 1.0F}) {
            Frames(2);
            e.position = {part * x, part * y};
            pan.onMouseMove(e);
        }
        dialog.HandleDragEvent(GUI::GestureEventArgs(&pan));
    }

    // Returns the first selected icon, or 0 if none is selected.
    int Camp() {
        for (int camp = 1; camp <= CampCount; ++camp)
            if (PropertyOf("initmilitary/icon" + std::to_string(camp), "Selected") == "True")
                return camp;
        return 0;
    }

    // The camp whose icon sparkles; 0 unless there is exactly one.
    int SparklingCamp() {
        int found = 0, count = 0;
        for (int camp = 1; camp <= CampCount; ++camp)
            if (CGameUImanager::GetInstance()->IsWindowHaveEffect(
                    &WindowOf("initmilitary/icon" + std::to_string(camp)))) {
                found = camp;
                ++count;
            }
        return count == 1 ? found : 0;
    }

    CInitmilitaryDlg& dialog = Open<CInitmilitaryDlg>();
};

TEST_F(CInitmilitaryDlgTest, ADragToTheSideStepsRoundTheCampsOneAtATime) {
    const int drawn = Camp();
    EXPECT_EQ(SparklingCamp(), drawn);
    const std::string drawnHero = PropertyOf(Hero, "Image");
    const std::string drawnStory = TextOf("initmilitary/platform/description");
    // The camp after the drawn one, with 6 followed by 1: 6 % 6 + 1 = 1. It is never the drawn one
    // itself, so the story has to change.
    Tap("initmilitary/icon" + std::to_string(drawn % CampCount + 1));
    Wait(1000);
    EXPECT_NE(TextOf("initmilitary/platform/description"), drawnStory);
    Tap("initmilitary/icon" + std::to_string(drawn));
    Wait(1000);
    EXPECT_EQ(PropertyOf(Hero, "Image"), drawnHero);

    Tap("initmilitary/icon1");
    Wait(1000);
    const std::string firstHero = PropertyOf(Hero, "Image");
    // A vertical drag must not change the camp.
    Pan(0, 100);
    EXPECT_EQ(Camp(), 1);

    // A drag to the right steps back, from 1 round to 6; the one to the left further down steps
    // from 6 on to 1.
    Pan(100, 0);
    EXPECT_EQ(Camp(), CampCount);
    EXPECT_EQ(PropertyOf(Hero, "Image"), firstHero) << "it fades out first";
    Pan(100, 0);
    float faintest = 1;
    // Frames() runs after each look at the window, so the loop catches the lowest alpha of 60
    // frames. By its end the fade has to be complete.
    for (int frame = 0; frame < 60; ++frame, Frames())
        faintest = std::min(faintest, WindowOf(Hero).getAlpha());
    EXPECT_LT(faintest, 0.5f);
    EXPECT_EQ(WindowOf(Hero).getAlpha(), 1);
    EXPECT_EQ(Camp(), CampCount) << "the second drag came during the motion";
    EXPECT_NE(PropertyOf(Hero, "Image"), firstHero);

    Pan(-100, 0);
    Wait(1000);
    EXPECT_EQ(Camp(), 1);
    EXPECT_EQ(SparklingCamp(), 1);
    EXPECT_EQ(PropertyOf(Hero, "Image"), firstHero);
}

TEST_F(CInitmilitaryDlgTest, EachOfSeveralQuickTapsDrawsAName) {
    Play("show initmilitary/randombutton");
    EXPECT_NE(TextOf("initmilitary/nameback/nametext"), "") << "one is proposed at once";
    const GUI::Rect& dice = WindowOf("initmilitary/randombutton").getUnclippedOuterRect();
    for (int tap = 0; tap < 4; ++tap) {
        const std::string name = TextOf("initmilitary/nameback/nametext");
        // Each tap takes only eight frames, four after each touch, so the next one follows
        // quickly.
        for (const platform::Finger finger : {platform::Finger::Down, platform::Finger::Up}) {
            Touch(finger, dice.d_left + 20, dice.d_top + 20);
            Frames(4);
        }
        EXPECT_NE(TextOf("initmilitary/nameback/nametext"), name);
    }
}

TEST_F(CInitmilitaryDlgTest, ATableWithoutNamesLeavesTheOneInTheBox) {
    AlteredRecords tables;
    auto& counts = tables.Alter(dravel::gsp::game::GetcrannameTableInstance(), 0);
    for (std::wstring* count : {&counts.first, &counts.middle}) {
        // Only one of the two counts is zero at a time, because the old value is put back at the
        // end of each round. Either zero alone must prevent a draw.
        const std::wstring before = std::exchange(*count, L"0");
        WindowOf("initmilitary/nameback/nametext").setText("Wendel");
        Tap("initmilitary/randombutton");
        EXPECT_EQ(TextOf("initmilitary/nameback/nametext"), "Wendel");
        *count = before;
    }
}

TEST_F(CInitmilitaryDlgTest, ATypedNameHasNoSpacesAndSevenLettersAtMost) {
    GUI::Window& box = WindowOf("initmilitary/nameback/nametext");
    box.setText("");
    box.activate();
    // Without its spaces the input is "WendelTall", and the first seven letters of that are
    // "WendelT". The box is activated first so that the letters go to it.
    for (const char16_t letter : std::u16string(u"Wen del Tall"))
        CGameUImanager::GetInstance()->ChnInjectChar(letter);
    EXPECT_EQ(box.getText(), "WendelT");
}

}  // namespace
