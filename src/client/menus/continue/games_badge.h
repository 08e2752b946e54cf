#pragma once

#include "client/core/data/versioned_view.h"
#include "client/menus/continue/games_provider.h"
#include "foundation/json/class_info.h"
#include "platform/ui/label.h"

namespace client::menus {

// Tells in how many games the others wait for the user.
class ContinueGamesBadge final : public VersionedView<const ReconnectableGamesData> {
 public:
  // Shows while there is such a game.
  Ref<SceneObject> backer;
  Ref<Label> count;

  RECORD(ContinueGamesBadge);

 private:
  void start() override { SetModel(&ReconnectableGamesProvider::Find().Data); }
  void dirtyUpdate() override;
};

// The button that leads to the user's games is there while they have some, and never when nobody is signed in or about
// to be. Until the service has told, that is as it was the last time.
class ContinueGameVisibility final : public Component {
 public:
  Ref<SceneObject> continueButton;

  RECORD(ContinueGameVisibility);

 private:
  void onUpdate() override;
};

}  // namespace client::menus
