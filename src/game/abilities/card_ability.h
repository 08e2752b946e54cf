#pragma once

#include <string>
#include <vector>

#include "game/abilities/kavon_ability.h"
#include "game/entities/restores_state.h"

// Ten cards give an ability to the player who has crafted them. Some of these abilities have a CardTrait, and are
// offered in a battle or at the start of a phase. The others are offered together with the abilities of birdsong or
// daylight, depending on their AbilityTypes.
namespace game {

class CardAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  // Returns all players but Player(), in the order of their seats.
  std::vector<KavonPlayerEntity*> OtherPlayers() const;

  // Return a step in which the player who uses the ability chooses one of `players` or `pieces`. The name of the
  // ability determines the text of the question.
  TargetInformations ChoosePlayer(const std::vector<KavonPlayerEntity*>& players) const;
  TargetInformations ChoosePiece(const std::vector<Entity*>& pieces) const;

  // Scores points for a card, without adding a line to the log.
  static ActionPtr Score(KavonPlayerEntity& player, int points, UndoNode* undoNode = nullptr);

 private:
  std::string prompt() const { return "kavon.varne.abilities." + name; }
};

// The ability of a card that is exhausted (unusable) after its use, normally until the end of the evening.
class ExhaustingCardAbility : public CardAbility, public IRestoresState {
 public:
  using CardAbility::CardAbility;

  CostPtr Cost(const Context& context) override;
  std::vector<ActionPtr> RestoreState() override;

 protected:
  // The event after which the card can be used again.
  virtual std::string RefreshEvent() const { return "PostEveningEvent"; }

  ActionPtr ExhaustCard();
  // Like ExhaustCard(), but also gives the ability a child named "Restorer" until the card is refreshed. Saved games
  // have that child for some cards.
  ActionPtr ExhaustCardWithRestorer();

  // Returns whether the card is crafted and exhausted. A card that isn't crafted may lie in a decree, where it can be
  // exhausted for another reason.
  bool AwaitsRefresh() const;
};

// These register the cards in the ability factory.
void RegisterBattleCards();
void RegisterPhaseStartCards();
void RegisterActivatedCards();

}  // namespace game
