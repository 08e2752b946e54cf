#pragma once

#include <limits>
#include <map>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/ui/paths/render_root.h"
#include "foundation/util/ordered_map.h"
#include "framework/ui/ui.h"

// Which cards lie on a table, and where, is decided anew in each frame: requesters say it layer by layer, and a
// provider makes the views match. So what drags or enlarges a card needn't know what else lays cards down.

namespace framework::ui {

// A card is a composition, known by its identity; its place is one in the world.
using CardConfigurations = OrderedMap<DataCompositionPtr, VisibilityConfiguration>;

// Stands beside the manager.
class IConfigurationFactory {
 public:
  virtual ~IConfigurationFactory() = default;
  // Before the requesters are asked, each time.
  virtual void PrimeConfigurations() = 0;
  // For a card that nobody has named yet.
  virtual VisibilityConfiguration GetConfiguration() = 0;
};

// Stands beside the manager.
class IRenderProvider {
 public:
  virtual ~IRenderProvider() = default;
  // How far the card reaches, in the space of its view.
  virtual Bounds GetBoundsForData(const DataComposition& card, const VisibilityConfiguration& configuration) = 0;
  // Makes the views match. A card that isn't there any more loses its view.
  virtual void ApplyDataToRenderers(const CardConfigurations& cards) = 0;
};

class RenderRequester;

class RendererManager final : public Component {
 public:
  // That of the scenes. Throws when there is none.
  static RendererManager& Get();

  IRenderProvider* TemplateProvider() const { return provider.Get(); }
  IConfigurationFactory* ConfigFactory() const { return factory.Get(); }

  // A requester that is already there is warned about. Not for use while cards are collected.
  void Register(RenderRequester& area);
  void Unregister(RenderRequester& area);

  // Asks the requesters of all layers up to this one. The answer holds until the next call, which may not come from a
  // requester: that throws.
  const CardConfigurations& GetCards(int maxLayer = std::numeric_limits<int>::max());

  RECORD(RendererManager);

 private:
  void onAwake() override;
  void onLateUpdate() override;

  Ref<IRenderProvider> provider;
  Ref<IConfigurationFactory> factory;
  std::map<int, std::vector<RenderRequester*>> layers;
  CardConfigurations cards;
  bool gettingCards = false;
};

// Says where some of the cards lie. It sees what lower layers have said, and may say otherwise.
class RenderRequester : public Component {
 public:
  // Always the same.
  virtual int Layer() const = 0;
  // Does nothing while it is disabled.
  void UpdateCards(CardConfigurations& cards);

 protected:
  // In place of onStart() and onDestroy().
  virtual void start() {}
  virtual void whenDestroyed() {}
  virtual void updateCards(CardConfigurations& cards) = 0;

  // It happens by itself before start(). Throws when the scenes have no manager.
  void registerAtManager();
  RendererManager* manager() const { return registeredAt.Get(); }

  // The card's entry, which is added where there is none.
  VisibilityConfiguration& getConfig(CardConfigurations& cards, const DataCompositionPtr& card) const;
  void setVisibility(CardConfigurations& cards, const DataCompositionPtr& card, const GlobalTransform& place,
                     bool visible) const;

 private:
  void onStart() final;
  void onDestroy() final;

  Ref<RendererManager> registeredAt;
};

}  // namespace framework::ui
