#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/platform.h"
#include "runtime/event.h"

// Services that the system of a phone offers to its programs, with a small interface for each. A plain computer doesn't
// have these services, so a new Bridge has stand-ins, whose answers let the program go on. All callbacks are called on
// the main loop.

namespace platform {

// The storage for large files that are delivered apart from the program.
class ExpansionStorage {
 public:
  virtual ~ExpansionStorage() = default;
  // Returns the folder, which is created if it doesn't exist.
  virtual std::filesystem::path Folder() = 0;
  // Returns "mounted" if the storage can be used.
  virtual std::string State() = 0;
  virtual std::int64_t FreeSpace() = 0;
  // Makes the system look at the files again. It may pause the program for that; `done` is called when the program goes
  // on.
  virtual void Remount(std::function<void()> done) = 0;
};

// Permissions that the user has to give, such as "android.permission.READ_EXTERNAL_STORAGE".
class Permissions {
 public:
  virtual ~Permissions() = default;
  virtual bool Has(std::string_view permission) = 0;
  // Asks the user. Has() returns the outcome as soon as there is one.
  virtual void Request(std::string_view permission) = 0;
  // Whether the program itself lies on storage that needs a permission.
  virtual bool InstalledOnExternalStorage() = 0;
};

class PushMessages {
 public:
  virtual ~PushMessages() = default;
  virtual void CheckAvailable(std::function<void(bool available)> done) = 0;
  // Raised with the token by which messages can be sent to this device. This can happen at any time once messages are
  // available.
  Event<std::string> OnToken;
};

// An app store's service where players sign in and collect achievements.
class GameService {
 public:
  struct Player {
    std::string id;
    std::string name;
    std::string ticket;  // lets another server check that this player has signed in
  };
  struct Achievement {
    std::string id;
    bool completed = false;
  };

  virtual ~GameService() = default;
  // Calls `done` with nullopt if the sign-in failed.
  virtual void SignIn(std::function<void(std::optional<Player>)> done) = 0;
  virtual void LoadAchievements(std::function<void(std::vector<Achievement>)> done) = 0;
  virtual void ReportProgress(std::string achievement, double percent, std::function<void(bool accepted)> done) = 0;
  virtual void ShowAchievements() = 0;
};

// The app store's question whether the user would like to rate the program. The store decides when it is really shown.
class RatingPrompt {
 public:
  struct Texts {
    std::string body;
    std::string refuse;
    std::string later;
    std::string rate;
  };

  virtual ~RatingPrompt() = default;
  // Called when the program has been launched.
  virtual void Register(Texts texts) = 0;
  virtual void SetTexts(Texts texts) = 0;
  virtual void Show() = 0;
  virtual void Reset() = 0;
};

// Sends crash reports to the developers.
class CrashReports {
 public:
  virtual ~CrashReports() = default;
  // `secret` identifies the program to the service.
  virtual void Start(std::string secret) = 0;
  virtual void CrashForTest() = 0;
};

struct Bridge {
  explicit Bridge(std::filesystem::path expansionFolder);

  std::unique_ptr<ExpansionStorage> expansion;
  std::unique_ptr<Permissions> permissions;
  std::unique_ptr<PushMessages> pushMessages;
  std::unique_ptr<GameService> gameService;
  std::unique_ptr<RatingPrompt> ratingPrompt;
  std::unique_ptr<CrashReports> crashReports;
};

}  // namespace platform
