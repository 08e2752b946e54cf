/*
 * Writes the points and the message into their labels, then starts the animation that shows them.
 */
#include "framework/menus/rankings/points_toast.h"

#include "platform/scene/scene_json.h"

namespace framework::menus {

void TolvanePointsToastRenderer::Toast(int won, const std::string& text) {
  points->SetText(std::to_string(won));
  message->SetText(text);
  // Set before the trigger, so that the animation starts with the right layout.
  animator->SetBool("Description", !text.empty());
  animator->SetTrigger("Achievement");
}

DESCRIBE_RECORD(TolvanePointsToastRenderer, void, MEMBER(animator, "animator"), MEMBER(points, "points"),
                MEMBER(message, "message"))

}  // namespace framework::menus
