#pragma once

#include "client/core/data/versioned_view.h"
#include "client/menus/continue/games_provider.h"
#include "foundation/json/class_info.h"
#include "platform/ui/label.h"

namespace client::menus {

// Shows in how many games the others wait for the user.
class ContinueGamesBadge final : public VersionedView<const ReconnectableGamesData> {
 public:
  // The background of the count, hidden while that is 0.
  Ref<SceneObject> backer;
  Ref<Label> count;

  RECORD(ContinueGamesBadge);

 private:
  void start() override { SetModel(&ReconnectableGamesProvider::Find().Data); }
  void dirtyUpdate() override;
};

// Shows the button that leads to the user's games if there are any. Until the service has answered, the button shows if
// there were any the last time. It is hidden if nobody is signed in and no remembered account can sign in.
class ContinueGameVisibility final : public Component {
 public:
  Ref<SceneObject> continueButton;

  RECORD(ContinueGameVisibility);

 private:
  void onUpdate() override;
};

}  // namespace client::menus
