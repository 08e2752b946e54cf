#pragma once

#include "ai/profile/ai_profile.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/vessa/vessa_judgement.h"

namespace ai {

// How the computer plays the cult. Everything is measured in gardens: what the next one would be worth in a clearing,
// and from that, what a warrior is worth who guards one or makes room for one.
class VessaCultAIProfile : public AIProfile, public IVessaJudgement {
 public:
  explicit VessaCultAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<VessaCultPlayer&>(seat)) {}

  VessaCultPlayer& player;

  // ---- What things are worth (vessa_values.cpp)

  // How many warriors the gardens there need, and whether they have these and more than any enemy.
  int ClearingMinimumDefenders(const Entity& clearing) const;
  bool IsWellProtected(const Entity& clearing) const;
  // A garden there. For placing warriors, those that guard it now make no difference.
  Decimal ScoreGardenPlacement(const Entity& clearing, bool forWarriorPlacement) const;
  // One more warrior there, while the strongest enemy has so many more or fewer.
  Decimal ScoreForWarriorPlacement(KavonBoardNode& clearing, int enemyWarriorAdjustment);
  int ValuationForMove(KavonBoardNode& origin, KavonBoardNode& destination);
  // From 1 to `max`.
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
  int cardsOf(Suits suit) const { return static_cast<int>(player.HandOfSuit(suit).size()); }
  int valueOfArrivalBattle(KavonBoardNode& destination, int attackers) const;

  // ---- The questions of its turn (vessa_choices.cpp)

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
