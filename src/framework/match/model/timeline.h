#pragma once

#include <functional>
#include <memory>

#include "client/ui/entities/entities.h"
#include "foundation/messages/match_state.h"
#include "framework/match/match.h"

namespace framework::match {

// The state of a match after all messages that have arrived, even if some of them haven't been shown yet.
class TrueTimelineMatchData final {
 public:
  using Generator = std::function<std::unique_ptr<Entities>(const SerializedGameState& state)>;

  explicit TrueTimelineMatchData(Generator generator) : entitiesGenerator(std::move(generator)) {}

  // Sets the first state of the match. Later calls do nothing.
  void Initialize(const SerializedGameState& state);
  bool Initialized() const { return entities != nullptr; }

  // Throws before Initialize(). Only follows which entities exist and where they are, and whose turn it is.
  void Apply(const IGameMessage& message);

  // Throws before Initialize().
  Entities& Tree() const;
  AccountID ActivePlayer;

 private:
  Generator entitiesGenerator;
  std::unique_ptr<Entities> entities;
};

}  // namespace framework::match
