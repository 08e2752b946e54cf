#pragma once

#include <string>
#include <vector>

#include "client/menus/news/news_provider.h"
#include "client/ui/validation/validators.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace framework::menus {

// The news of this program, including offers. If no web service is set up, they are requested from the game server.
class OfferedNewsProvider final : public OlvyBytesProvider {
 public:
  RECORD(OfferedNewsProvider);

 private:
  void onStart() override;
  void onDestroy() override;
  // Hides offers that don't name a product.
  bool EvaluatePredicateForData(const NewsTile& tile) const override { return !tile.products.empty(); }

  std::vector<Subscription> hearing;
};

// Chooses the template of a tile by its layout ("Horizontal", "Rectangle") and its type. Belongs on the object of a
// TemplateByFlavorLoader.
class OlvyBytesTileProvider final : public Component {
 public:
  // Returns nullptr if no template matches.
  TemplatePtr GetTemplateForData(const NewsTile& tile) const;
  // Adds the tiles below `anchor`. A click on a tile opens its page while the returned subscriptions exist.
  [[nodiscard]] std::vector<Subscription> Show(const std::vector<NewsTile>& tiles, SceneObject& anchor) const;

  RECORD(OlvyBytesTileProvider);
};

// Returns the news tiles of these types, or all if `types` is empty.
std::vector<NewsTile> TilesOf(const std::vector<std::string>& types);

// Shows the tiles of some types while it is open. An OlvyBytesTileProvider on its object has their templates.
class OlvyBytesTilesDialogRenderer : public DialogRenderer {
 public:
  Ref<SceneObject> tileAnchor;
  // "news", "shop", "Alert" and so on. If this is empty, all tiles are shown.
  std::vector<std::string> tileTypes;

  bool HasTiles() const;
  void Hide() override;
  void GoBack() override;

  RECORD(OlvyBytesTilesDialogRenderer);

 protected:
  virtual std::vector<NewsTile> shownTiles() const;

 private:
  Steps<Wait> show() override;
  void clearTiles();

  std::vector<Subscription> clicks;
};

// Like OlvyBytesTilesDialogRenderer, but shows only the most urgent news tile.
class OlvyBytesAlertDialogRenderer final : public OlvyBytesTilesDialogRenderer {
 public:
  RECORD(OlvyBytesAlertDialogRenderer);

 private:
  std::vector<NewsTile> shownTiles() const override;
};

// Disables the button on its object while the dialog to which it leads has no tiles to show.
class NewsTilesValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // The name of the object with the dialog that the button opens.
  std::string dialog;

  std::string DisabledTooltip() const override;

  RECORD(NewsTilesValidator);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
};

}  // namespace framework::menus
