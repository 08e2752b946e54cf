#pragma once

#include <string>
#include <vector>

#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_answers.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/kavon_match_test.h"
#include "game/onlooker.h"

namespace game {

// A seat with the special rules of several factions, which a test can set.
class RulesSeat : public PlainSeat {
 public:
  using PlainSeat::PlainSeat;

  std::vector<Factions> allies;
  std::vector<Factions> enemies;
  std::vector<PieceTypes> movePieces = {PieceTypes::Warrior};
  ArchetypeID leader;
  std::vector<std::string> reactions;  // what the rules have made the seat do

  bool IsAlliedWith(Factions faction) const override;
  bool IsHostileWith(Factions faction) const override;
  bool UsingLeader(const ArchetypeID& asked) const override { return asked == leader; }
  std::vector<PieceTypes> GetValidMovePieces() override { return movePieces; }
  // One card for each building on the board.
  int AdditionalDraws() override;

  Steps<ActionPtr> BecomeHostile(Factions faction, UndoNode* parentUndoNode) override;
  Steps<ActionPtr> BeforeCombatRemoval(Entity* piece) override;
  Steps<ActionPtr> BaseDestroyed(Entity* base, UndoNode* parentUndoNode) override;
  Steps<ActionPtr> SettleLosses() override;
  Steps<ActionPtr> DeferredFieldHospital() override;
};

// A match in which tests run single rules. What the players see of them is noted down in short, and every line of the
// game log must read as a whole sentence.
class RulesTest : public KavonMatchTest {
 protected:
  RulesTest();

  void Begin(const std::vector<Factions>& factions);
  // Saves the match, and goes on with what was saved. Nothing runs in it.
  void Resume();
  RulesSeat& Seat(Factions faction) { return dynamic_cast<RulesSeat&>(Player(faction)); }
  KavonEntity& PlaceToken(Factions faction, TokenTypes type, Entity& node);
  KavonEntity& PlaceBuilding(Factions faction, BuildingTypes type, Entity& node);

  // Runs a rule, and returns what the players were told meanwhile: sequences, effects, moves and log lines.
  std::vector<std::string> Run(ActionPtr action);
  std::vector<std::string> Choose(const Entity& entity);
  std::vector<std::string> ChooseNumber(int number);
  std::vector<std::string> Decline();
  // Chooses one of the offered entities, with these responses to its steps.
  std::vector<std::string> Answer(const EntityID& offered, TargetResponses steps);

  Onlooker onlooker;
  SelectionPtr& question = onlooker.question;  // the last one
  std::string Prompt() const;
  // What the last line of the game log says.
  std::string LastLogLine();

 private:
  void listen();
};

}  // namespace game
