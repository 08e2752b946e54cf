#pragma once

#include "client/ui/views/managed_data.h"
#include "framework/match/match.h"

namespace platform {
class Label;
}

namespace framework::match {

// How far a player has come, as the table shows it.
class ScoreModel final : public ManagedEntityDataComponent {
 public:
  using ManagedEntityDataComponent::ManagedEntityDataComponent;

  int Points() const { return points; }

 private:
  void DirtyUpdate() override;

  int points = 0;
};

// Beside a ManagedDataProvider and a TurnLabel: gives the one the score of the seat that the other names.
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
