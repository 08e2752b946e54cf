#pragma once

namespace foundation {

// While an object of this class exists, its thread throws a JsonError for each unknown member of a plain class
// (ClassKind::Plain). This is for files that people write, where such a member is a mistake. Otherwise, unknown members
// are ignored, since a message or a saved game may come from a newer program.
class StrictReading {
 public:
  StrictReading();
  ~StrictReading();
  StrictReading(const StrictReading&) = delete;
};

}  // namespace foundation
