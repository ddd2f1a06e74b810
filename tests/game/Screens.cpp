/*
 * Runs the game's program and the server's world in one process and lets tests drive both. A
 * request passes through LocalConnection into Game's log and a queue. At the start of the next
 * frame the world catches up with the clock, the server handles the queue, and its answers go to
 * the game before the game's own frame runs. The functions of Screens mostly hand a command to
 * Game's player and then run enough frames for the answer to show. Reading functions look at the
 * windows as they are, and only IsInView() lets frames pass.
 */
#include "tests/game/Screens.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <sstream>

#include "app/GameWindows.h"
#include "app/Player.h"
#include "app/Program.h"
#include "demo/server/Accounts.h"
#include "demo/server/Client.h"
#include "engine/core/IRunnable.h"
#include "engine/IEngine.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/login/CLogininfoDlg.h"
#include "game/shell/login/CLoginManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "util/MessageText.h"

namespace {

using Message = std::unique_ptr<aio::Protocol>;
using Messages = std::vector<Message>;

// Bounds the loop in Game's constructor, so that a game that never finishes its start cannot hang
// the tests.
constexpr int MostFramesToStart = 100;
constexpr int SecondsToEnter = 15;

// Encodes the message and decodes it again. Throws when that fails.
Message overTheWire(const aio::Protocol& message) {
    // The round trip gives the receiver an object of its own, as a real network would, and finds
    // messages that cannot survive encoding.
    ZERU::Marshal::OctetsStream bytes(message.encode());
    Message arrived = aio::Protocol::decode(bytes);
    if (!arrived)
        throw std::runtime_error(
            "message " + std::to_string(message.getType() & 0xFFFF) +
            " is too large, or its module has no line in protocols/*Stubs.cpp");
    return arrived;
}

// Stands in for the network connection. It keeps no queue itself: what the function returns tells
// the game whether the request was sent.
class LocalConnection : public KNRP::CNetConnection {
public:
    using Transmitter = std::function<bool(const aio::Protocol&)>;

    explicit LocalConnection(Transmitter transmit) : transmit_(std::move(transmit)) {}

private:
    bool Transmit(const aio::Protocol& message) override { return transmit_(message); }

    const Transmitter transmit_;
};

std::string screenSize() {
    const char* const size = std::getenv("DRAVEL_SCREEN");
    // An unset variable gives a null pointer, from which no std::string may be built.
    return size ? size : "640x960";
}

// A task that tells the game that the network has failed.
struct Failure : Vendrake::IRunnable {
    // The connection is looked up when the task runs, not when it is queued. The task therefore
    // reports the failure to whatever connection the game has by then, or to none.
    void Run() override {
        if (auto* connection = GetNetConnection()) connection->onAuthError(authc::eNet, 0, "lost");
    }
};

// Objects that must exist before the program starts.
struct Surroundings {
    // Reads the folder of resources, so that member must already be constructed when this is
    // called.
    app::Options options() const {
        return app::readOptions({"--headless", "--screen", screenSize()}, resources.folder());
    }

    const app::OwnResources resources{BINARY_DIR "/demo", 1};  // no server listens on port 1
    platform::FlawWatcher flaws;
};

}  // namespace

// The desktop program with the server's world in the same process. They exchange their messages at
// the start of each frame.
class Screens::Game : private Surroundings, public app::Program {
public:
    // Surroundings is the first base, so its resources exist before Program gets the options made
    // from them. Bases are destroyed in reverse, so the collector of flaws also outlives Program.
    Game() : Program(Surroundings::options()) {
        for (int i = 0; i < MostFramesToStart && !GetGameApplication()->IsInited(); ++i)
            Program::frame();
        CLogininfoDlg::CloseDialog();
        world.emplace();  // needs the tables, which the game has loaded
        // The world's clock and the platform's clock start at different values but advance
        // together. If the world stands at 5000 and the platform at 2000, the difference is 3000,
        // and at 2016 the world is advanced to 5016.
        clockToWorld_ = world->now() - platform::Clock::milliseconds();
    }

    // The name may be a reference to the account field itself, as in LogInAgain(). That works
    // because assigning a string to itself keeps it, and disconnect() leaves the account alone.
    void connect(const std::string& name) {
        account = name;
        // Drops the old client and both queues first, so that no message of the previous
        // connection reaches the new one.
        disconnect();
        client_.emplace(*world, account, [this](const aio::Protocol& message) {
            // Answers are dropped here, at the moment the server sends them. Those sent while
            // answers are held do enter the queue.
            if (answers != Answers::Off) toGame_.push_back(overTheWire(message));
        });
        CLoginManager::GetInstance()->SetNetConnection(std::make_unique<LocalConnection>(
            [this](const aio::Protocol& request) { return transmit(request); }));
    }

    void enter(server::Player& role) {
        entered = &role;
        connect(role.account);
        CLoginManager::GetInstance()->EnterWorldWith(role.role.roleId, SecondsToEnter);
    }

    // The game's connection takes over the released message. Without a connection, the message is
    // freed here. The connection is fetched anew for each message, since handling the one before
    // may have ended it.
    static void deliver(Message message) {
        if (auto* connection = GetNetConnection())
            connection->dispatch(nullptr, 0, message.release());
    }

    void frame() override {
        // The world moves on before it sees the requests, so that it handles them at the present
        // time.
        world->advanceTo(platform::Clock::milliseconds() + clockToWorld_);
        // The queue is emptied before the loop, so requests that are sent meanwhile wait for the
        // next frame. It holds requests only while client_ exists, because transmit() checks for a
        // client and disconnect() clears both.
        for (const Message& request : std::exchange(toServer_, {})) client_->receive(*request);
        // Comes after the server's turn, so that a request is answered in the frame that hands it
        // over. A request sent during frame 1 is answered in frame 2. If that answer causes
        // another request, its answer follows in frame 3. With other settings the queue keeps its
        // messages, in order.
        if (answers == Answers::On)
            for (Message& message : std::exchange(toGame_, {})) deliver(std::move(message));
        Program::frame();
        if (looksForBrokenWords) app::windows::reportFlawsOfTexts();
    }

    void reverseHeld() { std::reverse(toGame_.begin(), toGame_.end()); }

    bool isInLockstep() override { return true; }

    std::vector<std::string> takeFlaws() override {
        std::vector<std::string> texts;
        // Cut texts are set aside even while nobody looks for them. Errors are always passed on,
        // and flaws of other kinds are lost for good while allowsMissing is set.
        for (platform::Flaw& flaw : flaws.take())
            if (flaw.kind == platform::Flaw::CutText)
                cutTexts_.push_back(std::move(flaw.text));
            else if (flaw.kind == platform::Flaw::Error || !allowsMissing)
                texts.push_back(std::move(flaw.text));
        if (looksForCutTexts)
            for (std::string& text : std::exchange(cutTexts_, {})) texts.push_back(std::move(text));
        return texts;
    }

    // The game keeps its connection object until the queued task reports the failure. In the
    // meantime transmit() refuses requests, since the client is gone. Returns false if there was
    // nothing to lose.
    bool loseConnection() override {
        if (!client_ || !GetNetConnection()) return false;
        disconnect();
        Vendrake::GetEngine()->PutTask(std::make_unique<Failure>());
        return true;
    }

    // Takes a pattern and returns a description of the first match, whose name is the exact one.
    // Callers use that name where a pattern is not accepted.
    Window firstVisible(const std::string& name) {
        const app::Windows visible = visibleWindows();
        const app::Windows found = app::named(visible, name);
        if (!found.empty()) return found.front();
        throw app::ScriptError(name + " is not visible; the screen has " +
                               app::listDialogs(visible));
    }

    // Empty until the constructor has run the game's first frames. Declared before client_, which
    // refers to it and so must be destroyed first.
    std::optional<server::World> world;
    std::string account;
    // Points to a role that the world owns. Null before the first Enter() and after Connect().
    server::Player* entered = nullptr;
    app::Player player{*this, std::cout};
    // What the game has sent, including requests that never reach the server because answers are
    // off. Reconnecting does not clear it.
    Messages requests;
    Answers answers = Answers::On;
    bool looksForCutTexts = false;
    bool looksForBrokenWords = true;
    bool allowsMissing = false;

private:
    // Like the real connection, does not send a request that is too large.
    bool transmit(const aio::Protocol& request) {
        // An encoding of size 0 marks a message that is too large.
        if (!client_ || request.encode().size() == 0) return false;
        requests.push_back(overTheWire(request));
        // The server's queue gets its own copy, so that ForgetSent() may clear the log before the
        // next frame.
        if (answers != Answers::Off) toServer_.emplace_back(requests.back()->Clone());
        return true;
    }

    void disconnect() {
        client_.reset();
        toServer_.clear();
        toGame_.clear();
    }

    std::optional<server::Client> client_;
    Messages toServer_;
    Messages toGame_;
    std::vector<std::string> cutTexts_;  // reported as soon as looksForCutTexts is set
    int64_t clockToWorld_ = 0;
};

Screens::Screens() : game_(std::make_unique<Game>()) {}

Screens::~Screens() = default;

// --- The role

server::Player& Screens::RoleOf(const std::string& account, int firstHero) {
    const std::vector<server::Player*> roles = server::rolesOf(World(), account);
    // A new role is named after its account. The hero matters only here: a role that exists is
    // returned as it is.
    server::Player* const role =
        roles.empty() ? server::createRole(World(), account, s2ws(account), firstHero) : roles[0];
    if (!role) throw std::runtime_error(account + " cannot create a role");
    return *role;
}

server::Player& Screens::Enter(const std::string& account) {
    // The old session must end before a new connection takes its place.
    if (GetNetConnection()) GetGameApplication()->WantExitGame();
    game_->enter(RoleOf(account));
    Frames(FramesToAnswer);
    if (GetGameApplication()->GetGameState() == CGameApplication::StateLogin)
        throw std::runtime_error(account + " does not get into the world");
    // Removes the requests of entering itself, so that a test sees only what it causes.
    ForgetSent();
    return Role();
}

server::Player& Screens::Role() {
    if (!game_->entered) throw std::runtime_error("no role has entered");
    return *game_->entered;
}

server::World& Screens::World() {
    return *game_->world;
}

// Unlike Enter(), keeps the log of requests.
void Screens::Reconnect() {
    game_->loseConnection();
    // The queued failure must run before the new connection exists. Otherwise it would strike the
    // new connection instead of the lost one.
    Frames();
    game_->enter(Role());
    Frames(FramesToAnswer);
}

void Screens::Connect(const std::string& account) {
    if (GetNetConnection()) GetGameApplication()->WantExitGame();
    game_->entered = nullptr;
    game_->connect(account);
}

void Screens::LogInAgain() {
    game_->connect(game_->account);
    CLoginManager::GetInstance()->LoginGS();
    Frames(FramesToAnswer);
}

// --- Actions

void Screens::Tap(const std::string& name) {
    game_->player.show({name});
    // Checked after scrolling and before the touch, so that a disabled window gives a message of
    // its own rather than a tap without effect.
    if (!IsEnabled(name)) throw std::runtime_error(name + " is disabled");
    game_->player.tap({name});
    Wait(MillisecondsToClick);
}

void Screens::TapRow(const std::string& name, const std::string& textOfRow) {
    game_->player.tapRow({name, textOfRow});
    Wait(MillisecondsToClick);
}

void Screens::Drag(const std::string& from, const std::string& to) {
    game_->player.drag({from, to});
    Frames(FramesToAnswer);
}

void Screens::Touch(platform::Finger finger, float x, float y, int id) {
    game_->touch(finger, x, y, id);
}

void Screens::Type(const std::string& name, const std::string& text) {
    Tap(name);
    // The size counts bytes of UTF-8, so it is at least the number of characters: "né" has two
    // characters and gives three deletions. It is read once, before the text shrinks.
    for (size_t left = TextOf(name).size(); left > 0; --left) game_->deleteBackward();
    if (!text.empty()) game_->type(text);
    Frames(FramesToAnswer);
}

void Screens::Play(const std::string& lines) {
    PlayAtOnce(lines);
    Wait(MillisecondsToClick);
}

void Screens::PlayAtOnce(const std::string& lines) {
    std::istringstream script(lines);
    app::play(app::readScript(script), game_->player);
}

void Screens::Frames(int count) {
    // The player's commands take their arguments as text, like the lines of a play script.
    game_->player.frames({std::to_string(count)});
}

void Screens::Wait(int64_t milliseconds) {
    game_->player.wait({std::to_string(milliseconds)});
    // Gives requests that were sent at the very end of the wait time to be answered.
    Frames(FramesToAnswer);
}

// --- Reading

bool Screens::IsShown(const std::string& name) {
    return !TextsOf(name).empty();
}

bool Screens::IsInView(const std::string& name) {
    constexpr int StillFrames = 3, MostFrames = 200;
    auto last = game_->firstVisible(name);
    for (int frame = 0, still = 0; still < StillFrames; ++frame) {
        if (frame == MostFrames) throw std::runtime_error(name + " does not stop moving");
        Frames();
        const auto window = game_->firstVisible(name);
        // Any movement sets the count back to zero, so the window must keep its place for three
        // frames in a row. A window that moves in frames 1 and 2 is still after frame 5.
        still = window.x == last.x && window.y == last.y ? still + 1 : 0;
        last = window;
    }
    // Asks about the exact name, since the pattern could match other windows as well.
    return game_->obstacle(last.name).empty();
}

bool Screens::IsEnabled(const std::string& name) {
    return !WindowOf(game_->firstVisible(name).name).isDisabled();
}

std::string Screens::TextOf(const std::string& name) {
    return game_->firstVisible(name).text;
}

std::vector<std::string> Screens::TextsOf(const std::string& name) {
    std::vector<std::string> texts;
    for (const auto& window : app::named(game_->visibleWindows(), name))
        texts.push_back(window.text);
    return texts;
}

std::string Screens::PropertyOf(const std::string& name, const std::string& property) {
    const auto value = game_->property(game_->firstVisible(name).name, property);
    if (!value) throw std::runtime_error(name + " has no property " + property);
    return *value;
}

GUI::Window& Screens::WindowOf(const std::string& exactName) {
    GUI::Window* const window = GUI::WindowManager::getSingleton().findWindow(exactName);
    if (!window) throw std::runtime_error("there is no window " + exactName);
    return *window;
}

GUI::ItemCell& Screens::CellOf(const std::string& exactName) {
    // A cast to a reference throws std::bad_cast for another type, where a cast to a pointer would
    // give null.
    return dynamic_cast<GUI::ItemCell&>(WindowOf(exactName));
}

std::string Screens::LastTip() {
    const app::Windows tips = app::floatingTips(game_->visibleWindows());
    return tips.empty() ? "" : tips.back().text;
}

std::string Screens::MessageText(int id, const std::vector<std::wstring>& parameters) {
    const std::wstring text = StringCover::getMessageString(id, parameters);
    if (text.empty()) throw std::runtime_error("there is no message " + std::to_string(id));
    return ws2s(text);
}

bool Screens::IsWaiting() {
    return GetGameApplication()->IsWaiting();
}

void Screens::Picture(const std::string& name) {
    const std::filesystem::path folder = BINARY_DIR "/pictures/dialogs/" + screenSize();
    std::filesystem::create_directories(folder);
    // Must come before the picture, so that cut texts count as flaws from this screen on.
    LookForCutTexts();
    game_->player.picture({folder / (name + ".png")});
}

void Screens::Allow(const std::string& flaw) {
    game_->player.allow({flaw});
}

void Screens::AllowMissing() {
    game_->allowsMissing = true;
}

void Screens::LookForCutTexts() {
    game_->looksForCutTexts = true;
}

void Screens::IgnoreBrokenWords() {
    game_->looksForBrokenWords = false;
    Allow("a text wraps inside a word");  // drawing a plain text still reports this flaw
}

// --- Messages

const Messages& Screens::Requests() const {
    return game_->requests;
}

std::vector<uint32_t> Screens::SentTypes() const {
    std::vector<uint32_t> types;
    for (const Message& request : Requests()) types.push_back(request->getType());
    return types;
}

void Screens::ForgetSent() {
    game_->requests.clear();
}

void Screens::SendAgain() {
    // Each request that is sent again is added to the same log. The count is therefore fixed
    // beforehand, or the loop would never end: a log of two requests ends with four.
    for (size_t i = 0, count = Requests().size(); i < count; ++i) {
        const std::unique_ptr<aio::Protocol> request(Requests()[i]->Clone());
        SendToServer(*request);
    }
}

void Screens::Receive(const aio::Protocol& message) {
    // Goes past the queue, so the game handles this message at once, ahead of any that are held.
    Game::deliver(overTheWire(message));
    Frames(FramesToAnswer);
}

void Screens::ReverseHeld() {
    game_->reverseHeld();
}

void Screens::SetAnswers(Answers answers) {
    // Messages that are already held stay in the queue when answers are turned off. The first
    // frame with answers on delivers them.
    game_->answers = answers;
    if (answers == Answers::On) Frames(FramesToAnswer);
}
