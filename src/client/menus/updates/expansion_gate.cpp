/*
 * Makes the expansion file ready at the start and then loads the main scene. guard() runs the
 * whole course: install() finds the folder, deletes other versions' files, checks the file and
 * calls download() if necessary. Each step leaves its outcome in `status`, by which guard()
 * chooses between the main scene and the error dialog. The version recorded in the preferences
 * lets later starts skip the check, so it is cleared before the check and written only after
 * success.
 */
#include "client/menus/updates/expansion_gate.h"

#include <fmt/format.h>

#include <exception>
#include <functional>
#include <memory>
#include <system_error>
#include <vector>

#include "client/menus/startup/game_init.h"
#include "client/online/publications/obb_commands.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/settings/prefs.h"
#include "foundation/util/text.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/scene/scene_file.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

namespace fs = std::filesystem;

constexpr int downloadAttempts = 6;
// In seconds. `patienceForSystem` is needed because the system doesn't report that the user has refused a permission.
constexpr double retryDelay = 1;
constexpr double patienceForSystem = 30;

constexpr char installedKey[] = "ObbVersion";

void deleteExpansion(const fs::path& file) {
  std::error_code error;
  fs::remove(file, error);
  if (error) LogError("{} can't be deleted: {}", file.string(), error.message());
}

// Polls in each frame until there is an answer or the time is up. The caller isn't told which of
// the two happened, so findFolder() looks for the folder again afterwards.
Steps<Wait> waitForSystem(std::function<bool()> hasAnswered) {
  const double limit = Clock::Main().RealTime() + patienceForSystem;
  while (!hasAnswered() && Clock::Main().RealTime() < limit) co_yield NextFrame{};
}

Steps<Wait> remount() {
  // The callback shares ownership of the flag, because it may arrive after the time limit, when
  // the waiting routine has ended.
  const auto resumed = std::make_shared<bool>(false);
  Device::Main().bridge.expansion->Remount([resumed] { *resumed = true; });
  return waitForSystem([resumed] { return *resumed; });
}

std::string inUsersLanguage(const BoardgamesObbBehaviour::Texts& texts) {
  const std::string& language = Device::Main().facts.language;
  Locale locale = LocaleForFirstStart(language);
  // en_US for a language other than "en" is treated as a fallback, which a saved locale may
  // replace. For "en" itself, en_US stays, even if another locale is saved.
  const bool isUnknown = locale == Locale::en_US && language != "en";
  if (isUnknown && Prefs().SavedLocale.Get() != Locale::xx_XX) locale = Prefs().SavedLocale.Get();
  if (const std::string* text = texts.Find(locale)) return *text;
  return texts.empty() ? "" : texts.begin()->second;
}

}  // namespace

std::string ExpansionFileName() {
  // The number is the part of the version after its last dot, so a version that ends in ".1373"
  // gives "main.1373.".
  return fmt::format("main.{}.{}.obb", Split(KavonClientVersion, '.').back(), Device::Main().settings.package);
}

void DeleteOtherExpansions(const fs::path& current) {
  std::error_code unreadable;
  // The entries are collected first, so that no file is deleted while the folder is being read. If
  // the folder can't be opened, the list is empty.
  for (const fs::path& other : std::vector<fs::path>(fs::directory_iterator(current.parent_path(), unreadable), {}))
    if (other.extension() == ".obb" && other != current) deleteExpansion(other);
}

bool ExpansionHasPassed(const fs::path& file) {
  std::error_code unreadable;
  // Comparing the version makes the record of an older client worthless after an update. If the
  // file can't be examined, it counts as missing.
  return Device::Main().preferences.Get<std::string>(installedKey) == KavonClientVersion &&
         fs::exists(file, unreadable);
}

void RecordExpansion(bool hasPassed) {
  Preferences& preferences = Device::Main().preferences;
  if (hasPassed)
    preferences.Set(installedKey, std::string(KavonClientVersion));
  else
    preferences.Delete(installedKey);
  preferences.Delete("ObbVersion_Internal");
  // Saved at once, because the cleared record has to survive an interruption of the download.
  preferences.Save();
}

const char* FirstScene() { return KavonPrefs().ObbURL.Get().empty() ? KavonSceneNames::Main : "Expansion"; }

Steps<Wait> BoardgamesObbBehaviour::guard() {
  // Event_Retry() also leads here, so the old dialog is hidden first. This makes a second click on
  // its button ineffective, because Event_Retry() requires an active dialog.
  errorDialog->SetActive(false);
  stateText->SetText(inUsersLanguage(initializingTitle));
  co_yield Each(install());
  showIfShouldDownload->SetActive(false);
  if (status.Succeeded())
    LoadSceneLater(KavonSceneNames::Main);
  else
    showError();
}

Steps<Wait> BoardgamesObbBehaviour::install() {
  co_yield Each(findFolder());
  if (status.Failed()) co_return;
  DeleteOtherExpansions(file);
  // `status` still holds the success of findFolder(), so guard() loads the main scene.
  if (ExpansionHasPassed(file)) co_return;

  // If this is interrupted from here on, the next start checks the file again.
  RecordExpansion(false);
  Window::Main().KeepAwake(true);
  showIfShouldDownload->SetActive(true);
  stateText->SetText(inUsersLanguage(verifyingTitle));
  const std::string url = KavonPrefs().ObbURL.Get() + "/obb/" + ExpansionFileName();
  const auto check = std::make_shared<AssertObbRepeatableCommand>(url, file);
  co_yield check;
  status = check->Status();
  // A file that is too large or has a wrong checksum can't be completed by adding data, so it is
  // deleted and downloaded from the beginning. A missing or partial file goes straight to the
  // download. With any other code, success included, nothing is downloaded.
  switch (status.Code) {
    case AssertObbErrorCodes::LOCAL_OBB_TOO_LARGE:
    case DownloadObbErrorCodes::LOCAL_OBB_CHECKSUM_MISMATCH:
      deleteExpansion(file);
      [[fallthrough]];
    case AssertObbErrorCodes::LOCAL_OBB_DOES_NOT_EXIST:
    case AssertObbErrorCodes::LOCAL_OBB_PARTIAL_DOWNLOAD:
      co_yield Each(download(url));
  }
  if (status.Failed()) co_return;

  co_yield Each(remount());
  RecordExpansion(true);
}

Steps<Wait> BoardgamesObbBehaviour::findFolder() {
  // Turns an exception into a failed `status`, so that the first failure leads to the permission
  // request instead of ending the routine.
  const auto look = [this] {
    try {
      file = Device::Main().bridge.expansion->Folder() / ExpansionFileName();
      status = ErrorInfo::NONE;
    } catch (...) {
      status = std::current_exception();
    }
  };
  look();
  if (status.Succeeded()) co_return;

  // Static, so that the lambda below can use it without a capture.
  static constexpr char permission[] = "android.permission.READ_EXTERNAL_STORAGE";
  Device::Main().bridge.permissions->Request(permission);
  co_yield Each(waitForSystem([] { return Device::Main().bridge.permissions->Has(permission); }));
  // Looks again even if the time ran out, and this second result is final.
  look();
}

Steps<Wait> BoardgamesObbBehaviour::download(std::string url) {
  // Makes up to six attempts, each with a new command, and pauses for a second after a failed one.
  // If all fail, `status` keeps the last error.
  for (int attempt = 0; attempt < downloadAttempts; ++attempt) {
    const auto fetching = std::make_shared<DownloadObbRepeatableCommand>(url, file);
    const RoutineHandle running = Start(fetching);
    do {
      stateText->SetText(inUsersLanguage(fetching->Verifying() ? verifyingTitle : downloadingTitle));
      progressBar->SetFillAmount(fetching->DownloadProgress());
      co_yield NextFrame{};
    } while (!running.Ended());

    status = fetching->Status();
    // Another attempt wouldn't free any storage, so this error ends the loop at once.
    if (status.Succeeded() || status.Code == DownloadObbErrorCodes::STORAGE_INSUFFICIENT) co_return;
    // After other errors the file is kept for the next attempt to continue, but a damaged one has
    // to go.
    if (status.Code == DownloadObbErrorCodes::LOCAL_OBB_CHECKSUM_MISMATCH) deleteExpansion(file);
    co_yield RealSeconds{retryDelay};
  }
}

void BoardgamesObbBehaviour::showError() {
  LogError("The expansion file can't be installed: {}", status.ToString());
  // The network is the default reason, so it is also shown for codes that aren't named below.
  const Texts* reason = &networkError;
  if (status.Code == DownloadObbErrorCodes::STORAGE_INSUFFICIENT) reason = &diskError;
  if (status.Code == DownloadObbErrorCodes::LOCAL_OBB_CHECKSUM_MISMATCH ||
      status.Code == CoreErrors::UNEXPECTED_EXCEPTION)
    reason = &generalError;
  stateText->SetText("");
  errorTitleText->SetText(inUsersLanguage(errorTitle));
  errorBodyText->SetText(inUsersLanguage(*reason));
  errorDialog->SetActive(true);
}

void BoardgamesObbBehaviour::Event_Retry() {
  if (errorDialog->ActiveInHierarchy()) Start(guard());
}

void BoardgamesObbBehaviour::Event_PlayWithout() { LoadSceneLater(KavonSceneNames::Main); }

void BoardgamesObbBehaviour::Event_Exit() { Platform::Main().Quit(); }

DESCRIBE_RECORD(BoardgamesObbBehaviour, void, MEMBER(initializingTitle, "initializingTitle"),
                MEMBER(downloadingTitle, "downloadingTitle"), MEMBER(verifyingTitle, "verifyingTitle"),
                MEMBER(errorTitle, "errorTitle"), MEMBER(networkError, "networkError"), MEMBER(diskError, "diskError"),
                MEMBER(generalError, "generalError"), MEMBER(stateText, "stateText"),
                MEMBER(progressBar, "progressBar"), MEMBER(showIfShouldDownload, "showIfShouldDownload"),
                MEMBER(errorDialog, "errorDialog"), MEMBER(errorTitleText, "errorTitleText"),
                MEMBER(errorBodyText, "errorBodyText"), OPERATION(Event_Retry, "Event_Retry"),
                OPERATION(Event_Exit, "Event_Exit"), OPERATION(Event_PlayWithout, "Event_PlayWithout"))

}  // namespace client::menus
