/*
 * Holds a static reference to the GameManagers that awoke last, which Get() hands out. Until one
 * has awoken, Get() throws, so onAwake() must run before anything asks for a manager.
 */
#include "client/core/app/game_managers.h"

#include <set>
#include <typeindex>

#include "foundation/commands/finder.h"
#include "runtime/log.h"

namespace client::core {
namespace {

Ref<GameManagers>& currentManagers() {
  static Ref<GameManagers> current;
  return current;
}

}  // namespace

GameManagers& GameManagers::Get() {
  if (!currentManagers())
    throw std::runtime_error(
        "GameManager not found. This should be created in main and persist through all scenes. Also, make sure to not "
        "use in components during Awake in first scene!");
  return *currentManagers();
}

void GameManagers::onAwake() {
  currentManagers() = this;
  // An object with any other tag keeps it.
  if (const std::string& tag = Object().Tag(); tag.empty() || tag == "Untagged" || tag == "GameManager")
    Object().SetTag(Finder::Tag);

  std::set<std::type_index> seen;
  // typeid(*manager) yields the dynamic type, so different managers don't clash. A duplicate is
  // only logged, not removed.
  for (const IGameManager* manager : Object().FindAll<IGameManager>())
    if (!seen.emplace(typeid(*manager)).second)
      LogError("Duplicate GameManager for type: {}", FullTypeName(typeid(*manager)));
}

DESCRIBE_RECORD(GameManagers, void)

}  // namespace client::core
