#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/filters/entity_filters.h"
#include "game/filters/kavon_selection_filter.h"

namespace game {

class FenlowAlliancePlayer;
class KavonPlayerEntity;
class SkerraDynastiesPlayer;
class VessaCultPlayer;

// Creates filters. A filter determines what is chosen in certain questions. Lessons use filters to guide the player.
// Computer players use them to stop an opponent who is about to win.
//
// A lesson derives from this class. Its Init() fills the list `filters`. For each question, the first valid filter in
// this list applies:
//
//   filters = {
//       MarchChoice(0, 8, daylight, WarriorsAt(3, 8)),
//       SelectStepTwoLocation(0, 7, destination, WarriorsAt(3, 8)),
//       MarchAmount(AnyTurn, 1, Steer::Force),
//       FinishTurn(AnyTurn, daylight, NoMoreActions()),
//       ClearChoices(AnyTurn, daylight),
//   };
//
// Most of the functions have these parameters:
// - `turn`: the turn in which the filter applies.
// - `prompt`: the text key of the question. A function without this parameter is made for one particular question.
// - `check`: a further condition, which may be left out.
//
// Filters and conditions must not outlive this object, nor the players that were passed to them.
class KavonPlayerSelectionFiltering : public PlayerSelectionFiltering {
 public:
  explicit KavonPlayerSelectionFiltering(KavonMatch& match);

  using Prompt = std::string_view;
  static constexpr int AnyTurn = KavonSelectionFilter::AnyTurn;
  // Filter leaves only the given choice open; Force makes the choice on the player's behalf.
  enum class Steer { Filter, Force };

  KavonMatch& match;

  // ---- Filters for what is chosen first

  FilterPtr ChooseStepOne(int turn, EntityFilter choice, Prompt prompt, Condition check = {}) const;
  FilterPtr ChooseAbility(int turn, const AbilityID& ability, Prompt prompt, Condition check = {}) const;
  FilterPtr ChooseLocation(int turn, int zone, Prompt prompt, Condition check = {}) const;
  // Chooses the ability with which a card is crafted from the hand.
  FilterPtr CardCraftCard(int turn, const ArchetypeID& card, Prompt prompt, Condition check = {}) const;

  // ---- Filters for an ability and its target. If no target fits, they only determine the ability.

  FilterPtr SelectAbilityWithChoice(int turn, const AbilityID& ability, Prompt prompt, EntityFilter choice,
                                    Condition check = {}) const;
  FilterPtr SelectAbilityWithCardChoice(int turn, const AbilityID& ability, const ArchetypeID& card, Prompt prompt,
                                        Condition check = {}) const;
  FilterPtr SelectAbilityWithZoneChoice(int turn, const AbilityID& ability, int zone, Prompt prompt,
                                        Condition check = {}) const;
  FilterPtr SelectAbilityWithWarriorAtZoneChoice(int turn, const AbilityID& ability, int zone, Prompt prompt,
                                                 Condition check = {}) const;
  FilterPtr SelectAbilityWithFactionPieceAtZoneChoice(int turn, const AbilityID& ability, int zone, Factions faction,
                                                      Prompt prompt, Condition check = {}) const;
  FilterPtr SelectAbilityWithFactionChoice(int turn, const AbilityID& ability, Factions faction, Prompt prompt,
                                           Condition check = {}) const;
  FilterPtr SelectAbilityWithEntityTypeChoice(int turn, const AbilityID& ability, PieceTypes type, Prompt prompt,
                                              Condition check = {}) const;
  FilterPtr SelectAbilityWithBuildingTypeAtZoneChoice(int turn, const AbilityID& ability, int zone, BuildingTypes type,
                                                      Prompt prompt, Condition check = {}) const;
  FilterPtr ChooseTokenForAbility(int turn, const AbilityID& ability, Prompt prompt, Condition check = {}) const;
  FilterPtr CraftCard(int turn, const ArchetypeID& card, Prompt prompt, Condition check = {}) const;
  // Chooses the first battle in a clearing with enemy warriors. The attacker is the human player, unless `attacker` is
  // given.
  FilterPtr BattleAgainstWarrior(int turn, Prompt prompt, Condition check = {},
                                 KavonPlayerEntity* attacker = nullptr) const;

  // ---- Filters for a target, whatever is chosen first

  FilterPtr ChooseStepTwo(int turn, EntityFilter choice, Prompt prompt, Condition check = {}) const;
  FilterPtr MoveSourceChoice(int turn, int zone, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectStepTwoLocation(int turn, int zone, Prompt prompt, Condition check = {}) const;
  FilterPtr ForceSelectStepTwoLocation(int turn, int zone, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectCardStepTwo(int turn, const ArchetypeID& card, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectCardsStepTwo(int turn, std::vector<ArchetypeID> cards, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectItemStepTwo(int turn, ItemTypes type, Prompt prompt) const;
  FilterPtr SelectPieceStepTwo(int turn, PieceTypes type, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectFactionPieceStepTwo(int turn, Factions faction, PieceTypes type, Prompt prompt,
                                      Condition check = {}) const;
  FilterPtr SelectFactionStepTwo(int turn, Factions faction, Prompt prompt, Condition check = {}) const;
  FilterPtr SelectStepTwoEntity(int turn, const EntityID& id, Prompt prompt) const;

  // ---- Filters for numbers, passing, and free choice

  // Determines how many warriors move.
  FilterPtr MarchAmount(int turn, int amount, Steer steer, Condition check = {}) const;
  FilterPtr FinishTurn(int turn, Prompt prompt, Condition check = {}) const;
  FilterPtr ForceFinishTurn(int turn, Prompt prompt, Condition check = {}) const;
  // Leaves all choices open. While this filter is valid for a question, the filters after it in the list `filters` are
  // ignored.
  FilterPtr ClearChoices(int turn, Prompt prompt) const;

  // ---- Filters for questions of single factions

  FilterPtr MarchChoice(int turn, int zone, Prompt prompt, Condition check = {}) const;
  FilterPtr BuildBuilding(int turn, int zone, Condition check = {}) const;
  FilterPtr SelectBuilding(int turn, BuildingTypes type, Steer steer, Condition check = {}) const;

  FilterPtr SelectSkerraLeader(const ArchetypeID& leader) const;
  FilterPtr ChooseSkerraDecreeCard(int turn, const ArchetypeID& card, DecreeTypes column, Condition check = {}) const;
  // Returns a filter that makes the player resolve a decree card of `column` in the clearing `zone`. If `card` is
  // empty, the player may choose any card.
  FilterPtr SkerraAction(int turn, int zone, const ArchetypeID& card, DecreeTypes column, Condition check = {}) const;
  // Once the player has had a turmoil, any recruit card that would cause another one has to be taken back from the
  // decree.
  FilterPtr PreventSkerraRecruitTurmoil() const;

  // Leaves training as the only choice whenever the player can pay for it. This begins in the fourth turn, and ends
  // when the lesson has shown a training.
  FilterPtr ForceTrainAbility(const FenlowAlliancePlayer& alliance) const;
  FilterPtr SelectWendrik() const;
  FilterPtr ForceOutcastChoice(int turn, int button, Condition check = {}) const;

  FilterPtr EbblingCraftCard(int turn, const ArchetypeID& card, Prompt prompt, bool exports,
                             Condition check = {}) const;
  FilterPtr RequiredSetPrices(int turn, std::optional<int> handCard, std::optional<int> riverboats,
                              std::optional<int> mercenaries, Steer steer, Condition check = {}) const;
  FilterPtr RequireBuyEbblingService(int turn, EbblingService service, Steer steer, Condition check = {}) const;
  FilterPtr RequireSkipEbblingServices(int turn, Condition check = {}) const;
  FilterPtr RequireBuyEbblingHandCard(int turn, const ArchetypeID& card, Condition check = {}) const;
  // Filters for the questions in which the trading faction pays with funds. They let the player choose any funds.
  FilterPtr RequireCommitFund(int turn, Condition check = {}) const;
  FilterPtr RequireSpendFund(int turn, Condition check = {}) const;

  // ---- Conditions (conditions.cpp). Counts are exact unless the name says otherwise.

  static Condition Not(Condition condition) { return std::not_fn(std::move(condition)); }
  // Returns a test for CardsInHandCount() and similar conditions: whether the count is greater than `amount`.
  static std::function<bool(int)> MoreThan(int amount) {
    return [amount](int count) { return count > amount; };
  }
  Condition AtLeastRound(int turn) const;  // `turn` counts the turns of all players, from 0
  // Counts the warriors of all factions together.
  Condition WarriorsAt(int amount, int zone) const;
  // These count the pieces on the board. With `invert`, any other number than `count` is required.
  Condition BuildingExists(BuildingTypes type, bool invert, int count) const;
  Condition TokenExists(TokenTypes type, bool invert, int count) const;

  static Condition CardInHand(const ArchetypeID& card, const KavonPlayerEntity& player);
  static Condition CardsInHandCount(EntityFilter counts, std::function<bool(int)> test,
                                    const KavonPlayerEntity& player);
  static Condition HasService(EbblingService service, const KavonPlayerEntity& player);
  // These hold if the lesson has disabled `step` for the first computer player, or the first human player,
  // respectively. With `invert`, the step must not be disabled. If there is no such player, they never hold.
  Condition OpponentHasRestriction(std::string step) const;
  Condition PlayerHasRestriction(std::string step, bool invert) const;
  // Holds if the human player could attack in a clearing with enemy warriors.
  Condition CanBattleAgainstWarrior() const;

  // Conditions on the industrial faction. If it isn't in the match, only NoMoreActions() holds.
  Condition HasMoreThanActions(int amount) const;
  Condition HasRemainingActions(int amount) const;
  Condition NoMoreActions() const;
  Condition CanBuild(BuildingTypes type) const;
  Condition CanRecruit() const;

  static Condition SkerraCardNotExhausted(const ArchetypeID& card, DecreeTypes column,
                                          const SkerraDynastiesPlayer& player);
  static Condition CardInSupporters(const ArchetypeID& card, const FenlowAlliancePlayer& alliance);
  static Condition AcolyteCount(std::function<bool(int)> test, const VessaCultPlayer& cult);
  // These throw std::logic_error if the faction that they check isn't in the match.
  Condition CanExhaustItem(ItemTypes type) const;
  Condition NoExhaustedItem(ItemTypes type, Factions wanderer) const;
  Condition EbblingHasFunds(int amount) const;

 private:
  FilterPtr filter(int turn, Prompt prompt, Condition check, KavonSelectionFilter::GetAttrsFunc attrs) const;
  // Returns a filter with the same `attributes` for every question. They determine what the player chooses.
  FilterPtr fixed(int turn, Prompt prompt, Condition check, MutableAttributes attributes) const;
  MutableAttributes bothSteps(const SelectionMessage& question, const EntityFilter& first,
                              const EntityFilter& second) const;
  static Entity* firstTargetAmongWarriors(KavonPlayerEntity& attacker);
};

}  // namespace game
