#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/menus/menus.h"
#include "client/online/publications/feed.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

namespace platform {
class GridLayout;
class Image;
class Label;
}  // namespace platform

namespace client::menus {

// Shows one tile of the news, either in the list or as a page of its own.
class NewsTileView final : public Component {
 public:
  bool isPage = false;
  // Whether the tile is higher than wide. Then it shows the picture that is cut for that shape.
  bool isUpright = false;
  Ref<Label> title, text;
  // Marks a tile of the list that the user hasn't seen before.
  Ref<SceneObject> newMark;
  // If the tile has no picture, the one in the template stays, or an alert gets a default one. If the tile is an alert,
  // an ornament may be added in front of the picture, as a child of the same parent.
  Ref<Image> picture;

  void Show(const NewsTile& tile, bool isNew = false);

  RECORD(NewsTileView);

 private:
  TileShape shapeOf(const NewsTile& tile) const;
  Steps<Wait> showLater(NewsTile tile);
  Steps<Wait> showAlert(std::string name, bool hasPicture);
};

// The list of the news.
class KavonOlvybytesPrompt final : public DismissablePrompt {};

// Opens the page of a tile that was clicked, and reports the click and the tile's position to analytics.
RoutineHandle OpenNewsPage(const NewsTile& tile, int position);

// Shows the list of the news. If the feed hasn't arrived yet, requests it and waits for it.
class KavonOlvybytesPromptBehaviour final : public PromptBehaviour<KavonOlvybytesPrompt> {
 public:
  // `uprightTilePrototype` is used if all tiles fit into one row, else `tilePrototype`.
  TemplatePtr uprightTilePrototype, tilePrototype;
  // If the list has MaxTileCount tiles that aren't alerts, the first of them is created from `leadTilePrototype`, and
  // placed at `leadAnchor`.
  TemplatePtr leadTilePrototype;
  Ref<SceneObject> leadAnchor;
  Ref<GridLayout> tiles;
  // Says why there are no tiles.
  Ref<Label> noAlertText;

  RECORD(KavonOlvybytesPromptBehaviour);

 private:
  void initialize() override { Start(fill()); }
  void onDestroy() override { clicks.clear(); }
  Steps<Wait> fill();
  void add(const NewsTile& tile, int position, const Template& prototype, SceneObject& anchor);

  std::vector<Subscription> clicks;
  RoutineHandle page;
};

// The page that opens when the user clicks a tile. It shows the full text of this tile.
struct KavonOlvybytesDetailsPrompt final : DismissablePrompt {
  explicit KavonOlvybytesDetailsPrompt(NewsTile tile) : Tile(std::move(tile)) {}

  const NewsTile Tile;
};

class KavonOlvybytesDetailPromptBehaviour final : public PromptBehaviour<KavonOlvybytesDetailsPrompt> {
 public:
  Ref<SceneObject> linkButton;

  // Opens the tile's link in the browser. If there is no link, opens the screen of the game that `sceneLink` names. In
  // both cases, this page closes.
  void Event_LinkClicked();

  RECORD(KavonOlvybytesDetailPromptBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::menus
