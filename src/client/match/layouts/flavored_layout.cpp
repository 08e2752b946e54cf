/*
 * Divides the views of a pile among parts by their flavors, and leaves the placing within a part
 * to that part's own layout. Layout() hands each part its views, then UpdatePosition() asks the
 * same part about a single view. KavonUnitPileFlavorManager sets the flavors of the players'
 * parts. They can be set late, because partOf() reads them anew at each call.
 */
#include "client/match/layouts/flavored_layout.h"

#include <string>

#include "client/match/model/kavon_entities.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::match {
namespace {

IKavonViewLayout* layoutOfPart(const PileFlavors* part) {
  return part ? part->Object().Find<IKavonViewLayout>() : nullptr;
}

}  // namespace

// The view must have data. Parts that can't beat the best match so far are skipped before
// matching, and since a tie doesn't beat it, the first of equals stays.
PileFlavors* FlavoredLayout::partOf(const UnitView& view) const {
  const TemplateFlavorContext piece = WithEntityContext({}, *view.Data());
  PileFlavors* best = nullptr;
  for (const Ref<PileFlavors>& part : flavoredContainers) {
    if (!part || (best && part->Metadata().Flavors().size() <= best->Metadata().Flavors().size())) continue;
    if (piece.Match(part->Metadata())) best = part.Get();
  }
  return best;
}

SceneObject& FlavoredLayout::GetSlotFor(UnitView& view) {
  const PileFlavors* part = partOf(view);
  if (!part) return Object();
  // The view may still be on its way to a part that Layout() has switched off because it was
  // empty.
  if (disablePileOnEmpty) part->Object().SetActive(true);
  IKavonViewLayout* layout = layoutOfPart(part);
  return layout ? layout->GetSlotFor(view) : part->Object();
}

void FlavoredLayout::Layout(const UnitViews& views) {
  // `parts[i]` belongs to `views[i]`. Looking the parts up once here avoids matching each view
  // again for each container.
  std::vector<const PileFlavors*> parts;
  for (const UnitView* view : views) parts.push_back(partOf(*view));
  for (const Ref<PileFlavors>& part : flavoredContainers) {
    if (!part) continue;
    UnitViews own;
    for (std::size_t i = 0; i < views.size(); ++i)
      if (parts[i] == part.Get()) own.push_back(views[i]);
    if (disablePileOnEmpty) part->Object().SetActive(!own.empty());
    // An empty part is laid out too, because its layout may have to react. For example,
    // SerializedReferenceViewLayout then hides its view.
    if (IKavonViewLayout* layout = layoutOfPart(part.Get())) layout->Layout(own);
  }
}

void FlavoredLayout::UpdatePosition(UnitView& view, UnitPosition& position) {
  if (IKavonViewLayout* layout = layoutOfPart(partOf(view))) return layout->UpdatePosition(view, position);
  // Reached if no part matches or the part has no layout. The view then lies at the origin of this
  // object or of the part, whichever GetSlotFor() returns.
  IKavonViewLayout::UpdatePosition(view, position);
}

// If the players don't exist yet when the board is loaded, waits for them.
void KavonUnitPileFlavorManager::onAwake() {
  if (const KavonEntities* entities = TryMatchEntities()) {
    for (int index = 0; const EntityComponent* player : entities->AllPlayers()) registerPlayerPile(index++, *player);
  } else {
    players = KavonEntities::PlayerCreated.Listen([this](int index, EntityComponent& player) {
      // The callback holds a plain pointer to this component, so it does nothing once the
      // component is destroyed.
      if (!Destroyed()) registerPlayerPile(index, player);
    });
  }
}

void KavonUnitPileFlavorManager::registerPlayerPile(int index, const EntityComponent& player) {
  using enum Factions;
  const Factions faction = player.GetAttributeValue(KavonAttributes::Faction, Invalid);
  // A part that is skipped here keeps the flavors it had. This happens if the player has no valid
  // faction, or if there are more seats than parts.
  if (faction == Invalid || index < 0 || index >= std::ssize(pileFlavors) || !pileFlavors[index])
    return LogError("{} has no pile for the pieces of seat {}", Name(), index);
  const bool wanders = faction == Wendrik || faction == SecondWendrik || faction == Wendbot;
  pileFlavors[index]->SetFlavors(
      {wanders ? "Pawn" : "Warrior", player.GetAttribute(KavonAttributes::Faction).ValueAsString()});
}

DESCRIBE_RECORD(FlavoredLayout, void, MEMBER(flavoredContainers, "flavoredContainers"),
                MEMBER(disablePileOnEmpty, "disablePileOnEmpty"))
DESCRIBE_RECORD(KavonUnitPileFlavorManager, void, MEMBER(pileFlavors, "pileFlavors"))

}  // namespace client::match
