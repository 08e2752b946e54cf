/*
 * Overrides the functions of Match with the least a test can do with: players are found by account
 * or by index, while the rest does nothing, returns null or throws.
 */
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "game/game.h"

namespace game {

// A match that knows its players, and nothing else.
struct PlainMatch : Match {
  // Doesn't own the players. The order in which they are added gives their index.
  std::vector<PlayerEntity*> players;

  void AddPlayer(PlayerEntity& player) override { players.push_back(&player); }
  PlayerEntity* GetPlayerEntity(const AccountID& account) override {
    const auto found = std::ranges::find(players, account, &PlayerEntity::accountID);
    return found == players.end() ? nullptr : *found;
  }
  // Throws std::out_of_range if no player has that index.
  PlayerEntity& GetPlayerByIndex(int index) override { return *players.at(index); }
  Entity& CreateEntity(const SerializedEntity&, Entity*) override { throw std::logic_error("Nothing is stored"); }
  ActionPtr GetGameResults() override { return nullptr; }
  void HandleResignGame() override {}
  void HandleIdleResignFromGame(const AccountID&) override {}
  ActionPtr GetPreAIDecisionAction(const SelectionPtr&) override { return nullptr; }
};

}  // namespace game
