/*
 * Fills a prompt with news tiles and decides when the button that opens it can be seen. The button
 * requests the news once at its start, then looks in each frame for a tile of its types, so it
 * appears as soon as one arrives. A click displays the prompt, and the behavior on its template
 * puts the tiles below the anchor and marks them as seen.
 */
#include "framework/menus/news/tiles_prompt.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/nodes/selection.h"
#include "client/shell/prompts/display_prompt.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/news/tiles.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

OlvyBytesTilesPrompt::OlvyBytesTilesPrompt(std::vector<std::string> additionalFlavors)
    : FlavoredDismissablePrompt(Compose(), std::move(additionalFlavors)) {
  // The general flavor goes in front of the tags that the base class has set up.
  TemplateLookupTags.insert(TemplateLookupTags.begin(), OlvyBytesPromptFlavors::OlvyBytesTiles);
}

void OlvyBytesTilesPromptBehavior::initialize() {
  // Clicks work only as long as `clicks` holds these subscriptions. Empty `tileTypes` show all
  // tiles here.
  clicks = OrThrow(Object().Find<OlvyBytesTileProvider>()).Show(TilesOf(tileTypes), *tileAnchor);
  if (auto* news = Finder::TryFind<OlvyBytesProvider>()) news->MarkTilesSeen();
}

void OlvyBytesTilesPromptBehavior::onUpdate() {
  const auto* selection = Finder::TryFind<Selection>();
  turnRemark->SetActive(selection && selection->CurrentChoice());
}

void OlvyBytesTilesButton::onStart() {
  if (auto* news = Finder::TryFind<OlvyBytesProvider>()) news->Request();
}

void OlvyBytesTilesButton::onUpdate() {
  const auto* news = Finder::TryFind<OlvyBytesProvider>();
  // Unlike in TilesOf(), empty `tileTypes` match nothing here, so the button stays hidden.
  button->SetActive(news && std::ranges::any_of(news->OlvyBytesData(), [this](const NewsTile& tile) {
                      return std::ranges::count(tileTypes, tile.type) > 0;
                    }));
}

void OlvyBytesTilesButton::OpenTiles() {
  // Further clicks are ignored until the prompt has ended.
  if (showing.Ended())
    showing = Execute(DisplayKavonPrompt(
        KavonModalScope::MenusModals,
        std::make_shared<OlvyBytesTilesPrompt>(std::vector<std::string>{OlvyBytesPromptFlavors::OlvyBytesNews})));
}

DESCRIBE_RECORD(OlvyBytesTilesPromptBehavior, void, MEMBER(tileAnchor, "tileAnchor"), MEMBER(turnRemark, "turnRemark"),
                MEMBER(tileTypes, "tileTypes"))
DESCRIBE_RECORD(OlvyBytesTilesButton, void, MEMBER(button, "button"), MEMBER(tileTypes, "tileTypes"),
                OPERATION(OpenTiles, "OpenTiles"))

}  // namespace framework::menus
