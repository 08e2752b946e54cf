#pragma once

#include <functional>
#include <memory>

#include "client/ui/entities/entities.h"
#include "foundation/messages/match_state.h"
#include "framework/match/match.h"

namespace framework::match {

// Where a match stands by the messages that have arrived, ahead of those that are still being shown.
class TrueTimelineMatchData final {
 public:
  using Generator = std::function<std::unique_ptr<Entities>(const SerializedGameState& state)>;

  explicit TrueTimelineMatchData(Generator generator) : entitiesGenerator(std::move(generator)) {}

  // Only the first state counts.
  void Initialize(const SerializedGameState& state);
  bool Initialized() const { return entities != nullptr; }

  // Throws before it is initialized. Only who stands where, and whose turn it is, is followed.
  void Apply(const IGameMessage& message);

  // Throws before it is initialized.
  Entities& Tree() const;
  AccountID ActivePlayer;

 private:
  Generator entitiesGenerator;
  std::unique_ptr<Entities> entities;
};

}  // namespace framework::match
