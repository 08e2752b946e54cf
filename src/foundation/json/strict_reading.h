#pragma once

namespace foundation {

// A member that a class doesn't describe is passed over, since a message or a saved game may come from a newer program.
// In a file that a person wrote it is a slip of the pen: while one of these lives, its thread throws a JsonError for
// it.
class StrictReading {
 public:
  StrictReading();
  ~StrictReading();
  StrictReading(const StrictReading&) = delete;
};

}  // namespace foundation
