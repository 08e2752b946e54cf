#pragma once

#include <utility>

#include "client/online/account/account.h"
#include "foundation/commands/failable.h"

namespace client::online {

// Refused: the token is worthless. Unclear: no service has accepted or refused it, for a temporary reason.
enum class TokenVerdict { Taken, Refused, Unclear };

// Sends a token to the services that recognize their users by it, one after another until one accepts it. If no such
// service is configured, Verdict keeps its initial value.
class ShowToken final : public IFailable {
 public:
  explicit ShowToken(PlatformTokenPtr token) : token(std::move(token)) {}

  TokenVerdict Verdict = TokenVerdict::Taken;

  // Returns success if a service has accepted the token, or if no such service is configured. Otherwise returns the
  // status of the last service's answer, or KvlWebRequestCommand::NetworkError if the last service didn't answer
  // properly.
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  const PlatformTokenPtr token;
  ErrorInfo error;
};

}  // namespace client::online
