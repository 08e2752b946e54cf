#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>
#include <thread>

#include "platform/platform.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

struct _GCancellable;

namespace platform {

// Where the user's passwords outlive the program: in the desktop's keyring or, where there is none, in a file that only
// the user can read.
//
//   const auto password = std::make_shared<std::string>();
//   co_yield Each(keyring.Load("password", password));
class Keyring {
 public:
  // The file stands in the folder, which also tells the secrets of two homes apart. Without `usesDesktop` there is only
  // the file.
  Keyring(std::filesystem::path folder, bool usesDesktop);
  // Waits for what is being stored, but not until the user has unlocked the keyring: then the file has to do.
  ~Keyring();

  // It returns at once. An empty secret deletes.
  void Store(const std::string& name, std::string secret);
  // Empty when there is none. The keyring may have to be unlocked first, by the user.
  Steps<Wait> Load(std::string name, std::shared_ptr<std::string> secret);

 private:
  // Leaves the errand to the thread.
  void leave(std::function<void()> errand, std::function<void()> inFile);

  struct Place;
  const std::shared_ptr<const Place> place;
  const bool usesDesktop;

  // The desktop's keyring answers when the user has unlocked it, so a thread waits there, with one errand after
  // another.
  struct Errand {
    std::function<void()> run;
    std::function<void()> inFile;  // stores without the desktop; none for what only reads
  };
  // Outlives a keyring that leaves its thread behind.
  struct Work {
    std::mutex access;
    std::condition_variable_any changed;
    std::deque<Errand> errands;  // the first is under way
    void Run(const std::stop_token& ending);
  };
  const std::shared_ptr<Work> work = std::make_shared<Work>();
  const std::shared_ptr<_GCancellable> cancellable;
  std::jthread thread;
};

}  // namespace platform
