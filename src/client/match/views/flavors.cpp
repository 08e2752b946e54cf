/*
 * Collects the flavors of entities, owners and piles in one context, by which a template is then
 * chosen. The functions that add flavors take the context by value and return it, so calls can be
 * nested and the caller's own context stays as it was. When a pile gets other flavors during a
 * match, this is reported to the update manager, so that observers of the pile can choose again.
 */
#include "client/match/views/flavors.h"

#include <algorithm>

#include "client/core/assets/template_lookup.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/presentation_data.h"
#include "client/match/data/template_lookup.h"
#include "client/match/model/entity_kinds.h"
#include "client/ui/views/update_manager.h"
#include "engine/tc_attributes.h"
#include "foundation/json/json.h"

namespace client::match {

bool PileFlavors::Has(const std::string& flavor) const { return std::ranges::count(flavors(), flavor) > 0; }

void PileFlavors::SetFlavors(std::vector<std::string> flavors) {
  metadata.SetFlavors(std::move(flavors));
  UpdateManager::Report(*this);
}

void MultiPileFlavors::onAwake() {
  if (!flavorSets.empty()) Event_SetFlavorSet(flavorSets.front().setName);
}

void MultiPileFlavors::Event_SetFlavorSet(const std::string& setName) {
  const auto set = std::ranges::find(flavorSets, setName, &FlavorSet::setName);
  if (set == flavorSets.end()) return;
  auto& pile = OrThrow(Object().Find<PileFlavors>());
  // Uses the private setter, since SetFlavors() may only be called while there are no flavors. The
  // private one reports nothing, so the report follows here.
  pile.setFlavors(set->flavors);
  UpdateManager::Report(pile);
}

TemplateFlavorContext WithEntityContext(TemplateFlavorContext context, const EntityComponent& entity) {
  if (const auto* casualty = entity.TryGetOne<CasualtyStatusData>()) context.Flavors.insert(casualty->Flavor());
  if (const auto* lookup = entity.TryGetOne<TemplateLookupData>())
    for (const std::string& flavor : lookup->Flavors()) context.Flavors.insert(flavor);
  return context;
}

TemplateFlavorContext WithOwnershipContext(TemplateFlavorContext context, EntityComponent& entity,
                                           const EntityComponent* currentPlayer) {
  // The entity's own owner takes precedence over the player whose pile holds it.
  const EntityComponent* owned = entity.OwningPlayerID() ? &entity : GetParentPlayer(entity);
  if (!owned) return context;
  // A current player without this attribute counts as a computer here, so even its own entities
  // get "OpponentOwns".
  const bool local = currentPlayer && currentPlayer->OwningPlayerID() == owned->OwningPlayerID() &&
                     !currentPlayer->GetAttributeValue(TCAttributes::IsAIPlayer, true);
  context.Flavors.insert(local ? "LocalOwns" : "OpponentOwns");
  return context;
}

TemplateFlavorContext WithPileContext(TemplateFlavorContext context, const Component& pile) {
  const auto* flavors = pile.Object().Find<PileFlavors>();
  return flavors ? context.WithFlavors(flavors->Metadata().Flavors()) : context;
}

TemplatePtr ChooseTemplate(const Component& chooser, std::string_view usualFolder,
                           const TemplateFlavorContext& wanted) {
  // A loader on the object decides alone. If none of its templates matches, the usual folder isn't
  // tried.
  if (const auto* loader = chooser.Object().Find<TemplateByFlavorLoader>()) return loader->GetTemplate(wanted);
  const TemplateLookupPtr usual = Content::Main().Find<TemplateByFlavorLookup>(usualFolder);
  return usual ? usual->GetTemplate(wanted) : nullptr;
}

DESCRIBE_RECORD(PileFlavors, void, PROPERTY(flavors, setFlavors, "flavors"))
DESCRIBE_RECORD(MultiPileFlavors::FlavorSet, void, MEMBER(setName, "setName"), MEMBER(flavors, "flavors"))
DESCRIBE_RECORD(MultiPileFlavors, void, MEMBER(flavorSets, "flavorSets"),
                OPERATION(Event_SetFlavorSet, "Event_SetFlavorSet"))

}  // namespace client::match
