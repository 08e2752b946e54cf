#pragma once

#include <string>
#include <vector>

#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/prompts/stock_prompts.h"
#include "framework/menus/menus.h"

// News tiles where there are no dialogs, as on the table of a match.
namespace framework::menus {

// They say what the prompt shows, and so which template it has.
namespace OlvyBytesPromptFlavors {
inline constexpr char OlvyBytesTiles[] = "OlvyBytesTiles";
inline constexpr char OlvyBytesNews[] = "OlvyBytesNews";
inline constexpr char OlvyBytesAlert[] = "OlvyBytesAlert";
}  // namespace OlvyBytesPromptFlavors

class OlvyBytesTilesPrompt final : public FlavoredDismissablePrompt {
 public:
  explicit OlvyBytesTilesPrompt(std::vector<std::string> additionalFlavors);
};

// An OlvyBytesTileProvider beside it has the tiles' templates.
class OlvyBytesTilesPromptBehavior final : public PromptBehaviour<OlvyBytesTilesPrompt> {
 public:
  Ref<SceneObject> tileAnchor;
  // Says that the match waits for the reader.
  Ref<SceneObject> turnRemark;
  std::vector<std::string> tileTypes;

  RECORD(OlvyBytesTilesPromptBehavior);

 private:
  void initialize() override;
  void onUpdate() override;
  void onDestroy() override { clicks.clear(); }

  std::vector<Subscription> clicks;
};

// Opens it for something to read while others have their turn. The button is there while there is anything.
class OlvyBytesTilesButton final : public Component {
 public:
  Ref<SceneObject> button;
  std::vector<std::string> tileTypes;

  void OpenTiles();

  RECORD(OlvyBytesTilesButton);

 private:
  void onStart() override;
  void onUpdate() override;

  RoutineHandle showing;
};

}  // namespace framework::menus
