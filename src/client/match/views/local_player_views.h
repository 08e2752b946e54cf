#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"

namespace client::match {

// A view that depends on which player is at the device. When another player takes over, all these views are cleared,
// then initialized again.
class ILocalPlayerView {
 public:
  virtual ~ILocalPlayerView() = default;
  virtual void Clear() = 0;
  virtual void InitFromContext(const EntityInitializationContext& context) = 0;
};

// Creates a panel for the player at the device, and a drawer for each other player, in the order of play. Each of them
// is created from the template in content/match/players/ that best matches the player's flavors, such as the faction,
// and one more flavor: "PlayerUI" for the panel, or "DrawerUI" for a drawer. The panel of a computer player also has
// the flavor "AI". A player without a matching template gets nothing. See seat_views.h for the components of these
// templates.
class PlayerUILoader final : public MirrelView, public ILocalPlayerView {
 public:
  Ref<SceneObject> playerAnchor;
  Ref<SceneObject> opponentDrawerAnchor;

  void Clear() override;
  void InitFromContext(const EntityInitializationContext& context) override;

  RECORD(PlayerUILoader);

 private:
  std::vector<Ref<SceneObject>> currentUI;
};

}  // namespace client::match
