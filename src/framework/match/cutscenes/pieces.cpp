/*
 * Resolves slash-separated paths of names to entities and then to their views, and keeps objects
 * at the place of such a view. StandsAtPiece looks its path up again in each late update, so a
 * replaced view or a new path from GoTo() takes effect without further calls. As long as nothing
 * is found, the object stays where it is.
 */
#include "framework/match/cutscenes/pieces.h"

#include <algorithm>

#include "client/match/model/kavon_entities.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "platform/animation/smoothing.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/clock.h"

namespace framework::match {
namespace {

// If several children share the name, the first one is returned.
EntityComponent* childOf(const EntityComponent& parent, std::string_view name) {
  const auto child = std::ranges::find(parent.Children(), name, &EntityComponent::EntityName);
  return child == parent.Children().end() ? nullptr : *child;
}

}  // namespace

EntityComponent* PieceAt(std::string_view path) {
  const KavonEntities* entities = TryMatchEntities();
  if (!entities) return nullptr;
  const std::vector<std::string_view> names = Split(path, '/');
  // Only the first name may be a pile, and a pile hides a child of the board with the same name.
  // The other names go down one level each.
  EntityComponent* found = entities->GetPlaymatPile(names.front());
  if (!found) found = childOf(*entities->Board(), names.front());
  for (std::size_t at = 1; found && at < names.size(); ++at) found = childOf(*found, names[at]);
  return found;
}

EntityView* ViewAt(std::string_view path) {
  const EntityComponent* piece = PieceAt(path);
  const auto* views = piece ? Finder::TryFind<ViewManager>() : nullptr;
  return views ? views->Find(piece->ID()) : nullptr;
}

vec2 ScreenPositionOf(const SceneObject& object, vec3 offset) {
  const vec3 point = TransformOf(object).PointToWorld(offset);
  Canvas* canvas = CanvasOf(object);
  const Camera* camera = canvas ? canvas->EventCamera() : Camera::Main();
  // Without a camera, the world point is taken to be in pixels already.
  return camera ? vec2(camera->WorldToScreen(point)) : vec2(point);
}

vec3 StandsAtPiece::Place() {
  if (!hasStood) onLateUpdate();
  return TransformOf(*this).Position();
}

void StandsAtPiece::onLateUpdate() {
  const EntityView* view = ViewAt(path);
  if (!view) return;
  const vec3 goal = TransformOf(*view).Position() + offset;
  const auto frameTime = static_cast<float>(Clock::Main().DeltaTime());
  // The first placement jumps to the goal, and later ones glide. GoTo() doesn't reset `hasStood`,
  // so the object glides to the new piece too.
  const bool glides = std::exchange(hasStood, true) && glideTime > 0;
  TransformOf(*this).SetPosition(glides ? Follow(TransformOf(*this).Position(), goal, velocity, glideTime, frameTime)
                                        : goal);
}

DESCRIBE_RECORD(StandsAtPiece, void, MEMBER(path, "path"), MEMBER(offset, "offset"), MEMBER(glideTime, "glideTime"),
                OPERATION(GoTo, "GoTo"))

}  // namespace framework::match
