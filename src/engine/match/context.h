#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <variant>

#include "engine/engine.h"
#include "foundation/json/value.h"
#include "foundation/util/ordered_map.h"

namespace engine {

class Entity;
class Match;

// What an action is aimed at: an entity, a number, or a record of any other kind, such as the answer to a question or a
// list of entities. All copies share one record: what one action takes from it is gone for the next.
class Aim {
 public:
  // What is aimed at can be changed in place, except for a number.
  template <class T>
  using Held = std::conditional_t<std::same_as<T, int>, const int, T>;

  Aim() = default;
  Aim(Entity& entity) : held(&entity) {}
  Aim(Entity* entity) {
    if (entity) held = entity;
  }
  Aim(int number) : held(number) {}
  template <class T>
  Aim(std::shared_ptr<T> record) {
    if (record) held = Record{&typeid(T), std::move(record)};
  }
  template <class T>
    requires(std::is_class_v<T> && !std::derived_from<T, Entity> && !std::same_as<T, Aim>)
  Aim(T record) : Aim(std::make_shared<T>(std::move(record))) {}

  explicit operator bool() const { return held.index() != 0; }

  // What is held, when it is a T; else none.
  template <class T>
  Held<T>* As() const;

  std::string ToString() const;
  // An entity answers with its own class.
  std::string TypeName() const;

 private:
  struct Record {
    const std::type_info* type;
    std::shared_ptr<void> object;
  };

  std::variant<std::monostate, Entity*, int, Record> held;
};

// What an action works on: the entity that it acts for, the thing that it is aimed at, and named parameters.
//
// Contexts flow down the tree of actions as copies: a child without a context gets a copy of its parent's, and whoever
// aims an action at something gives it a copy with another target. So what is set for one branch never leaks into the
// next.
class Context {
 public:
  // Acts for an entity, on that entity.
  explicit Context(Entity& source) : Context(&source, source) {}
  Context(Entity* source, Aim target);
  // Made in one place, like those of Value: every rule copies contexts.
  Context(const Context& other);
  Context(Context&& other) noexcept;
  Context& operator=(const Context& other);
  Context& operator=(Context&& other) noexcept;
  ~Context();

  // A card, a player, the playmat. Questions go to the seat that owns it.
  Entity* source;
  Aim target;
  OrderedMap<std::string, Value> parameters;

  // The target as the kind that the action is written for: an entity class, `int`, or the class of a record. Throws
  // when it is something else, or when there is none.
  template <class T>
  Aim::Held<T>& GetTarget() const {
    if (auto* found = target.As<T>()) return *found;
    wrongTarget<T>();
  }
  Entity& Target() const;
  // For an action that may be aimed at something else, or at nothing: none then.
  template <class T>
  Aim::Held<T>* TargetAs() const {
    return target.As<T>();
  }

  // The target where it is an entity. Else it must be the answer to a question about targets: the first entity that was
  // chosen in it, or none.
  Entity* GetTargetEntity(const Match& match) const;
  // The target must be the answer to a question about targets: the entity that its first step chose, or none.
  Entity* GetFirstSelection(const Match& match) const;

  // Copies with one thing changed.
  Context WithTarget(Aim other) const;
  Context Where(std::string_view parameter, Value value) const;

  // Takes over every parameter of another context. Where both have one of the same name, the other's counts.
  void CopyParameters(const Context& from);

  std::string ToString() const;

 private:
  template <class T>
  [[noreturn]] void wrongTarget() const {
    wrongTarget(typeid(T));
  }
  [[noreturn]] void wrongTarget(const std::type_info& expected) const;
};

template <class T>
Aim::Held<T>* Aim::As() const {
  if constexpr (std::same_as<T, int>) {
    return std::get_if<int>(&held);
  } else if constexpr (std::same_as<T, Entity> || std::derived_from<T, Entity>) {
    Entity* const* entity = std::get_if<Entity*>(&held);
    if constexpr (std::same_as<T, Entity>) {
      return entity ? *entity : nullptr;
    } else {
      return entity ? dynamic_cast<T*>(*entity) : nullptr;
    }
  } else {
    const Record* record = std::get_if<Record>(&held);
    return record && *record->type == typeid(T) ? static_cast<T*>(record->object.get()) : nullptr;
  }
}

}  // namespace engine
