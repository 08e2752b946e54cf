#pragma once

#include <memory>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// Whether a player has won. Conditions keep nothing of a match, so matches and players may share them.
class IWinCondition {
 public:
  virtual ~IWinCondition() = default;

  // As of now.
  virtual bool DidWin(KavonPlayerEntity& player) const = 0;
  // What runs before the player is declared the winner.
  virtual Steps<ActionPtr> ExtraActions(KavonPlayerEntity*) const { co_return; }
};

// What wins a game, unless a scenario says otherwise.
namespace WinConditionUtils {
std::shared_ptr<IWinCondition> DefaultWinCondition();
std::shared_ptr<IWinCondition> CoopWinCondition();
}  // namespace WinConditionUtils

}  // namespace game
