#pragma once

#include <optional>

#include "ai/profile/ai_profile.h"
#include "ai/skerra/decree_outlook.h"

namespace ai {

// Plays the faction of the decree. Its main aim is to avoid turmoil: it adds cards to the decree that it expects to
// resolve, and moves its warriors to where the later columns will need them.
class SkerraDynastiesAIProfile : public AIProfile {
 public:
  explicit SkerraDynastiesAIProfile(KavonPlayerEntity& seat)
      : AIProfile(seat), player(dynamic_cast<SkerraDynastiesPlayer&>(seat)) {}

  SkerraDynastiesPlayer& player;

  int CardVP(const Entity& card) override { return player.GetCraftingVP(card); }
  int GetCraftScore(const Entity& card) override;
  int FactionSpecificProgressTowardsVictory() override;
  float AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) override;
  // Returns the points for the roosts, minus those that an expected turmoil would cost.
  int ExpectedEndOfTurnPointChange() override;

 private:
  using Question = SelectionWithTargetsRequired;
  using Weights = OrderedMap<Entity*, int>;

  void choose(const KavonAIChoiceContext& context) override;
  std::string_view logColor() const override { return "<color=darkblue>"; }
  bool slips(std::string_view prompt);
  int leaderToChoose(const ArchetypeCustomChoiceRequired& question);
  bool expectToWinAtEndOfTurn();

  // ---- Birdsong (decree_assignment.cpp)

  struct Assignment {
    Entity* card;
    DecreeTypes column;
    int score = 0;
  };
  using UsableCards = OrderedMap<DecreeTypes, Cards>;
  // Returns nullopt to add no card.
  std::optional<Assignment> decreeAssignment(const Question& question, bool atRandom);
  Assignment bestAssignment(const Cards& cards, const UsableCards& usable);
  int assignmentScore(const Entity& card, DecreeTypes column, bool isUsable);

  // ---- Where the cards of a column are resolved (decree_resolution.cpp)

  void resolve(const Question& question, DecreeTypes column);
  Weights recruitWeights(const std::vector<Entity*>& clearings);
  Weights moveWeights(const std::vector<Entity*>& warriors);
  Weights battleWeights(const std::vector<Entity*>& targets);
  int battleWeight(const Entity& target, const std::vector<Entity*>& sites);

  // ---- Where a move leads, and how many go (decree_moves.cpp)

  KavonBoardNode* destinationOfMove(const Clearings& candidates);
  Weights moveToMoveWeights(const Clearings& candidates, const KavonBoardNode& origin);
  Weights moveToBattleWeights(const Clearings& candidates, const KavonBoardNode& origin);
  Weights moveToBuildWeights(const Clearings& candidates, KavonBoardNode& origin);
  int numberToMove(int amount);

  // True if no card of the hand fitted any column of the decree this birdsong. This isn't saved.
  bool expectToTurmoilThisTurn = false;
};

}  // namespace ai
