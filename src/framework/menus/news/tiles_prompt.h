#pragma once

#include <string>
#include <vector>

#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/prompts/stock_prompts.h"
#include "framework/menus/menus.h"

// A prompt that shows news tiles where there are no dialogs, such as on the table of a match.
namespace framework::menus {

// The flavors of an OlvyBytesTilesPrompt. They determine which template displays the prompt.
namespace OlvyBytesPromptFlavors {
inline constexpr char OlvyBytesTiles[] = "OlvyBytesTiles";
inline constexpr char OlvyBytesNews[] = "OlvyBytesNews";
inline constexpr char OlvyBytesAlert[] = "OlvyBytesAlert";
}  // namespace OlvyBytesPromptFlavors

class OlvyBytesTilesPrompt final : public FlavoredDismissablePrompt {
 public:
  explicit OlvyBytesTilesPrompt(std::vector<std::string> additionalFlavors);
};

// Fills the prompt with news tiles. Their templates come from an OlvyBytesTileProvider, which must be on the same
// object.
class OlvyBytesTilesPromptBehavior final : public PromptBehaviour<OlvyBytesTilesPrompt> {
 public:
  Ref<SceneObject> tileAnchor;
  // Tells the player that the match is waiting for them. Shown while the player has something to choose in the match.
  Ref<SceneObject> turnRemark;
  std::vector<std::string> tileTypes;

  RECORD(OlvyBytesTilesPromptBehavior);

 private:
  void initialize() override;
  void onUpdate() override;
  void onDestroy() override { clicks.clear(); }

  std::vector<Subscription> clicks;
};

// Opens an OlvyBytesTilesPrompt, so that players have something to read while they wait for their turn. The button is
// hidden while there are no tiles of `tileTypes`.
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
