// Most of these tests run the client with a server on real sockets, and define what the server
// does.
#include "net/Login.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <sys/wait.h>
#include <unistd.h>

#include <condition_variable>
#include <functional>
#include <future>
#include <thread>

#include "net/LoginManager.h"
#include "net/LoginProtocols.h"
#include "net/ServerSession.h"
#include "platform/Clock.h"
#include "tests/net/Bytes.h"

namespace {

using authc::Login;
using authc::ServerSession;
using ::testing::ElementsAre;
using ZERU::Octets;

using Events = std::vector<std::string>;
using Script = std::function<void(ServerSession&)>;

Octets octets(const std::string& text) {
    return {text.data(), text.size()};
}

// A message that client and server can send.
struct Chat : aio::Message<Chat, 0xCFFFF, 200000> {
    Octets text;

    template <class Archive> void fields(Archive& a) { a(text); }
    void Process(aio::Manager*, unsigned) override { heard.push_back({text.begin(), text.end()}); }

    // Shared by all chats, since the client creates the received objects itself. The fixture
    // clears it before each test.
    static inline Events heard;
};

Chat chat(const std::string& text) {
    Chat message;
    message.text = octets(text);
    return message;
}

// Writes each report of the client as one line, such as "online 7 0 0 0", so that a test can
// compare the whole course of a login at once. runUntil() makes the reports happen in the test's
// own thread by processing the queue there.
class Game : public authc::ILoginUI {
public:
    Events events;
    // Empty but callable, so onAuthError() needs no check when a test sets nothing.
    std::function<void()> onError = [] {};

    void onAuthHandSet(int nonce) override { note("hand set", nonce); }
    // Writes three positions, each as its number from `c` followed by its number from `r`.
    void onAuthMatrixCard(const int* c, const int* r) override {
        note("card", c[0], r[0], c[1], r[1], c[2], r[2]);
    }
    void onAuthPhoneToken() override { note("phone token"); }
    void onAuthOk(unsigned userId, int fourth, int fifth, int secureLevel) override {
        note("online", userId, fourth, fifth, secureLevel);
    }
    void onAuthError(authc::Action action, int code, const std::string& text) override {
        note("error", int(action), code, text);
        onError();
    }
    // The text may hold any bytes, so it is noted in hex: "A" becomes 41.
    void OnAnnounceForbidInfo(int8_t kind, int first, int second, const Octets& text) override {
        note("forbid", int(kind), first, second, toHex(text));
    }
    void OnInstantAddCashRep(int first, int second, int fourth) override {
        note("cash", first, second, fourth);
    }
    void OnGetUserCouponRep(int a, int b, int c, int d, int e, int f, int g) override {
        note("coupon", a, b, c, d, e, f, g);
    }
    void OnCouponExchangeRep(int a, int b, int c, int d, int e, int f, int g) override {
        note("exchange", a, b, c, d, e, f, g);
    }
    void OnSSOGetTicketRep(int result, const authc::SSOUser& user, const std::string& first,
                           const std::string& second, const std::string& third) override {
        note("ticket", result, user.id, user.third, first, second, third);
    }

    void dispatch(aio::Manager* manager, unsigned session, aio::Protocol* message) override {
        // The message must be in the queue before the flag is set. Otherwise the test could wake
        // up, find the queue empty and go back to waiting.
        authc::PushProtocol(manager, session, message);
        std::lock_guard lock(mutex_);
        arrived_ = true;
        wake_.notify_one();
    }

    // Processes the received messages until the condition is true. Returns false when no message
    // arrives for 10 seconds.
    bool runUntil(const std::function<bool()>& done) {
        for (;;) {
            // Processes before it waits, so messages that came before the call count too.
            authc::ProcessProtocol();
            if (done()) return true;
            if (!waitForMessage()) return false;
        }
    }

    bool waitForMessage() {
        std::unique_lock lock(mutex_);
        // The flag keeps a message that arrives between processing and waiting, when nobody is
        // there to be notified. One flag is enough for several messages, because the next round
        // processes the whole queue.
        bool arrived = wake_.wait_for(lock, std::chrono::seconds(10), [&] { return arrived_; });
        arrived_ = false;
        return arrived;
    }

private:
    template <class First, class... Rest> void note(const First& first, const Rest&... rest) {
        std::ostringstream line;
        line << first;
        ((line << ' ' << rest), ...);
        events.push_back(line.str());
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    bool arrived_ = false;
};

class LoginTest : public ::testing::Test {
protected:
    LoginTest() {
        Chat::heard.clear();
        authc::startup();
        aio::setStubs<Chat>(true);
        param.host = "127.0.0.1";
        // The listener has chosen its port already, as members are built before this body runs.
        param.port = std::to_string(listener.port());
        param.user = "player";
        param.password = "session text";
        param.authType = 1;
    }
    ~LoginTest() override {
        // The network ends first, so that nothing can join the queue after it has been emptied.
        authc::cleanup();
        authc::ProcessProtocol();  // empties the queue for the next test
        aio::setStubs<Chat>(false);
    }

    // Runs a server that handles one client and then closes the connection.
    std::future<void> serve(const Script& script) {
        // Runs in its own thread, because accept() and the script wait for the client. An
        // exception in the script is kept and comes out of get(). The test must call get() before
        // anything that the script refers to goes away.
        return std::async(std::launch::async, [this, script] {
            ServerSession session(listener.accept());
            script(session);
        });
    }

    // The fixture does not keep the login, so each test has to close it.
    Login* start() {
        Login* login = authc::newLogin(param, game);
        login->start();
        return login;
    }

    // Returns the events that the game receives from a login, up to the end of the connection.
    Events eventsWith(const Script& script) {
        game.events.clear();
        auto server = serve(script);
        Login* login = start();
        // An event that begins with "error 2" reports the end of the connection and is the last
        // one of a login. rfind() with position 0 tests only the beginning of the line.
        EXPECT_TRUE(game.runUntil(
            [&] { return !game.events.empty() && game.events.back().rfind("error 2", 0) == 0; }));
        // Closing comes before get(), since a script may wait until the client has disconnected.
        login->close();
        server.get();
        return game.events;
    }

    authc::LoopbackListener listener;
    Login::Param param;
    Game game;
};

TEST_F(LoginTest, LogsInAndTalksBothWays) {
    // Large enough to need many reads on the socket, yet within the 200000 bytes that a chat
    // allows.
    const std::string large(100000, 'x');
    auto server = serve([&](ServerSession& session) {
        EXPECT_EQ(session.logIn(115, 7), "player");
        // Sends each chat back as it came, so the client's three texts travel through encoding and
        // decoding both ways and must keep their order.
        for (int n = 0; n < 3; ++n) session.send(session.expect<Chat>());
        // receive() returns nullptr when the client has closed the connection, which
        // login->close() does below.
        EXPECT_EQ(session.receive(), nullptr);
    });
    Login* login = start();
    ASSERT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    EXPECT_THAT(game.events, ElementsAre("online 7 0 0 0"));
    EXPECT_EQ(login->getHostAddress(), "127.0.0.1");

    for (const std::string& text : {std::string("first"), large, std::string("last")}) {
        // The result 1 means that the message was accepted for sending. A login that is not online
        // returns 0.
        EXPECT_EQ(login->send(chat(text)), 1);
    }
    ASSERT_TRUE(game.runUntil([&] { return Chat::heard.size() == 3; }));
    EXPECT_THAT(Chat::heard, ElementsAre("first", large, "last"));
    login->close();
    server.get();
}

// Compares with fixed bytes, because the tests with a server use CLogin on both sides and would
// not notice if the calculation changed on both at once.
TEST(Credentials, GiveTheBytesThatServersExpect) {
    const LOGINBASE::CLogin account("alice", "secret");
    const Octets nonce = fromHex("00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F");
    EXPECT_EQ(toHex(account.answer(nonce)), "41 2F A7 64 2C B6 7F CD EE 60 FA D0 54 EF 74 C5");
    EXPECT_EQ(toHex(account.GenerateKeyByPassword(nonce)),
              "1F D1 F5 EB 29 74 2B 37 C7 43 19 7C 1D A8 DE 2E");
}

TEST_F(LoginTest, DigestProvesThePassword) {
    param.authType = 2;
    param.clientLabel = "label";
    auto server = serve([&](ServerSession& session) {
        const LOGINBASE::CLogin account("player", "session text");
        zeru::Challenge challenge;
        // A fresh nonce for each run, so the expected answer has to be calculated and cannot be a
        // constant.
        challenge.nonce = LOGINBASE::CLogin::RandomUpdate();
        session.send(challenge);
        auto response = session.expect<zeru::Response>();
        EXPECT_EQ(response.answer, account.answer(challenge.nonce));
        EXPECT_EQ(response.authType, 2);
        EXPECT_EQ(response.clientLabel, octets("label"));
        // The server derives the keys from the account that it knows. The chat after it can be
        // read only if the client has come to the same keys.
        session.exchangeKeys(account);
        session.send(chat("understood"));
        session.receive();
    });
    Login* login = start();
    EXPECT_TRUE(game.runUntil([&] { return Chat::heard == Events{"understood"}; }));
    login->close();
    server.get();
}

// Builds the first message of a handshake. Its nonce has 16 bytes, and the client refuses one of
// 15.
zeru::Challenge challenge(int32_t version = 0) {
    zeru::Challenge message;
    message.nonce = Octets(std::string(16, 'n').data(), 16);
    message.version = version;
    return message;
}

// Returns a script that sends the messages, and then waits until the client disconnects.
Script refused(std::vector<std::shared_ptr<aio::Protocol>> messages) {
    return [messages](ServerSession& session) {
        for (const auto& message : messages) session.send(*message);
        // Reads and drops what the client still sends, such as its response to a challenge. The
        // loop ends when the client disconnects.
        while (session.receive()) {
        }
    };
}

// Without an argument it makes a message with its default values, as in one<zeru::KeyExchange>().
template <class Message> std::shared_ptr<aio::Protocol> one(Message message = {}) {
    return std::make_shared<Message>(std::move(message));
}

TEST_F(LoginTest, ServerDropsTheClientAtEveryStep) {
    // Each script goes one step further into the handshake and then returns, which closes the
    // connection: at once, after the challenge, after the response, and after the keys.
    const Script steps[] = {
        [](ServerSession&) {},
        [](ServerSession& session) { session.send(challenge()); },
        [](ServerSession& session) {
            session.send(challenge());
            session.expect<zeru::Response>();
        },
        [](ServerSession& session) {
            session.send(challenge());
            session.expect<zeru::Response>();
            session.exchangeKeys({"player", "session text"});
        },
    };
    for (const Script& step : steps) {
        // The report is the same at every step, and no "online" comes before it, not even when the
        // keys are already exchanged.
        EXPECT_THAT(eventsWith(step), ElementsAre("error 2 0 recv error"));
    }
    EXPECT_THAT(eventsWith([](ServerSession& session) { session.logIn(0, 1); }),
                ElementsAre("online 1 0 0 0", "error 2 0 recv error"));
}

TEST_F(LoginTest, AClientThatLeavesAfterASignOfLifeHasSimplyGone) {
    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    ServerSession server(ends[0]);
    // The temporary session closes its end as soon as the message is sent. The server then finds a
    // sign of life which it can no longer answer, and that must look like a normal end, not like
    // an error.
    ServerSession(ends[1]).send(zeru::KeepAlive());

    EXPECT_EQ(server.receive(), nullptr);
}

TEST(ServerSession, EndsWhenItsClientDoesNotRead) {
    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    ServerSession server(ends[0]);
    // Nobody reads the other end, so its buffer fills up long before 10 million bytes. The send
    // has to give up with an exception, or a client that hangs would block the server's thread
    // forever.
    EXPECT_THROW(server.sendBytes(octets(std::string(10'000'000, 'x'))), std::runtime_error);
    EXPECT_EQ(server.receive(), nullptr);
    // The other end stays open until here, so the failure above comes from the full buffer and not
    // from a closed peer. The session closes only its own end.
    close(ends[1]);
}

TEST_F(LoginTest, HandshakeMessagesOutOfPlaceEndTheLogin) {
    // Each case sends messages of the handshake too early or twice. The code and the step name
    // show which handler refused them.
    const struct {
        const char* step;
        std::vector<std::shared_ptr<aio::Protocol>> messages;
        int code;
    } cases[] = {
        {"ProcessKeyExchange", {one<zeru::KeyExchange>()}, 106},
        {"ProcessOnlineAnnounce", {one<zeru::OnlineAnnounce>()}, 110},
        {"ProcessMatrixChallenge", {one<zeru::MatrixChallenge>()}, 551},
        {"ProcessChallenge", {one(challenge()), one(challenge())}, 101},
        {"ProcessOnlineAnnounce", {one(challenge()), one<zeru::OnlineAnnounce>()}, 110},
        {"ProcessMatrixChallenge", {one(challenge()), one<zeru::MatrixChallenge>()}, 551},
    };
    for (const auto& c : cases) {
        // A refused message gives two reports: error 5 with the code of the step, then the end of
        // the connection with the step's name as its reason.
        EXPECT_THAT(eventsWith(refused(c.messages)),
                    ElementsAre("error 5 " + std::to_string(c.code) + " " + c.step,
                                std::string("error 2 0 ") + c.step));
    }

    // A second key exchange must be refused: the name and password are wiped by then, so anybody
    // could calculate the new keys.
    EXPECT_THAT(eventsWith([](ServerSession& session) {
                    session.send(challenge());
                    session.expect<zeru::Response>();
                    session.exchangeKeys({"player", "session text"});
                    session.send(zeru::KeyExchange());
                    while (session.receive()) {
                    }
                }),
                ElementsAre("error 5 106 ProcessKeyExchange", "error 2 0 ProcessKeyExchange"));
}

TEST_F(LoginTest, RefusesWrongVersionShortNonceAndLongPassword) {
    // The client wants version 115 and the server says 116. The report carries the server's
    // number.
    param.checkVersion = true;
    param.version = 115;
    EXPECT_THAT(eventsWith(refused({one(challenge(116))})),
                ElementsAre("error 4 116 version not match", "error 2 0 version not match"));

    // The version fits from here on, so only the nonce, one byte too short, can cause the refusal.
    param.authType = 0;
    zeru::Challenge shortNonce = challenge(115);
    shortNonce.nonce.resize(15);
    EXPECT_THAT(eventsWith(refused({one(shortNonce)})),
                ElementsAre("error 5 101 ProcessChallenge", "error 2 0 ProcessChallenge"));

    // The nonce has its full length again, which leaves the password of 1000 characters as the
    // only fault.
    param.authType = 1;
    param.password.assign(1000, 'p');
    EXPECT_THAT(eventsWith(refused({one(challenge(115))})),
                ElementsAre("error 5 101 ProcessChallenge", "error 2 0 ProcessChallenge"));
}

TEST_F(LoginTest, BadBytesEndTheConnectionWithTheirReason) {
    // The last two cases announce a size and send no data. The client must refuse them by the size
    // alone and not wait for the rest.
    const struct {
        const char* bytes;
        const char* reason;
    } cases[] = {
        {"64 05 00 00 00 01 FF", "type=100 size=5 desc='data.size not match'"},
        {"64 03 00 00 00", "type=100 size=3 desc='Marshal::Exception'"},
        {"64 E0 FF FF FF FF", "type=100 size=4294967295 desc='too long'"},
        {"64 C0 10 00 01", "type=100 size=1048577 desc='too long'"},
    };
    for (const auto& c : cases) {
        Events events = eventsWith([&](ServerSession& session) {
            session.sendBytes(fromHex(c.bytes));
            while (session.receive()) {
            }
        });
        // These bytes fail before any step of the handshake sees them, so there is only the report
        // of the end.
        EXPECT_THAT(events, ElementsAre(std::string("error 2 0 ProtocolException ") + c.reason));
    }

    // The client expects encrypted bytes here, so it decrypts these plain ones to random bytes.
    // Such bytes must end the connection.
    Events events = eventsWith([&](ServerSession& session) {
        session.logIn(0, 1);
        session.sendBytes(Octets(std::string(100000, 'x').data(), 100000));
        while (session.receive()) {
        }
    });
    // The keys differ in each run, and with them the point where decoding fails, so just the
    // beginning of the report is fixed.
    EXPECT_THAT(events.back(), ::testing::StartsWith("error 2 0 "));
}

TEST_F(LoginTest, FramesArriveInPiecesAndUnknownOnesArePassedOver) {
    auto server = serve([](ServerSession& session) {
        Octets bytes = fromHex("87 FF 03 01 02 03");  // a message of an unknown type
        for (const char* text : {"one", "two"}) {
            Octets frame = chat(text).encode();
            // Puts the unknown message and both chats into one run of bytes, so that a wrong size
            // for the first would spoil the two after it.
            bytes.insert(bytes.end(), frame.begin(), frame.size());
        }
        // Sends each byte by itself, so that even the type and size of a message can arrive in
        // parts. yield() gives the client a chance to read between them.
        for (size_t at = 0; at < bytes.size(); ++at) {
            session.sendBytes(Octets(bytes.begin() + at, 1));
            std::this_thread::yield();
        }
        // Keeps the connection open until the client leaves. If the script returned here, the end
        // of the connection would be reported too.
        session.receive();
    });
    Login* login = start();
    EXPECT_TRUE(game.runUntil([&] { return Chat::heard.size() == 2; }));
    EXPECT_THAT(Chat::heard, ElementsAre("one", "two"));
    login->close();
    server.get();
}

TEST_F(LoginTest, RefusedConnectionIsReportedOnce) {
    // The listener is closed at once, so its port refuses connections.
    { param.port = std::to_string(authc::LoopbackListener().port()); }
    Login* login = start();
    EXPECT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    login->close();

    param.host = "no.such.host.invalid";  // cannot be resolved, and `fallbackAddress` is empty
    login = start();
    EXPECT_TRUE(game.runUntil([&] { return game.events.size() > 1; }));
    // One report for each login, with action 0 for a connection that was never made. No "error 2"
    // follows, as there was nothing to end.
    EXPECT_THAT(game.events,
                ElementsAre("error 0 0 Connection refused", "error 0 0 host not found"));
    login->close();
}

// A phone that changes its network leaves a connection that nobody closes. So the system is told to
// end it when data stays unacknowledged.
TEST_F(LoginTest, AConnectionEndsWhenNothingIsAcknowledgedForTwentySeconds) {
    auto server = serve([](ServerSession& session) {
        session.logIn(0, 1);
        EXPECT_EQ(session.receive(), nullptr);
    });
    Login* login = start();
    ASSERT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    int milliseconds = 0;
    // The login does not show its socket, so the test looks through the descriptors of the process
    // for one whose peer has the listener's port. The server's end of the same connection does not
    // match, because its peer is the client's port.
    for (int socket = 0; socket < 1000 && milliseconds == 0; ++socket) {
        sockaddr_in peer{};
        socklen_t size = sizeof peer;
        const bool isClient = getpeername(socket, reinterpret_cast<sockaddr*>(&peer), &size) == 0 &&
                              peer.sin_port == htons(listener.port());
        // getpeername() has written the length of the address into `size`, and getsockopt() needs
        // the size of the integer.
        size = sizeof milliseconds;
        if (isClient) getsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, &size);
    }
    EXPECT_EQ(milliseconds, 20'000);
    login->close();
    server.get();
}

TEST_F(LoginTest, FallbackAddressServesAHostWithoutOne) {
    param.host = "no.such.host.invalid";
    param.fallbackAddress = "127.0.0.1";
    // The end of a connection is reported, not "host not found", so the fallback address was
    // really reached.
    EXPECT_THAT(eventsWith([](ServerSession&) {}), ElementsAre("error 2 0 recv error"));
}

TEST_F(LoginTest, SilentServerCanBeLeft) {
    std::promise<void> connected;
    auto server = serve([&](ServerSession& session) {
        // Tells the test that the connection stands. Closing before that would test something
        // else.
        connected.set_value();
        EXPECT_EQ(session.receive(), nullptr);  // returns when the client has disconnected
    });
    Login* login = start();
    connected.get_future().wait();
    login->close();
    server.get();
    authc::ProcessProtocol();
    // The game closed the login itself, so it gets no report at all, not even of the end.
    EXPECT_THAT(game.events, ElementsAre());
}

TEST_F(LoginTest, LoginClosedWhileItConnectsLeavesNoConnection) {
    auto server = serve([](ServerSession& session) { EXPECT_EQ(session.receive(), nullptr); });
    // The login is closed while the connection may still be on its way. The server must see it
    // end, or a connection would remain that no login can close.
    start()->close();
    server.get();
}

TEST_F(LoginTest, GameMayCloseTheLoginInItsReport) {
    param.checkVersion = true;
    auto server = serve(refused({one(challenge(3))}));
    Login* login = start();
    // Set after the start, which is early enough: reports are made in runUntil(), in this same
    // thread. The callback closes the login from within its own report.
    game.onError = [&] { login->close(); };
    EXPECT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    server.get();
    // After close() the usual "error 2" for the end of the connection must not reach the game.
    EXPECT_THAT(game.events, ElementsAre("error 4 3 version not match"));
}

TEST_F(LoginTest, LoginOutlivesTheNetwork) {
    auto server = serve([](ServerSession& session) {
        session.logIn(0, 1);
        session.receive();
    });
    Login* login = start();
    EXPECT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    // Ends the network under a login that is online. The server's receive() returns because the
    // connection goes down with it.
    authc::cleanup();
    server.get();
    // The login object is still valid until close(), but it has no connection and refuses to send.
    EXPECT_EQ(login->send(chat("late")), 0);
    login->close();
    // The destructor of the fixture calls cleanup() once more and gets a running network for it.
    authc::startup();
}

TEST_F(LoginTest, WithoutAUserAsksForTheServersAttributes) {
    // A login without a user stops after the challenge and only wants what the server says about
    // itself.
    param.user.clear();
    zeru::Challenge message = challenge(9);
    message.server = {5, 2, {{1, 10}}};
    auto server = serve(refused({one(message)}));
    Login* login = start();
    Login::ServerInfo info;
    // Nothing is known yet, since the challenge is not processed before runUntil().
    EXPECT_FALSE(login->getServerInfo(info));
    EXPECT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    // The end of the query comes as error 6 although nothing went wrong. The attributes and the
    // version are then ready to be read.
    EXPECT_THAT(game.events, ElementsAre("error 6 0 server attr"));
    EXPECT_TRUE(login->getServerInfo(info));
    EXPECT_EQ(info.attributes, (std::map<int32_t, int32_t>{{1, 10}}));
    EXPECT_EQ(login->getServerVersion(), 9);
    login->close();
    server.get();
}

TEST_F(LoginTest, SecondFactorIsAskedAndAnswered) {
    const struct {
        // The upper half of the algorithm chooses the question: 1 asks for the card, 2 for the
        // hand set and 6 for the phone token. The lower half of 0x20001 does not change that.
        uint32_t algorithm, nonce;
        const char* question;
        std::function<void(Login*)> reply;
        // The number that the server must receive. Three card values are joined as decimal pairs,
        // so 12, 34 and 56 become 123456. A card reply to the question for a phone token arrives
        // as 0.
        int32_t answer;
    } cases[] = {
        {0x10000, 1234, "card 3 4 8 1 1 0",
         [](Login* login) { login->sendMatrixCardResponse(12, 34, 56); }, 123456},
        {0x20001, 77, "hand set 77", [](Login* login) { login->sendHandSetResponse(4711); }, 4711},
        {0x60000, 0, "phone token", [](Login* login) { login->sendPhoneTokenResponse(42); }, 42},
        {0x60000, 0, "phone token", [](Login* login) { login->sendMatrixCardResponse(1, 2, 3); },
         0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.question);
        game.events.clear();
        auto server = serve([&](ServerSession& session) {
            session.send(challenge());
            session.expect<zeru::Response>();
            zeru::MatrixChallenge question;
            question.algorithm = c.algorithm;
            question.nonce = c.nonce;
            session.send(question);
            EXPECT_EQ(session.expect<zeru::MatrixResponse>().answer, c.answer);
        });
        Login* login = start();
        EXPECT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
        // Looks at the first event alone, because the script ends after one answer and the end of
        // the connection may be reported behind it.
        EXPECT_EQ(game.events.front(), c.question);
        c.reply(login);
        // The script refers to the current case, so it must have finished before the loop goes on.
        server.get();
        login->close();
    }
}

TEST_F(LoginTest, AccountServicesAskAndAreAnswered) {
    auto server = serve([](ServerSession& session) {
        session.logIn(0, 1);

        auto cash = session.expect<zeru::InstantAddCashReq>();
        EXPECT_EQ(cash.firstText, octets("card"));
        EXPECT_EQ(cash.secondText, octets("code"));
        zeru::InstantAddCashRep cashReply;
        // Four different numbers show which ones the game gets. It receives "cash 1 2 4", without
        // the third.
        std::tie(cashReply.first, cashReply.second, cashReply.third, cashReply.fourth) =
            std::tuple(1, 2, 3, 4);
        session.send(cashReply);

        session.expect<zeru::GetUserCouponReq>();
        zeru::GetUserCouponRep coupon;
        // All seven differ, so a swapped pair would show in the event. The exchange below uses
        // them backwards for the same reason.
        coupon.numbers = {1, 2, 3, 4, 5, 6, 7};
        session.send(coupon);

        EXPECT_EQ(session.expect<zeru::CouponExchangeReq>().fourth, 14);
        zeru::CouponExchangeRep exchange;
        exchange.numbers = {7, 6, 5, 4, 3, 2, 1};
        session.send(exchange);

        auto ask = session.expect<zeru::SSOGetTicketReq>();
        EXPECT_EQ(ask.user.second, octets("b"));
        EXPECT_EQ(ask.texts[1], octets("e"));
        zeru::SSOGetTicketRep ticket;
        ticket.result = 5;
        ticket.user = ask.user;
        // The other two texts stay empty, which is why the expected event has three blanks before
        // its last word.
        ticket.texts[2] = octets("ticket");
        session.send(ticket);

        zeru::AddictionControl addiction;
        addiction.fourth = 9;
        // The first number of a pair is a place counted from 1. So 1 and 3 give 10 and 30, place 2
        // has no pair and becomes 0, and place 4 lies beyond the three values and is dropped.
        addiction.pairs = {{3, 30}, {1, 10}, {4, 40}};
        session.send(addiction);
        zeru::AnnounceForbidInfo forbid;
        forbid.forbid = {2, 3, 4, octets("A")};
        // Goes out after the addiction message, which makes no event. When the game has noted this
        // one, the other has been processed as well.
        session.send(forbid);
        session.receive();
    });
    Login* login = start();
    ASSERT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    // Removes the "online" event, so that exactly the five answers are counted.
    game.events.clear();
    login->InstantAddCash("card", "code");
    login->GetUserCoupon();
    login->CouponExchange(11, 12, 13, 14);
    login->SSOGetTicket({1, "a", "b", "c", 2, 3, "d", "e"});
    // Five events for four requests, as the forbid message comes without being asked for.
    ASSERT_TRUE(game.runUntil([&] { return game.events.size() == 5; }));
    EXPECT_THAT(game.events,
                ElementsAre("cash 1 2 4", "coupon 1 2 3 4 5 6 7", "exchange 7 6 5 4 3 2 1",
                            "ticket 5 0 c   ticket", "forbid 2 3 4 41"));
    Login::Addiction addiction;
    EXPECT_TRUE(login->getAddiction(addiction));
    EXPECT_EQ(addiction.fourth, 9);
    EXPECT_THAT(addiction.values, ElementsAre(10, 0, 30));
    login->close();
    server.get();
}

TEST_F(LoginTest, SignsOfLifeMeasureThePing) {
    // Replaces the real time before the login starts. Time then moves only by advance(), and the
    // ping can be expected to the millisecond.
    platform::ManualClock clock;
    auto server = serve([](ServerSession& session) {
        session.logIn(0, 1);
        // receive() answers signs of life by itself, so the script has nothing to do but read.
        while (session.receive()) {
        }
    });
    Login* login = start();
    ASSERT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    clock.advance(5);
    // Wakes the network thread, which then sends the keep-alive message that is due.
    login->send(chat("anything"));
    // Waits without processing. The answer lies in the queue while the clock moves on by 0.04
    // seconds, and the ping is taken when the answer is processed, which gives 40 ms.
    ASSERT_TRUE(game.waitForMessage());
    clock.advance(0.04);
    authc::ProcessProtocol();
    EXPECT_EQ(login->getServerPing(), 40);
    // Real time passes here but the manual clock stands still, so no new measurement may begin.
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    authc::ProcessProtocol();
    EXPECT_EQ(login->getServerPing(), 40) << "the next sign is not due yet";
    login->close();
    server.get();
}

TEST_F(LoginTest, GameMessagesAreRefusedUntilTheLoginIsOnline) {
    auto server = serve([](ServerSession& session) {
        EXPECT_EQ(session.logIn(0, 1), "player");
        // The first chat that arrives is "in time". An early one that had slipped through would be
        // found here or would have disturbed the handshake.
        EXPECT_EQ(session.expect<Chat>().text, octets("in time"));
    });
    Login* login = start();
    // The condition is checked after each round of processing, so sending is tried at every stage
    // of the handshake that the game can observe.
    EXPECT_TRUE(game.runUntil([&] {
        if (!game.events.empty()) return true;
        EXPECT_EQ(login->send(chat("early")), 0);
        return false;
    }));
    EXPECT_EQ(login->send(chat("in time")), 1);
    server.get();
    login->close();
}

TEST_F(LoginTest, StartedAgainItBeginsWithTheHandshake) {
    auto server = serve([](ServerSession& session) { session.logIn(0, 1); });
    Login* login = start();
    // Waits for two events, "online" and the end of the connection, because the script returns
    // right after the login.
    EXPECT_TRUE(game.runUntil([&] { return game.events.size() == 2; }));
    server.get();

    const unsigned former = login->GetSessionID();
    server = serve([](ServerSession& session) {
        // Sent without any handshake, to tell the test that the second connection stands.
        session.send(chat("connected"));
        EXPECT_EQ(session.receive(), nullptr);
    });
    login->start();
    EXPECT_TRUE(game.runUntil([] { return !Chat::heard.empty(); }));
    EXPECT_NE(login->GetSessionID(), former);
    // The login was online before, but this must not carry over to the new connection, which has
    // no keys yet. The server confirms above that it received nothing.
    EXPECT_EQ(login->send(chat("without a key")), 0);
    login->close();
    server.get();
}

TEST_F(LoginTest, ClosedSocketIsNotWatchedWhileAChildProcessHoldsIt) {
    std::promise<void> closed;
    auto server = serve([&](ServerSession& session) {
        session.logIn(0, 1);
        closed.get_future().wait();
        session.send(chat("for nobody"));
    });
    Login* login = start();
    // Leaves the test on failure before the child exists, so no process remains behind.
    ASSERT_TRUE(game.runUntil([&] { return !game.events.empty(); }));
    // The child gets copies of all descriptors. Closing the client's socket in this process
    // therefore does not release it, and events can still occur on it.
    const pid_t child = fork();
    // The child only holds the descriptors. It leaves by _exit() and runs none of the test's
    // destructors, and it ends after a minute if nobody kills it.
    if (child == 0) _exit(int(sleep(60)));

    authc::getLoginManager()->CloseAll();
    EXPECT_TRUE(game.runUntil([&] { return game.events.size() == 2; }));
    EXPECT_EQ(game.events.back(), "error 2 0 Protocol::Manager::CloseAll");
    login->close();
    // Only now does the server send its chat, so the data meets a socket that the client has
    // already closed.
    closed.set_value();
    server.get();
    // If the network thread still watched the closed socket, it would handle the socket's events
    // during this second login.
    EXPECT_THAT(eventsWith([](ServerSession&) {}), ElementsAre("error 2 0 recv error"));
    kill(child, SIGKILL);
    // Collects the killed child, which would otherwise stay as a zombie until the tests end.
    waitpid(child, nullptr, 0);
}

TEST_F(LoginTest, IsFoundByItsIdUntilItIsClosed) {
    Login* login = authc::newLogin(param, game);
    // An id can be kept longer than the pointer: after close() it leads to nullptr and not to an
    // object that is gone. The login is never started here, and close() works all the same.
    const uint64_t id = login->getId();
    EXPECT_EQ(authc::getLogin(id), login);
    login->close();
    EXPECT_EQ(authc::getLogin(id), nullptr);
}

TEST_F(LoginTest, QueuedMessagesCanGoToAProcessorOfOnesOwn) {
    struct Processor : authc::IProcessProtocol {
        void Process(aio::Manager*, unsigned session, aio::Protocol*) override {
            sessions.push_back(session);
        }
        std::vector<unsigned> sessions;
    } processor;
    // The session numbers are in falling order, which shows that messages are handled as they came
    // and not sorted.
    for (unsigned session : {4u, 2u}) authc::PushProtocol(nullptr, session, new Chat);
    authc::ProcessProtocol(processor);
    // Finds an empty queue, since the processor above has taken both messages. Chat::heard stays
    // empty because the processor ran in place of the chats' own Process().
    authc::ProcessProtocol();
    EXPECT_THAT(processor.sessions, ElementsAre(4, 2));
    EXPECT_THAT(Chat::heard, ElementsAre());
}

}  // namespace
