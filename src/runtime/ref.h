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

  // Stays the same for life, is given to no other, and rises in the order of creation.
  std::int32_t InstanceId() const { return instanceId; }

  // True from the moment its destruction is asked for, though that takes effect at the end of the frame.
  bool Destroyed() const { return !*alive; }

  // How it shows in logs.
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

// Refers to a scene object or a component, or to an interface that a component has, and owns nothing. Reads as none
// once the target is destroyed; whoever looks through it then stops the check build. T may be declared only.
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

  // The target, or none.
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
