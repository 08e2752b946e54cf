#pragma once

#include <utility>

#include "client/ui/views/managed_data.h"
#include "framework/match/match.h"

namespace framework::match {

// Whether what a dialog shows belongs to a match that has just ended.
class EndOfGameViewModel final : public ManagedDataComponent {
 public:
  bool IsEndOfGame() const { return isEndOfGame; }
  void SetEndOfGame(bool value) {
    if (std::exchange(isEndOfGame, value) != value) MarkDirty();
  }

 private:
  bool isEndOfGame = false;
};

// Switches a part of that dialog on only then, or with `inverse` only otherwise.
class DisplayInEndOfGame final : public ManagedDataObserver<EndOfGameViewModel> {
 public:
  Ref<SceneObject> part;
  bool inverse = false;

  RECORD(DisplayInEndOfGame);

 private:
  void dirtyUpdate() override { part->SetActive(Model()->IsEndOfGame() != inverse); }
};

}  // namespace framework::match
