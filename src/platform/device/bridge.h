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

// What the system of a phone offers to its programs, one small interface for each. What stands in a new Bridge works on
// a plain computer: it gives the answer that lets the program go on. All answers come on the main loop.

namespace platform {

// The place of the large files that come apart from the program.
class ExpansionStorage {
 public:
  virtual ~ExpansionStorage() = default;
  // Makes the folder when it is missing.
  virtual std::filesystem::path Folder() = 0;
  // "mounted" when it can be used.
  virtual std::string State() = 0;
  virtual std::int64_t FreeSpace() = 0;
  // Has the system look at the files anew. It may pause the program for that; `done` is called when it goes on.
  virtual void Remount(std::function<void()> done) = 0;
};

// What the user has to allow: "android.permission.READ_EXTERNAL_STORAGE".
class Permissions {
 public:
  virtual ~Permissions() = default;
  virtual bool Has(std::string_view permission) = 0;
  // Asks the user. Has() tells the outcome, once there is one.
  virtual void Request(std::string_view permission) = 0;
  // Whether the program itself lies on storage that needs a permission.
  virtual bool InstalledOnExternalStorage() = 0;
};

class PushMessages {
 public:
  virtual ~PushMessages() = default;
  virtual void CheckAvailable(std::function<void(bool available)> done) = 0;
  // The token under which this device gets messages. It may come at any time once they are available.
  Event<std::string> OnToken;
};

// The players' service of a store.
class GameService {
 public:
  struct Player {
    std::string id;
    std::string name;
    std::string ticket;  // proves the sign-in to another server
  };
  struct Achievement {
    std::string id;
    bool completed = false;
  };

  virtual ~GameService() = default;
  // Answers none when the sign-in failed.
  virtual void SignIn(std::function<void(std::optional<Player>)> done) = 0;
  virtual void LoadAchievements(std::function<void(std::vector<Achievement>)> done) = 0;
  virtual void ReportProgress(std::string achievement, double percent, std::function<void(bool accepted)> done) = 0;
  virtual void ShowAchievements() = 0;
};

// The store's question whether the user would like to rate the program. When it really shows is up to the store.
class RatingPrompt {
 public:
  struct Texts {
    std::string body;
    std::string refuse;
    std::string later;
    std::string rate;
  };

  virtual ~RatingPrompt() = default;
  // The program was launched.
  virtual void Register(Texts texts) = 0;
  virtual void SetTexts(Texts texts) = 0;
  virtual void Show() = 0;
  virtual void Reset() = 0;
};

// Sends reports of crashes to the makers.
class CrashReports {
 public:
  virtual ~CrashReports() = default;
  // The secret that the service knows the program by.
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
