// The window renderers of dialogs, tooltips and progress bars.
#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/FrameWindow.h"
#include "GUI/include/elements/ProgressBarTwoValue.h"
#include "GUI/include/elements/Tooltip.h"
#include "tests/GUI/Skins.h"

namespace GUI {
namespace {

// The looks of dialogs, tips and progress bars are checked by where their parts land in a 100 by
// 40 widget. Each test shows a widget with a look of named images and areas, changes its state,
// and compares the drawing or the sizes that follow from the areas. The widget's state decides
// which image and which area are used, so the tests list just the names they need.
TEST_F(Skins, AFrameShowsItsPartsAndPlacesItsContent) {
    addFont("hkhb-14");
    addLook("Test/Title", states("Active Inactive"));
    auto* const frame = show<FrameWindow>(
        "GUI/FrameWindow", "Skin/FrameWindow",
        "<Child type='GUI/Titlebar' nameSuffix='__auto_titlebar__' renderer='Skin/Titlebar' "
        "look='Test/Title'>" +
            inset(0, 0, 10, 20) +
            "</Child><Child type='GUI/PushButton' nameSuffix='__auto_closebutton__'/>" +
            states("ActiveWithTitleWithFrame InactiveWithTitleWithFrame ActiveNoTitleWithFrame "
                   "ActiveNoTitleNoFrame") +
            area("ClientWithTitleWithFrame", 5, 10, 5, 5) + area("ClientNoTitleWithFrame", 5) +
            area("ClientNoTitleNoFrame", 1));
    // The numbers of the area are the insets from left, top, right and bottom: 100 - 5 = 95 and 40
    // - 5 = 35.
    EXPECT_EQ(toWidget(frame->getUnclippedInnerRect()), Rect(5, 10, 95, 35));
    // The title bar is 90 by 20 and is placed from the corner of the content area, at 5 and 10. It
    // follows the frame's state with an image of its own.
    EXPECT_EQ(drawn(), "InactiveWithTitleWithFrame Inactive(5 10 95 30)");
    frame->activate();
    EXPECT_EQ(drawn(), "ActiveWithTitleWithFrame Active(5 10 95 30)");
    // Without a title, another area applies, so the content moves up from 10 to 5.
    frame->setTitleBarEnabled(false);
    EXPECT_EQ(toWidget(frame->getUnclippedInnerRect()), Rect(5, 5, 95, 35));
    EXPECT_EQ(drawn(), "ActiveNoTitleWithFrame");
    frame->setFrameEnabled(false);
    EXPECT_EQ(toWidget(frame->getUnclippedInnerRect()), Rect(1, 1, 99, 39));
    EXPECT_EQ(drawn(), "ActiveNoTitleNoFrame");
    frame->disable();  // the look has no image for this state
    EXPECT_EQ(drawn(), "");
    frame->enable();
    EXPECT_EQ(drawn(), "ActiveNoTitleNoFrame");
    frame->setRolledup(true);
    // A rolled up frame has no room for content, and its inner rectangle is empty.
    EXPECT_EQ(frame->getUnclippedInnerRect(), Rect());
    EXPECT_EQ(drawn(), "");
}

TEST_F(Skins, TipsAreAsLargeAsTheirTextAndItsMargins) {
    const std::string look = states("Enabled") + area("TextArea", 5, 3, 5, 4);
    auto* const tip = show<Tooltip>("GUI/Tooltip", "Skin/Tooltip", look);
    tip->setText("abc");
    // Three characters are 30 by 20. The margins add 5 + 5 across and 3 + 4 down, and the tooltip
    // takes this size as soon as its text is set.
    EXPECT_EQ(tip->getPixelSize(), Size(30 + 10, 20 + 7));
    windows().destroyWindow(tip);
    auto* const detail = show<CompnentTip>("GUI/CompnentTip", "Skin/CompnentTip", look);
    detail->setText("abc\nd");
    // The longest line gives the width and the two lines the height. The size is asked for with
    // getTextSize(), which includes the margins.
    EXPECT_EQ(detail->getTextSize(), Size(30 + 10, 40 + 7));
}

TEST_F(Skins, AProgressBarShowsThePartThatIsDone) {
    auto* const bar =
        show<ProgressBar>("GUI/ProgressBar", "Skin/ProgressBar",
                          states("Enabled FrameBack LabelText") + area("ProgressAreaFrameEnable"));
    const struct {
        const char* vertical;
        const char* reversed;
        const char* drawn;
    } cases[] = {
        {"False", "False", "Enabled(0 0 25 40)"},
        {"False", "True", "Enabled(75 0 100 40)"},
        {"True", "False", "Enabled(0 30 100 40)"},
        {"True", "True", "Enabled(0 0 100 10)"},
    };
    bar->setProgress(0.25f);
    for (const auto& c : cases) {
        bar->setProperty("VerticalProgress", c.vertical);
        bar->setProperty("ReversedProgress", c.reversed);
        EXPECT_EQ(drawn(), c.drawn + std::string(" LabelText"));
    }
    bar->setProgress(0);
    bar->SetFrameEnable(true);
    // At a progress of 0, the bar's own image is left out instead of being drawn with no width.
    EXPECT_EQ(drawn(), "FrameBack LabelText");
}

TEST_F(Skins, ASecondValueGrowsFromTheRight) {
    auto* const bar = show<ProgressBarTwoValue>(
        "GUI/ProgressBarTwoValue", "Skin/ProgressBarTwoValue",
        states("EnabledRedProgress_NoFrame DisabledRedProgress EnabledWhiteProgress_NoFrame "
               "Frame EnabledRedProgress_WithFrame EnabledWhiteProgress LabelText") +
            area("ProgressAreaFrameDisable") + area("ProgressAreaFrameEnable", 10));
    bar->setProgress(0.3f);
    EXPECT_EQ(drawn(), "EnabledRedProgress_NoFrame(0 0 30 40) LabelText");
    // The second value takes 20 pixels from the right, 80 to 100, and the gap between the two, 30
    // to 80, gets an image of its own.
    bar->setReverseProgress(0.2f);
    EXPECT_EQ(drawn(),
              "EnabledRedProgress_NoFrame(0 0 30 40) DisabledRedProgress(30 0 80 40) "
              "EnabledWhiteProgress_NoFrame(80 0 100 40) LabelText");
    bar->setProgress(0.9f);  // now the bars of the two values overlap
    // The bars share 80 to 90. No gap is left, so its image is missing, and the second value is
    // drawn later and lies on top.
    EXPECT_EQ(drawn(),
              "EnabledRedProgress_NoFrame(0 0 90 40) EnabledWhiteProgress_NoFrame(80 0 100 40) "
              "LabelText");
    bar->SetFrameEnable(true);
    // With a frame, the area is 80 pixels wide and begins at 10. The first bar ends at 10 + 0.9 *
    // 80 = 82, the second begins at 90 - 0.2 * 80 = 74, and the label keeps to the same area.
    EXPECT_EQ(drawn(),
              "Frame EnabledRedProgress_WithFrame(10 10 82 30) EnabledWhiteProgress(74 10 90 30) "
              "LabelText(10 10 90 30)");
}

}  // namespace
}  // namespace GUI
