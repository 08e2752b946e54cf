/*
 * Lets a player craft either a chosen card of the hand or the card that carries the ability. Both
 * ways ask the player entity whether a card can be crafted, add an undo entry and pass it to
 * Craft(), and both are reverted by UndoCraft(). They differ in how the card is found:
 * CraftAbility asks for a target, while CardCraftAbility uses its carrier.
 */
#include "game/abilities/craft_abilities.h"

#include "game/abilities/costs.h"
#include "game/cards/crafting.h"
#include "game/entities/ai_judgement.h"

namespace game {

// ---- Crafting a card of the player's choice

CraftAbility::CraftAbility(KavonMatch& match)
    : KavonAbilityDefinition(match, abilities::CraftAbility, "CraftAbility",
                             {.type = AbilityTypes::PlayAbility, .phase = Phases::Daylight}) {}

std::vector<Entity*> CraftAbility::craftableCards() const {
  KavonPlayerEntity& player = Player();
  std::vector<Entity*> cards = player.hand->Children();
  std::erase_if(cards, [&](const Entity* card) { return !player.CanCardBeCrafted(*card); });
  return cards;
}

// Cost and targets come from the same list, so the ability is never offered with nothing to
// choose.
CostPtr CraftAbility::Cost(const Context&) { return BoolCost(!craftableCards().empty(), match); }

TargetInformations CraftAbility::Targets(Context&) {
  return BuildEntityListTI(craftableCards(), "kavon.varne.abilities.CraftAbility");
}

Steps<ActionPtr> CraftAbility::Action(Context context) {
  co_yield SetChosenAbility();
  // Without a target no undo entry is made, but the chosen ability is still cleared below.
  if (Entity* card = GetAbilityEntityTarget(context)) {
    const auto [undo, add] = match.CreateNewUndoEntry(Player(), this);
    co_yield add;
    co_yield Craft(Player(), *card, undo);
  }
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> CraftAbility::Resume() { co_yield ResumeFavorCraft(Player()); }

Steps<ActionPtr> CraftAbility::Undo(UndoNode* node, Context) { return UndoCraft(node); }

std::shared_ptr<AIChoice> CraftAbility::Evaluate(const KavonAIChoiceContext& context) {
  // The choice starts at 0, and then each valid target gets the craft score of its own card.
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 0);
  for (const Entity* card : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    choice->UpdateChoice(context.player.aiProfile->GetCraftScore(*card), card->entityID);
  }
  return choice;
}

// ---- Crafting the card that has the ability

CardCraftAbility::CardCraftAbility(KavonMatch& match)
    : KavonAbilityDefinition(match, abilities::CardCraftAbility, "CardCraftAbility",
                             {.type = AbilityTypes::PlayAbility}) {}

CostPtr CardCraftAbility::Cost(const Context&) { return BoolCost(Player().CanCardBeCrafted(Carrier()), match); }

Steps<ActionPtr> CardCraftAbility::Action(Context) {
  // The carrier is the card to craft, so there is no target to check.
  const auto [undo, add] = match.CreateNewUndoEntry(Player(), this);
  co_yield add;
  co_yield Craft(Player(), Carrier(), undo);
}

Steps<ActionPtr> CardCraftAbility::Undo(UndoNode* node, Context) { return UndoCraft(node); }

std::shared_ptr<AIChoice> CardCraftAbility::Evaluate(const KavonAIChoiceContext& context) {
  return Make<AIChoiceSelectionWithTargets>(this, context, context.player.aiProfile->GetCraftScore(Carrier()));
}

}  // namespace game
