/*
 * Holds the steps that the wanderer's abilities share. An ability shows its effect where the pawn
 * stands, and a computer player's choice comes from scoring each offered target with a ranking
 * function, usually a method of that player's own judgement. The free functions group changes into
 * one animated event and look up who or what a piece stands for.
 */
#include "game/factions/wendrik/wendrik_ability.h"

#include <algorithm>

#include "game/attributes.h"
#include "game/entities/ai_judgement.h"
#include "game/rules/presentation.h"

namespace game {

Steps<ActionPtr> WendrikAbility::showUse(const char* effect) const {
  co_yield MoveCameraTo(place());
  co_yield PlayFXAt(effect, pawn());
}

std::shared_ptr<AIChoice> WendrikAbility::bestTarget(const KavonAIChoiceContext& context, int atLeast,
                                                     const Ranking& rankOf) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, atLeast);
  for (const Entity* target : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    choice->UpdateChoice(rankOf(*target), target->entityID);
  }
  return choice;
}

std::shared_ptr<AIChoice> WendrikAbility::bestTarget(const KavonAIChoiceContext& context, int atLeast,
                                                     int (IWendrikJudgement::*rankOf)(const Entity&)) {
  // Binding the method to its judge leaves a function of one target, which is what the general
  // overload takes.
  return bestTarget(context, atLeast, std::bind_front(rankOf, &judgementOf(context)));
}

IWendrikJudgement& WendrikAbility::judgementOf(const KavonAIChoiceContext& context) {
  // Throws std::bad_cast if the profile of the context's player doesn't implement
  // IWendrikJudgement.
  return dynamic_cast<IWendrikJudgement&>(*context.player.aiProfile);
}

SequenceHelper SequenceFrom(std::string name, const std::vector<Entity*>& moved, const Entity& source) {
  OrderedMap<EntityID, EntityID> sources;
  for (const Entity* entity : moved) sources[entity->entityID] = source.entityID;
  SequenceHelper sequence(std::move(name), source.match);
  // If nothing moved, the sequence carries no overrides at all, rather than an empty map.
  if (!sources.empty()) sequence.Has(KavonAttributes::AnimationSourceOverrides, std::move(sources));
  return sequence;
}

Entity* PieceThatStandsFor(const KavonPlayerEntity& player, const Entity& clearing) {
  std::vector<Entity*> pieces = clearing.Children();
  std::erase_if(pieces, [&](const Entity* piece) { return piece->owningPlayer != &player; });
  const auto precedence = [](const Entity* piece) {
    return PieceType(*piece) == PieceTypes::Warrior ? 0 : PieceType(*piece) == PieceTypes::Building ? 1 : 2;
  };
  // Among equals, `min` keeps the first in the clearing's order. With a token, then two buildings,
  // the ranks are 2, 1 and 1, so the first building is returned.
  return pieces.empty() ? nullptr : std::ranges::min(pieces, {}, precedence);
}

KavonPlayerEntity& OwnerOf(const Entity& piece) { return dynamic_cast<KavonPlayerEntity&>(*piece.owningPlayer); }

}  // namespace game
