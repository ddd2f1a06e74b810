// Tests the whole program at the login and after it. Each function that a test passes to start()
// plays the server for one connection.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <sstream>
#include <thread>

#include "app/Program.h"
#include "game/home/CChangenameDlg.h"
#include "game/JavaEntries.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/login/CLoginManager.h"
#include "game/shell/login/CRandomnameDlg.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "net/LoginProtocols.h"
#include "net/ServerSession.h"
#include "protocols/Exchange.h"
#include "protocols/Role.h"
#include "tests/TemporaryFolder.h"

namespace app {
namespace {

using authc::ServerSession;
using dravel::gsp::CCreateRole;
using dravel::gsp::CEnterWorld;
using dravel::gsp::CRoleList;
using dravel::gsp::RoleInfo;
using dravel::gsp::SCreateRole;
using dravel::gsp::SEnterWorld;
using dravel::gsp::SRoleList;
using testing::HasSubstr;

// The version that the client accepts. Tests send Version + 1 to play a newer server.
constexpr int Version = 115;

// Serves one client after another, each with a function of its own.
class Server {
public:
    using Client = std::function<void(ServerSession&)>;

    // The thread starts here and takes the clients in the order of the list, one connection at a
    // time. When a function returns, its session is destroyed, and the connection closes with it.
    // After the last function the thread ends, and further connections get no service.
    explicit Server(std::vector<Client> clients)
        : thread_([this, clients = std::move(clients)] {
              for (const Client& client : clients) {
                  ServerSession session(listener_.accept());
                  // The connection that ended the wait may come from the destructor and not from a
                  // client, so the flag is read before the next function is used.
                  if (ends_) return;
                  try {
                      client(session);
                  } catch (const std::exception&) {  // usually because the client has gone
                  }
              }
          }) {}
    ~Server() {
        // The flag has to be set before the connection is made, or the thread would take that
        // connection for a client. If a function is still running, join waits until it returns.
        ends_ = true;
        connect();  // ends the wait for the next client
        thread_.join();
    }

    uint16_t port() const { return listener_.port(); }

private:
    void connect() const {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port());
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        ::connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address);
        close(client);
    }

    authc::LoopbackListener listener_;
    std::atomic<bool> ends_{false};
    // Declared last, because it starts during construction and uses the listener and the flag at
    // once.
    std::thread thread_;
};

// Plays the login up to the list of roles. The list goes out only after the client has asked for
// it. An empty one leads the client to the creation of a role.
void sendRoles(ServerSession& session, const std::list<RoleInfo>& roles) {
    session.logIn(Version, 1);
    session.expect<CRoleList>();
    SRoleList list;
    list.roles = roles;
    session.send(list);
}

// With a single role the client enters the world without a choice, so tests that use this need no
// step for it.
void sendRole(ServerSession& session) {
    sendRoles(session, {{7, L"Tam", 3}});
}

// Waits for the request and sends back the id that the client has asked for. The camp 2 is what a
// test below expects to see taken over.
void openWorld(ServerSession& session) {
    SEnterWorld world;
    world.role.roleId = session.expect<CEnterWorld>().roleId;
    world.role.level = 3;
    world.role.vipLevel = 1;
    world.role.camp = 2;
    session.send(world);
}

// Returns as soon as the world is open, which closes the connection. Tests use it to play a
// connection that breaks during the game; stay is the one that holds it.
void letIn(ServerSession& session) {
    sendRole(session);
    openWorld(session);
}

void stay(ServerSession& session) {
    letIn(session);
    // Reads and drops whatever comes until receive() returns null, when the client has gone.
    while (session.receive()) {
    }
}

class LoginTest : public testing::Test {
protected:
    // Builds a resource folder from links to the demo's. Only artres/cfg is a real folder, so that
    // a test can write its own server list and news there without changing the demo.
    LoginTest() {
        namespace fs = std::filesystem;
        const fs::path demo = BINARY_DIR "/demo";
        fs::create_directories(folder.path / "artres/cfg");
        fs::create_symlink(demo / "fonts", folder.path / "fonts");
        for (const char* part : {"config", "image", "imagesets", "layouts", "ui.pfs"})
            fs::create_symlink(demo / "artres" / part, folder.path / "artres" / part);
        fs::copy_file(demo / "artres/cfg/mount_ios.xml", folder.path / "artres/cfg/mount_ios.xml");
    }

    // The functions serve the connections in this order, so a test lists one for each login or
    // reconnect that it plays. The server has to exist first, since its port goes into the server
    // list.
    void start(std::vector<Server::Client> clients) {
        server.emplace(std::move(clients));
        start(server->port());
    }
    void start(int port) {
        startWithList(R"(<server servername="Here" ip="127.0.0.1" port=")" + std::to_string(port) +
                      R"("/>)");
    }
    // The program reads its files and options when it starts, so the list is written first, and a
    // test that needs an account or news must set them before this call.
    void startWithList(const std::string& list) {
        std::ofstream(folder.path / "artres/cfg/serverconfig.xml")
            << "<servers>" << list << "</servers>";
        Options options;
        options.resources = folder.path;
        options.headless = true;
        options.account = account;
        options.session = "a secret";
        program.emplace(options);
        play("until logindialog/LoginBtn");
    }
    void play(const std::string& lines) {
        std::istringstream script(lines);
        std::ostringstream output;
        app::play(script, *program, output);
    }
    // Waits until the text is visible, or until it is gone when `expected` is false. Returns false
    // when that takes too long.
    bool shows(const std::string& text, bool expected = true) {
        for (int frame = 0; frame < 1000; ++frame, program->frame()) {
            bool shown = false;
            for (const auto& window : program->visibleWindows())
                shown = shown || window.text.find(text) != std::string::npos;
            if (shown == expected) return true;
        }
        return false;
    }

    std::string address() const { return "127.0.0.1:" + std::to_string(server->port()); }

    // Declared first and so destroyed last: the program may still need its resources while it
    // ends.
    const TemporaryFolder folder;
    std::string account;
    // destroyed after `program`, because ~Server() waits until the program has disconnected
    std::optional<Server> server;
    std::optional<Program> program;
};

TEST_F(LoginTest, WhateverFailsThePlayerReadsItAndCanTryAgain) {
    // Each case is one connection, in the same order as the server's list of functions. `log` is
    // the part of the message that comes before the server's address; most cases use the default.
    const struct {
        const char* what;
        Server::Client client;
        const char* text;
        const char* log = "cannot log in to ";
    } cases[] = {
        {"gone at once", [](ServerSession&) {}, "No answer from the server"},
        {"silent", [](ServerSession& s) { s.receive(); }, "No answer",
         "no answer to the login from "},
        {"another version", [](ServerSession& s) { s.logIn(Version + 1, 1); }, "too old"},
        {"gone after the login", [](ServerSession& s) { s.logIn(Version, 1); }, "No answer"},
        {"gone before the world", sendRole, "No answer"},
    };
    std::vector<Server::Client> clients;
    for (const auto& failure : cases) clients.push_back(failure.client);
    // After all the failures, one more login has to succeed in the same program.
    clients.push_back(stay);
    start(clients);
    for (const auto& failure : cases) {
        testing::internal::CaptureStderr();
        play("tap logindialog/LoginBtn");
        EXPECT_TRUE(shows(failure.text)) << failure.what;
        EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr(failure.log + address()));
        // Several cases expect the same words, so the message must be gone before the next case,
        // or the old one would satisfy it.
        EXPECT_TRUE(shows(failure.text, false)) << failure.what;
    }
    play("tap logindialog/LoginBtn\ngone logindialog");
}

TEST_F(LoginTest, TheServerHearsTheAccountAndItsSession) {
    account = "ada";
    std::promise<zeru::Response> login;
    // Plays the start of the login by hand instead of with logIn, because the test wants to see
    // the client's response itself.
    start({[&login](ServerSession& session) {
        zeru::Challenge challenge;
        challenge.nonce = LOGINBASE::CLogin::RandomUpdate();
        challenge.version = Version;
        session.send(challenge);
        login.set_value(session.expect<zeru::Response>());
    }});
    play("tap logindialog/LoginBtn\nframes 30");
    std::future<zeru::Response> heard = login.get_future();
    // The answer comes from the server's thread. The limit turns a missing response into a failed
    // test instead of one that hangs.
    ASSERT_EQ(heard.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    const zeru::Response response = heard.get();
    EXPECT_EQ(std::string(response.user.begin(), response.user.end()), "ada");
    EXPECT_EQ(std::string(response.answer.begin(), response.answer.end()), "a secret");
}

TEST_F(LoginTest, WithoutAServerThePlayerReadsIt) {
    // The listener exists only within this statement. It yields a port that was free a moment ago
    // and on which nobody listens any more.
    const uint16_t nobody = authc::LoopbackListener().port();
    start(nobody);
    play("tap logindialog/LoginBtn");
    EXPECT_TRUE(shows("No answer from the server"));
}

TEST_F(LoginTest, AServerShowsItsNameAsItIsAndCanBeChosen) {
    // Names that look like markup, an escape or a broken tag. They must be shown letter by letter;
    // in the list below, the third is written with XML entities and is read back as the one here.
    const std::string names[] = {"[x]Ada", "Br[am", "<T t=\"x\"/>", "\\"};
    startWithList(R"(
        <server servername="[x]Ada" ip="127.0.0.1" port="1"/>
        <server servername="Br[am" ip="127.0.0.1" port="1"/>
        <server servername="&lt;T t=&quot;x&quot;/&gt;" ip="127.0.0.1" port="1"/>
        <server servername="\" ip="127.0.0.1" port="1"/>)");
    for (const std::string& name : names) {
        play("tap logindialog/servername\n until selectserver\n tap-text " + name +
             "\n gone selectserver\n expect logindialog/servername/Text " + name);
    }
    // The loop has chosen the last name, so the page must now offer it in its separate place as
    // well, and a tap there must choose it again.
    play("tap logindialog/servername\n expect selectserver/imageback/new " + names[3] +
         "\n tap selectserver/imageback/new\n expect logindialog/servername/Text " + names[3]);
}

TEST_F(LoginTest, WithoutAListOfServersThePlayerReadsItAndIsNotStuck) {
    startWithList("");
    // Both buttons need a server and must give the message instead of waiting for one. It has to
    // vanish each time, so that the second button cannot pass with the message of the first.
    for (const std::string button : {"servername", "LoginBtn"}) {
        play("tap logindialog/" + button);
        EXPECT_TRUE(shows("No answer from the server")) << button;
        EXPECT_TRUE(shows("No answer from the server", false)) << button;
    }
}

TEST_F(LoginTest, TheNewsAndTheAccountGoOnBehindAnEmoji) {
    std::ofstream(folder.path / "artres/cfg/logininfo.txt")
        << "<T t=\"Two \U0001F5FCtowers\"/>\n<T t=\"One moor\"/>\n";
    // The news appears once in a process, and an earlier test may have used that up. The flag is
    // reset before the program starts.
    CLoginDialog::m_bShowUpdateInfo = false;
    account = "Ann\U0001F600ika";
    startWithList("");
    EXPECT_TRUE(shows("Two towers"));
    CLoginDialog& login = *CLoginDialog::m_sSingletonDlg;
    // The character beyond the 16-bit range is dropped, and what follows it is kept, in the news
    // as in the account.
    EXPECT_EQ(login.GetLoginAccount(), L"Annika");
    // Emptied first, so that the last check sees only what OnPlatformLogin puts there.
    login.SetLoginAccount(L"");
    CLoginManager::GetInstance()->OnPlatformLogin(0);
    EXPECT_EQ(login.GetLoginAccount(), L"Annika");
}

TEST_F(LoginTest, AServerThatWasUsedBeforeIsReachedInTheMiddleOfItsPorts) {
    startWithList(R"(<server servername="New" ip="a" port="5000" portnumber="10"/>
                     <server servername="Old" ip="b" ip2="c" port="6000" portnumber="-1"/>)");
    const CLoginDialog& login = *CLoginDialog::m_sSingletonDlg;
    // Ten ports from 5000 are 5000 to 5009, and the lower one of the middle pair is expected. With
    // a port number of -1, as for the old server, the port itself is used. Either address of a
    // server leads to its port; an address of another server or an unknown name gives an empty
    // string.
    EXPECT_EQ(login.FindPortBuyHost(L"New", login.GetHostForServerName(L"New")), "5004");
    EXPECT_EQ(login.FindPortBuyHost(L"Old", "b"), "6000");
    EXPECT_EQ(login.FindPortBuyHost(L"Old", "c"), "6000");
    EXPECT_EQ(login.FindPortBuyHost(L"Old", "a"), "");
    EXPECT_EQ(login.GetHostForServerName(L"Gone"), "");
}

TEST_F(LoginTest, ALostConnectionComesBackIntoTheWorld) {
    // The first connection breaks in the world, the second closes before the login, the third
    // stays. So the first tap on the network dialog fails, and the dialog must still be there for
    // another.
    start({letIn, [](ServerSession&) {}, stay});
    testing::internal::CaptureStderr();
    play("tap logindialog/LoginBtn\nuntil network");
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                HasSubstr("lost the connection to " + address()));
    // What cannot be sent must be reported as false and must not leave the game waiting for a
    // reply.
    EXPECT_FALSE(SendToServer(CRoleList()));
    EXPECT_FALSE(GetGameApplication()->IsWaiting()) << "for a reply to what was not sent";
    play("frames 30\ntap network/image/\nframes 60\ntap network/image/\ngone network");
}

TEST_F(LoginTest, ALogoutLeadsBackToTheLogin) {
    start({stay, stay});
    // The second round shows that the logout has left a login page from which the player can enter
    // again.
    for (int round = 0; round < 2; ++round) {
        play("tap logindialog/LoginBtn\ngone logindialog");
        Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(nullptr, nullptr);
        play("until logindialog/LoginBtn\nframes 5");
    }
}

TEST_F(LoginTest, ALogoutThatTheGameHasAskedForIsNoNews) {
    // The break of the first connection brings up the network dialog, so the logouts are requested
    // while the player is offline and about to come back.
    start({letIn, stay});
    play("tap logindialog/LoginBtn\nuntil network\nframes 30");
    // The platform reports only the first of these logouts, in the next frame. The test reports the
    // second one below, when the player is back in the game.
    CLoginManager::GetInstance()->LogoutPlatform();
    CLoginManager::GetInstance()->LogoutPlatform();
    play("tap network/image/\ngone network\nwait 5000");
    // The first report answers the second request above, so the player stays in the world. Nobody
    // has asked for the next one, so it leads to the login.
    for (const int state : {CGameApplication::StateWorld, CGameApplication::StateLogin}) {
        Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(nullptr, nullptr);
        play("frames 2");
        EXPECT_EQ(GetGameApplication()->GetGameState(), state);
    }
}

TEST_F(LoginTest, WhatIsReportedBehindAnotherPageWaitsForThePlayer) {
    start({stay});
    play("tap logindialog/LoginBtn\ngone logindialog\nbackground");
    Java_com_kestrom_orvel_dravel_JniProxy_nativeOnLogout(nullptr, nullptr);
    // The frames give the report its chance to act too early. It must be kept until the program is
    // in the foreground again, not dropped: the login page has to appear then.
    play("frames 2");
    EXPECT_EQ(GetGameApplication()->GetGameState(), CGameApplication::StateWorld);
    play("foreground\nuntil logindialog/LoginBtn");
}

TEST_F(LoginTest, WhoComesBackToANewerServerReadsWhyHeCannot) {
    // The player gets into the world first. On the reconnect the server has another version, so
    // trying again is no use: the client must leave for the login page and say why.
    start({letIn, [](ServerSession& session) { session.logIn(Version + 1, 1); }});
    play("tap logindialog/LoginBtn\nuntil network\nframes 30\ntap network/image/");
    play("until logindialog/LoginBtn");
    EXPECT_TRUE(shows("too old"));
}

TEST_F(LoginTest, TheInterfaceIsHiddenInTheBackground) {
    startWithList("");
    // Calls the entries that Java uses, not the program's own methods, so that the way from there
    // to the interface is tested too.
    Java_com_kestrom_orvel_engine_GameRenderer_nativePause(nullptr, nullptr);
    EXPECT_TRUE(program->visibleWindows().empty());
    Java_com_kestrom_orvel_engine_GameRenderer_nativeResume(nullptr, nullptr);
    play("until logindialog/LoginBtn 1");
}

TEST_F(LoginTest, TheAnswerToARenameIsReadThoughItsDialogHasGone) {
    start({stay});
    play("tap logindialog/LoginBtn\ngone logindialog");
    ASSERT_TRUE(CChangenameDlg::GetSingletonDialogAndShowIt());
    play("frames 60\ntap randomname2/quxiao\ngone randomname2");
    // Processes an answer as if it had come from the server, after the dialog that asked for it
    // was closed. The default answer counts as a refusal, and the player must still read it.
    dravel::gsp::SChangeName().Process(nullptr, 0);
    EXPECT_TRUE(shows("This name cannot be used"));
}

TEST_F(LoginTest, AnOfferedNameGoesOnToTheChoiceOfACamp) {
    startWithList("");
    ASSERT_TRUE(CRandomnameDlg::GetSingletonDialogAndShowIt());
    play("frames 60\ntap randomname/choose\ntap randomname/name");
    // Removes the offered name, which has at most seven characters. The typed one then stands
    // alone in the field.
    for (int i = 0; i < 7; ++i) play("back");
    play("type Zyx\ntap randomname/ok\nuntil initmilitary");
    EXPECT_TRUE(shows("Zyx"));
}

TEST_F(LoginTest, AWordThatTheKeyboardEndsBehindAnotherPageIsWhole) {
    startWithList("");
    ASSERT_TRUE(CRandomnameDlg::GetSingletonDialogAndShowIt());
    play("frames 60\ntap randomname/name");
    for (int i = 0; i < 7; ++i) play("back");
    play("type Zy\nbackground");
    // Typed directly while the program is in the background. The letter must not be lost: "Zy" and
    // "x" give "Zyx" once the player is back.
    program->type("x");
    play("foreground\nexpect randomname/name Zyx");
}

TEST_F(LoginTest, AHandlerThatFailsOnTypedTextDoesNotEndTheProcess) {
    startWithList("");
    ASSERT_TRUE(CRandomnameDlg::GetSingletonDialogAndShowIt());
    play("frames 60\ntap randomname/name");
    // Static, because the handler becomes a plain function pointer below and therefore cannot
    // capture anything.
    static int failures = 0;
    const auto fail = [](const GUI::EventArgs&) -> bool {
        ++failures;
        throw std::runtime_error("a faulty handler");
    };
    GUI::WindowManager::getSingleton()
        .getWindow("randomname/name")
        ->subscribeEvent(GUI::Window::EventTextChanged, GUI::SubscriberSlot(+fail));
    // Java calls this entry, and a C++ exception must not leave it: it has to be caught on the
    // way. The deletion changes the text and so calls the failing handler.
    EXPECT_NO_THROW(
        Java_com_kestrom_orvel_engine_GameRenderer_nativeDeleteBackward(nullptr, nullptr));
    // Without this count, the test would also pass if the handler were not called at all.
    EXPECT_GT(failures, 0);
}

TEST_F(LoginTest, WhatWasPaidForReachesTheServerWithTheRole) {
    using dravel::gsp::exchange::CSendGooglePlayRceipt;
    std::promise<std::wstring> order;
    start({[&order](ServerSession& session) {
        letIn(session);
        order.set_value(session.expect<CSendGooglePlayRceipt>().orderId);
    }});
    // Stands for an order that cannot be sent. It is finished first and must not hold up the one
    // behind it.
    const std::string tooLong(400000, 'x');
    // Both purchases end before the login, when there is no connection, so they have to be kept
    // until a role is in the world.
    GetGameApplication()->FinishBuy(tooLong, "package", "product", "token");
    GetGameApplication()->FinishBuy("order 1", "package", "product", "token");
    play("tap logindialog/LoginBtn\ngone logindialog\nframes 30");
    std::future<std::wstring> received = order.get_future();
    ASSERT_EQ(received.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    EXPECT_EQ(received.get(), L"order 1");
}

TEST_F(LoginTest, WhatIsPaidForDuringAReconnectWaitsForTheWorld) {
    using dravel::gsp::exchange::CSendGooglePlayRceipt;
    std::promise<void> online, paid;
    std::promise<std::wstring> order;
    // The second connection stops between the list of roles and the world. `online` tells the test
    // that this point is reached, and `paid` lets the server go on, so the purchase falls into the
    // gap on every run.
    start({letIn, [&](ServerSession& session) {
               sendRole(session);
               online.set_value();
               // The limit lets the server's thread go on even if the test ends early and does not
               // pay.
               paid.get_future().wait_for(std::chrono::seconds(60));
               openWorld(session);
               order.set_value(session.expect<CSendGooglePlayRceipt>().orderId);
           }});
    // The program moves on only through frame(), so a plain wait for the server would block it.
    // Each round waits up to 5 ms and then runs a frame; after 1000 rounds it gives up.
    const auto playUntil = [&](const auto& future) {
        for (int frame = 0; frame < 1000; ++frame, program->frame())
            if (future.wait_for(std::chrono::milliseconds(5)) == std::future_status::ready)
                return true;
        return false;
    };
    play("tap logindialog/LoginBtn\nuntil network\nframes 30\ntap network/image/");
    ASSERT_TRUE(playUntil(online.get_future()));
    GetGameApplication()->FinishBuy("order 1", "package", "product", "token");
    paid.set_value();
    std::future<std::wstring> received = order.get_future();
    ASSERT_TRUE(playUntil(received));
    EXPECT_EQ(received.get(), L"order 1");
}

TEST_F(LoginTest, TheDesktopsStoreAgreesAndItsReceiptReachesTheServer) {
    using dravel::gsp::exchange::CSendGooglePlayRceipt;
    std::promise<CSendGooglePlayRceipt> receipt;
    start({[&receipt](ServerSession& session) {
        letIn(session);
        // Reads on past the other requests until the client has gone, and picks out the receipt.
        while (const auto request = session.receive())
            if (auto* sent = dynamic_cast<CSendGooglePlayRceipt*>(request.get()))
                receipt.set_value(*sent);
    }});
    play("tap logindialog/LoginBtn\ngone logindialog");
    // The order and the product 7 given here must come back in the receipt, without any dialog of
    // a store to confirm.
    GetChannelPlatformInterface().Purchase(nullptr, "order 2", 7, "Gold", 1, 6, 1, "", "", "", "");
    play("frames 2");
    auto received = receipt.get_future();
    ASSERT_EQ(received.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    const CSendGooglePlayRceipt sent = received.get();
    EXPECT_EQ(sent.orderId, L"order 2");
    EXPECT_EQ(sent.productId, L"7");
}

TEST_F(LoginTest, TheChosenRoleEntersTheWorld) {
    std::promise<int64_t> entered;
    start({[&entered](ServerSession& session) {
        // Two roles make the client ask which one to use. The brackets in the second name must be
        // shown as they are.
        sendRoles(session, {{7, L"Tam", 3}, {8, L"[Ada]", 4}});
        entered.set_value(session.expect<CEnterWorld>().roleId);
    }});
    play("tap logindialog/LoginBtn\nuntil rolechoose");
    EXPECT_TRUE(shows("[Ada], level 4"));
    // If the tap on the empty place entered the world, the id would not be the 8 of the second
    // role.
    play("frames 60\ntap rolechoose/case/case4/role3\nframes 30");  // a place without a role
    play("tap rolechoose/case/case4/role2\nframes 30");
    std::future<int64_t> role = entered.get_future();
    ASSERT_EQ(role.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    EXPECT_EQ(role.get(), 8);
}

TEST_F(LoginTest, AnAccountWithoutARoleHearsTheStoryAndMakesOne) {
    std::promise<CCreateRole> refused, created;
    start({[&](ServerSession& session) {
        sendRoles(session, {});
        refused.set_value(session.expect<CCreateRole>());
        // An answer with its default values is a refusal. The client must then stay on the page
        // and allow another try, which the second expect waits for.
        session.send(SCreateRole());
        created.set_value(session.expect<CCreateRole>());
    }});
    play("tap logindialog/LoginBtn\nuntil screen\nuntil initmilitary 30\nframes 60");
    play("tap initmilitary/icon5\nframes 60\ntap initmilitary/createbutton\nframes 30");
    const CCreateRole first = refused.get_future().get();
    // The hero belongs to the icon that was tapped. The name below was not typed, so the client
    // must have offered one.
    EXPECT_EQ(first.heroId, 9506);
    EXPECT_NE(first.name, L"");
    EXPECT_TRUE(shows("This name cannot be used"));

    // Types another name, in the dialog that opens for it.
    play("tap initmilitary/nameback/nametext\nuntil randomname\nframes 30");
    // One step back for each letter of the offered name empties the field.
    for (size_t i = 0; i < first.name.size(); ++i) play("back");
    play("type Ada Ann Bo\ntap randomname/ok\ngone randomname");
    play("tap initmilitary/createbutton\nframes 30");
    // Without its spaces "Ada Ann Bo" has eight letters, "AdaAnnBo", and the limit of seven cuts
    // off the last.
    EXPECT_EQ(created.get_future().get().name, L"AdaAnnB") << "seven characters, no spaces";
}

// The server has created the role, but the connection breaks before the server answers.
TEST_F(LoginTest, ARoleMadeBeforeTheConnectionBrokeEntersForTheFirstTime) {
    // Returns after the request, so the connection closes without an answer. The next login is
    // served by stay, whose list already contains a role.
    const auto makeAndBreak = [](ServerSession& session) {
        sendRoles(session, {});
        session.expect<CCreateRole>();
    };
    start({makeAndBreak, stay});
    play("tap logindialog/LoginBtn\nuntil screen\nuntil initmilitary 30\nframes 60");
    play("tap initmilitary/createbutton\nuntil network\nframes 30");
    // The value before the reconnect is checked so that the 2 below, the camp sent by openWorld,
    // is known to come from entering the world.
    ASSERT_EQ(countryInd, 1);
    play("tap network/image/\ngone network\ngone initmilitary");
    EXPECT_EQ(countryInd, 2) << "the looks are those of its camp";
}

}  // namespace
}  // namespace app
