#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "framework/menus/cards/card_factory.h"
#include "framework/ui/assets/published_picture.h"
#include "framework/ui/cards/render_root.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace framework::menus {

// Shows everything that is on a card. The text of its ability may arrive later than the card.
class CardFace final : public VersionedSubscriber<CardCopies> {
 public:
  std::vector<Ref<PublishedPicture>> pictures;
  std::vector<Ref<Image>> suits;
  Ref<Image> frame;
  std::vector<Ref<Label>> titles;
  Ref<Label> text;
  // Has an image for each suit that the card costs.
  Ref<SceneObject> cost;

  RECORD(CardFace);

 private:
  void dirtyUpdate() override;
  std::uint64_t currentModelVersion() const override;
  static std::string textOf(const ArchetypeComponent& card);
};

// Shows how many copies of a card are in the open deck; with `ofAll`, how many of the user's copies are left.
class CopiesLabel final : public VersionedSubscriber<CardCopies> {
 public:
  bool ofAll = false;
  Ref<Label> label;
  // Contains the label. Hidden if the deck has fewer than two copies of the card; with `ofAll`, if the user has none.
  Ref<SceneObject> badge;

  RECORD(CopiesLabel);

 private:
  void dirtyUpdate() override;
};

// Shows the whole card if it is large enough to be read, or else only a sign of it.
class LegibleCardModule final : public RenderRootModule {
 public:
  Ref<SceneObject> whole, sign;
  float smallestScale = 0.8f;

  int ExecutionOrder() const override { return CoreExecutionLayers::ConfigureRenderer; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(LegibleCardModule);
};

}  // namespace framework::menus
