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

// Answers the questions that a computer player is asked. It scores the choices on offer, takes the best one, and passes
// if none is good enough. This class can play any faction, and is the base class of the profiles for single factions.
//
// To add a profile, derive a class, create it in makeProfile() in register.cpp, and override choose():
//
//   void OstrelBryxAIProfile::choose(const KavonAIChoiceContext& context) {
//     if (AnswerAtRandom(*context.selection)) return;
//     const auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(context.selection.get());
//     if (targets && PromptOf(*targets) == Overwork) return SelectionWithTargetsFunctionSorted(*targets, ...);
//     AIProfile::choose(context);
//   }
//
// See also questions.h, which reads questions, piece_counts.h, which counts pieces, and combat/, which predicts
// battles. Every value is calculated at the call from the current state of the match, and seen from the player's side.
class AIProfile : public IAIProfile {
 public:
  explicit AIProfile(KavonPlayerEntity& player);

  // Returns the profile of this player, who may be a person or a computer.
  static AIProfile& Of(const KavonPlayerEntity& player) { return dynamic_cast<AIProfile&>(*player.aiProfile); }

  KavonPlayerEntity& player;
  KavonMatch& kavonMatch;
  KavonPlaymat& kavonPlaymat;

  // Returns the constants for the player's difficulty level.
  const AIConstantsRef& Constants() const;
  int FenlowBaseMinDefenders() final { return Constants().FenlowBaseMinDefenders; }

  // Logs the player's reasoning. Pass the objects themselves, not their texts: TextOf() turns them into text, and only
  // runs while this log is enabled.
  template <class... Args>
  void AILog(std::string_view format, const Args&... args) const {
    if (Debug::LogsAI()) Debug::LogAI("{}{}</color>", logColor(), fmt::format(fmt::runtime(format), TextOf(args)...));
  }

  // ---- Answers (ai_profile.cpp). The match continues inside the call that answers, so make this call last.

  // Answers the question. If a lesson prescribes an answer, gives that answer. If a rival is about to win, gives the
  // answer that best hinders this rival, if there is one, unless WinningAbility() finds an ability. In all other cases,
  // first removes choices that would harm a partner: see SparePartners(). Then calls choose(), or declines if only such
  // choices were on offer.
  void MakeChoice(const std::shared_ptr<SelectionMessage>& question) final;

  // Declines, or ends a series of choices.
  void AnswerNothing(const SelectionMessage& question);
  // Chooses the first entity on offer, with these targets.
  void AnswerTargets(const SelectionWithTargetsRequired& question, std::vector<EntityID> targets);
  // Chooses the entity `source`. If the player has to choose more for this entity, such as its targets, `responses`
  // contains these choices, one for each step.
  void AnswerSource(const SelectionMessage& question, const EntityID& source, TargetResponses responses = {});
  // Answers with a number, or with the index of a button, where -1 stands for no button.
  void AnswerNumber(const SelectionMessage& question, int number);
  // Chooses the best candidates by `score` and `order`, as many as the question allows.
  void SelectionWithTargetsFunctionSorted(const SelectionWithTargetsRequired& question, const TargetScore& score,
                                          Order order);

  // Returns how the first ability on offer with this ID would be used, or null if there is none.
  std::shared_ptr<AIChoiceSelectionWithTargets> GetBestAbilityChoice(const SelectionWithTargetsRequired& question,
                                                                     const KavonAIChoiceContext& context,
                                                                     const AbilityID& ability);
  // Returns the ability on offer that could score the most points; of equal ones, the first. Returns an empty record if
  // no ability is on offer.
  AbilityScore GetBestPossibleVPChoice(const SelectionWithTargetsRequired& question);
  // Returns the offered ability whose points win the match, or an empty ID if there is none.
  EntityID WinningAbility(const SelectionMessage& question);

  // ---- The mistakes of the lower levels

  // Returns true with the given probability. Always draws one number from the match's generator, even if the
  // probability is 0.
  bool Chance(float probability);
  // Removes dominance cards and their abilities from the question, because using them is too serious a step to be left
  // to chance.
  void FilterRandomSelection(SelectionMessage& question) const;
  // Returns a random answer, but never a disabled button. A button is given by its index among all buttons of the
  // question, including the disabled ones.
  Value RandomAnswer(const SelectionMessage& question);
  // Gives a random answer with the probability RandomDecisionChance of the player's level. Never chooses what
  // FilterRandomSelection() removes. Returns whether it has answered.
  bool AnswerAtRandom(const SelectionMessage& question);

  // ---- Cards, rule and services (profile_values.cpp)

  int CardValue(const Entity& card) override;
  // Returns the value of a card that could be discarded. It is a little higher for a card of the cult's outcast suit,
  // because discarding that card would help the cult.
  int AvoidHatedCardValue(const Entity& card);
  virtual int CardVP(const Entity& card) { return VictoryPoints(card); }
  int GetCraftScore(const Entity& card) override;
  // The score of a card whose crafting wins the game.
  static constexpr int WinningCraftScore = 1000;
  int PointsToWin() const;
  // Returns how much a wanderer needs items of this type. It damages those with the lowest score first.
  virtual int ScoreToDisableItem(ItemTypes) { return 0; }

  // Finds out who would rule the clearing if the factions' pieces changed by `withWarriorDiff`, and returns what that
  // is worth to the player. The value is positive if the player itself would rule, and negative if that would help a
  // rival. With `includeMercenaries`, mercenaries count as if the player had hired them.
  float HavingRuleValue(KavonBoardNode& clearing, const OrderedMap<Factions, int>& withWarriorDiff,
                        bool includeMercenaries);
  virtual float AdditionalValueForBeingRuler(KavonBoardNode& /*clearing*/, bool /*needMercenariesForRule*/) {
    return 0;
  }

  // The player buys no more services when the trading faction holds this many of the player's pieces.
  virtual int PossessedByEbblingThreshold() const { return 5; }
  // `currency` is the number of pieces or items that the player can pay with. `priceToCurrency` returns how much it
  // hurts the player to pay a price. A part of that is subtracted from EbblingServiceValue() to decide whether to buy.
  struct ServiceCurrency {
    int currency;
    std::function<int(int price)> priceToCurrency;
  };
  virtual ServiceCurrency EbblingServiceCurrencyInfo();
  virtual float EbblingServiceValue(EbblingService service);

  // ---- Clearings and battles (profile_battles.cpp)

  // Returns a score for the enemy's buildings and tokens there, which is higher the fewer warriors guard them.
  int EnemyTokenScore(const Entity& location, Factions enemy) const;
  int EnemyClearingValue(const Entity& location, Factions enemy) override;
  // Returns how much the player has to lose at the location. The value rises with the player's buildings and tokens
  // there, and falls with its warriors.
  int FriendlyClearingValue(const Entity& location) const;
  int PossiblePointsScoredFromAttack(const Entity& location, Factions enemy) const;

  // Returns a rough score for attacking `enemy` at the location.
  virtual int BattleScore(const Entity& location, Factions enemy);
  // Returns what the player's cards add to BattleScore().
  int MyAvailableCardScore(const Entity& location) const;
  // Returns what the enemy's cards subtract from BattleScore().
  int EnemyAvailableCardScore(Factions enemy) const;
  // Returns a penalty for attacking a wanderer, or a small bonus if it is hostile or has many points. Returns 0 for any
  // other enemy.
  int WendrikStanding(Factions enemy) const;
  // Returns a penalty for removing sympathy of the insurgents at the location, because the player would have to give
  // them a card. Returns 0 if `enemy` is another faction.
  int OutragePenalty(const Entity& location, Factions enemy);
  // Returns what the player would lose in a revolt of the insurgents at the location, which is a reason to attack them
  // first. Returns 0 for any other enemy.
  int RevoltRisk(const Entity& location, Factions enemy) const;
  // Returns whether the insurgents have sympathy at the location, and still have the base of its suit in their supply.
  bool RevoltThreatens(const Entity& location) const;

  std::shared_ptr<AIChoiceSelectionWithTargets> EvaluateBattle(AbilityDefinition& ability,
                                                               const KavonAIChoiceContext& context) final;
  virtual std::vector<BattleScoreModifier> AdditionalBattleScoreModifiers(Entity& /*target*/,
                                                                          const BattlePredictions&) {
    return {};
  }

  // ---- Dominance, and who leads (profile_standings.cpp)

  // Returns whether that faction has activated a dominance card and lacks at most one clearing for it.
  bool CloseForDominance(Factions faction) const;
  // Returns whether anybody has activated a dominance card, or the scenario gives certain clearings or buildings a
  // special value.
  bool SomeClearingsMatter() const;
  // Returns how much a node matters for anybody's dominance card, or in the scenario. The result is from 0 to 1, unless
  // a scenario sets a higher value.
  double ValuableClearingToMoveToScalar(const KavonBoardNode& destination) const;
  // Returns a score for leaving `source`. It rises with the value of the best clearing within reach, and falls with
  // that of `source` itself.
  int ValuableMoveTargetForDominanceBuff(KavonBoardNode& source) const;

  // Returns the player's victory points, plus an estimate of what its position will bring.
  int ProgressTowardsVictory() final;
  virtual int FactionSpecificProgressTowardsVictory() { return 0; }
  // Returns the players with their progress, the leader first. Ties are in the order of the seats.
  std::vector<PlayerProgress> PlayerScoresInOrder() const;
  KavonPlayerEntity& PlayerInTheLead() const;

 protected:
  // Answers a question if PredeterminedAnswer() has no answer to it. A faction's profile overrides this to answer the
  // questions that it knows, and calls the base class for all others.
  virtual void choose(const KavonAIChoiceContext& context);
  // Called instead of choose() if PredeterminedAnswer() has an answer. A profile should discard its plans here.
  virtual void answerIsPredetermined() {}
  // The tag that opens each of the profile's lines in the log.
  virtual std::string_view logColor() const { return ""; }

 private:
  bool chooseTargets(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void activateInDaylight(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  void chooseAbility(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context);
  // Logs the choices, which must be sorted with the best one first.
  void tellIntents(KavonAIChoiceContext context, const std::vector<std::shared_ptr<AIChoice>>& choices) const;
  bool payOutrage(const SelectionWithTargetsRequired& question);
  void ambush(const SelectionWithTargetsRequired& question);
  bool enlistsWarden(const SelectionMessage& question) const;
  int serviceToBuy(const ArchetypeCustomChoiceRequired& question);

  // Replaces the usual constants for computer players of the level Novice. Null if the scenario doesn't change them.
  std::shared_ptr<const AIConstantsRef> scenarioConstants;
};

// Returns the number of steps from `start` to a node for which the condition holds, or -1 if there is none. The search
// goes depth first and visits no node twice, so there may be a shorter way.
int ClosestLocationWith(KavonBoardNode& start, const std::function<bool(KavonBoardNode&)>& condition);

}  // namespace ai
