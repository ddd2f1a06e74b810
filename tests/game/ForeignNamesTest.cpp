// Players' names are shown unchanged, also within sentences, whatever characters they contain.
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "app/GameWindows.h"
#include "demo/server/Client.h"
#include "demo/server/Friendships.h"
#include "game/home/CMessagetipsDlg.h"
#include "game/home/shared/Screens.h"
#include "game/social/CMsglistDlg.h"
#include "game/social/CNewChatDlg.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "game/stages/CFriendshipRewardDlg.h"
#include "game/stages/modes/CFragmentDlg.h"
#include "game/stages/modes/CXuezhanDlg.h"
#include "game/stages/modes/CZhanmoDlg.h"
#include "game/stages/modes/CZhanmofriendDlg.h"
#include "protocols/Helper.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"
#include "tests/game/AllScreens.h"
#include "tests/game/Screens.h"
#include "util/StringCover.h"

namespace {

using namespace dravel::gsp;

// The texts that windows show, by the name of the window. The number at the start of a row's name
// is left out.
using Texts = std::map<std::string, std::set<std::string>>;

// Another player, who sends messages to "master".
class Neighbour {
public:
    // Signs a second client into the same world as "captain", next to the game that plays
    // "master". The empty lambda drops whatever the server sends back, because only what arrives
    // at the master matters here.
    explicit Neighbour(Screens& game)
        : client_(game.World(), "captain", [](const aio::Protocol&) {}),
          master_(game.RoleOf("master").role.roleId) {
        // The entry is sent from the constructor, so that talk() finds the captain already in the
        // world.
        CEnterWorld entry;
        entry.roleId = game.RoleOf("captain").role.roleId;
        client_.receive(entry);
    }

    // Leaves a friend request, a letter and a chat line; only the first two name the master as
    // receiver. The texts do not contain the sender's name, so a name shown beside them has to
    // come from the captain's role.
    void talk() {
        friends::CSendFriendReq invitation;
        invitation.roleId = master_;
        client_.receive(invitation);
        friends::CSendMsg letter;
        letter.roleId = master_;
        letter.text = L"Good morning!";
        client_.receive(letter);
        msg::CSendChatMsg line;
        line.text = L"Good morning!";
        client_.receive(line);
    }

private:
    server::Client client_;
    const int64_t master_;
};

// These show players' names in places that AllScreens() does not reach, or where it shows fixed
// names.
constexpr void (*Others[])(Screens& game, const std::wstring& name) = {
    [](Screens& game, const std::wstring&) {
        // Functions that leave the name unused count on the world, whose players ReadEverything()
        // has renamed before. Those that use it put it into a message or a list of their own.
        game.Open<CMsglistDlg>();
        game.Tap("msglist/msglistcase/invite");
    },
    [](Screens&, const std::wstring& name) {
        helper::msg::SGetHelperInfo helper;
        helper.name = name;
        helper.heroId = 9304;
        Show(&CFriendshipRewardDlg::onRefreshWithSGetHelperInfo, helper);
    },
    [](Screens&, const std::wstring& name) {
        Show(&CZhanmofriendDlg::ShowHelpers,
             std::vector<CZhanmofriendDlg::Helper>{{1, name, 60, 9304, 3}});
    },
    [](Screens& game, const std::wstring& name) {
        constexpr int HasDrawn = 601;
        game.Receive(server::notice(HasDrawn, {name, L"tea"}));
        // Ends the notice that is shown now, so that the new one comes next.
        CMessagetipsDlg::openMsg();
    },
    [](Screens& game, const std::wstring& name) {
        game.Receive(server::notice(server::refusal::TooFew, {name}));
    },
    [](Screens& game, const std::wstring&) {
        game.Open<CZhenyingFightDlg>();
        game.Wait(70'000);  // until the first fights are over
    },
    [](Screens& game, const std::wstring&) {
        game.Open<CZhenyingFightDlg>();
        game.Tap("zhenying/case/down");
        game.Tap("zhenying/*/playerrank");
    },
    [](Screens& game, const std::wstring&) {
        game.Open<CXuezhanDlg>();
        // Only the page reached by the second tap is read, since Read() runs after this function
        // has returned.
        for (int page = 0; page < 2; ++page) game.Tap("xuezhan/case/down");
    },
    [](Screens& game, const std::wstring&) {
        game.Open<CZhanmoDlg>();
        game.Tap("zhanmo/case/up");
    },
    [](Screens& game, const std::wstring&) {
        game.Open<CFragmentDlg>();
        game.Tap("*suipianitem/beas1/duohe1");
    },
    [](Screens& game, const std::wstring&) {
        // This ends at the choice of a role, where the role's own name is shown. It is the
        // captain's turn here, as the loops in ReadEverything() enter as "master".
        game.Connect("captain");
        game.LogInAgain();
    },
};

// Windows that must have shown the name at least once, written without the row's number as in
// Texts. A window that shows names but is absent here does no harm; one that is listed and no
// longer reached fails the test.
constexpr const char* ShowNames[] = {
    "MessageTips/Text",
    "ZhuZhanXuanZeHaoYouItem/name",
    "baseinfomation/case/name",
    "battlereward/case/FriendName",
    "chat/chatcase/case/msglist",
    "chengjiuitem/back/shuoming",
    "frienditem/back/name",
    "militarychooseitem/name",
    "msgitem/text",
    "randomname2/name",
    "rolechoose/case/case4/role1/text",
    "suipianchangeitem/item",
    "teamoperation/caseback/name",
    "tiantiitem/back/name",
    "topcontrol/diban1/name",
    "xuezhanrole/back/name",
    "zhenying/case/image/weikaiqi/flag/zhenyingwinimage/name",
    "zhenying/case/image/zhandou/zimage/zhanbao/army",
    "zhenying/case/image/zhandou/zimage/zhanbao/zhanbaotext",
    "zhenyingzhanitem/back/name",
};

// Adds to what earlier screens have left in `texts`. A window that shows different texts on
// different screens, or in several rows, collects them all in one set.
void Read(Texts& texts) {
    for (app::PlayedGame::Window window : app::windows::visible()) {
        // Tips break their texts into lines.
        std::replace(window.text.begin(), window.text.end(), '\n', ' ');
        // "12frienditem/back/name" is stored as "frienditem/back/name", so the rows of a list
        // share one entry. The name needs a character that is not a digit, or substr() throws.
        texts[window.name.substr(window.name.find_first_not_of("0123456789"))].insert(window.text);
    }
}

// Reads all screens in a world where everybody has this name.
Texts ReadEverything(const std::wstring& name) {
    // Each call builds its own game and world, so nothing from the run with the plain name can
    // turn up in the other.
    Screens game;
    game.IgnoreBrokenWords();
    // Both roles are asked for before the renaming, so that the loop reaches them too.
    game.RoleOf("captain");
    game.RoleOf("master");
    for (server::Player& player : game.World().players()) player.role.roleName = name;
    // The neighbour speaks after the renaming; otherwise the messages could carry the old name.
    Neighbour neighbour(game);
    neighbour.talk();

    Texts texts;
    for (const Screen& screen : AllScreens()) {
        // Entering again before each screen keeps one screen from depending on what the previous
        // one left open.
        game.Enter("master");
        screen.open();
        game.Frames(5);
        Read(texts);
    }
    for (const auto open : Others) {
        game.Enter("master");
        open(game, name);
        game.Frames(5);
        Read(texts);
    }
    return texts;
}

// Goes on behind the inserted text, so a new name that contained the old one would not be replaced
// again. With "Nemo met Nemo" and "Br[am", the matches are at 0 and 10, and the search ends at 15.
// `from` must not be empty, or the loop would not end.
std::string Replaced(std::string text, const std::string& from, const std::string& to) {
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

class ForeignNamesTest : public testing::TestWithParam<const char*> {};

// The run with the plain name tells where names appear and in which sentences. The other run must
// show the same sentences with only the name exchanged.
TEST_P(ForeignNamesTest, ShowAsTheyAre) {
    const std::string plain = "Nemo", foreign = GetParam();
    const Texts expected = ReadEverything(s2ws(plain));
    const Texts found = ReadEverything(s2ws(foreign));
    std::set<std::string> windows;
    for (const auto& [window, texts] : expected) {
        SCOPED_TRACE(window);
        for (const std::string& text : texts) {
            // Texts without the name are not compared, so they may differ between the two runs.
            if (text.find(plain) == text.npos) continue;
            windows.insert(window);
            // at() throws when the window did not show up at all in the second run, which fails
            // the test too. Contains() is enough because the set also holds the window's other
            // texts.
            EXPECT_THAT(found.at(window), testing::Contains(Replaced(text, plain, foreign)));
        }
    }
    // Without this check, the test would pass if no window showed the name.
    EXPECT_THAT(windows, testing::IsSupersetOf(ShowNames));
}

// A closed pair of brackets, an open bracket, something like a tag with quotes, and a lone
// backslash. A window that reads the name as markup or as an escape would change or lose part of
// it.
INSTANTIATE_TEST_SUITE_P(Each, ForeignNamesTest,
                         testing::Values("[x]Ada", "Br[am", "<T t=\"x\"/>", "\\"));

}  // namespace
