#include "framework/online/line/game_server.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "client/core/logging/error_reporter.h"
#include "client/core/logging/foreign_text.h"
#include "client/online/web/certificate_validator.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "framework/online/line/platform_session.h"
#include "platform/storage/cipher.h"
#include "platform/storage/files.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace framework::online {
namespace {

constexpr double pauseBetweenSessions = 30;

TlsSettings configuredTls() {
  const GameServerPrefsTable& prefs = GameServerPrefs();
  TlsSettings tls;
  if (const std::string file = prefs.GameServerClientCertificate.Get(); !file.empty()) {
    tls.clientCertificate = files::Read(file);
    tls.clientKey = files::Read(prefs.GameServerClientKey.Get());
  }
  const std::string pinned = prefs.GameServerCertificate.Get();
  const bool allowSelfSigned = prefs.GameServerAllowSelfSigned.Get();
  const bool allowExpired = prefs.GameServerAllowExpired.Get();
  if (!pinned.empty())
    tls.accept = CertificateValidator({FromBase64(pinned)});
  else if (allowSelfSigned || allowExpired)
    tls.accept = CertificateValidator(allowSelfSigned, allowExpired);
  return tls;
}

}  // namespace

GameServerPrefsTable& GameServerPrefs() {
  static GameServerPrefsTable table;
  return table;
}

void GameServer::onAwake() {
  listening = {AddListener<Disconnected>([this](const Disconnected& end) {
                 LogInfo("The session with the game server has ended: {}", EnumUtil::ToString(end.Reason));
                 // If the same account has signed in on another device, don't sign in again automatically. Otherwise,
                 // the two clients would end each other's sessions forever.
                 if (end.Reason == DisconnectReasons::DuplicateLogin) absence = Absence::Elsewhere;
               }),
               AddListener<LoggedClientError>([](const LoggedClientError& report) {
                 LogInfo("The game server has stored the error report {}.", report.logID.ToString());
               }),
               AddListener<SilentReconnectStarted>([] { LogInfo("The line to the game server has broken."); }),
               AddListener<SilentReconnectSucceded>([](const SilentReconnectSucceded& event) {
                 LogInfo("The line to the game server works again after {} ms.", event.TimeMs);
               }),
               AddListener<SilentReconnectFailed>([](const SilentReconnectFailed& event) {
                 LogInfo("The line to the game server is lost: {} attempts have failed.", event.Attempts);
               })};
}

void GameServer::onStart() {
  if (auto* hub = Finder::TryFind<PlatformSessionProvider>()) hub->RegisterWriter(*this);
  if (auto* errors = Finder::TryFind<ClientErrorReporter>())
    listening.push_back(errors->RegisterErrorHandler([this](const ClientErrorReporter::Report& report) {
      if (Initialized())
        outgoing::LogClientError::SendError(report.errorMessage, report.stackTrace, report.additionalInfo);
    }));
}

void GameServer::onUpdate() {
  // If the session ends in this frame, the reason only arrives in the next one. Don't begin a new session before that,
  // because the reason may forbid it.
  const bool mayEnd = Initialized();
  SessionProvider::onUpdate();
  const PlatformTokenPtr token = AccountProvider::Token();
  // The end of a session clears the account, but the user is still signed in at the other services.
  if (token && !AccountProvider::Find().Initialized()) AccountProvider::Find().In(token);

  if (const std::string current = AccountProvider::LocalAccountID(); current != user) {
    user = current;
    signingIn.Stop();
    Terminate(DisconnectReasons::Logout);
    ComeBack();
  }
  // The server may accept the new token.
  if (absence == Absence::Refused && token != refusedToken) ComeBack();
  const double now = Clock::Main().RealTime();
  if (user.empty() || mayEnd || Initialized() || !signingIn.Ended()) return;
  if (absence != Absence::Passing || now < nextAttempt) return;
  const std::string address = GameServerPrefs().GameServerURL.Get();
  if (address.empty()) return;
  nextAttempt = now + pauseBetweenSessions;
  signingIn = Start(signIn(address));
}

void GameServer::ComeBack() {
  absence = Absence::Passing;
  nextAttempt = 0;
}

NetworkHealth GameServer::Health() const {
  constexpr int slow = 400;  // in milliseconds
  if (!Initialized()) return NetworkHealth::Disconnected;
  if (Session().Reconnecting()) return NetworkHealth::Error;
  return LantecyAverage() > slow ? NetworkHealth::Warning : NetworkHealth::Good;
}

int GameServer::LantecyAverage() const { return Initialized() ? Session().LatencyAverage() : -1; }

Steps<Wait> GameServer::signIn(std::string address) {
  const auto opening = std::make_shared<OpenSession>(address, configuredTls());
  co_yield opening;
  if (opening->Demand) {
    absence = Absence::Outdated;
    co_return deliver(opening->Demand, /*logUnhandled=*/false);
  }
  const std::shared_ptr<DroskSession> session = opening->Session;
  if (!session) {
    LogInfo("The game server can't be reached.");
    co_return;
  }

  const PlatformTokenPtr token = AccountProvider::Token();
  // Sign in with the token, not with the password. AuthenticateDigest would send a digest of the password, and the
  // server could find out the password from the digest.
  const auto login = std::make_shared<AuthenticatePlatform>(session);
  co_yield login;
  if (login->Status().Succeeded()) {
    LogInfo("Signed in at the game server {}, whose clock says {:%F %T}. The session is {}.",
            ForLog(session->Version()), fmt::gmtime(std::chrono::system_clock::to_time_t(session->ServerTimeNow())),
            session->Authentication->sessionID.ToString());
    Initialize(session);
  } else if (session->Active()) {
    LogWarning("The game server {} refuses to sign in {}: {}", address, AccountProvider::Username(),
               login->Status().ToString());
    if (!login->Refused()) co_return;
    absence = Absence::Refused;
    refusedToken = token;
    const bool takesTokens = std::ranges::count(session->ValidAuthTypes, AuthenticatePlatform::AuthType) > 0;
    if (takesTokens) AccountProvider::Find().ReportRefusedToken();
  }
}

DESCRIBE_RECORD(GameServer, void)

}  // namespace framework::online
