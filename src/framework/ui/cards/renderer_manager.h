#pragma once

#include <limits>
#include <map>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/ui/paths/render_root.h"
#include "foundation/util/ordered_map.h"
#include "framework/ui/ui.h"

// The cards on a table and their places are determined again in each frame: the RenderRequesters add and move cards,
// layer by layer, and then an IRenderProvider makes the views match. So code that drags or enlarges a card needn't know
// what else places cards.

namespace framework::ui {

// The place of each card in the world. Cards are distinguished by their pointers, not by their content.
using CardConfigurations = OrderedMap<DataCompositionPtr, VisibilityConfiguration>;

// Provides the place and visibility that cards begin with. Must be a component on the RendererManager's object.
class IConfigurationFactory {
 public:
  virtual ~IConfigurationFactory() = default;
  // Called each time before the RenderRequesters add and move cards. Prepares GetConfiguration().
  virtual void PrimeConfigurations() = 0;
  // Returns the initial configuration of any card. Called when a requester adds a card to the CardConfigurations. May
  // also be called when a view is created for the card, to find out where the view first appears.
  virtual VisibilityConfiguration GetConfiguration() = 0;
};

// Shows the cards on the table as views. Must be a component on the RendererManager's object.
class IRenderProvider {
 public:
  virtual ~IRenderProvider() = default;
  // Returns the bounds of the card, in the space of its view.
  virtual Bounds GetBoundsForData(const DataComposition& card, const VisibilityConfiguration& configuration) = 0;
  // Makes the views match `cards`. A card that is no longer included loses its view.
  virtual void ApplyDataToRenderers(const CardConfigurations& cards) = 0;
};

class RenderRequester;

class RendererManager final : public Component {
 public:
  // Returns the RendererManager in the loaded scenes. Throws if there is none.
  static RendererManager& Get();

  IRenderProvider* TemplateProvider() const { return provider.Get(); }
  IConfigurationFactory* ConfigFactory() const { return factory.Get(); }

  // Logs a warning if the requester is already registered. Don't call this or Unregister() while GetCards() runs.
  void Register(RenderRequester& area);
  void Unregister(RenderRequester& area);

  // Returns the cards on the table and their places, as determined by the requesters of all layers up to `maxLayer`.
  // The result is valid until the next call. Throws if a requester calls it from UpdateCards().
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

// Decides where some of the cards lie. Requesters of lower layers decide first, and this one may move the cards that
// they have placed.
class RenderRequester : public Component {
 public:
  // Lower layers decide first. Must always return the same value.
  virtual int Layer() const = 0;
  // Adds and moves cards. Does nothing while the component is disabled.
  void UpdateCards(CardConfigurations& cards);

 protected:
  // Subclasses override these instead of onStart() and onDestroy().
  virtual void start() {}
  virtual void whenDestroyed() {}
  virtual void updateCards(CardConfigurations& cards) = 0;

  // Called automatically before start(). Throws if the scenes have no RendererManager.
  void registerAtManager();
  RendererManager* manager() const { return registeredAt.Get(); }

  // Returns the card's entry, which is added if there is none.
  VisibilityConfiguration& getConfig(CardConfigurations& cards, const DataCompositionPtr& card) const;
  void setVisibility(CardConfigurations& cards, const DataCompositionPtr& card, const GlobalTransform& place,
                     bool visible) const;

 private:
  void onStart() final;
  void onDestroy() final;

  Ref<RendererManager> registeredAt;
};

}  // namespace framework::ui
