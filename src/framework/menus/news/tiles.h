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

// Shows the tiles of some kinds, for as long as it is open.
class OlvyBytesTilesDialogRenderer final : public DialogRenderer {
 public:
  TemplatePtr tileTemplate;
  Ref<SceneObject> tileAnchor;
  // "news", "shop", "Alert" and so on. None stands for all.
  std::vector<std::string> tileTypes;

  bool HasTiles() const;
  void Hide() override;
  void GoBack() override;

  RECORD(OlvyBytesTilesDialogRenderer);

 private:
  Steps<Wait> show() override;
  void clearTiles();
  std::vector<NewsTile> shownTiles() const;

  std::vector<Subscription> clicks;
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
