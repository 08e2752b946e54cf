#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "ai/combat/battle_predictions.h"
#include "ai/combat/battle_score.h"
#include "ai/profile/ai_constants.h"
#include "ai/profile/questions.h"
#include "foundation/logging/debug.h"
#include "foundation/util/text.h"
#include "game/board/piece_counts.h"
#include "game/entities/ai_judgement.h"
#include "game/match/kavon_match.h"

namespace ai {

// An ability on offer, with the victory points that it could bring.
struct AbilityScore {
  AbilityID ability;
  EntityID entityID;
  int score = 0;
};

struct PlayerProgress {
  KavonPlayerEntity* player;
  int progress;
};

// How a computer player answers: it looks no move ahead, scores what is on offer, takes the best, and passes when
// nothing is good enough. This class plays any seat, and is the toolbox of the profiles of single factions.
//
// To add one, derive a class, enter it in register.cpp, and override choose():
//
//   void OstrelBryxAIProfile::choose(const KavonAIChoiceContext& context) {
//     if (AnswerAtRandom(*context.selection)) return;
//     const auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(context.selection.get());
//     if (targets && PromptOf(*targets) == Overwork) return SelectionWithTargetsFunctionSorted(*targets, ...);
//     AIProfile::choose(context);
//   }
//
// Beside it: questions.h reads questions, piece_counts.h counts pieces, combat/ foresees battles. Every value is worked
// out from the match as it is at the call, and seen from the player's side.
class AIProfile : public IAIProfile {
 public:
  explicit AIProfile(KavonPlayerEntity& player);

  // The profile of any seat of the match.
  static AIProfile& Of(const KavonPlayerEntity& player) { return dynamic_cast<AIProfile&>(*player.aiProfile); }

  KavonPlayerEntity& player;
  KavonMatch& kavonMatch;
  KavonPlaymat& kavonPlaymat;

  // The tuning of the player's level.
  const AIConstantsRef& Constants() const;
  int FenlowBaseMinDefenders() final { return Constants().FenlowBaseMinDefenders; }

  // Tells a thought. Hand over the things themselves, not their texts: see TextOf(), which is only called while the
  // log is on.
  template <class... Args>
  void AILog(std::string_view format, const Args&... args) const {
    if (Debug::LogsAI()) Debug::LogAI("{}{}</color>", logColor(), fmt::format(fmt::runtime(format), TextOf(args)...));
  }

  // ---- Answering (ai_profile.cpp). The match goes on inside the call that answers: that call comes last.

  // What a lesson or the need to stop the leader dictates, else what choose() does.
  void MakeChoice(const std::shared_ptr<SelectionMessage>& question) final;

  // Declines, or ends a series of choices.
  void AnswerNothing(const SelectionMessage& question);
  // These targets of the first entity on offer.
  void AnswerTargets(const SelectionWithTargetsRequired& question, std::vector<EntityID> targets);
  // That entity on offer, with what is chosen in its steps.
  void AnswerSource(const SelectionMessage& question, const EntityID& source, TargetResponses responses = {});
  // A number, or the index of a button: -1 for none.
  void AnswerNumber(const SelectionMessage& question, int number);
  // As many of the best candidates as may be chosen.
  void SelectionWithTargetsFunctionSorted(const SelectionWithTargetsRequired& question, const TargetScore& score,
                                          Order order);

  // How the first ability of that kind on offer would be used; none when there is none.
  std::shared_ptr<AIChoiceSelectionWithTargets> GetBestAbilityChoice(const SelectionWithTargetsRequired& question,
                                                                     const KavonAIChoiceContext& context,
                                                                     const AbilityID& ability);
  // The first of those that could score most; an empty record when no ability is on offer.
  AbilityScore GetBestPossibleVPChoice(const SelectionWithTargetsRequired& question);

  // ---- The mistakes of the lower levels

  // Whether something of that probability happens. Takes one number of the match's generator, also when it never does.
  bool Chance(float probability);
  // Takes dominance off the offer, which is too grave a step to be left to chance.
  void FilterRandomSelection(SelectionMessage& question) const;
  // Any answer, but no disabled button. The index of a button stays what it is in the question.
  Value RandomAnswer(const SelectionMessage& question);
  // With the level's RandomDecisionChance: answers at random what the filter leaves, if that is anything. Tells
  // whether it has answered.
  bool AnswerAtRandom(const SelectionMessage& question);

  // ---- Cards, rule and services (profile_values.cpp)

  int CardValue(const Entity& card) override;
  // For discarding: a little more for the cult's outcast suit, which such a card would feed.
  int AvoidHatedCardValue(const Entity& card);
  virtual int CardVP(const Entity& card) { return VictoryPoints(card); }
  int GetCraftScore(const Entity& card) override;
  // The score of a card whose crafting wins the game.
  static constexpr int WinningCraftScore = 1000;
  int PointsToWin() const;
  // How dear the use of an item is to a wanderer: it has the cheapest damaged first.
  virtual int ScoreToDisableItem(ItemTypes) { return 0; }

  // What it is worth who would rule the clearing if the factions had so many more or fewer pieces there: positive when
  // that is the player. Mercenaries count as if they had been hired.
  float HavingRuleValue(KavonBoardNode& clearing, const OrderedMap<Factions, int>& withWarriorDiff,
                        bool includeMercenaries);
  virtual float AdditionalValueForBeingRuler(KavonBoardNode& /*clearing*/, bool /*needMercenariesForRule*/) {
    return 0;
  }

  // With so many of its pieces in the hands of the trading faction, the player buys no more.
  virtual int PossessedByEbblingThreshold() const { return 5; }
  // What the player has to pay with, and what a price means in that.
  struct ServiceCurrency {
    int currency;
    std::function<int(int price)> priceToCurrency;
  };
  virtual ServiceCurrency EbblingServiceCurrencyInfo();
  virtual float EbblingServiceValue(EbblingService service);

  // ---- Clearings and battles (profile_battles.cpp)

  // The enemy's buildings and tokens there, the more the fewer warriors guard them.
  int EnemyTokenScore(const Entity& location, Factions enemy) const;
  int EnemyClearingValue(const Entity& location, Factions enemy) override;
  // The higher, the more the player has to lose there.
  int FriendlyClearingValue(const Entity& location) const;
  int PossiblePointsScoredFromAttack(const Entity& location, Factions enemy) const;

  // A rough score of attacking there.
  virtual int BattleScore(const Entity& location, Factions enemy);
  // What the cards of either side add to it and take from it.
  int MyAvailableCardScore(const Entity& location) const;
  int EnemyAvailableCardScore(Factions enemy) const;
  // A wanderer is left in peace until it is hostile or about to win. 0 for any other enemy.
  int WendrikStanding(Factions enemy) const;
  // The card that the insurgents would take, and what their revolt there would cost. 0 for any other enemy.
  int OutragePenalty(const Entity& location, Factions enemy);
  int RevoltRisk(const Entity& location, Factions enemy) const;
  // Whether they have sympathy there, and the base of that suit in their supply.
  bool RevoltThreatens(const Entity& location) const;

  std::shared_ptr<AIChoiceSelectionWithTargets> EvaluateBattle(AbilityDefinition& ability,
                                                               const KavonAIChoiceContext& context) final;
  virtual std::vector<BattleScoreModifier> AdditionalBattleScoreModifiers(Entity& /*target*/,
                                                                          const BattlePredictions&) {
    return {};
  }

  // ---- Dominance, and who leads (profile_standings.cpp)

  // Whether that faction has activated a dominance and is one clearing short of it at most.
  bool CloseForDominance(Factions faction) const;
  // Whether anybody has activated one, or the scenario names clearings or buildings.
  bool SomeClearingsMatter() const;
  // How much a node matters for anybody's dominance, or in the scenario: from 0 to 1, unless a scenario says more.
  double ValuableClearingToMoveToScalar(const KavonBoardNode& destination) const;
  // For leaving a node: what the best neighbour matters, less what the node does.
  int ValuableMoveTargetForDominanceBuff(KavonBoardNode& source) const;

  // The victory points, and what the faction's position promises beyond them.
  int ProgressTowardsVictory() final;
  virtual int FactionSpecificProgressTowardsVictory() { return 0; }
  // From the leader down; equals in the order of their seats.
  std::vector<PlayerProgress> PlayerScoresInOrder() const;
  KavonPlayerEntity& PlayerInTheLead() const;

 protected:
  // Answers a question that nothing dictates. A faction answers those that it knows, and hands the rest on to here.
  virtual void choose(const KavonAIChoiceContext& context);
  // Called in place of that, before a dictated answer is given: plans are void.
  virtual void answerIsPredetermined() {}
  // The tag that opens each of the profile's lines in the log.
  virtual std::string_view logColor() const { return ""; }

 private:
  bool chooseTargets(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void activateInDaylight(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void chooseAbility(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  // The best comes first.
  void tellIntents(KavonAIChoiceContext context, const std::vector<std::shared_ptr<AIChoice>>& choices) const;
  bool payOutrage(const SelectionWithTargetsRequired& question);
  void ambush(const SelectionWithTargetsRequired& question);
  bool enlistsWarden(const SelectionMessage& question) const;
  int serviceToBuy(const ArchetypeCustomChoiceRequired& question);

  // What the scenario has in place of the novice's tuning, if anything.
  std::shared_ptr<const AIConstantsRef> scenarioConstants;
};

// How many steps from `start` a node is found for which the condition holds, or -1. The search goes depth first and
// visits no node twice, so there may be a shorter way.
int ClosestLocationWith(KavonBoardNode& start, const std::function<bool(KavonBoardNode&)>& condition);

}  // namespace ai
