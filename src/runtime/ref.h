#pragma once

#include <cassert>
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>

namespace runtime {

// What can be destroyed while others still refer to it: scene objects and components.
class Destroyable {
 public:
  Destroyable();
  virtual ~Destroyable();
  Destroyable(const Destroyable&) = delete;
  Destroyable& operator=(const Destroyable&) = delete;

  // Returns a number that never changes and that no other object has. Newer objects have higher numbers.
  std::int32_t InstanceId() const { return instanceId; }

  // Returns true from the moment the destruction is requested, even if it takes effect only at the end of the frame.
  bool Destroyed() const { return !*alive; }

  // The name that appears in logs.
  virtual const std::string& Name() const = 0;

 protected:
  void markDestroyed() { *alive = false; }

 private:
  template <class T>
  friend class Ref;
  friend class Scenes;

  // Carries out the destruction that was asked for.
  virtual void bury() = 0;

  std::shared_ptr<bool> alive;
  std::int32_t instanceId;
};

// Refers to a scene object or a component, or to an interface that a component has, without owning it. Reads as nullptr
// once the target is destroyed; dereferencing it then fails an assertion in the check build. To declare a Ref<T>, a
// forward declaration of T is enough.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U* target) : target(target) {
    if (target) alive = dynamic_cast<const Destroyable&>(*target).alive;
  }

  // Returns the target, or nullptr.
  T* Get() const { return alive && *alive ? target : nullptr; }
  T* operator->() const {
    assert(*this);
    return Get();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }
  friend bool operator==(const Ref& one, const Ref& other) { return one.Get() == other.Get(); }

 private:
  T* target = nullptr;
  std::shared_ptr<const bool> alive;
};

}  // namespace runtime
