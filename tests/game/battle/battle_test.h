#pragma once

#include "game/battle/battle.h"
#include "game/content/archetype_ids.h"
#include "game/records/playmat_records.h"
#include "game/rules/rules_test.h"

namespace game {

// A seat whose part in a battle is set by the test.
class BattleSeat : public RulesSeat {
 public:
  using RulesSeat::RulesSeat;

  ExtraHits extraHits;
  ArchetypeID trait;
  ActionPtr battleCost;
  ActionPtr protection;
  std::shared_ptr<PerformBattle> resolution;

  ExtraHits GetExtraHits(bool, int) override { return extraHits; }
  bool HasTickwellTrait(const ArchetypeID& asked) override { return asked == trait; }
  ActionPtr BattleCosts() override { return battleCost ? battleCost : RulesSeat::BattleCosts(); }
  ActionPtr OfferProtection(KavonPlayerEntity&) override { return protection; }
  std::shared_ptr<PerformBattle> InstigatedResolution() override { return resolution; }
};

// A match whose first player is about to attack the second, in a fox clearing.
class BattleTest : public RulesTest {
 protected:
  BattleTest();

  void Begin(const std::vector<Factions>& factions = {Factions::OstrelBryx, Factions::SkerraDynasties});
  // Saves and loads the match. The abilities wait for their events again.
  void Reload();

  BattleSeat& Seat(int index) { return dynamic_cast<BattleSeat&>(*match->players.at(index)); }
  BattleSeat& Attacker() { return Seat(0); }
  BattleSeat& Defender() { return Seat(1); }
  KavonBoardNode& Field() { return Node(0); }

  // Places warriors of the first two players in Field().
  void Deploy(int attackers, int defenders);
  int PiecesOf(const KavonPlayerEntity& player);
  Entity& InHand(KavonPlayerEntity& player, const ArchetypeID& card);
  Entity& Crafted(KavonPlayerEntity& player, const ArchetypeID& card);
  static AbilityDefinition& AbilityOf(const Entity& card);
  bool IsDiscarded(const Entity& card) { return card.Parent() == match->playmat->discard; }

  void FixDice(int first, int second);
  // Runs a battle against the defender's first piece.
  std::vector<std::string> Attack(std::shared_ptr<Battle> battle = nullptr);
  // Answers a question for an ability by choosing that of the card.
  std::vector<std::string> Use(const Entity& card, const Entity* target = nullptr);
  // The cards whose abilities the last question offers.
  std::vector<const Entity*> OfferedCards();
  bool IsAsking() { return question && match->HasPendingResponse(question->counter); }

  // The server phases and display phases of the battle's record, and its last content before it was emptied.
  std::vector<int> serverPhases, displayPhases;
  CombatInfo lastRecord;
  // The events that were announced for achievements, and for whom.
  std::vector<std::pair<std::string, Factions>> achievements;

 private:
  void watchRecord();
  void noteAchievements(const NetworkMessageEvent& message);
};

}  // namespace game
