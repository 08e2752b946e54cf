/*
 * Keeps the registry of component classes, by name and by C++ type, and calls operations on
 * components through it. CallOperation() looks up the class of each component and passes the
 * argument on as JSON text, until one of them has the operation.
 */
#include "platform/scene/components.h"

#include <fmt/format.h>

#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace platform {
namespace {

struct Kinds {
  std::unordered_map<std::string_view, components::Kind> byName;
  // Points to the values in byName. An unordered_map doesn't move its elements when it grows, so
  // the pointers stay valid as long as no entry is erased.
  std::unordered_map<std::type_index, const components::Kind*> byType;
};

// The registry is created on first use, so it exists however early a class is registered.
Kinds& kinds() {
  static Kinds all;
  return all;
}

}  // namespace

void components::Register(const Kind& kind) {
  // If the name is taken, emplace() keeps the old entry. Registering the same class again
  // therefore changes nothing.
  auto [entry, added] = kinds().byName.emplace(kind.info->name, kind);
  if (!added && *entry->second.type != *kind.type)
    throw std::logic_error(fmt::format("Two classes of components are named {}", kind.info->name));
  kinds().byType.emplace(*kind.type, &entry->second);
}

const components::Kind* components::Find(std::string_view name) {
  const auto found = kinds().byName.find(name);
  return found == kinds().byName.end() ? nullptr : &found->second;
}

const components::Kind* components::Find(const std::type_info& type) {
  const auto found = kinds().byType.find(type);
  return found == kinds().byType.end() ? nullptr : found->second;
}

bool CallOperation(const SceneObject& object, std::string_view operation, const Value& argument,
                   std::string_view component) {
  // Copies the list of components, because the operation may change it.
  std::vector<Component*> all;
  for (const auto& candidate : object.Components())
    if (!candidate->Destroyed()) all.push_back(candidate.get());

  const std::string text = JSON::ToJSON(argument);
  for (Component* candidate : all) {
    const components::Kind* kind = components::Of(*candidate);
    if (!kind || (!component.empty() && kind->info->name != component)) continue;
    try {
      // Each component gets a new reader, so that it reads the argument from its beginning.
      JsonReader reader(text);
      // The cast to void* yields the address of the complete object, whatever the offset of its
      // Component base.
      if (kind->info->Call(reader, operation, dynamic_cast<void*>(candidate))) return true;
    } catch (const JsonError& error) {
      runtime::WriteLog(
          runtime::LogKind::Error,
          fmt::format("{}.{} can't take the argument {}: {}", kind->info->name, operation, text, error.what()),
          candidate);
      // An unsuitable argument ends the search; later components aren't tried.
      return false;
    }
  }
  runtime::WriteLog(
      runtime::LogKind::Error,
      fmt::format("{} has no operation {}{}{}", object.Name(), component, component.empty() ? "" : ".", operation),
      &object);
  return false;
}

}  // namespace platform
