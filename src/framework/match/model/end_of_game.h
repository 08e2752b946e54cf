#pragma once

#include <utility>

#include "client/ui/views/managed_data.h"
#include "framework/match/match.h"

namespace framework::match {

// Holds whether a dialog is shown because a match has just ended.
class EndOfGameViewModel final : public ManagedDataComponent {
 public:
  bool IsEndOfGame() const { return isEndOfGame; }
  void SetEndOfGame(bool value) {
    if (std::exchange(isEndOfGame, value) != value) MarkDirty();
  }

 private:
  bool isEndOfGame = false;
};

// Makes a part of its dialog active only when a match has just ended, or with `inverse` only when it hasn't.
class DisplayInEndOfGame final : public ManagedDataObserver<EndOfGameViewModel> {
 public:
  Ref<SceneObject> part;
  bool inverse = false;

  RECORD(DisplayInEndOfGame);

 private:
  void dirtyUpdate() override { part->SetActive(Model()->IsEndOfGame() != inverse); }
};

}  // namespace framework::match
