/*
 * Connects scene objects to match data: publish() waits for an entity tree, asks the subclass for
 * its entity through getEntity(), and hands the entity's composition to the SubscriptionProvider.
 */
#include "framework/match/model/entity_objects.h"

#include "client/core/data/subscriber.h"
#include "client/core/scene/or_throw.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::match {

Steps<Wait> EntityObject::publish() {
  // A provider above this object takes precedence even while its tree is still nullptr. The object
  // then waits for it and doesn't fall back to the match.
  const auto tree = [this]() -> const Entities* {
    if (const auto* own = Object().FindAbove<IEntitiesProvider>()) return own->Tree();
    const auto* match = Finder::TryFind<EntitiesProvider>();
    return match && match->Initialized() ? &match->Entities() : nullptr;
  };
  while (!tree()) co_yield NextFrame{};
  // The lookup happens once, as soon as there is a tree. An entity that is missing at that moment
  // is logged and not looked for again.
  if (const EntityComponent* entity = getEntity(*tree()))
    OrThrow(Object().Find<SubscriptionProvider>()).SetData(entity->Composition());
  else
    LogError("Could not find entity for {}", Object().Name());
}

EntityComponent* PlayerObject::getEntity(const Entities& entities) const {
  return entities.GetPlayerByIndex(PlayerIndex);
}
EntityComponent* PlayerPileObject::getEntity(const Entities& entities) const {
  return entities.GetPlayerPile(PlayerIndex, PileName);
}
EntityComponent* PlaymatObject::getEntity(const Entities& entities) const { return entities.Playmat(); }
EntityComponent* PlaymatPileObject::getEntity(const Entities& entities) const {
  return entities.GetPlaymatPile(PileName);
}

DESCRIBE_RECORD(PlayerObject, void, MEMBER(PlayerIndex, "playerIndex"))
DESCRIBE_RECORD(PlayerPileObject, void, MEMBER(PlayerIndex, "playerIndex"), MEMBER(PileName, "pileName"))
DESCRIBE_RECORD(PlaymatObject, void)
DESCRIBE_RECORD(PlaymatPileObject, void, MEMBER(PileName, "pileName"))

}  // namespace framework::match
