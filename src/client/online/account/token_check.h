#pragma once

#include <utility>

#include "client/online/account/account.h"
#include "foundation/commands/failable.h"

namespace client::online {

// Refused: the token is worth nothing. Unclear: nobody has said so or otherwise, for a reason that passes.
enum class TokenVerdict { Taken, Refused, Unclear };

// Shows a token to the services that know their users by it, one after another until one takes it. Where no such
// service is set up, the verdict is the one that is given.
class ShowToken final : public IFailable {
 public:
  explicit ShowToken(PlatformTokenPtr token) : token(std::move(token)) {}

  TokenVerdict Verdict = TokenVerdict::Taken;

  // Of one that is unclear, the status of the last answer, or KvlWebRequestCommand::NetworkError.
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  const PlatformTokenPtr token;
  ErrorInfo error;
};

}  // namespace client::online
