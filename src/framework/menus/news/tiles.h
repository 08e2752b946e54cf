#pragma once

#include <string>
#include <vector>

#include "client/menus/news/news_provider.h"
#include "client/ui/validation/validators.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace framework::menus {

// The news of this program, with what is on offer. Where no web service is set up, the game server is asked for them.
class OfferedNewsProvider final : public OlvyBytesProvider {
 public:
  RECORD(OfferedNewsProvider);

 private:
  void onStart() override;
  void onDestroy() override;
  // A tile that names no product has nothing to offer.
  bool EvaluatePredicateForData(const NewsTile& tile) const override { return !tile.products.empty(); }

  std::vector<Subscription> hearing;
};

// Beside a TemplateByFlavorLoader: chooses how a tile looks by its layout ("Horizontal", "Rectangle") and its type.
class OlvyBytesTileProvider final : public Component {
 public:
  // None when no template matches.
  TemplatePtr GetTemplateForData(const NewsTile& tile) const;
  // Puts these there. A click on one opens its page for as long as the answer is held.
  [[nodiscard]] std::vector<Subscription> Show(const std::vector<NewsTile>& tiles, SceneObject& anchor) const;

  RECORD(OlvyBytesTileProvider);
};

// Those of some kinds; without any, all.
std::vector<NewsTile> TilesOf(const std::vector<std::string>& types);

// Shows the tiles of some kinds, for as long as it is open. An OlvyBytesTileProvider beside it has their templates.
class OlvyBytesTilesDialogRenderer : public DialogRenderer {
 public:
  Ref<SceneObject> tileAnchor;
  // "news", "shop", "Alert" and so on. None stands for all.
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

// Shows only the most urgent of them.
class OlvyBytesAlertDialogRenderer final : public OlvyBytesTilesDialogRenderer {
 public:
  RECORD(OlvyBytesAlertDialogRenderer);

 private:
  std::vector<NewsTile> shownTiles() const override;
};

// Beside a button that leads to such a dialog: it can be used while that has something to show.
class NewsTilesValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // The name of the dialog's object.
  std::string dialog;

  std::string DisabledTooltip() const override;

  RECORD(NewsTilesValidator);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
};

}  // namespace framework::menus
