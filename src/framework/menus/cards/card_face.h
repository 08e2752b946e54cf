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

// All that a card says. What it does may come later than the card.
class CardFace final : public VersionedSubscriber<CardCopies> {
 public:
  std::vector<Ref<PublishedPicture>> pictures;
  std::vector<Ref<Image>> suits;
  Ref<Image> frame;
  std::vector<Ref<Label>> titles;
  Ref<Label> text;
  // An image for each suit that it costs.
  Ref<SceneObject> cost;

  RECORD(CardFace);

 private:
  void dirtyUpdate() override;
  std::uint64_t currentModelVersion() const override;
  static std::string textOf(const ArchetypeComponent& card);
};

// How many copies lie in the deck, or are left of all that the user has.
class CopiesLabel final : public VersionedSubscriber<CardCopies> {
 public:
  bool ofAll = false;
  Ref<Label> label;
  // Holds the label, and is switched off while there is nothing to count.
  Ref<SceneObject> badge;

  RECORD(CopiesLabel);

 private:
  void dirtyUpdate() override;
};

// Shows the whole card where it is large enough to be read, and else a sign of it.
class LegibleCardModule final : public RenderRootModule {
 public:
  Ref<SceneObject> whole, sign;
  float smallestScale = 0.8f;

  int ExecutionOrder() const override { return CoreExecutionLayers::ConfigureRenderer; }
  void UpdateCard(RenderRoot& root, const DataComposition& card, const VisibilityConfiguration& config) override;

  RECORD(LegibleCardModule);
};

}  // namespace framework::menus
