#pragma once

#include <string>
#include <vector>

#include "client/ui/moves/move_context.h"

namespace client::ui {

// Chooses how the units of a move travel.
class PathProvider : public Component {
 public:
  // Sets the move's path and stagger. Without a path its units are at their places at once.
  virtual void AddPathToContext(MoveContext& context) = 0;
};

struct UnitPath {
  // Its key is these two in a row.
  std::string sequenceName;
  std::string destinationID;
  TemplatePtr path;
  float stagger = 0;
  bool useRandomStagger = false;
  float minStagger = 0;
  float maxStagger = 0;

  RECORD(UnitPath);
};

// Chooses from a table. With the sequence's name S, the destination's id D and the suffix X it tries the keys SDX, SD,
// SX, S and D, then its default, and then asks the view manager's provider. Of equal keys the last counts.
class UnitPathGroup : public PathProvider {
 public:
  UnitPath defaultPath;
  std::vector<UnitPath> paths;
  std::string suffix;

  void AddPathToContext(MoveContext& context) override;

  RECORD(UnitPathGroup);

 protected:
  // The key that is looked up in place of this one.
  virtual std::string keyFor(std::string key) const { return key; }
};

struct PathKeyOverride {
  std::string defaultKey;
  std::string overrideKey;

  RECORD(PathKeyOverride);
};

class UnitPathGroupOverride final : public Component {
 public:
  std::vector<PathKeyOverride> keysToOverride;

  RECORD(UnitPathGroupOverride);
};

// Lets others replace each key that it tries; the first that knows the key does.
class ContextualUnitPathGroup final : public UnitPathGroup {
 public:
  std::vector<Ref<UnitPathGroupOverride>> overrides;

  RECORD(ContextualUnitPathGroup);

 private:
  std::string keyFor(std::string key) const override;
};

}  // namespace client::ui
