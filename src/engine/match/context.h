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

// The target of an action: an entity, a number, or a record of any other class, such as the answer to a question. All
// copies of an Aim share its record: what one action removes from the record is missing for the next one.
class Aim {
 public:
  // As<T>() returns a pointer to a Held<T>. Numbers are const; targets of all other types can be changed in place.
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

  // Returns the target if it is a T, else nullptr.
  template <class T>
  Held<T>* As() const;

  std::string ToString() const;
  // Returns the name of the target's class. For an entity, this is its most derived class.
  std::string TypeName() const;

 private:
  struct Record {
    const std::type_info* type;
    std::shared_ptr<void> object;
  };

  std::variant<std::monostate, Entity*, int, Record> held;
};

// What an action works with: the entity that it acts for, its target, and named parameters.
//
// Contexts are passed down the tree of actions as copies: an action without a context gets a copy of its parent's, and
// an action that needs another target gets a copy with that target. So what is set in the context of one branch usually
// doesn't affect the next branch. GiveContext() is an exception.
class Context {
 public:
  // Makes an entity both the source and the target.
  explicit Context(Entity& source) : Context(&source, source) {}
  Context(Entity* source, Aim target);
  // Defined in context.cpp, because every rule copies contexts, and compiling this in each file would take long.
  Context(const Context& other);
  Context(Context&& other) noexcept;
  Context& operator=(const Context& other);
  Context& operator=(Context&& other) noexcept;
  ~Context();

  // The entity that the action acts for: a card, a player, the playmat. Questions go to the player who owns it.
  Entity* source;
  Aim target;
  OrderedMap<std::string, Value> parameters;

  // Returns the target as a T, which is an entity class, `int`, or the class of a record. Throws std::runtime_error if
  // the target has another type, or if there is none.
  template <class T>
  Aim::Held<T>& GetTarget() const {
    if (auto* found = target.As<T>()) return *found;
    wrongTarget<T>();
  }
  Entity& Target() const;
  // Returns the target if it is a T, else nullptr. For actions that also work with another target, or without one.
  template <class T>
  Aim::Held<T>* TargetAs() const {
    return target.As<T>();
  }

  // Returns the target if it is an entity. Otherwise, the target must be a player's answer (EntityIDTargetResponses):
  // an entity, and targets for it in one or more steps. Then this returns the first target of the first step, or
  // nullptr.
  Entity* GetTargetEntity(const Match& match) const;
  // Only for a context whose `target` is a player's answer (EntityIDTargetResponses). Returns the entity that the
  // player chose first, such as a card, or nullptr. By contrast, GetTargetEntity() returns what the player then chose
  // for the card, such as a place on the board.
  Entity* GetFirstSelection(const Match& match) const;

  // These return a copy of the context with another target, or with one parameter changed.
  Context WithTarget(Aim other) const;
  Context Where(std::string_view parameter, Value value) const;

  // Copies all parameters of `from` into this context. They replace parameters of the same name.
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
