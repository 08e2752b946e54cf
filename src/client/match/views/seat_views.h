#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"

// Templates that show one player, whoever that is: a panel, a drawer, a page.

namespace client::match {

// Binds the view at the top of such a template to the player, and each view below it to what its data provider picks.
void ShowPlayerIn(SceneObject& made, EntityComponent& player);

// A pile of the player whom a view above it shows; without a name, that player.
class PlayerPileDataProvider final : public EntityViewDataProvider {
 public:
  std::string pileName;
  // Only a person may see it. A computer's panel, which is on screen while it has the device, leaves it unshown.
  bool secret = false;

  EntityComponent* ProvideData(const EntityInitializationContext& context) override;

  RECORD(PlayerPileDataProvider);
};

// The place where whatever leaves or joins a pile of that player is seen to fly, if no other view shows the pile.
// Cards arrive face down.
class UnshownPiles final : public Component {
 public:
  // For all piles in the entity, however deep, that have no registered container yet.
  void Shelter(const EntityComponent& entity);

  RECORD(UnshownPiles);
};

}  // namespace client::match
