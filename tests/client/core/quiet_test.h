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

// A platform without a screen, on which no warning or error goes unnoticed. Content is written before Start().
class QuietTest : public PlatformTest {
 protected:
  QuietTest() { RegisterCore(); }
  ~QuietTest() override { EXPECT_THAT(complaints, IsEmpty()); }

  // The warnings and errors so far, which are then forgiven.
  std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }

  // What the test's listeners and views have noted since it last asked.
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }
  auto Note(std::string text) {
    return [this, text] { notes.push_back(text); };
  }

  std::vector<std::string> notes;
};

}  // namespace client::core
