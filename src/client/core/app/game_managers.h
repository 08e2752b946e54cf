#pragma once

#include <stdexcept>

#include "client/core/app/quit_handlers.h"
#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/scene_object.h"
#include "runtime/type_name.h"

namespace client::core {

// Marks a component that lives as long as the program does. It is on the same object as the GameManagers component.
class IGameManager {
 public:
  virtual ~IGameManager() = default;
};

// Gives access to the program's services, which are on the same object. The Finder also finds them. Once the program is
// quitting, TryGetMgr() and GetMgr() return nullptr.
class GameManagers final : public Component, public IApplicationQuitHandler {
 public:
  // Returns the instance that awoke last. Throws if there is none.
  static GameManagers& Get();

  // Returns nullptr if there is no such manager, or if the program is quitting.
  template <class T>
  static T* TryGetMgr() {
    return Get().shuttingDown ? nullptr : Get().Object().Find<T>();
  }
  // Like TryGetMgr(), but throws if there is no such manager. Returns nullptr only if the program is quitting.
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
