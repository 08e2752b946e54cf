#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/actions/sequence.h"
#include "game/abilities/kavon_ability.h"
#include "game/factions/wendrik/wendrik_judgement.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace game {

// An ability of a wanderer or of its character. It is used in daylight, where the pawn stands.
class WendrikAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  WendrikPlayer& wanderer() const { return Player<WendrikPlayer>(); }
  Entity& pawn() const { return *wanderer().Wendrik(); }
  // A clearing or a forest, once the pawn is set up.
  Entity& place() const { return *pawn().Parent(); }

  // Looks at the pawn, and shows an effect there.
  Steps<ActionPtr> showUse(const char* effect) const;

  // The first of the targets on offer that rank highest. The choice ranks `atLeast` so high.
  using Ranking = std::function<int(const Entity& target)>;
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int atLeast, const Ranking& rankOf);
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int atLeast,
                                       int (IWendrikJudgement::*rankOf)(const Entity&));
  static IWendrikJudgement& judgementOf(const KavonAIChoiceContext& context);
};

// A sequence in which these cards or items seem to come from `source`.
SequenceHelper SequenceFrom(std::string name, const std::vector<Entity*>& moved, const Entity& source);
// The piece at which is shown what happens to a player in a clearing: a warrior, else a building, else any; or none.
Entity* PieceThatStandsFor(const KavonPlayerEntity& player, const Entity& clearing);
// The player whom a piece on the board belongs to.
KavonPlayerEntity& OwnerOf(const Entity& piece);

}  // namespace game
