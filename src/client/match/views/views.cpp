/*
 * Hands the component types of the match's views, layouts and movement paths to
 * components::Register, in groups, from a single function. It keeps no state and only names the
 * types, which the included headers declare.
 */
#include "client/match/views/views.h"

#include "client/match/layouts/fan_view.h"
#include "client/match/layouts/flavored_layout.h"
#include "client/match/layouts/shrinking_grid.h"
#include "client/match/layouts/slot_layouts.h"
#include "client/match/layouts/stacked_layout.h"
#include "client/match/moves/effect_units.h"
#include "client/match/moves/waypoint_paths.h"
#include "client/match/views/data_providers.h"
#include "client/match/views/flavored_views.h"
#include "client/match/views/local_player_views.h"
#include "client/match/views/seat_views.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMatchViews() {
  // PlayerPileDataProvider and UnshownPiles serve the objects that ShowPlayerIn fills: the first
  // picks the data for a view, the second takes the piles that are left over.
  components::Register<PileFlavors, MultiPileFlavors, FlavoredUnitViewProvider, TransformableUnitView, PlayerUILoader,
                       PlayerPileDataProvider, UnshownPiles>();
  components::Register<BoardNodeDataProvider, PlaymatPileDataProvider, FactionPileDataProvider, GardensDataProvider,
                       WendrikRelationshipDataProvider, ActivePlayerAbilityDataProvider>();

  // UnshownPiles::Shelter also adds HiddenPile in code, one for each pile that it finds without a
  // view.
  components::Register<KavonLayoutPile, HiddenPile, FanView, HiddenViewsLayout, CraftedPersistentCardsSorter,
                       FundsSorter>();
  components::Register<ShrinkingGridLayout, SerializedReferenceViewLayout, SerializedReferenceViewProvider>();
  components::Register<FixedSlottedLayout, OnDemandSlottedLayout, WendrikSatchelLayout>();
  components::Register<StackedViewsLayout, StackCountRenderer, FlavoredLayout, KavonUnitPileFlavorManager>();

  components::Register<FlavoredPathProvider, MultiMoveData, WaypointPath, WaypointPathProvider, WaypointRootModule,
                       KavonVFXUnitProvider, EntityFXLocator>();
}

}  // namespace client::match
