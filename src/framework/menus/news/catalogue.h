#pragma once

#include <string>
#include <vector>

#include "foundation/commands/failable.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

// A list of other games than this one, which the news dialog shows. An operator publishes it in the file
// "catalog/tolvane.json". The setting "versionURL" is the address of the folder that contains "catalog".
namespace framework::menus {

struct CatalogEntry {
  std::string key;
  // A version that the user hasn't seen marks the entry as updated.
  std::string version;
  std::string displayText;
  std::string imageURL;  // below "catalog/"
  // The pages where the user can get the game.
  std::string iOSLinkURL, androidLinkURL;

  RECORD(CatalogEntry);
};

struct Catalog {
  std::vector<CatalogEntry> catalog;

  RECORD(Catalog);
};

// Downloads the catalog for the scene's CatalogDialog.
class LoadCatalog final : public IFailable {
 public:
  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo status;
};

// A row of the CatalogDialog, with a button that leads to the page of another game.
class CatalogEntryRenderer final : public Component {
 public:
  Ref<Image> image;
  Ref<Label> displayText;
  // Badges, of which at most one is shown.
  Ref<SceneObject> isNew, isUpdated;

  // Passes on the address of the game's page.
  SceneEvent<std::string> openLink;

  void Configure(const CatalogEntry& entry, bool entryIsNew, bool entryIsUpdated);
  void OpenLink() { openLink.Raise(linkURL); }

  RECORD(CatalogEntryRenderer);

 private:
  void onStart() override;
  Steps<Wait> loadImage();

  std::string imageAddress, linkURL;
};

// The news dialog: it lists other games, and has buttons for everything else that is published. Games that the user has
// seen here aren't marked the next time.
class CatalogDialog final : public DialogRenderer {
 public:
  TemplatePtr catalogEntryTemplate;
  Ref<SceneObject> catalogAnchor;
  // Says why there are no rows.
  Ref<Label> emptyText;
  // The mark on the button that opens this dialog, shown while there is something new to the user.
  Ref<SceneObject> updatedMark;

  void Configure(Catalog given);
  // Returns how many rows the last Configure() has marked as new or updated.
  int UpdatedItems() const { return updatedItems; }

  Steps<Wait> Show() override;

  RECORD(CatalogDialog);

 private:
  void onStart() override { loading = Start(load()); }
  Steps<Wait> load();
  void remember();

  Catalog catalog;
  int updatedItems = 0;
  RoutineHandle loading;
};

}  // namespace framework::menus
