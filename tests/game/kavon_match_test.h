#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/setup/match_init_data.h"
#include "runtime/log_watch.h"
#include "runtime/loop.h"

namespace game {

using testing::ElementsAre;
using testing::IsEmpty;

// A seat with the rules that all factions share, and none of its own: each phase only moves the turn on.
class PlainSeat : public KavonPlayerEntity {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  Entity* discardDestination = nullptr;  // see GetDiscardDestination()

  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override { return SetCurrentTurnLocation(300); }
  ActionPtr GetDaylightActions() override { return SetCurrentTurnLocation(600); }
  ActionPtr GetEveningActions() override { return SetCurrentTurnLocation(620); }
  bool AtEndOfTurn() override { return CurrentTurnLocation() == 620; }
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return buildingsArea; }
  Entity* GetDiscardDestination() override { return discardDestination; }
};

// A match with plain seats, which stands where the game would begin. An error in the log that wasn't expected fails the
// test.
class KavonMatchTest : public testing::Test {
 protected:
  KavonMatchTest();
  ~KavonMatchTest() override;

  // The settings of a game of these factions, all played by persons, who sit in this order.
  static std::shared_ptr<KavonMatchInitData> Settings(const std::vector<Factions>& factions);

  // Sets up another match in place of the current one.
  KavonMatch& Begin(std::shared_ptr<KavonMatchInitData> settings);
  KavonMatch& Begin(const std::vector<Factions>& factions) { return Begin(Settings(factions)); }
  // Saves the current match, forgets it, and sets up what was saved.
  KavonMatch& Reload();
  // The whole state of the current match, as it is saved.
  std::string State();

  void Run(ActionPtr action) { match->Run(MatchThread::Main, std::move(action)); }
  KavonPlayerEntity& Player(Factions faction) { return *match->GetPlayerForFaction(faction); }
  KavonBoardNode& Node(int index) { return *match->playmat->board->GetEntityWithIndex(index); }
  // A new piece of a faction, which need not play.
  KavonEntity& Place(Factions faction, PieceTypes type, Entity& node);

  LogWatch log;
  Loop loop{Clock::Kind::Simulated};
  std::unique_ptr<KavonMatch> match;
};

}  // namespace game
