#pragma once

#include <string_view>
#include <vector>

#include "ai/profile/ai_profile.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_judgement.h"

namespace ai {

// Plays the trading faction. It weighs each action against what its funds would bring if it kept them. It builds trade
// posts and guards them, saves funds for dividends once two posts are safe, and spends everything when that wins the
// game.
class EbblingCompanyAIProfile : public AIProfile, public IEbblingJudgement {
 public:
  explicit EbblingCompanyAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<EbblingCompanyPlayer&>(seat)) {}

  EbblingCompanyPlayer& player;

  // ---- Funds and trade posts (ebbling_values.cpp)

  // Returns the funds that the player has now or gets next turn (the committed ones and the payments).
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
  // Returns by how much an ability's rank is lowered because it uses `amount` funds. With `spent`, the funds are lost;
  // otherwise, they are only committed until the next turn.
  int CostOfUsingFund(int amount, bool spent) const;
  // Returns the clearings for as many trade posts as the player can pay for. Returns an empty vector if these trade
  // posts wouldn't win the game.
  std::vector<KavonBoardNode*> SprintToFinish() const;
  int FactionSpecificProgressTowardsVictory() override;

  // ---- Clearings (ebbling_values.cpp)

  // Returns what the clearing would be worth if the number of the player's warriors there changed by `withWarriorDiff`.
  int ValueOfClearing(KavonBoardNode& clearing, int withWarriorDiff);
  // Returns by how much the clearing's value would change with `warriorDiff` more warriors of the player. The value of
  // a move is the sum of these changes in its two clearings.
  int GainOfWarriors(KavonBoardNode& clearing, int warriorDiff);
  // Returns how many warriors should leave, from 1 to `max`. If the player rules the clearing, this is the smallest
  // number that would cost it the rule. Otherwise, all leave. If there is a trade post, two fewer leave.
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

  // ---- Answers to questions (ebbling_choices.cpp)

  void chooseStartingWarrior(const Question& question);
  void chooseFundsToLose(const Question& question);
  void chooseInDaylight(const Question& question, const KavonAIChoiceContext& context);
  void chooseDestination(const Question& question);
};

}  // namespace ai
