#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/ai_choice.h"
#include "game/entities/kavon_player_entity.h"
#include "game/enums.h"

namespace game {

// A question to a computer player of this game. It is what the Evaluate() of an ability is given:
//
//   IAIProfile& judgement = *context.player.aiProfile;
//
// What is plain counting needs no judgement: see game/board/piece_counts.h. Thoughts go to Debug::LogAI.
struct KavonAIChoiceContext : AIChoiceContext {
  KavonAIChoiceContext(KavonPlayerEntity& player, std::shared_ptr<SelectionMessage> selection)
      : AIChoiceContext(player.Entity::match, std::move(selection)), player(player) {}

  KavonPlayerEntity& player;  // who decides
};

// The judgement of a computer player, as far as the rules ask for it. Every value is seen from that player's side.
class IAIProfile {
 public:
  virtual ~IAIProfile() = default;

  // Answers a question that the match waits for, by writing to the match.
  virtual void MakeChoice(const std::shared_ptr<SelectionMessage>& question) = 0;
  // How near the player is to victory.
  virtual int ProgressTowardsVictory() = 0;

  // What a card is worth to the player: the lower, the cheaper it is to give up.
  virtual int CardValue(const Entity& card) = 0;
  // What crafting it is worth.
  virtual int GetCraftScore(const Entity& card) = 0;

  // What it is worth to attack that faction there.
  virtual int EnemyClearingValue(const Entity& location, Factions enemy) = 0;
  // The best of the battles that the question offers for the ability, with what the player's faction adds to the score
  // of each.
  virtual std::shared_ptr<AIChoiceSelectionWithTargets> EvaluateBattle(AbilityDefinition& ability,
                                                                       const KavonAIChoiceContext& context) = 0;
  // How many warriors the insurgents keep at a base, at the player's level.
  virtual int FenlowBaseMinDefenders() = 0;
  // The points that the rest of the turn is expected to bring or cost; only the faction of the decree knows of any.
  virtual int ExpectedEndOfTurnPointChange() { return 0; }

  // Makes the profile of a seat by its faction. The computer players set this when the program starts; without them,
  // seats answer at random.
  using Maker = std::function<std::unique_ptr<IAIProfile>(KavonPlayerEntity& player)>;
  static inline Maker make;
};

}  // namespace game
