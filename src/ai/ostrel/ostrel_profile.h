#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "ai/ostrel/march_plan.h"
#include "ai/profile/ai_profile.h"
#include "game/factions/ostrel/march_judgement.h"

namespace game {
class OstrelBryxPlayer;
}

namespace ai {

namespace ostrel {
class Survey;
}

// The computer as the industrial faction: it weighs its actions, and marches by a plan.
//
// This class answers the questions. Behind it, daylight_choice.h weighs the actions, planners.h says where to march,
// march_search.h how to get there, and survey.h measures the board for all of them.
class OstrelBryxAIProfile : public AIProfile, public IOstrelMarchJudgement {
 public:
  // Throws std::bad_cast for the seat of another faction.
  explicit OstrelBryxAIProfile(KavonPlayerEntity& player);

  OstrelBryxPlayer& player;
  // Where to march and attack. The plan is made when an action is chosen. Later questions about the march, such as its
  // destination, are answered according to it. The plan isn't saved: a resumed match makes a new plan.
  std::optional<ostrel::MarchAndAttackPlan> cachedPlan;

  int FactionSpecificProgressTowardsVictory() override;
  float AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) override;
  float EbblingServiceValue(EbblingService service) override;
  // Adds a bonus if the current plan leads to this battle, and then discards the plan.
  std::vector<BattleScoreModifier> AdditionalBattleScoreModifiers(Entity& target,
                                                                  const BattlePredictions& expected) override;

  std::optional<PlannedMarch> CurrentMarchPlan() override;
  float ValueOfBestMove(KavonBoardNode& origin) override;

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  void answerIsPredetermined() override { cachedPlan.reset(); }
  std::string_view logColor() const override { return "<color=orange>"; }

 private:
  bool chooseTargets(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void placeSawmill(const SelectionWithTargetsRequired& question);
  void placeWorkshop(const SelectionWithTargetsRequired& question);
  void takeAction(const KavonAIChoiceContext& context);
  void chooseOrigin(const SelectionWithTargetsRequired& question);
  void chooseDestination(const SelectionWithTargetsRequired& question);
  int warriorsToMove(int offered);
  int plannedWarriors(const KavonBoardNode& origin, const KavonBoardNode& destination);
  int unplannedWarriors(KavonBoardNode& origin, KavonBoardNode& destination, int offered);
  int buildingToPlace(const ArchetypeCustomChoiceRequired& question) const;
  void payFieldHospital(const SelectionWithTargetsRequired& question);

  bool hasMovesToMake() const;
  // Returns a survey of the board as it is now. While the player's own question is open, this is always the same
  // object.
  std::shared_ptr<ostrel::Survey> survey();

  std::optional<int> questionCounter;
  std::shared_ptr<ostrel::Survey> surveyOfQuestion;
};

}  // namespace ai
