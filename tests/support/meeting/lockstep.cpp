#include "support/meeting/lockstep.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <list>
#include <string_view>
#include <system_error>
#include <utility>

#include "platform/storage/files.h"
#include "runtime/loop.h"

namespace lockstep {
namespace {

using runtime::Clock;
using runtime::Loop;

constexpr char roleVariable[] = "VORN_ROLE";
// The file descriptor of a follower's socket to the leader. The leader sends the time of its wall clock, and the
// follower answers with its `secondsPerFrame`.
constexpr int leadersLine = 3;
// The frame rate of followers. A frame at this rate takes a millisecond, but the leader advances the clock by more than
// that. So the next frame is always due, and the loop never waits.
constexpr double restlessFrameRate = 1000;

// Both functions return false if the other process has closed the connection.
template <class Number>
bool tell(int line, Number number) {
  return TEMP_FAILURE_RETRY(::send(line, &number, sizeof number, MSG_NOSIGNAL)) == sizeof number;
}
template <class Number>
bool hear(int line, Number& number) {
  return TEMP_FAILURE_RETRY(::recv(line, &number, sizeof number, MSG_WAITALL)) == sizeof number;
}

std::vector<std::string> argumentsForThisTest() {
  std::vector<std::string> arguments;
  std::ifstream own("/proc/self/cmdline");
  for (std::string word; std::getline(own, word, '\0');)
    if (!word.starts_with("--gtest_")) arguments.push_back(word);
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  arguments.push_back(std::string("--gtest_filter=") + test.test_suite_name() + '.' + test.name());
  return arguments;
}

// Returns the environment for a follower: its role, and the variables of this process. GTEST_... variables are left
// out, because they could assign the test to another shard.
std::vector<std::string> environmentFor(const Role& role) {
  std::vector<std::string> variables{roleVariable + ('=' + role.name)};
  for (char** each = environ; *each; ++each)
    if (!std::string_view(*each).starts_with("GTEST_")) variables.emplace_back(*each);
  return variables;
}

std::vector<char*> pointersTo(std::vector<std::string>& texts) {
  std::vector<char*> pointers;
  for (std::string& text : texts) pointers.push_back(text.data());
  pointers.push_back(nullptr);
  return pointers;
}

// A follower. It is started as a new program, because this process has a main loop, and threads from earlier tests, and
// so can't simply be forked.
class Process {
 public:
  explicit Process(const Role& role) : role(role) {
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw std::system_error(errno, std::generic_category());
    line = ends[0];
    posix_spawn_file_actions_t files;
    ::posix_spawn_file_actions_init(&files);
    ::posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, role.output.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    ::posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
    ::posix_spawn_file_actions_adddup2(&files, ends[1], leadersLine);
    ::posix_spawn_file_actions_addclosefrom_np(&files, leadersLine + 1);
    std::vector<std::string> arguments = argumentsForThisTest(), environment = environmentFor(role);
    const int error = ::posix_spawn(&id, "/proc/self/exe", &files, nullptr, pointersTo(arguments).data(),
                                    pointersTo(environment).data());
    ::posix_spawn_file_actions_destroy(&files);
    ::close(ends[1]);
    if (error) throw std::system_error(error, std::generic_category());
  }
  ~Process() { End(); }
  Process(const Process&) = delete;
  Process& operator=(const Process&) = delete;

  // Closes the connection, and waits for the end of the process. Returns whether the process has succeeded.
  bool End() {
    if (line >= 0) {
      ::close(std::exchange(line, -1));
      TEMP_FAILURE_RETRY(::waitpid(id, &status, 0));
    }
    return status == 0;
  }

  int Status() const { return status; }

  const Role role;
  int line = -1;

 private:
  pid_t id = 0;
  int status = -1;
};

std::int64_t leadersTime() {
  std::int64_t time = 0;
  if (!hear(leadersLine, time)) std::quick_exit(EXIT_FAILURE);
  return time;
}

}  // namespace

void Lead(const std::vector<Role>& roles, const std::function<bool(const Role&)>& comesBack) {
  std::list<Process> running(roles.begin(), roles.end());
  while (!running.empty()) {
    for (const Process& each : running) tell(each.line, Clock::Main().UtcMilliseconds());
    double seconds = 1;
    for (auto each = running.begin(); each != running.end();) {
      if (double wish = 0; hear(each->line, wish)) {
        seconds = std::min(seconds, wish);
        ++each;
        continue;
      }
      ASSERT_TRUE(each->End()) << each->role.name << " has ended with " << each->Status() << ", and printed:\n"
                               << platform::files::Read(each->role.output);
      if (comesBack && comesBack(each->role)) running.emplace_front(Role(each->role));
      each = running.erase(each);
    }
    Clock::Main().Advance(seconds);
    Loop::Main().RunFrame();
  }
}

std::optional<std::string> OwnRole() {
  const char* role = std::getenv(roleVariable);
  return role ? std::optional<std::string>(role) : std::nullopt;
}

Follower::Follower() {
  Loop::Main().SetFrameRate(restlessFrameRate);
  Clock::Main().SetWallClock(leadersTime());
  following = Loop::Main().OnDraw.Listen([this] {
    tell(leadersLine, secondsPerFrame);
    Clock::Main().Advance(static_cast<double>(leadersTime() - Clock::Main().UtcMilliseconds()) / 1000);
  });
}

}  // namespace lockstep
