#pragma once

#include <concepts>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "foundation/json/value.h"
#include "platform/platform.h"
#include "runtime/component.h"

namespace platform {

// The classes of components that files can name. A class describes itself with RECORD(Type) in its body and
// DESCRIBE_RECORD(Type, Base, members...) in its source file:
//
//   DESCRIBE_RECORD(Door, void,
//                   MEMBER(width, "width"),               a field
//                   PROPERTY(Open, SetOpen, "open"),      a value that has to go through a function
//                   OPERATION(Slam, "Slam"))              what listeners and animations can call
//
// and its room registers it once: components::Register<Door, Window>().
namespace components {

struct Kind {
  const ClassInfo* info;
  const std::type_info* type;
  std::unique_ptr<Component> (*create)();
};

template <std::derived_from<Component> T>
Kind KindOf() {
  return {&T::Description(), &typeid(T), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }};
}

// A second class of the same name is an error.
void Register(const Kind& kind);
template <std::derived_from<Component>... T>
void Register() {
  (Register(KindOf<T>()), ...);
}

// None when there is no such class.
const Kind* Find(std::string_view name);
const Kind* Find(const std::type_info& type);
inline const Kind* Of(const Component& component) { return Find(typeid(component)); }

}  // namespace components

// Calls an operation by its name: of the first component on the object that has it, or of the one of the class named.
// Answers false when nobody has such an operation, or when it can't take the argument; the log then says which.
bool CallOperation(const SceneObject& object, std::string_view operation, const Value& argument = {},
                   std::string_view component = {});

}  // namespace platform
