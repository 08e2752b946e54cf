#pragma once

#include <optional>

#include "ai/profile/ai_profile.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_judgement.h"

namespace ai {

// Plays the insurgents, who score mainly by spreading sympathy, not by fighting. It prefers clearings with many enemy
// pieces and no sympathy yet, and avoids the warriors of the industrial faction.
class FenlowAllianceAIProfile : public AIProfile, public IFenlowJudgement {
 public:
  explicit FenlowAllianceAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<FenlowAlliancePlayer&>(seat)) {}

  FenlowAlliancePlayer& player;

  // ---- What things are worth (fenlow_values.cpp)

  int ValueOfClearing(const KavonBoardNode& clearing) override;
  std::optional<int> BestEnemyClearingValue(const KavonBoardNode& clearing) override;
  int ThreatLevel(const KavonBoardNode& location, int friendlyDiff) override;
  bool IsProtectedKeep(const KavonBoardNode& source, const KavonBoardNode& destination) override;
  bool IsValuableMove(const KavonBoardNode& source, const KavonBoardNode& destination);
  // Returns whether another player has at least three warriors there ("martial law"). Unlike the rules, also counts a
  // wanderer, by its strength in battle.
  bool UnderMartialLaw(const Entity& location) const;

  int FactionSpecificProgressTowardsVictory() override;
  int PossessedByEbblingThreshold() const override { return 2; }
  // The insurgents pay with warriors from their supply. The fewer are left there, the more each is worth.
  ServiceCurrency EbblingServiceCurrencyInfo() override;

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  std::string_view logColor() const override { return "<color=green>"; }

 private:
  using Question = SelectionWithTargetsRequired;

  // ---- Answers to questions (fenlow_choices.cpp)

  void chooseRevolt(const Question& question);
  int greatestProgressOfAnEnemy() const;
  void chooseSympathy(const Question& question, const KavonAIChoiceContext& context);
  KavonBoardNode& bestForSympathy(const std::vector<KavonBoardNode*>& clearings);
  int worthOfUprising(KavonBoardNode* clearing) const;

  void chooseInDaylight(const Question& question, const KavonAIChoiceContext& context);

  void chooseOperation(const Question& question, const KavonAIChoiceContext& context);
  std::optional<int> valueOfOperation(KavonAbilityDefinition& ability, const KavonAIChoiceContext& context);
  std::optional<int> valueOfBattle(KavonAbilityDefinition& ability, const KavonAIChoiceContext& context);
  int valueOfRecruiting();
  int valueOfMoving();
  void chooseDestination(const Question& question);
  void chooseNumberToMove(const IntChoiceRequired& question);
};

}  // namespace ai
