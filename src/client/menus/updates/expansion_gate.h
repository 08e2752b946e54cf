#pragma once

#include <filesystem>
#include <string>

#include "client/core/localization/locale.h"
#include "client/menus/menus.h"
#include "foundation/commands/error_info.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::menus {

// Returns the name of this version's expansion file in the store, such as "main.1373.vorn.obb".
std::string ExpansionFileName();

// Deletes the expansion files of other versions in the same folder.
void DeleteOtherExpansions(const std::filesystem::path& current);

// Returns whether an earlier start has found this version's file undamaged, and it still exists.
bool ExpansionHasPassed(const std::filesystem::path& file);
void RecordExpansion(bool hasPassed);

// Returns the scene that the program begins with: the main scene or, if the setting "ObbURL" names a store of expansion
// files, the scene that checks the expansion file.
const char* FirstScene();

// Makes sure that this version's expansion file is on the device, complete and undamaged, before the main scene is
// loaded. Downloads what is missing. Meanwhile, and if this fails, the user may play without the file, and the next
// start continues the download. Once the file was found undamaged, later starts only check that it still exists.
class BoardgamesObbBehaviour final : public Component {
 public:
  // No localization keys are known yet, so the scene holds the texts themselves. The first text is used for languages
  // that have none.
  using Texts = OrderedMap<Locale, std::string>;
  Texts initializingTitle, downloadingTitle, verifyingTitle;
  Texts errorTitle, networkError, diskError, generalError;

  Ref<Label> stateText;
  Ref<Image> progressBar;
  Ref<SceneObject> showIfShouldDownload;
  Ref<SceneObject> errorDialog;
  Ref<Label> errorTitleText, errorBodyText;

  // Called by the buttons of the error dialog. Event_Retry() checks the expansion file again. There is also a button
  // for Event_PlayWithout() below the progress bar.
  void Event_Retry();
  void Event_Exit();
  void Event_PlayWithout();

  RECORD(BoardgamesObbBehaviour);

 private:
  void onStart() override { Start(guard()); }
  Steps<Wait> guard();
  // These three leave their outcome in `status`.
  Steps<Wait> install();
  Steps<Wait> findFolder();
  Steps<Wait> download(std::string url);
  void showError();

  std::filesystem::path file;
  ErrorInfo status;
};

}  // namespace client::menus
