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

// The words in which lessons, and computer players that turn against the leader, say what is to be chosen. A lesson
// derives from this, and its Init() is a table in which the first filter that is valid counts:
//
//   filters = {
//       MarchChoice(0, 8, daylight, WarriorsAt(3, 8)),
//       SelectStepTwoLocation(0, 7, destination, WarriorsAt(3, 8)),
//       MarchAmount(AnyTurn, 1, Steer::Force),
//       FinishTurn(AnyTurn, daylight, NoMoreActions()),
//       ClearChoices(AnyTurn, daylight),
//   };
//
// Each filter takes its turn first, and last a further condition, which may be left out. One without a prompt among its
// arguments knows its own. Filters and conditions must not outlive this object, nor the players that they are given.
class KavonPlayerSelectionFiltering : public PlayerSelectionFiltering {
 public:
  explicit KavonPlayerSelectionFiltering(KavonMatch& match);

  using Prompt = std::string_view;
  static constexpr int AnyTurn = KavonSelectionFilter::AnyTurn;
  // Whether a choice is the only one left open, or made on the player's behalf.
  enum class Steer { Filter, Force };

  KavonMatch& match;

  // ---- What is chosen first

  FilterPtr ChooseStepOne(int turn, EntityFilter choice, Prompt prompt, Condition check = {}) const;
  FilterPtr ChooseAbility(int turn, const AbilityID& ability, Prompt prompt, Condition check = {}) const;
  FilterPtr ChooseLocation(int turn, int zone, Prompt prompt, Condition check = {}) const;
  // The ability by which a card is crafted from the hand.
  FilterPtr CardCraftCard(int turn, const ArchetypeID& card, Prompt prompt, Condition check = {}) const;

  // ---- An ability and its target. Where no target fits, only the ability is named.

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
  // The first battle in a clearing with enemy warriors; that of the person, unless another attacker is named.
  FilterPtr BattleAgainstWarrior(int turn, Prompt prompt, Condition check = {},
                                 KavonPlayerEntity* attacker = nullptr) const;

  // ---- A target, of whatever is chosen first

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

  // ---- Numbers, passing, and free choice

  // How many warriors move.
  FilterPtr MarchAmount(int turn, int amount, Steer steer, Condition check = {}) const;
  FilterPtr FinishTurn(int turn, Prompt prompt, Condition check = {}) const;
  FilterPtr ForceFinishTurn(int turn, Prompt prompt, Condition check = {}) const;
  // Leaves everything open, and so keeps later filters off the question.
  FilterPtr ClearChoices(int turn, Prompt prompt) const;

  // ---- The questions of single factions

  FilterPtr MarchChoice(int turn, int zone, Prompt prompt, Condition check = {}) const;
  FilterPtr BuildBuilding(int turn, int zone, Condition check = {}) const;
  FilterPtr SelectBuilding(int turn, BuildingTypes type, Steer steer, Condition check = {}) const;

  FilterPtr SelectSkerraLeader(const ArchetypeID& leader) const;
  FilterPtr ChooseSkerraDecreeCard(int turn, const ArchetypeID& card, DecreeTypes column, Condition check = {}) const;
  // Resolves a card of the column in that clearing: any card, when none is named.
  FilterPtr SkerraAction(int turn, int zone, const ArchetypeID& card, DecreeTypes column, Condition check = {}) const;
  // After the first turmoil, a card for recruiting that would bring the next has to be taken back.
  FilterPtr PreventSkerraRecruitTurmoil() const;

  // From the fourth turn on, once training is possible, until the lesson has shown it.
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
  // These name only the trader, whose question it is: any fund may be chosen.
  FilterPtr RequireCommitFund(int turn, Condition check = {}) const;
  FilterPtr RequireSpendFund(int turn, Condition check = {}) const;

  // ---- Conditions (conditions.cpp). Counts are exact unless the name says otherwise.

  static Condition Not(Condition condition) { return std::not_fn(std::move(condition)); }
  // A test for the conditions that count.
  static std::function<bool(int)> MoreThan(int amount) {
    return [amount](int count) { return count > amount; };
  }
  Condition AtLeastRound(int turn) const;  // each turn of any player counts as one
  // Of whatever faction.
  Condition WarriorsAt(int amount, int zone) const;
  // On the board; with `invert`, any other number.
  Condition BuildingExists(BuildingTypes type, bool invert, int count) const;
  Condition TokenExists(TokenTypes type, bool invert, int count) const;

  static Condition CardInHand(const ArchetypeID& card, const KavonPlayerEntity& player);
  static Condition CardsInHandCount(EntityFilter counts, std::function<bool(int)> test,
                                    const KavonPlayerEntity& player);
  static Condition HasService(EbblingService service, const KavonPlayerEntity& player);
  // Whether the lesson has disabled that step for the first computer player, or the first person. Without such a
  // player neither holds, inverted or not.
  Condition OpponentHasRestriction(std::string step) const;
  Condition PlayerHasRestriction(std::string step, bool invert) const;
  // Whether the person could attack in a clearing with enemy warriors.
  Condition CanBattleAgainstWarrior() const;

  // Of the industrial faction. Without it, only NoMoreActions() holds.
  Condition HasMoreThanActions(int amount) const;
  Condition HasRemainingActions(int amount) const;
  Condition NoMoreActions() const;
  Condition CanBuild(BuildingTypes type) const;
  Condition CanRecruit() const;

  static Condition SkerraCardNotExhausted(const ArchetypeID& card, DecreeTypes column,
                                          const SkerraDynastiesPlayer& player);
  static Condition CardInSupporters(const ArchetypeID& card, const FenlowAlliancePlayer& alliance);
  static Condition AcolyteCount(std::function<bool(int)> test, const VessaCultPlayer& cult);
  // These throw where the faction doesn't play.
  Condition CanExhaustItem(ItemTypes type) const;
  Condition NoExhaustedItem(ItemTypes type, Factions wanderer) const;
  Condition EbblingHasFunds(int amount) const;

 private:
  FilterPtr filter(int turn, Prompt prompt, Condition check, KavonSelectionFilter::GetAttrsFunc attrs) const;
  // One whose attributes are the same for every question.
  FilterPtr fixed(int turn, Prompt prompt, Condition check, MutableAttributes attributes) const;
  MutableAttributes bothSteps(const SelectionMessage& question, const EntityFilter& first,
                              const EntityFilter& second) const;
  static Entity* firstTargetAmongWarriors(KavonPlayerEntity& attacker);
};

}  // namespace game
