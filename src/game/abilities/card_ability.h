#pragma once

#include <string>
#include <vector>

#include "game/abilities/kavon_ability.h"
#include "game/entities/restores_state.h"

// Ten cards give their owner a power while they lie crafted. Each is offered in a window of its own: by a trait, in a
// battle or at the start of a phase, or by its type, among the abilities of birdsong or daylight.
namespace game {

class CardAbility : public KavonAbilityDefinition {
 public:
  using KavonAbilityDefinition::KavonAbilityDefinition;

 protected:
  // All but Player(), in the order of their seats.
  std::vector<KavonPlayerEntity*> OtherPlayers() const;

  // One step in which Player() chooses one of these. The prompt is named for the class.
  TargetInformations ChoosePlayer(const std::vector<KavonPlayerEntity*>& players) const;
  TargetInformations ChoosePiece(const std::vector<Entity*>& pieces) const;

  // Points for a card have no line of their own in the log.
  static ActionPtr Score(KavonPlayerEntity& player, int points, UndoNode* undoNode = nullptr);

 private:
  std::string prompt() const { return "kavon.varne.abilities." + name; }
};

// The card is exhausted by its use, until the evening is over.
class ExhaustingCardAbility : public CardAbility, public IRestoresState {
 public:
  using CardAbility::CardAbility;

  CostPtr Cost(const Context& context) override;
  std::vector<ActionPtr> RestoreState() override;

 protected:
  // The event that refreshes the card.
  virtual std::string RefreshEvent() const { return "PostEveningEvent"; }

  ActionPtr ExhaustCard();
  // The same, and a child named "Restorer" tells for that time that the card waits. Saved games and clients know some
  // cards to have one.
  ActionPtr ExhaustCardWithRestorer();

  // Whether the card lies crafted and exhausted. A card in a decree is exhausted for another reason.
  bool AwaitsRefresh() const;
};

// These enter the cards in the ability factory.
void RegisterBattleCards();
void RegisterPhaseStartCards();
void RegisterActivatedCards();

}  // namespace game
