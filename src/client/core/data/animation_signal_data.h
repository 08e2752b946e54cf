#pragma once

#include <string>

#include "client/core/data/data_composition.h"
#include "foundation/util/ordered_map.h"

namespace client::core {

// Parameters for the animator of a view. Code that has no access to the view can set them here. Each call of a setter
// increases the version, even if it changes nothing.
class AnimationSignalData : public VersionedDataComponent {
 public:
  // The bool parameters that are on.
  const OrderedSet<std::string>& SetBools() const { return bools; }
  const OrderedSet<std::string>& PendingTriggers() const { return triggers; }

  void SetBool(const std::string& parameter, bool on) {
    on ? bools.insert(parameter) : bools.erase(parameter);
    markDirty();
  }
  void SetTrigger(const std::string& parameter) {
    triggers.insert(parameter);
    markDirty();
  }
  void ConsumeTriggers() {
    triggers.clear();
    markDirty();
  }

 private:
  OrderedSet<std::string> bools;
  OrderedSet<std::string> triggers;
};

}  // namespace client::core
