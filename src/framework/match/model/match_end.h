#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/match/pump/match_messages.h"
#include "foundation/attributes/versioned_model.h"
#include "framework/match/match.h"

namespace framework::match {

// For the persons at this device. The last one: the server has lost the match.
VORN_ENUM(Outcomes, Draw, Lose, Win, CRASH);

// How a match has ended, once it has.
class MatchEndModel final : public VersionedModel {
 public:
  static constexpr char CRASH[] = "ServerCrash";

  void End(const GameEnded& message, const std::vector<AccountID>& persons);
  std::optional<Outcomes> Outcome() const { return outcome; }

 private:
  std::optional<Outcomes> outcome;
};

}  // namespace framework::match
