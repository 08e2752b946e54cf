#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"

// Components for templates that can show any player: panels, drawers and pages.

namespace client::match {

// Makes the view on the object `made` show the player. Each view below it shows what its own data provider picks, such
// as the player's hand.
void ShowPlayerIn(SceneObject& made, EntityComponent& player);

// Finds the nearest view above this one that shows a player, and provides that player's pile with the name `pileName`.
// If `pileName` is empty, provides the player.
class PlayerPileDataProvider final : public EntityViewDataProvider {
 public:
  std::string pileName;
  // If true, provides nothing for a computer player. That player's panel may be on the screen, but must not show the
  // pile.
  bool secret = false;

  EntityComponent* ProvideData(const EntityInitializationContext& context) override;

  RECORD(PlayerPileDataProvider);
};

// A place for those piles of the player that no view shows. Things that join or leave such a pile fly to or from this
// place. Cards arrive face down.
class UnshownPiles final : public Component {
 public:
  // Adds a hidden container for each pile in the entity, at any depth, that has no registered view yet.
  void Shelter(const EntityComponent& entity);

  RECORD(UnshownPiles);
};

}  // namespace client::match
