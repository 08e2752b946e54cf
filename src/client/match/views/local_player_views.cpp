/*
 * Builds the panels for all players, as seen by the one at the device, and removes them again.
 * InitFromContext() clears the old panels first, so it can be called again after a change of
 * player. Clear() resets the piles in a panel before it destroys the panel.
 */
#include "client/match/views/local_player_views.h"

#include <algorithm>
#include <utility>

#include "client/match/model/kavon_entities.h"
#include "client/match/views/flavors.h"
#include "client/match/views/seat_views.h"
#include "client/ui/views/container_view.h"
#include "engine/tc_attributes.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void PlayerUILoader::InitFromContext(const EntityInitializationContext& context) {
  Clear();
  const auto& entities = dynamic_cast<KavonEntities&>(context.entities);
  EntityComponent* local = entities.GetActiveLocalPlayer();
  std::vector<EntityComponent*> players = entities.AllPlayers();
  // Puts the local player first and keeps the turn order: A, B, C, D with C local becomes C, D, A,
  // B. Without a local player the order stays, and each player is given the drawer flavor.
  std::ranges::rotate(players, std::ranges::find(players, local));

  for (EntityComponent* player : players) {
    TemplateFlavorContext wanted{player == local ? "PlayerUI" : "DrawerUI"};
    if (player == local && player->GetAttributeValue(TCAttributes::IsAIPlayer, false)) wanted.Flavors.insert("AI");
    const TemplatePtr chosen = ChooseTemplate(*this, "match/players", WithEntityContext(wanted, *player));
    if (!chosen) continue;
    SceneObject& made = chosen->Instantiate((player == local ? playerAnchor : opponentDrawerAnchor).Get());
    // Recorded before it is filled, so that Clear() also finds a panel whose filling has failed.
    currentUI.emplace_back(&made);
    ShowPlayerIn(made, *player);
  }
}

void PlayerUILoader::Clear() {
  for (const Ref<SceneObject>& made : std::exchange(currentUI, {})) {
    if (!made) continue;
    // This returns the views to their pools, and frees the entities for the next panels.
    for (ContainerView* pile : made->FindAllBelow<ContainerView>(Inactive::Include)) pile->Reset();
    made->SetActive(false);
    made->Destroy();
  }
}

DESCRIBE_RECORD(PlayerUILoader, MirrelView, MEMBER(playerAnchor, "playerAnchor"),
                MEMBER(opponentDrawerAnchor, "opponentDrawerAnchor"))

}  // namespace client::match
