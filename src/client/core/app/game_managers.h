#pragma once

#include <stdexcept>

#include "client/core/app/quit_handlers.h"
#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/scene_object.h"
#include "runtime/type_name.h"

namespace client::core {

// Marks a component that lives as long as the program does, on the object of the GameManagers.
class IGameManager {
 public:
  virtual ~IGameManager() = default;
};

// Stands on the object that holds the program's services, and makes Finder see them. Its managers are not handed out
// any more once the program quits.
class GameManagers final : public Component, public IApplicationQuitHandler {
 public:
  // The one that awoke last. Throws when there is none.
  static GameManagers& Get();

  // None when there is no such manager, or the program quits.
  template <class T>
  static T* TryGetMgr() {
    return Get().shuttingDown ? nullptr : Get().Object().Find<T>();
  }
  // None only when the program quits: a manager that is missing throws.
  template <class T>
  static T* GetMgr() {
    T* manager = TryGetMgr<T>();
    if (manager || Get().shuttingDown) return manager;
    throw std::runtime_error("Could not find GameManager of type " + TypeName(typeid(T)));
  }

  void HandleApplicationQuit() override { shuttingDown = true; }

  RECORD(GameManagers);

 private:
  void onAwake() override;

  bool shuttingDown = false;
};

}  // namespace client::core
