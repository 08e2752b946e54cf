#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/ai_choice.h"
#include "game/entities/kavon_player_entity.h"
#include "game/enums.h"

namespace game {

// A question that a computer player has to answer. Abilities get it in Evaluate(). There, the player's profile helps
// them to rate the possible answers:
//
//   IAIProfile& judgement = *context.player.aiProfile;
//
// To count pieces, use the functions in game/board/piece_counts.h. To log why something was chosen, use Debug::LogAI.
struct KavonAIChoiceContext : AIChoiceContext {
  KavonAIChoiceContext(KavonPlayerEntity& player, std::shared_ptr<SelectionMessage> selection)
      : AIChoiceContext(player.Entity::match, std::move(selection)), player(player) {}

  KavonPlayerEntity& player;  // who decides
};

// How a computer player judges the game. All values are from this player's point of view.
class IAIProfile {
 public:
  virtual ~IAIProfile() = default;

  // Chooses an answer to `question`, and sends it to the match with Match::Write().
  virtual void MakeChoice(const std::shared_ptr<SelectionMessage>& question) = 0;
  // How near the player is to victory.
  virtual int ProgressTowardsVictory() = 0;

  // What a card is worth to the player: the lower, the cheaper it is to give up.
  virtual int CardValue(const Entity& card) = 0;
  // Returns what it is worth to the player to craft the card.
  virtual int GetCraftScore(const Entity& card) = 0;

  // Returns what it is worth to attack this enemy at this location.
  virtual int EnemyClearingValue(const Entity& location, Factions enemy) = 0;
  // Returns the best battle that the question offers for the ability. Each faction can rate battles in its own way.
  virtual std::shared_ptr<AIChoiceSelectionWithTargets> EvaluateBattle(AbilityDefinition& ability,
                                                                       const KavonAIChoiceContext& context) = 0;
  // Returns how many warriors the insurgents should keep at a base. This depends on the level of the computer player.
  virtual int FenlowBaseMinDefenders() = 0;
  // Returns how many points the rest of the turn is expected to bring (or to cost, if negative). Only the profile of
  // the decree faction estimates this; all others return 0.
  virtual int ExpectedEndOfTurnPointChange() { return 0; }

  // Creates the profile that fits the player's faction. RegisterAI() sets this function when the program starts;
  // without it, computer players answer at random.
  using Maker = std::function<std::unique_ptr<IAIProfile>(KavonPlayerEntity& player)>;
  static inline Maker make;
};

}  // namespace game
