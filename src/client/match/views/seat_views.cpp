/*
 * Fills an object made from a template with one player's data, and gives a place to those of the
 * player's piles that have no view. ShowPlayerIn sets the top view first, because
 * PlayerPileDataProvider climbs the parents to find that player when the views below ask for their
 * data. Shelter comes last, since it looks for piles that are still without a view.
 */
#include "client/match/views/seat_views.h"

#include "client/match/data/piece_data.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/views/view_manager.h"
#include "engine/tc_attributes.h"
#include "foundation/json/json.h"
#include "runtime/log.h"

namespace client::match {

void ShowPlayerIn(SceneObject& made, EntityComponent& player) {
  auto* top = made.Find<EntityView>();
  if (top) top->Init(&player, nullptr);
  const EntityInitializationContext context{MatchEntities()};
  for (MirrelView* view : made.FindAllBelow<MirrelView>())
    if (view != top) CatchAndLog([&] { view->InitFromContext(context); }, view);
  if (auto* rest = made.FindBelow<UnshownPiles>()) rest->Shelter(player);
}

EntityComponent* PlayerPileDataProvider::ProvideData(const EntityInitializationContext&) {
  for (const SceneObject* above = Object().Parent(); above; above = above->Parent()) {
    const auto* view = above->Find<EntityView>();
    EntityComponent* player = view ? view->Data() : nullptr;
    // A view without data, or one that shows something other than a player, is passed over, and
    // the climb goes on.
    if (!player || !Is(*player, KavonEntityFlags::Player)) continue;
    // Ends the search here instead of climbing on, so that no player further up is provided in
    // place of the computer player.
    if (secret && player->GetAttributeValue(TCAttributes::IsAIPlayer, false)) return nullptr;
    return pileName.empty() ? player : player->GetOne<NamedPilesData>().Find(pileName);
  }
  return nullptr;
}

void UnshownPiles::Shelter(const EntityComponent& entity) {
  using Kind = KavonEntityFlags;
  for (EntityComponent* pile : entity.Children()) {
    if (!Is(*pile, Kind::PlayArea | Kind::ItemArea)) continue;
    // Looks inside the pile before testing the pile itself, so that piles nested in one that has a
    // view get a place too.
    Shelter(*pile);
    if (ViewManager::Get().FindContainer(pile->ID()) || ViewManager::Get().HasViewFor(pile->ID())) continue;
    auto& hidden = Object().CreateChild(pile->EntityName()).Add<HiddenPile>();
    hidden.skipCreationFor = Kind::PlayArea | Kind::Card | Kind::Item | Kind::Building | Kind::Token | Kind::Warrior |
                             Kind::Pawn | Kind::RelationshipMarker | Kind::Personality;
    hidden.Init(pile, nullptr);
  }
}

DESCRIBE_RECORD(PlayerPileDataProvider, void, MEMBER(pileName, "pileName"), MEMBER(secret, "secret"))
DESCRIBE_RECORD(UnshownPiles, void)

}  // namespace client::match
