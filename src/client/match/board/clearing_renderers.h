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

// What a clearing shows beside its pieces.

namespace client::match {

class FixedSlottedLayout;

// The banner of the faction that rules; none where nobody does. A new ruler's is unfurled.
class RuleBannerRenderer final : public VersionedDataComponentObserver<FactionData> {
 public:
  Ref<Image> factionBannerImage;
  // Takes the ruler's colour; without a ruler it is clear.
  Ref<Image> wash;

  RECORD(RuleBannerRenderer);

 private:
  void versionChanged() override;

  std::optional<Factions> shown;
  RoutineHandle unfurling;
};

// Has as many of the layout's slots active as there is room for buildings.
class BuildingSlotsRenderer final : public Observer {
 public:
  Ref<FixedSlottedLayout> layout;

  void DirtyUpdate() override;

  RECORD(BuildingSlotsRenderer);
};

// The number by which automated opponents rank the clearing, in a match that has one of them.
class ClearingPriorityBannerRenderer final : public VersionedDataComponentObserver<EntityComponent> {
 public:
  Ref<SceneObject> clearingPriorityBanner;
  Ref<Label> clearingPriorityText;

  RECORD(ClearingPriorityBannerRenderer);

 private:
  void versionChanged() override;
};

// The presents that were brought here, in the challenge that has them.
class PresentsRenderer final : public VersionedDataComponentObserver<DeliveryPresentsData> {
 public:
  Ref<SceneObject> present;
  Ref<Label> count;

  RECORD(PresentsRenderer);

 private:
  void versionChanged() override;
};

// What choosing the clearing would bring about. The uprising, the wanderers and the traders see what it costs, as
// icons; those for which there is no place are left off. All others are warned of an outrage.
class ClearingCostHintRenderer final : public VersionedDataComponentObserver<HintIconData> {
 public:
  std::vector<Ref<Image>> icons;
  Ref<SceneObject> costContainer, outrage, martialLaw;

  RECORD(ClearingCostHintRenderer);

 private:
  void versionChanged() override;
  std::vector<std::string> pictures() const;
};

// Beside an image on a wanderer's figure: the picture of its player's character, from this folder.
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
