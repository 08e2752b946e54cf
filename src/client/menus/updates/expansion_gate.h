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

// Of this program's version, as the store has it: "main.1373.vorn.obb".
std::string ExpansionFileName();

// Those of other versions, which lie beside this one.
void DeleteOtherExpansions(const std::filesystem::path& current);

// Whether an earlier start has found this version's file whole. It is still there, then.
bool ExpansionHasPassed(const std::filesystem::path& file);
void RecordExpansion(bool hasPassed);

// The scene that the program begins with: the gate's where "ObbURL" names a store of expansion files, else the main
// one.
const char* FirstScene();

// Sees to it that the expansion file of this version is on the device, whole and undamaged, before the main scene
// comes. It fetches what is missing. The user may play without, while that lasts and where it fails, and the next start
// goes on. Once the file has passed, later starts only look whether it is still there.
class BoardgamesObbBehaviour final : public Component {
 public:
  // No localization keys are known yet, so the scene holds the texts themselves. The first stands in for the others.
  using Texts = OrderedMap<Locale, std::string>;
  Texts initializingTitle, downloadingTitle, verifyingTitle;
  Texts errorTitle, networkError, diskError, generalError;

  Ref<Label> stateText;
  Ref<Image> progressBar;
  Ref<SceneObject> showIfShouldDownload;
  Ref<SceneObject> errorDialog;
  Ref<Label> errorTitleText, errorBodyText;

  // The buttons of the dialog. The first begins anew. The last one also stands below the progress.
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
