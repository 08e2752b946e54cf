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

// Keeps the user's passwords after the program has ended: in the desktop's keyring or, if there is none, in a file that
// only the user can read.
//
//   const auto password = std::make_shared<std::string>();
//   co_yield Each(keyring.Load("password", password));
class Keyring {
 public:
  // The file with the secrets is in `folder`. The desktop's keyring keeps the secrets of each folder apart, so only
  // those that were stored with the same `folder` are found. If `usesDesktop` is false, only the file is used.
  Keyring(std::filesystem::path folder, bool usesDesktop);
  // Waits some seconds for secrets that are still being stored. If the user hasn't unlocked the keyring by then, they
  // are stored in the file.
  ~Keyring();

  // Returns without waiting for the desktop's keyring. An empty `secret` deletes the stored one.
  void Store(const std::string& name, std::string secret);
  // Writes the stored secret to `secret`, or an empty text if there is none. May have to wait until the user has
  // unlocked the keyring.
  Steps<Wait> Load(std::string name, std::shared_ptr<std::string> secret);

 private:
  // Makes `thread` run `errand`, which uses the desktop's keyring. For `inFile`, see Errand.
  void leave(std::function<void()> errand, std::function<void()> inFile);

  struct Place;
  const std::shared_ptr<const Place> place;
  const bool usesDesktop;

  // The desktop's keyring doesn't answer before the user has unlocked it. So a thread waits for it, and carries out one
  // errand after another.
  struct Errand {
    std::function<void()> run;
    // Stores the secret in a file instead, so that it isn't lost. ~Keyring() calls this if `run` hasn't finished in
    // time. Empty if the errand only reads a secret.
    std::function<void()> inFile;
  };
  // The data that the thread uses. If the thread is still running after ~Keyring(), it keeps this object alive.
  struct Work {
    std::mutex access;
    std::condition_variable_any changed;
    std::deque<Errand> errands;  // the first one is in progress
    void Run(const std::stop_token& ending);
  };
  const std::shared_ptr<Work> work = std::make_shared<Work>();
  const std::shared_ptr<_GCancellable> cancellable;
  std::jthread thread;
};

}  // namespace platform
