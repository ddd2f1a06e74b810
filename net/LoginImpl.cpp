/*
 * Takes one login from its connection to the online state, then carries account requests over the
 * same session. start() asks the manager to connect; the network thread reports the session
 * through connected() and hands messages to the game through dispatch(). Their Process functions
 * lead back into the handlers here. step_ decides which message is acceptable, and a wrong one
 * goes to end(), which closes the session and tells the game.
 */
#include "net/LoginImpl.h"

#include <algorithm>

#include "net/LoginManager.h"
#include "platform/Log.h"

namespace authc {
namespace {

using ZERU::Octets;
using ZERU::Security;

// The kinds of second factor, with the numbers that the server uses.
enum : uint32_t { MATRIX_CARD = 0x10000, HAND_SET = 0x20000, PHONE_TOKEN = 0x60000 };

constexpr int KEEP_ALIVE_MS = 5000;
constexpr int SHORTEST_KEEP_ALIVE_MS = 1000;

Octets toOctets(const std::string& text) {
    return {text.data(), text.size()};
}

// Sends keep-alive messages from the network thread.
class KeepAliveTimer final : public ZERU::Timer::Observer {
public:
    KeepAliveTimer(aio::Manager& manager, unsigned session, uint32_t period)
        : manager_(manager), session_(session), period_(period) {}

    void Update() override {
        uint32_t now = ZERU::Timer::GetSystemTick();
        // Unsigned subtraction stays right when the tick counter wraps: from 0xFFFFFF00 to
        // 0x00000100 it gives 512.
        if (now - last_ < period_) return;
        last_ = now;
        zeru::KeepAlive message;
        message.tick = now;
        manager_.Send(session_, message);
    }

private:
    aio::Manager& manager_;
    const unsigned session_;
    const uint32_t period_;
    uint32_t last_ = ZERU::Timer::GetSystemTick();
};

}  // namespace

LoginImpl::LoginImpl(uint64_t id, const Param& param, ILoginUI& ui)
    : id_(id), param_(param), credentials_(param.user, param.password), ui_(&ui) {
    LOGINBASE::wipe(param_.user);
    LOGINBASE::wipe(param_.password);
}

Login* LoginImpl::keep() {
    // Needs an existing shared_ptr, such as the one that LoginManager::newLogin() creates.
    self_ = shared_from_this();
    return this;
}

void LoginImpl::start() {
    step_ = CONNECTED;  // each connection begins the login from the first step
    keepAlive_.reset();

    ZERU::Connector connector;
    connector.host = param_.host;
    connector.service = param_.port;
    connector.fallbackAddress = param_.fallbackAddress;
    // The manager finds the login by this number when the connection opens or fails, as there is
    // no session number yet.
    connector.owner = id_;
    if (LoginManager* manager = getLoginManager()) manager->connectTo(connector);
}

void LoginImpl::close() {
    {
        // From here on, connected() refuses a session and dispatch() drops messages. The lock is
        // released before the manager is called, because its functions take locks of their own.
        std::lock_guard lock(lock_);
        ui_ = nullptr;
    }
    if (LoginManager* manager = getLoginManager()) {
        manager->removeLogin(id_);
        manager->Close(session_, "close");
    }
    keepAlive_.reset();
    // This may be the last reference. Held in a local variable, it is released on return, after
    // the last use of a member.
    auto lastHolder = std::move(self_);
}

bool LoginImpl::connected(unsigned session, const std::string& peer) {
    std::lock_guard lock(lock_);
    if (!ui_) return false;
    session_ = session;
    peer_ = peer;
    return true;
}

void LoginImpl::dispatch(aio::Manager* manager, unsigned session,
                         std::unique_ptr<aio::Protocol> message) {
    std::lock_guard lock(lock_);  // makes close() wait until the game has taken the message
    // The game receives the raw pointer and must delete the message. After close(), the unique_ptr
    // deletes it instead.
    if (ui_) ui_->dispatch(manager, session, message.release());
}

bool LoginImpl::advance(Step from, Step to) {
    if (step_ != from) return false;
    step_ = to;
    return true;
}

void LoginImpl::end(Action action, int code, const std::string& text) {
    if (step_ == OVER) return;
    // Set before the game is called, so that a further end() returns at once and reports nothing
    // more.
    step_ = OVER;
    if (LoginManager* manager = getLoginManager()) manager->Close(session_, text);
    ui_->onAuthError(action, code, text);
}

// Without a user name, the login only queries the server: it stores the attributes and the
// version, then ends with code 0. Otherwise it answers with the credentials.
void LoginImpl::ProcessChallenge(const zeru::Challenge& challenge) {
    auto fail = [&] { end(eProtocol, challenge.TYPE, "ProcessChallenge"); };
    if (!advance(CONNECTED, CHALLENGED)) return fail();
    if (credentials_.user().empty()) {
        const zeru::ServerAttr& server = challenge.server;
        serverInfo_ = {server.number, server.kind, server.attributes};
        param_.version = challenge.version;
        return end(eServerAttributes, 0, "server attr");
    }
    if (param_.checkVersion && challenge.version != param_.version) {
        return end(eVersion, challenge.version, "version not match");
    }

    zeru::Response response;
    response.user = toOctets(credentials_.user());
    // Type 1 answers without the nonce, so only the other types depend on its size.
    if (param_.authType == 1) {
        response.answer = toOctets(credentials_.password());
    } else {
        if (challenge.nonce.size() != LOGINBASE::CLogin::NONCE_SIZE) return fail();
        response.answer = credentials_.answer(challenge.nonce);
    }
    response.authType = param_.authType;
    response.clientLabel = toOctets(param_.clientLabel);
    response.clientNumber = param_.clientNumber;
    response.clientText = toOctets(param_.clientText);
    Octets frame = response.encode();
    // The frame is empty when the response is too long to send, for example because of the name.
    // Without this check, the login would wait in vain for an answer.
    if (frame.size() == 0) return fail();
    getLoginManager()->Send(session_, std::move(frame));
}

// Each direction gets its own key: sending uses the server's nonce, receiving uses the random one
// that the reply carries.
void LoginImpl::ProcessKeyExchange(const zeru::KeyExchange& exchange) {
    auto fail = [&] { end(eProtocol, exchange.TYPE, "ProcessKeyExchange"); };
    LoginManager* manager = getLoginManager();
    if (!advance(CHALLENGED, KEYED)) return fail();
    zeru::KeyExchange reply;
    reply.value = param_.keyExchangeValue;
    try {
        reply.nonce = LOGINBASE::CLogin::RandomUpdate();
    } catch (const std::exception& e) {
        platform::log(platform::LogPriority::Error, "net", "login: %s", e.what());
        return fail();
    }
    // The keys are set before the reply is sent, because the reply itself must be encrypted.
    manager->SetOSecurity(session_, Security::ARCFOUR,
                          credentials_.GenerateKeyByPassword(exchange.nonce));
    manager->SetISecurity(session_, Security::DECOMPRESS_ARCFOUR,
                          credentials_.GenerateKeyByPassword(reply.nonce));
    // send() would refuse this, since the step is KEYED and not yet ONLINE.
    sendAtAnyStep(reply);
    credentials_.forget();
}

void LoginImpl::ProcessMatrixChallenge(const zeru::MatrixChallenge& challenge) {
    uint32_t kind = challenge.algorithm & 0xFFFF0000;
    bool expected = step_ == CHALLENGED || step_ == KEYED;
    bool known = kind == MATRIX_CARD || kind == HAND_SET || kind == PHONE_TOKEN;
    // Stored before the game is called, since it may answer from within that call. With 0, any
    // answer is sent as 0.
    secondFactor_ = known ? kind : 0;
    if (!expected || !known) return end(eProtocol, challenge.TYPE, "ProcessMatrixChallenge");

    if (kind == HAND_SET) return ui_->onAuthHandSet(int(challenge.nonce));
    if (kind == PHONE_TOKEN) return ui_->onAuthPhoneToken();
    int columns[3];
    int rows[3];
    // The nonce packs three cells, each a number from 0 to 79, as digits in base 80. For 1234 the
    // digits are 34, 15 and 0, which give columns 3, 8, 1 and rows 4, 1, 0. Columns count from 1,
    // rows from 0.
    uint32_t rest = challenge.nonce;
    for (int n = 0; n < 3; ++n, rest /= 80) {
        columns[n] = int(rest % 80 % 8) + 1;
        rows[n] = int(rest % 80 / 8);
    }
    ui_->onAuthMatrixCard(columns, rows);
}

void LoginImpl::handle(const zeru::OnlineAnnounce& online) {
    if (!advance(KEYED, ONLINE)) return end(eProtocol, online.TYPE, "ProcessOnlineAnnounce");
    // The level and the keep-alive are set before onAuthOk(), because the game may query or close
    // the login in that call.
    secureLevel_ = online.secureLevel;
    setupKeepAlive(KEEP_ALIVE_MS);
    ui_->onAuthOk(unsigned(online.userId), online.fourth, online.fifth, online.secureLevel);
}

void LoginImpl::handle(const zeru::KeepAlive& echo) {
    // Both ticks come from the client's clock: an echo of 1000 handled at 1045 gives 45 ms.
    ping_ = int(ZERU::Timer::GetSystemTick() - echo.tick);
}

// Zero or a negative period turns keep-alive off, and 200 is raised to 1000. The timer stores the
// current session number, so a new connection needs a new timer.
void LoginImpl::setupKeepAlive(int milliseconds) {
    keepAlive_.reset();
    LoginManager* manager = getLoginManager();
    if (milliseconds <= 0 || !manager) return;
    uint32_t period = uint32_t(std::max(milliseconds, SHORTEST_KEEP_ALIVE_MS));
    keepAlive_ = std::make_shared<KeepAliveTimer>(*manager, session_, period);
    manager->timer().Attach(keepAlive_);
}

int LoginImpl::send(const aio::Protocol& message) {
    // Gives 1 or 0. Before ONLINE and after the end, the message is dropped.
    return step_ == ONLINE && sendAtAnyStep(message);
}

bool LoginImpl::sendAtAnyStep(const aio::Protocol& message) {
    LoginManager* manager = getLoginManager();
    return manager && manager->Send(session_, message);
}

void LoginImpl::sendMatrixAnswer(bool asked, int answer) {
    zeru::MatrixResponse response;
    response.answer = asked ? answer : 0;
    sendAtAnyStep(response);
}

void LoginImpl::sendMatrixCardResponse(int first, int second, int third) {
    // Joins three numbers of up to two digits: 12, 34 and 56 give 123456.
    sendMatrixAnswer(secondFactor_ == MATRIX_CARD, first * 10000 + second * 100 + third);
}

void LoginImpl::sendHandSetResponse(int answer) {
    sendMatrixAnswer(secondFactor_ == HAND_SET || secondFactor_ == PHONE_TOKEN, answer);
}

void LoginImpl::InstantAddCash(const std::string& first, const std::string& second) {
    zeru::InstantAddCashReq request;
    request.firstText = toOctets(first);
    request.secondText = toOctets(second);
    send(request);
}

void LoginImpl::GetUserCoupon() {
    send(zeru::GetUserCouponReq());
}

void LoginImpl::CouponExchange(int first, int second, int third, int fourth) {
    zeru::CouponExchangeReq request;
    request.first = first;
    request.second = second;
    request.third = third;
    request.fourth = fourth;
    send(request);
}

void LoginImpl::SSOGetTicket(const SSOGetTicketInfo& info) {
    zeru::SSOGetTicketReq request;
    request.user.kind = info.kind;
    request.user.first = toOctets(info.userFirst);
    request.user.second = toOctets(info.userSecond);
    request.user.third = toOctets(info.userThird);
    // The numbers are shifted by one: first stays 0, and the last two texts stay empty.
    request.second = info.firstNumber;
    request.third = info.secondNumber;
    request.texts[0] = toOctets(info.firstText);
    request.texts[1] = toOctets(info.secondText);
    send(request);
}

// Keys 1 to 3 fill values[0] to values[2]. Other keys are skipped, a repeated key overwrites the
// earlier value, and a slot without a pair keeps what the caller put there.
bool LoginImpl::getAddiction(Addiction& addiction) const {
    if (!addiction_) return false;
    addiction.third = addiction_->third;
    addiction.fourth = addiction_->fourth;
    for (const zeru::GPair& pair : addiction_->pairs) {
        if (pair.key >= 1 && pair.key <= 3) addiction.values[pair.key - 1] = pair.value;
    }
    return true;
}

bool LoginImpl::getServerInfo(ServerInfo& info) const {
    if (serverInfo_) info = *serverInfo_;
    return serverInfo_.has_value();
}

std::string LoginImpl::getHostAddress() const {
    std::lock_guard lock(lock_);
    return peer_;
}

}  // namespace authc
