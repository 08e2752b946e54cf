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

// Other games, as an operator lists them in "catalog/tolvane.json" below "versionURL".
namespace framework::menus {

struct CatalogEntry {
  std::string key;
  // Another one marks the entry as updated.
  std::string version;
  std::string displayText;
  std::string imageURL;  // below "catalog/"
  // The pages where the game can be had.
  std::string iOSLinkURL, androidLinkURL;

  RECORD(CatalogEntry);
};

struct Catalog {
  std::vector<CatalogEntry> catalog;

  RECORD(Catalog);
};

// Fetches it for the scene's CatalogDialog.
class LoadCatalog final : public IFailable {
 public:
  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo status;
};

// A row of the dialog, and the button that leads to the game's page.
class CatalogEntryRenderer final : public Component {
 public:
  Ref<Image> image;
  Ref<Label> displayText;
  // Badges, of which one shows at most.
  Ref<SceneObject> isNew, isUpdated;

  // With the address where the game is to be had.
  SceneEvent<std::string> openLink;

  void Configure(const CatalogEntry& entry, bool entryIsNew, bool entryIsUpdated);
  void OpenLink() { openLink.Raise(linkURL); }

  RECORD(CatalogEntryRenderer);

 private:
  void onStart() override;
  Steps<Wait> loadImage();

  std::string imageAddress, linkURL;
};

// The news: the other games, and the ways to what else is published. What the user has seen here is no longer marked
// the next time.
class CatalogDialog final : public DialogRenderer {
 public:
  TemplatePtr catalogEntryTemplate;
  Ref<SceneObject> catalogAnchor;
  // Why there are no rows.
  Ref<Label> emptyText;
  // On the button that leads here, while there is something that the user hasn't seen.
  Ref<SceneObject> updatedMark;

  void Configure(Catalog given);
  // How many rows were marked then.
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
