/*
 * Determines the cards on the table anew in each late update. The manager empties its collection,
 * primes the factory, lets the requesters write their entries layer by layer, and hands the result
 * to the render provider. Requesters register themselves when they start and leave when they are
 * destroyed. The first requester that asks for a card's entry creates it from the factory's
 * configuration, and later ones change that same entry.
 */
#include "framework/ui/cards/renderer_manager.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::ui {

RendererManager& RendererManager::Get() { return Finder::FindOrThrow<RendererManager>(); }

void RendererManager::onAwake() {
  provider = Object().Find<IRenderProvider>();
  factory = Object().Find<IConfigurationFactory>();
  if (!provider || !factory) LogError("{} lacks a render provider or a configuration factory", Name());
}

void RendererManager::Register(RenderRequester& area) {
  std::vector<RenderRequester*>& layer = layers[area.Layer()];
  if (std::ranges::count(layer, &area)) return LogWarning("Area registered twice!");
  layer.push_back(&area);
}

void RendererManager::Unregister(RenderRequester& area) {
  // Looks the area up by its layer, so Layer() must still return the value used in Register().
  // Otherwise the list would keep a pointer to a destroyed requester.
  const auto layer = layers.find(area.Layer());
  if (layer == layers.end()) return;
  std::erase(layer->second, &area);
  if (layer->second.empty()) layers.erase(layer);
}

const CardConfigurations& RendererManager::GetCards(int maxLayer) {
  // All calls fill the same collection, so a nested call would empty it while the outer one is
  // still at work.
  if (gettingCards) throw std::logic_error("GetCards may not be called during a getCards!");
  gettingCards = true;
  // Resets the flag when the function is left, even if a requester throws. Otherwise all later
  // calls would fail.
  const Subscription collecting(this, [this](void*) { gettingCards = false; });
  cards.clear();
  if (factory) factory->PrimeConfigurations();
  for (const auto& [layer, areas] : layers) {
    // The map is sorted by layer, so the rest can be skipped. With layers 0, 100 and 200 and a
    // limit of 100, the first two run.
    if (layer > maxLayer) break;
    for (RenderRequester* area : areas) area->UpdateCards(cards);
  }
  return cards;
}

void RendererManager::onLateUpdate() {
  if (provider) provider->ApplyDataToRenderers(GetCards());
}

void RenderRequester::UpdateCards(CardConfigurations& cards) {
  if (ActiveAndEnabled()) updateCards(cards);
}

void RenderRequester::registerAtManager() {
  // Lets a subclass register before onStart() without being registered twice.
  if (registeredAt) return;
  registeredAt = &RendererManager::Get();
  registeredAt->Register(*this);
}

void RenderRequester::onStart() {
  registerAtManager();
  start();
}

void RenderRequester::onDestroy() {
  if (registeredAt) registeredAt->Unregister(*this);
  whenDestroyed();
}

VisibilityConfiguration& RenderRequester::getConfig(CardConfigurations& cards, const DataCompositionPtr& card) const {
  if (VisibilityConfiguration* known = cards.Find(card)) return *known;
  IConfigurationFactory* const factory = manager() ? manager()->ConfigFactory() : nullptr;
  if (!factory) throw std::logic_error("There is nobody who makes configurations of cards");
  return cards.try_emplace(card, factory->GetConfiguration()).first->second;
}

void RenderRequester::setVisibility(CardConfigurations& cards, const DataCompositionPtr& card,
                                    const GlobalTransform& place, bool visible) const {
  // Replaces the whole entry. A card that isn't in the collection yet still needs the factory,
  // since getConfig() adds it first.
  getConfig(cards, card) = {.Show = visible, .Transform = place};
}

DESCRIBE_RECORD(RendererManager, void)

}  // namespace framework::ui
