#pragma once

#include <vector>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "platform/device/facts.h"
#include "runtime/component.h"

// For the parts of a screen that not every edition of the program has.
namespace client::shell {

// In a demo, it switches its object off when it starts, or destroys it.
class DisableOnDemoBuild final : public Component {
 public:
  bool ShouldDestroy = false;

  RECORD(DisableOnDemoBuild);

 private:
  void onStart() override;
};

// On these platforms, it destroys its object when it wakes.
class RemoveOnPlatform final : public Component {
 public:
  std::vector<PlatformKind> platforms;

  RECORD(RemoveOnPlatform);

 private:
  void onAwake() override;
};

}  // namespace client::shell
