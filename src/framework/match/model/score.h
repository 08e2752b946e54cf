#pragma once

#include "client/ui/views/managed_data.h"
#include "framework/match/match.h"

namespace platform {
class Label;
}

namespace framework::match {

// The victory points of a player, as the table shows them.
class ScoreModel final : public ManagedEntityDataComponent {
 public:
  using ManagedEntityDataComponent::ManagedEntityDataComponent;

  int Points() const { return points; }

 private:
  void DirtyUpdate() override;

  int points = 0;
};

// Gives the score of a player to the ManagedDataProvider on the same object. The player is the one that the TurnLabel
// on this object shows.
class SeatScore final : public Component {
 public:
  RECORD(SeatScore);

 private:
  void onUpdate() override;

  const EntityComponent* player = nullptr;
};

class ScoreLabel final : public ManagedDataObserver<ScoreModel> {
 public:
  Ref<Label> label;

  RECORD(ScoreLabel);

 private:
  void dirtyUpdate() override;
};

}  // namespace framework::match
