#pragma once

#include <string_view>
#include <vector>

#include "ai/profile/ai_profile.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"

namespace ai {

// How the computer plays the trading faction. It weighs each action against what its funds would bring if it kept them:
// it builds trade posts and guards them, hoards for dividends once two are safe, and spends all when that wins.
class EbblingCompanyAIProfile : public AIProfile, public IEbblingJudgement {
 public:
  explicit EbblingCompanyAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<EbblingCompanyPlayer&>(seat)) {}

  EbblingCompanyPlayer& player;

  // ---- Funds and trade posts (ebbling_values.cpp)

  // The warriors of all three boxes.
  std::vector<Entity*> TotalCapitalDetailed() const;
  int TotalCapital() const { return static_cast<int>(TotalCapitalDetailed().size()); }

  bool IsTradePostClearingProtected(const Entity& clearing) const;
  struct ProtectionCounts {
    int safe = 0;
    int unprotected = 0;
    int Total() const { return safe + unprotected; }
  };
  ProtectionCounts TradePostProtectionCounts() const;

  bool ShouldHoardFunds() const;
  // What it costs to spend or to commit so many funds, in the units of a rank.
  int CostOfUsingFund(int amount, bool spent) const;
  // The clearings for as many trade posts as the capital pays for, if those win the game; else none.
  std::vector<KavonBoardNode*> SprintToFinish() const;
  int FactionSpecificProgressTowardsVictory() override;

  // ---- Clearings (ebbling_values.cpp)

  // With so many more or fewer of the player's warriors there.
  int ValueOfClearing(KavonBoardNode& clearing, int withWarriorDiff);
  // How much that is above its value now. A move is worth the gains of its two clearings.
  int GainOfWarriors(KavonBoardNode& clearing, int warriorDiff);
  // From 1 to `max`: up to the one that costs the rule there, but two fewer from a trade post.
  int GetWarriorsToMove(KavonBoardNode& source, int max) const;

  // ---- The abilities (ebbling_ranks.cpp)

  Choice BestMove(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestBattle(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestDraw(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestRecruit(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestTradePost(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestCraft(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;
  Choice BestExport(AbilityDefinition& ability, const KavonAIChoiceContext& context) override;

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  std::string_view logColor() const override { return "<color=lightblue>"; }

 private:
  using Question = SelectionWithTargetsRequired;

  double valueOfGuards(const KavonBoardNode& clearing, int warriors) const;
  int partnersInNeed(const KavonBoardNode& clearing) const;
  int bonusForDefending(KavonBoardNode& clearing) const;

  // ---- The questions of its turn (ebbling_choices.cpp)

  void chooseStartingWarrior(const Question& question);
  void chooseFundsToLose(const Question& question);
  void chooseInDaylight(const Question& question, const KavonAIChoiceContext& context);
  void chooseDestination(const Question& question);
};

}  // namespace ai
