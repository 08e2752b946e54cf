/*
 * Gives a new Bridge a local implementation of each service. Only the storage does real work, in a
 * folder on disk; permissions count as granted, and sign-in, push messages and progress reports
 * are turned down. Callbacks run before the call returns, so a caller must have its own state
 * ready before it passes one.
 */
#include "platform/device/bridge.h"

#include <utility>

namespace platform {
namespace {

class LocalStorage : public ExpansionStorage {
 public:
  explicit LocalStorage(std::filesystem::path folder) : folder(std::move(folder)) {}
  std::filesystem::path Folder() override {
    // Runs on each call, so a folder that was deleted meanwhile comes back. FreeSpace() relies on
    // this, because space() throws for a path that doesn't exist.
    std::filesystem::create_directories(folder);
    return folder;
  }
  std::string State() override { return "mounted"; }
  std::int64_t FreeSpace() override { return static_cast<std::int64_t>(std::filesystem::space(Folder()).available); }
  void Remount(std::function<void()> done) override { done(); }

 private:
  const std::filesystem::path folder;
};

class EverythingAllowed : public Permissions {
 public:
  bool Has(std::string_view) override { return true; }
  void Request(std::string_view) override {}
  bool InstalledOnExternalStorage() override { return false; }
};

class NoPushMessages : public PushMessages {
 public:
  void CheckAvailable(std::function<void(bool)> done) override { done(false); }
};

class NoGameService : public GameService {
 public:
  // The same answer as for a failed sign-in, so callers need no separate case for a missing
  // service.
  void SignIn(std::function<void(std::optional<Player>)> done) override { done(std::nullopt); }
  void LoadAchievements(std::function<void(std::vector<Achievement>)> done) override { done({}); }
  void ReportProgress(std::string, double, std::function<void(bool)> done) override { done(false); }
  void ShowAchievements() override {}
};

class NoRatingPrompt : public RatingPrompt {
 public:
  void Register(Texts) override {}
  void SetTexts(Texts) override {}
  void Show() override {}
  void Reset() override {}
};

class NoCrashReports : public CrashReports {
 public:
  void Start(std::string) override {}
  void CrashForTest() override {}
};

}  // namespace

// The members are public pointers, so a service of the real system can take the place of each one
// later.
Bridge::Bridge(std::filesystem::path expansionFolder)
    : expansion(std::make_unique<LocalStorage>(std::move(expansionFolder))),
      permissions(std::make_unique<EverythingAllowed>()),
      pushMessages(std::make_unique<NoPushMessages>()),
      gameService(std::make_unique<NoGameService>()),
      ratingPrompt(std::make_unique<NoRatingPrompt>()),
      crashReports(std::make_unique<NoCrashReports>()) {}

}  // namespace platform
