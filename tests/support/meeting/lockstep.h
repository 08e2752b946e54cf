#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/event.h"

// Runs several processes on one simulated clock. They take turns: the leader runs a frame, then its followers run
// theirs side by side. So waiting takes no real time, and no process runs into a time-out while another one is busy.

namespace lockstep {

struct Role {
  std::string name;
  // Gets all that the process prints.
  std::filesystem::path output;
};

// Starts the running test again for each role, in a process of its own, and runs the main loop until all of them have
// ended. If one fails, the others are stopped, and the test fails with the output of that process. When a process has
// succeeded and `comesBack` returns true, its role gets a new process.
void Lead(const std::vector<Role>& roles, const std::function<bool(const Role&)>& comesBack = nullptr);

// Returns the name of this process's role, or nullopt in the leader.
std::optional<std::string> OwnRole();

// Keeps the main loop in step with the leader's while this object exists. The process exits if the leader has ended.
class Follower {
 public:
  Follower();

  // How much simulated time this process wants each frame to take, in seconds. The smallest value of all followers is
  // used, but at most 1.
  double secondsPerFrame = 0.1;

 private:
  runtime::Subscription following;
};

}  // namespace lockstep
