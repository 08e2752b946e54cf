#pragma once

#include <string>
#include <vector>

#include "engine/entities/ability.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/selection_request.h"
#include "game/content/archetype_ids.h"
#include "game/rules/rules_test.h"

namespace game {

// A match in which the industrial faction has its daylight. Every seat crafts with its buildings.
class CardsTest : public RulesTest {
 protected:
  CardsTest();

  void Begin(const std::vector<Factions>& factions);
  void GiveTurnTo(Factions faction) { match->activeAccountID = Player(faction).accountID; }
  KavonPlayerEntity& Current() { return *match->CurrentPlayer(); }

  // A new card in the hand of the current player, or elsewhere.
  Entity& Give(const ArchetypeID& card) { return Give(card, *Current().hand); }
  Entity& Give(const ArchetypeID& card, Entity& pile) { return match->playmat->CreateCard(card, pile); }
  // The clearings of a suit, in the order of the board.
  std::vector<KavonBoardNode*> Clearings(Suits suit);
  // A new crafting piece of the current player.
  Entity& Workshop(Suits suit);

  // Pays for an ability and runs it, as a loop of the turn would after the player has chosen those targets.
  std::vector<std::string> Use(AbilityDefinition& ability, const std::vector<Entity*>& targets = {});
  std::vector<std::string> TakeBack();
  bool CanUse(AbilityDefinition& ability);
  bool CanTakeBack() { return GetLatestUndoNode(*match) != nullptr; }
  // Returns the ability with this identifier that a card has. For a seat, creates a new one.
  AbilityDefinition& AbilityOf(Entity& carrier, const AbilityID& id);

  // What the last question offers.
  std::vector<Entity*> Offered();
};

}  // namespace game
