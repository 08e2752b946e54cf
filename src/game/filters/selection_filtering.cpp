/*
 * Turns a wanted choice into a filter that steers the player's answer to a question. The public
 * functions end in `filter`, which works out the attributes anew for each question, or in `fixed`,
 * which returns the same ones. Many questions have two steps, such as an ability and then its
 * target: ChooseStepOne steers the first, ChooseStepTwo the second, and `bothSteps` the two
 * together. Many of the other functions just supply the entity filters for these. The filters that
 * examine a question keep a pointer to this object where they need its helpers, so it has to
 * outlive them.
 */
#include "game/filters/selection_filtering.h"

#include <algorithm>
#include <utility>

#include "engine/match/context.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"

namespace game {
namespace {

using Filtering = KavonPlayerSelectionFiltering;

// Both ways take the index of a choice, counted from 0; only the attribute that carries it
// differs.
MutableAttributes number(int choice, Filtering::Steer steer) {
  return steer == Filtering::Steer::Force ? Filtering::ForceIntChoice(choice) : Filtering::FilterIntChoice(choice);
}

// Returns the index of the button whose attribute has the value `wanted`, or -1 if there is none that can be pressed.
template <class T>
int buttonFor(const SelectionMessage& question, const EnumKey<T>& attribute, T wanted) {
  const auto* offer = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question);
  // The callers pass -1 on to `number`, where it stands for no filter, so they need no check of
  // their own.
  if (!offer) return -1;
  return FirstIndexOf(offer->buttons, [&](const auto& button) {
    return button->GetAttributeValue(attribute) == wanted &&
           !button->GetAttributeValue(KavonAttributes::Disabled, false);
  });
}

std::vector<EntityID> badRecruitCards(const KavonMatch& match) {
  auto* player = match.GetPlayerOfType<SkerraDynastiesPlayer>();
  // Until the player has had a turmoil in this game, the list stays empty, and with it
  // PreventSkerraRecruitTurmoil stays inactive. A missing attribute counts as no turmoil.
  if (!player || !player->GetAttributeValue(KavonAttributes::HasTurmoiledThisGame, false)) return {};
  auto bad = player->GetBadDecreeAssignments(player->GroupedAssignedThisTurn());
  std::vector<EntityID> cards;
  for (const Entity* card : bad[DecreeTypes::Recruit]) cards.push_back(card->entityID);
  return cards;
}

// Accepts the player entity only. A warrior or another piece of the trading faction fails the
// cast.
bool isTrader(const Entity& entity) {
  const auto* player = dynamic_cast<const KavonPlayerEntity*>(&entity);
  return player && player->faction == Factions::EbblingCompany;
}

}  // namespace

Filtering::KavonPlayerSelectionFiltering(KavonMatch& match) : PlayerSelectionFiltering(match), match(match) {}

// The filter copies the prompt into a string of its own, so a caller may pass a temporary one, as
// SkerraAction does. An empty check means that only turn and prompt decide.
FilterPtr Filtering::filter(int turn, Prompt prompt, Condition check, KavonSelectionFilter::GetAttrsFunc attrs) const {
  return std::make_shared<KavonSelectionFilter>(match, turn, prompt, std::move(check), std::move(attrs));
}

// Hands out a copy for each question, so the camera block that KavonSelectionFilter may add
// doesn't touch the stored attributes.
FilterPtr Filtering::fixed(int turn, Prompt prompt, Condition check, MutableAttributes attributes) const {
  return filter(turn, prompt, std::move(check),
                [attributes = std::move(attributes)](const SelectionMessage&) { return attributes; });
}

MutableAttributes Filtering::bothSteps(const SelectionMessage& question, const EntityFilter& first,
                                       const EntityFilter& second) const {
  MutableAttributes attributes = FilterSelectionStepOne(question, first);
  // The second step is given the first filter too, so the target is looked for under the wanted
  // first choice and not under another one that offers the same target. The two results are merged
  // because a filter returns a single set of attributes.
  for (const IAttribute& target : FilterSelectionStepTwo(question, first, second)) attributes.SetAttribute(target);
  return attributes;
}

// ---- Filters for what is chosen first

FilterPtr Filtering::ChooseStepOne(int turn, EntityFilter choice, Prompt prompt, Condition check) const {
  return filter(turn, prompt, std::move(check), [this, choice = std::move(choice)](const SelectionMessage& question) {
    return FilterSelectionStepOne(question, choice);
  });
}

FilterPtr Filtering::ChooseAbility(int turn, const AbilityID& ability, Prompt prompt, Condition check) const {
  return ChooseStepOne(turn, SelectAbility(ability), prompt, std::move(check));
}

// Compares the index of the offered entity itself, so this fits questions that offer nodes. For
// pieces that stand on a node, SelectWarriorAtZone looks at the parent instead.
FilterPtr Filtering::ChooseLocation(int turn, int zone, Prompt prompt, Condition check) const {
  return ChooseStepOne(turn, SelectZone(zone), prompt, std::move(check));
}

// What is offered in the first step here is an ability that belongs to a card, so the archetype is
// looked for two levels up. CraftCard is for questions where the craft ability comes first and the
// card is its target.
FilterPtr Filtering::CardCraftCard(int turn, const ArchetypeID& card, Prompt prompt, Condition check) const {
  return ChooseStepOne(turn, ParentParentSelectArchetype(card), prompt, std::move(check));
}

// ---- Filters for an ability and its target

FilterPtr Filtering::SelectAbilityWithChoice(int turn, const AbilityID& ability, Prompt prompt, EntityFilter choice,
                                             Condition check) const {
  return filter(turn, prompt, std::move(check),
                [this, ability, choice = std::move(choice)](const SelectionMessage& question) {
                  return bothSteps(question, SelectAbility(ability), choice);
                });
}

FilterPtr Filtering::SelectAbilityWithCardChoice(int turn, const AbilityID& ability, const ArchetypeID& card,
                                                 Prompt prompt, Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectArchetype(card), std::move(check));
}

FilterPtr Filtering::SelectAbilityWithZoneChoice(int turn, const AbilityID& ability, int zone, Prompt prompt,
                                                 Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectZone(zone), std::move(check));
}

// The zone is the only limit on the target: a piece of any type or faction in it will do, as far
// as the question offers it. Use the faction or building variant to narrow it.
FilterPtr Filtering::SelectAbilityWithWarriorAtZoneChoice(int turn, const AbilityID& ability, int zone, Prompt prompt,
                                                          Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectWarriorAtZone(zone), std::move(check));
}

FilterPtr Filtering::SelectAbilityWithFactionPieceAtZoneChoice(int turn, const AbilityID& ability, int zone,
                                                               Factions faction, Prompt prompt, Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectFactionPieceAtZone(zone, faction), std::move(check));
}

FilterPtr Filtering::SelectAbilityWithFactionChoice(int turn, const AbilityID& ability, Factions faction, Prompt prompt,
                                                    Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectFaction(faction), std::move(check));
}

FilterPtr Filtering::SelectAbilityWithEntityTypeChoice(int turn, const AbilityID& ability, PieceTypes type,
                                                       Prompt prompt, Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectPiece(type), std::move(check));
}

// Both the zone and the type must fit the same building. With two types of buildings in zone 4,
// only those of the wanted type are accepted.
FilterPtr Filtering::SelectAbilityWithBuildingTypeAtZoneChoice(int turn, const AbilityID& ability, int zone,
                                                               BuildingTypes type, Prompt prompt,
                                                               Condition check) const {
  return SelectAbilityWithChoice(turn, ability, prompt, SelectBuildingAtZone(zone, type), std::move(check));
}

FilterPtr Filtering::ChooseTokenForAbility(int turn, const AbilityID& ability, Prompt prompt, Condition check) const {
  return SelectAbilityWithEntityTypeChoice(turn, ability, PieceTypes::Token, prompt, std::move(check));
}

FilterPtr Filtering::CraftCard(int turn, const ArchetypeID& card, Prompt prompt, Condition check) const {
  return SelectAbilityWithCardChoice(turn, abilities::CraftAbility, card, prompt, std::move(check));
}

FilterPtr Filtering::BattleAgainstWarrior(int turn, Prompt prompt, Condition check, KavonPlayerEntity* attacker) const {
  // An empty check can't be handed to `And`, since calling an empty std::function throws. The
  // added condition keeps the filter inactive while the human player has no target next to an
  // enemy warrior.
  const Condition isValid = check ? And(std::move(check), CanBattleAgainstWarrior()) : CanBattleAgainstWarrior();
  return filter(turn, prompt, isValid, [this, attacker](const SelectionMessage& question) {
    // The target is searched for again at each question, because the pieces may have moved since
    // the filter was made.
    const Entity* target = firstTargetAmongWarriors(attacker ? *attacker : *match.GetHumanPlayer());
    return bothSteps(question, SelectAbility(abilities::BattleAbility),
                     [&](const Entity& offered) { return &offered == target; });
  });
}

// ---- Filters for a target, whatever is chosen first

FilterPtr Filtering::ChooseStepTwo(int turn, EntityFilter choice, Prompt prompt, Condition check) const {
  // `True` accepts any first choice, so the target is steered the same way whichever one the
  // player starts with. If only one ability should be affected, use SelectAbilityWithChoice.
  return filter(turn, prompt, std::move(check), [this, choice = std::move(choice)](const SelectionMessage& question) {
    return FilterSelectionStepTwo(question, True, choice);
  });
}

FilterPtr Filtering::MoveSourceChoice(int turn, int zone, Prompt prompt, Condition check) const {
  return ChooseStepTwo(turn, SelectWarriorAtZone(zone), prompt, std::move(check));
}

FilterPtr Filtering::SelectStepTwoLocation(int turn, int zone, Prompt prompt, Condition check) const {
  return ChooseStepTwo(turn, SelectZone(zone), prompt, std::move(check));
}

// ChooseStepTwo can only filter, so the forcing variant calls the engine itself. The zone is
// matched against the index of the offered node.
FilterPtr Filtering::ForceSelectStepTwoLocation(int turn, int zone, Prompt prompt, Condition check) const {
  return filter(turn, prompt, std::move(check), [this, zone](const SelectionMessage& question) {
    return ForceSelectionStepTwo(question, True, SelectZone(zone));
  });
}

FilterPtr Filtering::SelectCardStepTwo(int turn, const ArchetypeID& card, Prompt prompt, Condition check) const {
  return ChooseStepTwo(turn, SelectArchetype(card), prompt, std::move(check));
}

FilterPtr Filtering::SelectCardsStepTwo(int turn, std::vector<ArchetypeID> cards, Prompt prompt,
                                        Condition check) const {
  // A card fits if its archetype is anywhere in the list. Order and duplicates don't matter, and
  // an empty list accepts no card.
  const auto isOneOfThem = [cards = std::move(cards)](const Entity& card) {
    return std::ranges::count(cards, ArchID(card)) > 0;
  };
  return ChooseStepTwo(turn, isOneOfThem, prompt, std::move(check));
}

FilterPtr Filtering::SelectItemStepTwo(int turn, ItemTypes type, Prompt prompt) const {
  return ChooseStepTwo(turn, SelectItem(type), prompt);
}

FilterPtr Filtering::SelectPieceStepTwo(int turn, PieceTypes type, Prompt prompt, Condition check) const {
  return ChooseStepTwo(turn, SelectPiece(type), prompt, std::move(check));
}

// Faction and type are checked on the same piece, so another faction's piece of the right type is
// rejected.
FilterPtr Filtering::SelectFactionPieceStepTwo(int turn, Factions faction, PieceTypes type, Prompt prompt,
                                               Condition check) const {
  return ChooseStepTwo(turn, And(SelectFaction(faction), SelectPiece(type)), prompt, std::move(check));
}

FilterPtr Filtering::SelectFactionStepTwo(int turn, Factions faction, Prompt prompt, Condition check) const {
  return ChooseStepTwo(turn, SelectFaction(faction), prompt, std::move(check));
}

FilterPtr Filtering::SelectStepTwoEntity(int turn, const EntityID& id, Prompt prompt) const {
  return ChooseStepTwo(turn, SelectEntity(id), prompt);
}

// ---- Filters for numbers, passing, and free choice

FilterPtr Filtering::MarchAmount(int turn, int amount, Steer steer, Condition check) const {
  // The number question comes with a prompt of its own, so a march takes one filter for the
  // source, such as MarchChoice, and this one for the amount.
  return fixed(turn, Prompts::NumberToMove, std::move(check), number(amount, steer));
}

FilterPtr Filtering::FinishTurn(int turn, Prompt prompt, Condition check) const {
  return fixed(turn, prompt, std::move(check), DoneSelection());
}

FilterPtr Filtering::ForceFinishTurn(int turn, Prompt prompt, Condition check) const {
  return fixed(turn, prompt, std::move(check), ForceDoneSelection());
}

// The first empty braces are the condition and the second the attributes: the filter fits this
// prompt throughout the turn but steers nothing.
FilterPtr Filtering::ClearChoices(int turn, Prompt prompt) const { return fixed(turn, prompt, {}, {}); }

// ---- The industrial faction

FilterPtr Filtering::MarchChoice(int turn, int zone, Prompt prompt, Condition check) const {
  return SelectAbilityWithWarriorAtZoneChoice(turn, abilities::MarchAbility, zone, prompt, std::move(check));
}

// Steers only the ability and the place. Which building goes there is a separate question, steered
// by SelectBuilding.
FilterPtr Filtering::BuildBuilding(int turn, int zone, Condition check) const {
  return SelectAbilityWithZoneChoice(turn, abilities::BuildAbility, zone, OstrelPrompts::Daylight, std::move(check));
}

FilterPtr Filtering::SelectBuilding(int turn, BuildingTypes type, Steer steer, Condition check) const {
  return filter(turn, OstrelPrompts::Building, std::move(check), [type, steer](const SelectionMessage& question) {
    // The button is looked up for each question, since its index depends on which buildings are
    // offered and in what order. If the type is missing or disabled, the filter has no effect.
    return number(buttonFor(question, KavonAttributes::BuildingType, type), steer);
  });
}

// ---- The faction of the decree

FilterPtr Filtering::SelectSkerraLeader(const ArchetypeID& leader) const {
  // The buttons are taken to be in a fixed order: the artificer is 0, the rallier 1 and the
  // wrecker 3. A leader that isn't named below gets button 2.
  int button = 2;
  if (leader == archetypes::ArtificerLeader) button = 0;
  if (leader == archetypes::RallierLeader) button = 1;
  if (leader == archetypes::WreckerLeader) button = 3;
  return fixed(0, SkerraPrompts::ChooseLeader, {}, FilterIntChoice(button));
}

// The card comes first and its column second. SkerraAction has the card in the second step
// instead, after the place.
FilterPtr Filtering::ChooseSkerraDecreeCard(int turn, const ArchetypeID& card, DecreeTypes column,
                                            Condition check) const {
  return filter(turn, SkerraPrompts::ChooseDecrees, std::move(check),
                [this, card, column](const SelectionMessage& question) {
                  return bothSteps(question, SelectArchetype(card), SelectDecree(column));
                });
}

FilterPtr Filtering::SkerraAction(int turn, int zone, const ArchetypeID& card, DecreeTypes column,
                                  Condition check) const {
  const std::string prompt = SkerraPrompts::Resolve(column);
  // For these two columns the question offers pieces, so the zone is compared with the index of
  // their parent. For zone 5, Move accepts a piece whose parent has index 5, while Recruit accepts
  // the entity that has index 5 itself.
  const bool offersPieces = column == DecreeTypes::Move || column == DecreeTypes::Battle;
  const EntityFilter place = offersPieces ? SelectWarriorAtZone(zone) : SelectZone(zone);
  // Without a card only the place is steered, and the player is free to choose which card to
  // resolve.
  if (!card) return ChooseStepOne(turn, place, prompt, std::move(check));
  return filter(turn, prompt, std::move(check), [this, place, card](const SelectionMessage& question) {
    return bothSteps(question, place, SelectArchetype(card));
  });
}

// Steers to the recruit cards that are badly assigned this turn. The list is worked out once for
// the condition and again for the attributes, so it follows each new assignment, and the filter
// stops applying when no such card is left.
FilterPtr Filtering::PreventSkerraRecruitTurmoil() const {
  const auto looms = [this] { return !badRecruitCards(match).empty(); };
  return filter(AnyTurn, SkerraPrompts::ChooseDecrees, looms, [this](const SelectionMessage& question) {
    return FilterSelectionStepOne(question, SelectAnyOfEntities(badRecruitCards(match)));
  });
}

// ---- The insurgents, the wanderer and the cult

FilterPtr Filtering::ForceTrainAbility(const FenlowAlliancePlayer& alliance) const {
  // Training is suggested only while the hand holds a card that can pay for it, and only until the
  // step "TrainSeen" is disabled for this player.
  const auto isDue = [this, &alliance] {
    return HasCardInHandWithSuitThatMatchesBase(match)->CanBePaid(Context(*match.playmat)) &&
           alliance.NotDisabled("TrainSeen");
  };
  // Goes through ChooseAbility, so the choice is filtered and not forced. The 3 means the fourth
  // turn of the match, counted across all players.
  return ChooseAbility(AnyTurn, abilities::TrainAbility, FenlowPrompts::Daylight, And(AtLeastRound(3), isDue));
}

// Indices start at 0, so 1 forces the second choice, in the first turn of the match.
FilterPtr Filtering::SelectWendrik() const { return fixed(0, Prompts::Character, {}, ForceIntChoice(1)); }

FilterPtr Filtering::ForceOutcastChoice(int turn, int button, Condition check) const {
  return fixed(turn, Prompts::Outcast, std::move(check), FilterIntChoice(button));
}

// ---- The trading faction, and those who buy from it

FilterPtr Filtering::EbblingCraftCard(int turn, const ArchetypeID& card, Prompt prompt, bool exports,
                                      Condition check) const {
  // Exporting and crafting are separate abilities that take the same kind of target, so only the
  // first step differs.
  const AbilityID& ability = exports ? abilities::EbblingExportAbility : abilities::EbblingCraftAbility;
  return SelectAbilityWithCardChoice(turn, ability, card, prompt, std::move(check));
}

FilterPtr Filtering::RequiredSetPrices(int turn, std::optional<int> handCard, std::optional<int> riverboats,
                                       std::optional<int> mercenaries, Steer steer, Condition check) const {
  // Only the prices that are given get an entry. With a hand card price of 3, mercenaries at 1 and
  // no riverboats, the map has two entries. The test is for presence, not for value, so a price of
  // 0 is entered as well.
  OrderedMap<EbblingService, int> prices;
  if (handCard) prices[EbblingService::HandCard] = *handCard;
  if (riverboats) prices[EbblingService::Riverboats] = *riverboats;
  if (mercenaries) prices[EbblingService::Mercenaries] = *mercenaries;
  MutableAttributes attributes;
  attributes.SetAttribute(
      steer == Steer::Force ? KavonAttributes::ForcePricesChoice : KavonAttributes::FilterPricesChoice,
      std::move(prices));
  return fixed(turn, Prompts::Prices, std::move(check), std::move(attributes));
}

// If the buyer can't buy the service, the filter has no effect.
FilterPtr Filtering::RequireBuyEbblingService(int turn, EbblingService service, Steer steer, Condition check) const {
  return filter(turn, Prompts::BuyServices, std::move(check), [service, steer](const SelectionMessage& question) {
    return number(buttonFor(question, KavonAttributes::EbblingService, service), steer);
  });
}

// Any negative number buys nothing, but -1 would mean that there is no filter.
FilterPtr Filtering::RequireSkipEbblingServices(int turn, Condition check) const {
  return fixed(turn, Prompts::BuyServices, std::move(check), ForceIntChoice(-2));
}

// The card is chosen in the second step, and the first is left open.
FilterPtr Filtering::RequireBuyEbblingHandCard(int turn, const ArchetypeID& card, Condition check) const {
  return SelectCardStepTwo(turn, card, Prompts::BuyHandCard, std::move(check));
}

// The choice offered here is a player, so the filter looks for the trader and not for a piece
// among the funds.
FilterPtr Filtering::RequireCommitFund(int turn, Condition check) const {
  return ChooseStepOne(turn, isTrader, Prompts::CommitFund, std::move(check));
}

FilterPtr Filtering::RequireSpendFund(int turn, Condition check) const {
  return ChooseStepOne(turn, isTrader, Prompts::SpendFund, std::move(check));
}

}  // namespace game
