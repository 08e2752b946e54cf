#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "platform/platform.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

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
  // Waits for what is being stored, but not until the user has unlocked the keyring.
  ~Keyring();

  // It returns at once. An empty secret deletes.
  void Store(const std::string& name, std::string secret);
  // Empty when there is none. The keyring may have to be unlocked first, by the user.
  Steps<Wait> Load(std::string name, std::shared_ptr<std::string> secret);

 private:
  class Errand;
  struct Place;

  const std::shared_ptr<const Place> place;
  const bool usesDesktop;
  std::shared_ptr<Errand> storing;
};

}  // namespace platform
