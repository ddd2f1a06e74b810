/*
 * Connects each received message to the login or the game. A Process function looks up the login
 * by session only when it runs, so a message whose login has been removed meanwhile has no effect.
 * Messages that change the login go to its handlers, while the others go straight to the game's
 * interface, with byte strings converted to text where needed. AuthError is looked up by login
 * number instead.
 */
#include "net/LoginProtocols.h"

#include "net/LoginImpl.h"
#include "net/LoginManager.h"

namespace {

std::string toText(const ZERU::Octets& bytes) {
    return {bytes.begin(), bytes.end()};
}

// Calls `work` with the login to which the session belongs, unless the login has been closed.
template <class Work> void withLogin(unsigned session, Work work) {
    authc::LoginManager* manager = authc::getLoginManager();
    if (!manager) return;
    // The local shared_ptr keeps the login alive until `work` returns, even if the game closes it
    // in that call.
    if (auto login = manager->findLoginOfSession(session)) work(*login);
}

template <class Message> void handleInLogin(unsigned session, const Message& message) {
    withLogin(session, [&](authc::LoginImpl& login) { login.handle(message); });
}

template <class Work> void tellGame(unsigned session, Work work) {
    withLogin(session, [&](authc::LoginImpl& login) { work(login.ui()); });
}

}  // namespace

namespace zeru {

using authc::ILoginUI;

void KeepAlive::Process(aio::Manager*, unsigned session) {
    handleInLogin(session, *this);
}
void Challenge::Process(aio::Manager*, unsigned session) {
    withLogin(session, [&](authc::LoginImpl& login) { login.ProcessChallenge(*this); });
}
void KeyExchange::Process(aio::Manager*, unsigned session) {
    withLogin(session, [&](authc::LoginImpl& login) { login.ProcessKeyExchange(*this); });
}
void OnlineAnnounce::Process(aio::Manager*, unsigned session) {
    handleInLogin(session, *this);
}
void MatrixChallenge::Process(aio::Manager*, unsigned session) {
    withLogin(session, [&](authc::LoginImpl& login) { login.ProcessMatrixChallenge(*this); });
}
void AddictionControl::Process(aio::Manager*, unsigned session) {
    handleInLogin(session, *this);
}

void ErrorInfo::Process(aio::Manager*, unsigned session) {
    // Only reports the error: neither the step of the login nor its connection is changed here.
    tellGame(session, [&](ILoginUI& ui) { ui.onAuthError(authc::eServer, code, toText(text)); });
}

void AnnounceForbidInfo::Process(aio::Manager*, unsigned session) {
    tellGame(session, [&](ILoginUI& ui) {
        // The game gets the numbers inside `forbid`, not the two with the same names in the
        // message itself.
        ui.OnAnnounceForbidInfo(forbid.kind, forbid.first, forbid.second, forbid.text);
    });
}

void InstantAddCashRep::Process(aio::Manager*, unsigned session) {
    // `third` is not passed on.
    tellGame(session, [&](ILoginUI& ui) { ui.OnInstantAddCashRep(first, second, fourth); });
}

void GetUserCouponRep::Process(aio::Manager*, unsigned session) {
    tellGame(session, [&](ILoginUI& ui) {
        // Unpacks the array, so that the game's function receives seven separate arguments.
        std::apply([&](auto... n) { ui.OnGetUserCouponRep(n...); }, numbers);
    });
}

void CouponExchangeRep::Process(aio::Manager*, unsigned session) {
    tellGame(session, [&](ILoginUI& ui) {
        std::apply([&](auto... n) { ui.OnCouponExchangeRep(n...); }, numbers);
    });
}

void SSOGetTicketRep::Process(aio::Manager*, unsigned session) {
    // The strings are copied into the game's own type of the same name, which does not refer to
    // this message.
    authc::SSOUser who{user.kind, user.id, toText(user.first), toText(user.second),
                       toText(user.third)};
    tellGame(session, [&](ILoginUI& ui) {
        ui.OnSSOGetTicketRep(result, who, toText(texts[0]), toText(texts[1]), toText(texts[2]));
    });
}

}  // namespace zeru

namespace authc {

void AuthError::Process(aio::Manager*, unsigned) {
    LoginManager* manager = getLoginManager();
    if (!manager) return;
    // The session number cannot serve here, because it is 0 when the connection was never made.
    if (auto login = manager->findLogin(login_)) login->ui().onAuthError(action_, code_, text_);
}

static void setProtocols(bool known) {
    using namespace zeru;
    // Both registering and unregistering use this list, so a new message type has to be added only
    // here. AuthError is absent because it never travels over the connection.
    aio::setStubs<KeepAlive, Challenge, ErrorInfo, Response, KeyExchange, PortForward,
                  OnlineAnnounce, AnnounceForbidInfo, InstantAddCashReq, InstantAddCashRep,
                  GetUserCouponReq, GetUserCouponRep, CouponExchangeReq, CouponExchangeRep,
                  MatrixChallenge, MatrixResponse, AddictionControl, SSOGetTicketReq,
                  SSOGetTicketRep>(known);
}

void RegisterProtocols() {
    setProtocols(true);
}
void UnregisterProtocols() {
    setProtocols(false);
}

}  // namespace authc
