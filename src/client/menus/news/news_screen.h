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

// Shows a tile: in the list, or as its page.
class NewsTileView final : public Component {
 public:
  bool isPage = false;
  // A tile that is higher than wide shows the picture that is cut for that.
  bool isUpright = false;
  Ref<Label> title, text;
  // In the list: marks a tile that the person hasn't seen before.
  Ref<SceneObject> newMark;
  // Its parent frames it. Where there is no picture, what the template has there stays.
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

// Opens the page of a tile that was clicked. Analytics hear of the click, with the tile's place among the others.
RoutineHandle OpenNewsPage(const NewsTile& tile, int position);

// It waits for the feed, and asks again for one that didn't come.
class KavonOlvybytesPromptBehaviour final : public PromptBehaviour<KavonOlvybytesPrompt> {
 public:
  // The first as long as all of them fit into one row.
  TemplatePtr uprightTilePrototype, tilePrototype;
  // The first of as many as there can be.
  TemplatePtr leadTilePrototype;
  Ref<SceneObject> leadAnchor;
  Ref<GridLayout> tiles;
  // Tells why there are none.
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

// The page of one tile, over the list.
struct KavonOlvybytesDetailsPrompt final : DismissablePrompt {
  explicit KavonOlvybytesDetailsPrompt(NewsTile tile) : Tile(std::move(tile)) {}

  const NewsTile Tile;
};

class KavonOlvybytesDetailPromptBehaviour final : public PromptBehaviour<KavonOlvybytesDetailsPrompt> {
 public:
  Ref<SceneObject> linkButton;

  // Opens the link in the browser, or the screen of the game that it names, and closes the page.
  void Event_LinkClicked();

  RECORD(KavonOlvybytesDetailPromptBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::menus
