/*
 * Checks the base class through which a dialog or row finds its child windows and subscribes to
 * window events, broadcast events and server messages. Each handler appends to one string, so its
 * content shows who was called and in what order. The central rule is that all subscriptions end
 * with the window, even if a handler unloads it in the middle of a call.
 */
#include "game/shell/ui/CWindowHandler.h"

#include "game/role/CMainRoleDataManager.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Exceptions.h"
#include "protocols/Attr.h"
#include "tests/game/GameUi.h"

namespace {

using dravel::gsp::attr::SRefreshSoul;

// The using declarations make these members public, so that the tests can call them from outside.
struct Handler : CWindowHandler {
    using CWindowHandler::Child, CWindowHandler::FindChild, CWindowHandler::Load,
        CWindowHandler::On, CWindowHandler::OnClick, CWindowHandler::WhileOpen;

    void A() { heard += "a"; }
    void B() { heard += "b"; }
    void OnSoul(const SRefreshSoul& message) { heard += std::to_string(message.soul); }

    std::string heard;
};

class CWindowHandlerTest : public GameUi {
protected:
    CWindowHandlerTest() {
        write("row.layout", R"(<Window Type="DefaultWindow" Name="row">
            <Window Type="GameLook/Button" Name="button"/></Window>)");
        row.Load("row.layout", "");
    }

    // The default argument is evaluated at each call, so it finds the button that exists then. The
    // result tells whether a handler took the event.
    static bool press(GUI::Window* button = find("button")) {
        GUI::WindowEventArgs e(button);
        e.window->fireEvent(GUI::PushButton::EventClicked, e);
        return e.handled;
    }
    // Processes the message directly, as if it had just arrived, without a connection.
    static void sendSouls(int count) {
        SRefreshSoul message;
        message.soul = count;
        message.Process(nullptr, 0);
    }

    CBroadcastEvent event;
    Handler row;
};

TEST_F(CWindowHandlerTest, AChildThatIsMissingOrOfAnotherTypeIsAnErrorUnlessItIsLookedFor) {
    EXPECT_TRUE(row.Child<GUI::PushButton>("button"));
    EXPECT_THROW(row.Child<GUI::Editbox>("button"), GUI::InvalidRequestException);
    EXPECT_THROW(row.Child("missing"), GUI::UnknownObjectException);
    EXPECT_TRUE(row.FindChild<GUI::PushButton>("button"));
    EXPECT_FALSE(row.FindChild<GUI::Editbox>("button"));
    EXPECT_FALSE(row.FindChild("missing"));
}

TEST_F(CWindowHandlerTest, HearsItsWindowsTheRolesDataAndTheServer) {
    for (const char* word : {"x", "y"}) row.OnClick("button", [=] { row.heard += word; });
    row.On(event, &Handler::A);
    row.On(event, &Handler::B);
    row.On(&Handler::OnSoul);
    // B takes no message, so its type has to be named; for OnSoul it follows from the parameter.
    row.On<SRefreshSoul>(&Handler::B);
    press();
    event.Bingo();
    sendSouls(7);
    EXPECT_EQ(row.heard, "xyab7b");
}

TEST_F(CWindowHandlerTest, ALambdaMayReadTheEventAndDeclineIt) {
    row.OnClick("button", [this](const GUI::WindowEventArgs& e) {
        row.heard += e.window->getName().c_str();
        return false;
    });
    EXPECT_FALSE(press());
    EXPECT_EQ(row.heard, "button");
}

TEST_F(CWindowHandlerTest, FallsSilentWithItsWindow) {
    const auto later = row.WhileOpen([this] { row.A(); });
    // Runs first and unloads the row, so A must stay silent even within the same broadcast. B
    // subscribes after the unloading and must not be heard either.
    row.On(event, [this] { row.Unload(); });
    row.On(event, &Handler::A);
    row.On(&Handler::OnSoul);
    event.Bingo();
    row.On(event, &Handler::B);
    event.Bingo();
    sendSouls(7);
    later();
    EXPECT_EQ(row.heard, "");
}

TEST_F(CWindowHandlerTest, IsSilentAtOnceWhenItsOwnHandlerEndsIt) {
    GUI::Window* const other = add("GameLook/Button", "other", {0, 0, 50, 50});
    // The button lies outside the row and survives the unloading. The inner press must not reach
    // this lambda again, yet its captured word must last until it returns; 40 letters exceed the
    // usual inline buffer of a string.
    row.OnClick(other, [this, other, word = std::string(40, 'x')] {
        row.Unload();
        press(other);
        row.heard += word.back();
    });
    press(other);
    EXPECT_EQ(row.heard, "x");
}

TEST_F(CWindowHandlerTest, HearsOfAMessageAfterTheRoleHasStoredIt) {
    const CMainRoleDataManager& data = CMainRoleDataManager::NewInstance();
    // Reads the role's data, not the message: 7 appears only if the data manager has handled the
    // message before this handler.
    row.On<SRefreshSoul>([&] { row.heard = std::to_string(data.GetRoleDetail().soul); });
    sendSouls(7);
    EXPECT_EQ(row.heard, "7");
    CMainRoleDataManager::RemoveInstance();
}

}  // namespace
