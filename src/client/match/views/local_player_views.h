#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/entity_view.h"

namespace client::match {

// A view that depends on who holds the device. When that is handed on, all are cleared, then initialized again.
class ILocalPlayerView {
 public:
  virtual ~ILocalPlayerView() = default;
  virtual void Clear() = 0;
  virtual void InitFromContext(const EntityInitializationContext& context) = 0;
};

// Makes that player's panel ("PlayerUI", and "AI" for a computer) and, in the order of play from there, a drawer for
// each other player ("DrawerUI"). They come from content/match/players/, by those flavours and the player's own: see
// seat_views.h. A player without a template gets nothing.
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
