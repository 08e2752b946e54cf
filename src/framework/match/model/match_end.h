#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/match/pump/match_messages.h"
#include "foundation/attributes/versioned_model.h"
#include "framework/match/match.h"

namespace framework::match {

// How a match has ended for the people at this device. CRASH means that the server has lost the match.
VORN_ENUM(Outcomes, Draw, Lose, Win, CRASH);

// Records how a match has ended. Outcome() is std::nullopt until then.
class MatchEndModel final : public VersionedModel {
 public:
  static constexpr char CRASH[] = "ServerCrash";

  void End(const GameEnded& message, const std::vector<AccountID>& persons);
  std::optional<Outcomes> Outcome() const { return outcome; }

 private:
  std::optional<Outcomes> outcome;
};

}  // namespace framework::match
