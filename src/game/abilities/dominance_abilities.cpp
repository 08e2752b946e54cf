/*
 * Lets players claim a dominance card for a card of their hand, and activate one that they hold.
 * Each action first settles its choices, then adds an undo entry and notes in it the IDs that its
 * Undo() needs to move the cards back. Activation stores the card's suit in the player's
 * ActivatedDominance attribute, which HasActivatedDominance() reads for the cost and for the
 * choice of coalition partners. For a wanderer, activation also forms a coalition.
 */
#include "game/abilities/dominance_abilities.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/extremes.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// The rank that computer players give to claiming and to activating a dominance card. It is lower than that of doing
// nothing, so they prefer any other choice.
constexpr int DominanceRank = -1;

// Returns the first dominance card of this suit that can be claimed, or nullptr.
Entity* openCardOf(Suits suit, const KavonMatch& match) {
  const std::vector<Entity*>& open = match.playmat->dominanceArea->Children();
  const auto found = std::ranges::find(open, suit, [](const Entity* card) { return Suit(*card); });
  return found == open.end() ? nullptr : *found;
}

std::shared_ptr<SelectedFrom> askForDominanceCard(KavonPlayerEntity& player) {
  auto pick = Make<SelectedFrom>(*player.match.playmat->dominanceArea, player.match);
  pick->Ask(player, "kavon.varne.abilities.ClaimDominanceAbility.PickDominanceCard");
  pick->kind = "ChooseDominance";
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::Cancel);
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
  return pick;
}

Steps<ActionPtr> pickDominanceCard(KavonPlayerEntity* player, Entity* dominance, Entity* spent, UndoNode* undo) {
  KavonMatch& match = player->match;
  // Undo() finds both cards through these two attributes: ChosenEntity is the card that was spent,
  // ChosenCraftCard the dominance card that was claimed. Swapping them would send each card to the
  // wrong place.
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenEntity, spent->entityID);
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenCraftCard, dominance->entityID);

  const SequenceHelper sequence("ClaimDominance", match);
  co_yield sequence.Start();
  co_yield Make<Discard>(*spent);
  co_yield Make<Move>(*dominance, *player->hand, match);
  co_yield sequence.Stop();

  KavonGameLog line("Log.Claim.Dominance.supply");
  // The line shows two suits, that of the spent card and that of the claimed one. They differ when
  // a bird card pays for a dominance card of another suit.
  line.WithFaction(*player).WithName(*dominance).WithSuit(*spent);
  co_yield AddGameLog(line.WithObject("[suit icon 2]", LogBuilder::GetSuit(*dominance)), match, undo);
}

std::shared_ptr<SelectedFrom> askForPartner(KavonPlayerEntity& wanderer) {
  // The list has more than one player only if several are tied for the lowest score.
  auto pick = Make<SelectedFrom>(CoalitionPartnersFor(wanderer), wanderer.match);
  pick->Ask(wanderer, "kavon.varne.abilities.ActivateDominanceAbility");
  pick->kind = "SelectAPlayer";
  pick->autoSelect = true;
  return pick;
}

Entity& noted(const ValueKey<EntityID>& attribute, const UndoNode& node) {
  // The node stores only an ID, so the attribute must have been set by the action and the entity
  // must still be in the match.
  return *node.match.entities.at(node.GetAttributeValue(attribute));
}

}  // namespace

// ---- Claiming

ClaimDominanceAbility::ClaimDominanceAbility(KavonMatch& match)
    : KavonAbilityDefinition(match, abilities::ClaimDominanceAbility, "ClaimDominanceAbility",
                             {.type = AbilityTypes::DaylightActivated}) {}

CostPtr ClaimDominanceAbility::Cost(const Context&) { return HasCardInHandWithSuitThatMatchesDominanceCard(match); }

TargetInformations ClaimDominanceAbility::Targets(Context&) {
  std::vector<Entity*> cards = Player().hand->Children();
  // Bird cards stay in the list without a check, because the cost has already made sure that a
  // dominance card is open. Any other card needs an open one of its own suit, so a bird dominance
  // card can only be claimed with a bird card.
  std::erase_if(cards,
                [&](const Entity* card) { return Suit(*card) != Suits::Bird && !openCardOf(Suit(*card), match); });
  return BuildEntityListTI(cards, "kavon.varne.abilities.ClaimDominanceAbility", {.forced = true});
}

// Discards a card to claim a dominance card. The undo entry is created only when both cards are known, so a player who
// cancels leaves nothing to undo.
Steps<ActionPtr> ClaimDominanceAbility::Action(Context context) {
  KavonPlayerEntity& player = Player();
  Entity* spent = GetAbilityEntityTarget(context);
  if (!spent) co_return;
  Entity* dominance = openCardOf(Suit(*spent), match);
  // A bird card fits every open dominance card, so the match by suit above is replaced by the
  // player's pick. A pick that fails gives nullptr, which ends the action below.
  if (Suit(*spent) == Suits::Bird) {
    const auto pick = askForDominanceCard(player);
    co_yield pick;
    dominance = pick->succeeded ? pick->targets.front() : nullptr;
  }
  if (!dominance) co_return;

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield Each(pickDominanceCard(&player, dominance, spent, &undo));
}

Steps<ActionPtr> ClaimDominanceAbility::Undo(UndoNode* node, Context) {
  // Both cards go back to where they came from: the spent one to the hand, the claimed one to the
  // dominance area.
  co_yield Each(TakeBackDiscard(&noted(KavonAttributes::ChosenEntity, *node), Player().hand));
  co_yield Make<Move>(noted(KavonAttributes::ChosenCraftCard, *node), *match.playmat->dominanceArea, match);
}

std::shared_ptr<AIChoice> ClaimDominanceAbility::Evaluate(const KavonAIChoiceContext& context) {
  return Make<AIChoiceSelectionWithTargets>(this, context, DominanceRank);
}

// ---- Activating

ActivateDominanceAbility::ActivateDominanceAbility(KavonMatch& match)
    : KavonAbilityDefinition(match, abilities::ActivateDominanceAbility, "ActivateDominanceAbility",
                             {.type = AbilityTypes::DaylightHandActivated}) {}

CostPtr ActivateDominanceAbility::Cost(const Context&) { return ActivateDominanceCost(match); }

Steps<ActionPtr> ActivateDominanceAbility::Action(Context) {
  KavonPlayerEntity& player = Player();
  Entity& card = Carrier();
  const bool formsCoalition = FactionUtils::IsWanderer(player.faction);
  KavonPlayerEntity* partner = nullptr;
  if (formsCoalition) {
    const auto pick = askForPartner(player);
    co_yield pick;
    // The partner is settled before the undo entry is made, so stopping here leaves the match
    // unchanged.
    if (!pick->succeeded) co_return;
    partner = dynamic_cast<KavonPlayerEntity*>(pick->targets.front());
  }

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  // The coalition gets the same undo entry as the activation. Undo() looks for the coalition's own
  // node as the first child of that entry.
  if (formsCoalition) co_yield Each(player.FormCoalition(partner, &card, &undo));

  const SequenceHelper sequence(formsCoalition ? "FormCoalition" : "PlayDominance", match);
  co_yield sequence.Start();
  // The suit doubles as the flag: any value but Suits::Invalid means that the player has activated
  // a dominance card.
  co_yield ChangeAttribute(player, KavonAttributes::ActivatedDominance, Suit(card));
  // Undo() identifies the player by this account ID instead of calling Player().
  co_yield undo.ChangeAttribute(KavonAttributes::CurrentTurnPlayer, player.accountID);
  co_yield Make<Move>(card, *player.persistentArea, match);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenCardForExhausting, card.entityID);
  co_yield sequence.Stop();

  // FormCoalition() has already logged the coalition.
  if (!formsCoalition) {
    co_yield AddGameLog(KavonGameLog("Log.Dominance").WithFaction(player).WithCard(card.entityID), match, &undo);
  }
  if (!player.IsAI()) co_yield FireEvent("PostDominance", match);
}

Steps<ActionPtr> ActivateDominanceAbility::Undo(UndoNode* node, Context) {
  KavonPlayerEntity& player = *match.GetPlayerEntity(node->GetAttributeValue(KavonAttributes::CurrentTurnPlayer));
  const bool formedCoalition = FactionUtils::IsWanderer(player.faction);

  const SequenceHelper sequence(formedCoalition ? "UndoFormCoalition" : "UndoPlayDominance", match);
  co_yield sequence.Start();
  co_yield Make<Move>(noted(KavonAttributes::ChosenCardForExhausting, *node), *player.hand, match);
  // Suits::Invalid makes HasActivatedDominance() return false again, so the card can be activated
  // once more if the rest of the cost is met.
  co_yield ChangeAttribute(player, KavonAttributes::ActivatedDominance, Suits::Invalid);
  // An entry whose first child isn't an undo node, or that has no children, holds no coalition to
  // take back.
  if (auto* coalition = node->Children().empty() ? nullptr : dynamic_cast<UndoNode*>(node->Children().front())) {
    co_yield Each(player.UndoCoalition(coalition));
  }
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> ActivateDominanceAbility::Evaluate(const KavonAIChoiceContext& context) {
  return Make<AIChoiceSelectionWithTargets>(this, context, DominanceRank);
}

bool HasActivatedDominance(const KavonPlayerEntity& player) {
  // The default covers players whose attribute was never set.
  return player.GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid) != Suits::Invalid;
}

std::vector<KavonPlayerEntity*> CoalitionPartnersFor(const KavonPlayerEntity& wanderer) {
  std::vector<KavonPlayerEntity*> others = wanderer.match.players;
  // Players with an activated dominance card are removed before the lowest score is sought. If the
  // others have 3, 5 and 5 points and the one with 3 has activated a card, both players with 5 are
  // returned. Filtering afterwards would leave nobody.
  std::erase_if(others, [&](KavonPlayerEntity* other) { return other == &wanderer || HasActivatedDominance(*other); });
  return AllMinBy(others, OrderingOn([](const KavonPlayerEntity* other) { return VictoryPoints(*other); }));
}

}  // namespace game
