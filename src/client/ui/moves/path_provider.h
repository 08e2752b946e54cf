#pragma once

#include <string>
#include <vector>

#include "client/ui/moves/move_context.h"

namespace client::ui {

// Chooses how the units of a move travel.
class PathProvider : public Component {
 public:
  // Sets the `Path` and the `stagger` of the move. If it sets no path, the units are put in their places at once.
  virtual void AddPathToContext(MoveContext& context) = 0;
};

struct UnitPath {
  // UnitPathGroup finds the path by its key: `sequenceName` followed by `destinationID`.
  std::string sequenceName;
  std::string destinationID;
  TemplatePtr path;
  float stagger = 0;
  bool useRandomStagger = false;
  float minStagger = 0;
  float maxStagger = 0;

  RECORD(UnitPath);
};

// Chooses a move's path from `paths` by its key. If S is the move's sequence name, D the id of its destination and X
// the suffix, it tries the keys SDX, SD, SX, S and D, then the default path, and then the view manager's provider. If
// several paths have the same key, the last one is used.
class UnitPathGroup : public PathProvider {
 public:
  UnitPath defaultPath;
  std::vector<UnitPath> paths;
  std::string suffix;

  void AddPathToContext(MoveContext& context) override;

  RECORD(UnitPathGroup);

 protected:
  // Returns the key to look up in `paths` instead of `key`.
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

// Like UnitPathGroup, but replaces each key according to `overrides` before looking it up. If several of them replace
// the same key, the first one counts.
class ContextualUnitPathGroup final : public UnitPathGroup {
 public:
  std::vector<Ref<UnitPathGroupOverride>> overrides;

  RECORD(ContextualUnitPathGroup);

 private:
  std::string keyFor(std::string key) const override;
};

}  // namespace client::ui
