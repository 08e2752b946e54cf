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
// Each class must be registered once when the program starts: components::Register<Door, Window>().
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

// Throws std::logic_error if another class has the same name.
void Register(const Kind& kind);
template <std::derived_from<Component>... T>
void Register() {
  (Register(KindOf<T>()), ...);
}

// These return nullptr if no such class is registered.
const Kind* Find(std::string_view name);
const Kind* Find(const std::type_info& type);
inline const Kind* Of(const Component& component) { return Find(typeid(component)); }

}  // namespace components

// Calls an operation by its name, on the first component of the object that has it. If `component` isn't empty, only
// components of the class with this name count. Returns false, and logs an error, if there is no such operation or if
// it can't take the argument.
bool CallOperation(const SceneObject& object, std::string_view operation, const Value& argument = {},
                   std::string_view component = {});

}  // namespace platform
