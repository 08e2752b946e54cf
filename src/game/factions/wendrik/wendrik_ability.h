#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/actions/sequence.h"
#include "game/abilities/kavon_ability.h"
#include "game/factions/wendrik/wendrik_judgement.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace game {

// An ability of all wanderers or of one of their characters. It is used in daylight, where the wanderer's pawn stands.
class WendrikAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  WendrikPlayer& wanderer() const { return Player<WendrikPlayer>(); }
  Entity& pawn() const { return *wanderer().Wendrik(); }
  // Returns the clearing or forest where the pawn stands. Only valid once the pawn is set up.
  Entity& place() const { return *pawn().Parent(); }

  // Moves the camera to the pawn, and shows an effect there.
  Steps<ActionPtr> showUse(const char* effect) const;

  // Chooses the offered target with the highest rank, or the first of several such targets. If no target ranks above
  // `atLeast`, chooses the first target, and the choice gets the rank `atLeast`.
  using Ranking = std::function<int(const Entity& target)>;
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int atLeast, const Ranking& rankOf);
  std::shared_ptr<AIChoice> bestTarget(const KavonAIChoiceContext& context, int atLeast,
                                       int (IWendrikJudgement::*rankOf)(const Entity&));
  static IWendrikJudgement& judgementOf(const KavonAIChoiceContext& context);
};

// Returns a sequence, which groups changes that the players see as one event. In its animation, the cards or items in
// `moved` come from `source`, wherever they really were before.
SequenceHelper SequenceFrom(std::string name, const std::vector<Entity*>& moved, const Entity& source);
// Returns the piece at which the client shows what happens to a player in a clearing: a warrior, else a building, else
// any other piece. Returns null if the player has no piece there.
Entity* PieceThatStandsFor(const KavonPlayerEntity& player, const Entity& clearing);
// The player whom a piece on the board belongs to.
KavonPlayerEntity& OwnerOf(const Entity& piece);

}  // namespace game
