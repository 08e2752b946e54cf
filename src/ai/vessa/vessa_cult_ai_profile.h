#pragma once

#include "ai/profile/ai_profile.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/vessa/vessa_judgement.h"

namespace ai {

// Plays the cult, for which gardens matter most. The value of a clearing depends on what a new garden would be worth
// there. The value of a warrior depends on how much it helps to guard a garden, or to make room for a new one.
class VessaCultAIProfile : public AIProfile, public IVessaJudgement {
 public:
  explicit VessaCultAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<VessaCultPlayer&>(seat)) {}

  VessaCultPlayer& player;

  // ---- What things are worth (vessa_values.cpp)

  // Returns how many warriors the gardens in the clearing need.
  int ClearingMinimumDefenders(const Entity& clearing) const;
  // Returns whether the clearing has at least ClearingMinimumDefenders(), and more warriors than any enemy.
  bool IsWellProtected(const Entity& clearing) const;
  // Returns what a new garden in the clearing is worth. With `forWarriorPlacement`, it makes no difference how many
  // warriors are there to guard it.
  Decimal ScoreGardenPlacement(const Entity& clearing, bool forWarriorPlacement) const;
  // Returns what one more warrior in the clearing would be worth if the number of the strongest enemy's warriors there
  // changed by `enemyWarriorAdjustment`.
  Decimal ScoreForWarriorPlacement(KavonBoardNode& clearing, int enemyWarriorAdjustment);
  int ValuationForMove(KavonBoardNode& origin, KavonBoardNode& destination);
  // Returns a number from 1 to `max`.
  int GetWarriorsToMove(KavonBoardNode& source, int max) const;

  float AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) override;
  float EbblingServiceValue(EbblingService service) override;
  int FactionSpecificProgressTowardsVictory() override;

  // ---- Conspiracies and rituals (vessa_ranks.cpp)

  int RankOfConverting(Entity& warrior) override;
  int RankOfSanctifying(Entity& building) override;
  int RankOfCrusadingWith(Entity& warrior) override;
  int LeastRankOfBattle() override { return Constants().CultBattleThreshold; }
  int RankOfBuildingIn(Entity& clearing) override;
  int RankOfRecruitingIn(Entity& clearing) override;
  int RankOfScoringWith(Entity& card) override;
  int RankOfSacrificing() override { return Constants().CultSacrificeWeight; }

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  std::string_view logColor() const override { return "<color=lightgreen>"; }

 private:
  using Question = SelectionWithTargetsRequired;

  Decimal protectionFactor(const Entity& clearing, bool drawsCard) const;
  int gardenPoints(Suits suit) const { return player.GetGardenVP(suit).value_or(0); }
  int pointsInHand() const;
  int cardsOf(Suits suit) const { return static_cast<int>(player.HandOfSuit(suit).size()); }
  int valueOfArrivalBattle(KavonBoardNode& destination, int attackers) const;

  // ---- Answers to questions (vessa_choices.cpp)

  bool chooseAmongTargets(const Question& question, const KavonAIChoiceContext& context);
  void chooseOutcast(const ArchetypeCustomChoiceRequired& question);
  int leastRankOfConspiracy() const;
  void useBestAbility(const Question& question, const KavonAIChoiceContext& context, int leastRank);
  void chooseCraft(const Question& question, const KavonAIChoiceContext& context);
  void chooseDefender(const Question& question, const KavonAIChoiceContext& context);
  int valueOfKeeping(const Entity& card);
  KavonBoardNode& originOfMove() const;
};

}  // namespace ai
