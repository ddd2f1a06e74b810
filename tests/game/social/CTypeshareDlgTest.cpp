/*
 * Drives the dialog in which a player edits a proposed text and posts it through the platform's
 * adapter. Share starts a proposal, and the tests let three frames pass before they look at the
 * box. The enter button then hands over the text and closes the dialog, but an empty text only
 * brings up a tip.
 */
#include "game/social/CTypeshareDlg.h"

#include <gmock/gmock.h>

#include "config/task.h"
#include "game/shell/CGameApplication.h"
#include "tests/game/AlteredRecords.h"
#include "tests/game/social/SocialScreens.h"
#include "util/PlatformWeiboAdapter.h"

namespace {

constexpr const char* ImageNote = "typeshare/case/chat/editback/image";
constexpr const char* LettersLeft = "typeshare/case/chat/editback/text";

using CTypeshareDlgTest = SocialScreens;

TEST_F(CTypeshareDlgTest, ProposesATextCountsItsLettersAndPostsIt) {
    CTypeshareDlg::Share(CTypeshareDlg::Hero, L"关羽");
    Frames(3);
    EXPECT_EQ(TextOf("typeshare/edit"), "Look who joined my troop: 关羽!");
    // The proposal has 29 letters, with each Chinese character counted as one, and 140 - 29 = 111.
    EXPECT_EQ(TextOf(LettersLeft), "111 letters left");
    EXPECT_TRUE(IsShown(ImageNote));
    CTypeshareDlg::Share(CTypeshareDlg::Hero, L"张飞");
    Frames(3);
    EXPECT_EQ(TextOf("typeshare/edit"), "Look who joined my troop: 张飞!");

    Type("typeshare/edit", "");
    Tap("typeshare/case/enter");
    EXPECT_EQ(LastTip(), MessageText(414));

    // This is 10 letters over the limit: the counter stops at 0 instead of going below it, and
    // only the first 140 letters are posted.
    Type("typeshare/edit", std::string(150, 'x'));
    EXPECT_EQ(TextOf(LettersLeft), "0 letters left");
    Tap("typeshare/case/enter");
    EXPECT_EQ(PlatformWeiboAdapter::info, std::wstring(140, L'x'));
    EXPECT_FALSE(IsShown("typeshare"));
}

TEST_F(CTypeshareDlgTest, ARepostHasNoPictureAndNamesItsPost) {
    AlteredRecords records;
    auto& kind =
        records.Alter(dravel::gsp::task::GetcweiboconfigTableInstance(), CTypeshareDlg::Troop);
    // The forwardid is set on both turns, which shows that msgtype alone decides whether the post
    // is named. The record still says repost after the loop, and the check of the picture below
    // relies on that.
    for (const bool repeats : {false, true}) {
        kind.msgtype = repeats;
        kind.forwardid = L"p7";
        CTypeshareDlg::Share(CTypeshareDlg::Troop, {});
        Frames(3);
        Type("typeshare/edit", "Look");
        testing::internal::CaptureStderr();
        Tap("typeshare/case/enter");
        EXPECT_THAT(testing::internal::GetCapturedStderr(),
                    testing::HasSubstr(repeats ? "Shared with post p7: Look" : "Shared: Look"));
    }
    CTypeshareDlg::Share(CTypeshareDlg::Troop, {});
    Frames(3);
    EXPECT_FALSE(IsShown(ImageNote));
    Tap("typeshare/case/cancel");
    EXPECT_FALSE(IsShown("typeshare"));
}

TEST_F(CTypeshareDlgTest, AScreenshotThatNobodyAskedForProposesNothing) {
    Allow("there is no record");
    // No proposal has been started, so the finished screenshot finds no record for kind 0. The
    // complaint about it is allowed above, and the box must stay empty.
    PlatformWeiboAdapter::weiboType = 0;
    GetGameApplication()->setScreenShotCompleted();
    Frames(3);
    EXPECT_EQ(TextOf("typeshare/edit"), "");
}

}  // namespace
