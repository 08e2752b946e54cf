/*
 * Recreates a stored entity as the class that belongs to its name, by way of a table made from the
 * list ENTITY_NAMES.
 */
#include "game/entities/entity_names.h"

#include "engine/undo/undo_ability.h"
#include "foundation/messages/match_state.h"
#include "foundation/util/ordered_map.h"
#include "game/board/kavon_board.h"
#include "game/match/kavon_match.h"

namespace game {
namespace {

using Rebuild = Entity& (*)(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

// Gives the creation of every class the same signature, so that one table can hold them all.
template <class T>
Entity& rebuildAs(KavonMatch& match, const SerializedEntity& stored, Entity* parent) {
  return Create<T>(match, stored, parent);
}

}  // namespace

// Returns nullptr if the name isn't in the list, so the caller must check the result.
Entity* RebuildByName(KavonMatch& match, const SerializedEntity& stored, Entity* parent) {
#define REBUILD_ENTITY(name, Class) {EntityNames::name, &rebuildAs<Class>},
  static const OrderedMap<std::string, Rebuild> classes = {ENTITY_NAMES(REBUILD_ENTITY)};
#undef REBUILD_ENTITY
  const Rebuild* rebuild = classes.Find(stored.entityName);
  return rebuild ? &(*rebuild)(match, stored, parent) : nullptr;
}

}  // namespace game
