#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "platform/platform_test.h"

namespace client::core {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A platform without a screen. Any warning or error fails the test, unless TakeComplaints() takes it. Content has to be
// written before Start().
class QuietTest : public PlatformTest {
 protected:
  QuietTest() { RegisterCore(); }
  ~QuietTest() override { EXPECT_THAT(complaints, IsEmpty()); }

  // Returns and clears the warnings and errors so far.
  std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }

  // Returns and clears what listeners and views have recorded.
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }
  auto Note(std::string text) {
    return [this, text] { notes.push_back(text); };
  }

  std::vector<std::string> notes;
};

}  // namespace client::core
