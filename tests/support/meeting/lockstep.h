#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/event.h"

// Several processes on one simulated clock. They take turns: a frame of the leader, then a frame of all its followers
// side by side. So waiting costs no time, and however busy the machine is, nobody's time runs out while another works.

namespace lockstep {

struct Role {
  std::string name;
  // Gets all that the process prints.
  std::filesystem::path output;
};

// Starts the running test again for each role, in a process of its own, and runs the main loop until they have ended.
// When one fails the others are stopped, and the test fails with what that one has printed. Whoever `comesBack` after
// the end of a process gets another one.
void Lead(const std::vector<Role>& roles, const std::function<bool(const Role&)>& comesBack = nullptr);

// The name of this process's role; none in the leader.
std::optional<std::string> OwnRole();

// Keeps the main loop in step with the leader's for as long as it lives. The process ends when the leader is gone.
class Follower {
 public:
  Follower();

  // How long it would have a frame be. The shortest of all wishes holds.
  double secondsPerFrame = 0.1;

 private:
  runtime::Subscription following;
};

}  // namespace lockstep
