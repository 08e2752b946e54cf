#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/match/data/presentation_data.h"
#include "client/ui/views/observer.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

// Components that draw what a clearing shows besides its pieces, and the pictures of the wanderers.

namespace client::match {

class FixedSlottedLayout;

// Shows the banner of the faction that rules the clearing, if any. When the ruler changes, the new banner unfurls.
class RuleBannerRenderer final : public VersionedDataComponentObserver<FactionData> {
 public:
  Ref<Image> factionBannerImage;
  // Has the ruling faction's color, or is transparent without a ruler.
  Ref<Image> wash;

  RECORD(RuleBannerRenderer);

 private:
  void versionChanged() override;

  std::optional<Factions> shown;
  RoutineHandle unfurling;
};

// Activates one of the layout's slots for each building that the clearing has room for.
class BuildingSlotsRenderer final : public Observer {
 public:
  Ref<FixedSlottedLayout> layout;

  void DirtyUpdate() override;

  RECORD(BuildingSlotsRenderer);
};

// Shows the clearing's priority for automated opponents, in a match that has one of them.
class ClearingPriorityBannerRenderer final : public VersionedDataComponentObserver<EntityComponent> {
 public:
  Ref<SceneObject> clearingPriorityBanner;
  Ref<Label> clearingPriorityText;

  RECORD(ClearingPriorityBannerRenderer);

 private:
  void versionChanged() override;
};

// Shows how many presents lie in the clearing, in the challenge that has presents.
class PresentsRenderer final : public VersionedDataComponentObserver<DeliveryPresentsData> {
 public:
  Ref<SceneObject> present;
  Ref<Label> count;

  RECORD(PresentsRenderer);

 private:
  void versionChanged() override;
};

// Shows what choosing the clearing would cause. Players of the Fenlow Alliance, the wanderers and the Ebbling Company
// see the costs, but at most as many as there are `icons`. All other players see a warning of an outrage.
class ClearingCostHintRenderer final : public VersionedDataComponentObserver<HintIconData> {
 public:
  std::vector<Ref<Image>> icons;
  Ref<SceneObject> costContainer, outrage, martialLaw;

  RECORD(ClearingCostHintRenderer);

 private:
  void versionChanged() override;
  std::vector<std::string> pictures() const;
};

// Shows a wanderer's character, such as the mender, on the Image of the same object. The picture is from `folder`.
class WandererPicture final : public Observer {
 public:
  std::string folder;

  void DirtyUpdate() override;

  RECORD(WandererPicture);

 private:
  void despawned() override { followed = nullptr; }

  const EntityComponent* followed = nullptr;
};

}  // namespace client::match
