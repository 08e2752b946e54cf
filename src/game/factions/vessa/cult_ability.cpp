#include "game/factions/vessa/cult_ability.h"

#include "game/entities/ai_judgement.h"
#include "game/factions/vessa/vessa_cult_player.h"

namespace game {

VessaCultPlayer& CultAbility::cult() const { return dynamic_cast<VessaCultPlayer&>(Carrier()); }

IVessaJudgement& CultAbility::judgementOf(const KavonAIChoiceContext& context) {
  return dynamic_cast<IVessaJudgement&>(*context.player.aiProfile);
}

std::shared_ptr<AIChoice> CultAbility::bestTarget(const KavonAIChoiceContext& context,
                                                  int (IVessaJudgement::*rankOf)(Entity&)) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 0);
  IVessaJudgement& judgement = judgementOf(context);
  const Entity* previous = nullptr;
  for (Entity* target : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    // The warriors of a faction in one clearing are all alike, so only the first of several in a row is ranked.
    const bool isLikePrevious = previous && PieceType(*target) == PieceTypes::Warrior &&
                                target->Parent() == previous->Parent() && Faction(*target) == Faction(*previous);
    if (!isLikePrevious) choice->UpdateChoice((judgement.*rankOf)(*target), target->entityID);
    previous = target;
  }
  return choice;
}

}  // namespace game
