#include "client/ui/navigation/axial_navigator.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/scene/canvas.h"
#include "platform/scene/collider.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr char horizontalAxis[] = "Horizontal";
constexpr char verticalAxis[] = "Vertical";

// Nobody sees it, though others may lie over its place. Only its list's own rows lead there.
bool isScrolledAway(const Selectable& control, const Selectable& from) {
  const auto* const list = control.Object().FindAbove<ClipArea>();
  if (!list || from.Object().IsBelow(list->Object())) return false;
  const auto corners = RectOf(control).WorldCorners();
  const vec3 center = TransformOf(*list).PointToLocal((corners[0] + corners[2]) / 2.0f);
  return !RectOf(*list).Area().Contains(center);
}

bool isSideways(vec2 vector) { return std::abs(vector.x) > std::abs(vector.y); }

// Where a control lies in the plane in which directions count. One without a rectangle is a point, and so is one in
// the world: things lie there in no rows, and rays would pass some by from every side.
struct Footprint {
  vec2 center{0};
  std::optional<vec2> extents;
};

vec2 flatten(vec3 point, const Camera* camera) { return camera ? camera->WorldToScreen(point) : point; }

Footprint footprintOf(const Selectable& control, const Camera* camera) {
  // One context may have controls over the screen and in the world: each counts where it is seen.
  Canvas* const canvas = CanvasOf(control.Object());
  if (canvas) camera = canvas->EventCamera();
  Transform& transform = TransformOf(control);
  if (!transform.Rectangle()) return {flatten(transform.Position(), camera), std::nullopt};
  const auto corners = transform.Rectangle()->WorldCorners();
  const vec2 center = flatten((corners[0] + corners[2]) / 2.0f, camera);
  if (canvas && canvas->Root().mode == CanvasMode::World) return {center, std::nullopt};
  return {center, glm::abs(flatten(corners[2], camera) - center)};
}

vec2 startOf(const Selectable& control, const Camera* camera) {
  const auto* advanced = control.Object().Find<AdvancedSelectableNavigation>();
  if (!advanced || !advanced->SourceSelectionCenter) return footprintOf(control, camera).center;
  return flatten(TransformOf(*advanced->SourceSelectionCenter).Position(), camera);
}

}  // namespace

bool CanBeNavigatedTo(const Selectable* control) {
  if (!control || !IsLive(*control) || control->navigation.mode == NavigationMode::None) return false;
  if (control->IsInteractable()) return true;
  const auto* advanced = control->Object().Find<AdvancedSelectableNavigation>();
  return advanced && advanced->AllowSelectionWhenNoninteractable;
}

auto AdvancedSelectableNavigation::GetNavDataByDirection(MoveDirection direction) const
    -> const DirectionalNavigationData& {
  if (direction == MoveDirection::None) throw std::out_of_range("navDirection");
  const DirectionalNavigationData* const all[] = {&NavigateLeft, &NavigateUp, &NavigateRight, &NavigateDown};
  return *all[static_cast<int>(direction)];
}

void AxialSelectionNavigator::onAwake() { detector = &OrThrow(Object().Find<InputDetector>()); }

vec2 AxialSelectionNavigator::MoveVector() const {
  return {detector->GetAxisValue(horizontalAxis), detector->GetAxisValue(verticalAxis)};
}

MoveDirection AxialSelectionNavigator::DirectionOf(vec2 vector) const {
  if (glm::length(vector) < navVectorDeadzone) return MoveDirection::None;
  if (isSideways(vector)) return vector.x > 0 ? MoveDirection::Right : MoveDirection::Left;
  return vector.y > 0 ? MoveDirection::Up : MoveDirection::Down;
}

Selectable* AxialSelectionNavigator::GetSelectionNavigation(Selectable* current, const InputContext& context) {
  if (Window::Main().KeyboardVisible()) return current;
  if (!CanBeNavigatedTo(current)) {
    const std::vector<Selectable*> controls = context.AvailableSelectables();
    const auto first = std::ranges::find_if(controls, CanBeNavigatedTo);
    return first == controls.end() ? nullptr : *first;
  }

  const vec2 vector = MoveVector();
  if (DirectionOf(vector) == MoveDirection::None) {
    consecutiveMoveCount = 0;
    return current;
  }
  const bool similar = glm::dot(vector, lastMoveVector) > 0;
  if (!mayMove(similar)) return current;
  noteMove(vector, similar);
  Selectable* const target = findTarget(*current, vector, context);
  return target ? target : current;
}

bool AxialSelectionNavigator::mayMove(bool similar) const {
  if (detector->ButtonWasPressed(horizontalAxis) || detector->ButtonWasPressed(verticalAxis)) return true;
  const float pause = similar && consecutiveMoveCount == 1 ? repeatDelay : 1 / navActionsAllowedPerSecond;
  return Clock::Main().UnscaledTime() > prevActionTime + pause;
}

void AxialSelectionNavigator::noteMove(vec2 vector, bool similar) {
  consecutiveMoveCount = similar ? consecutiveMoveCount + 1 : 1;
  lastMoveVector = vector;
  prevActionTime = Clock::Main().UnscaledTime();
}

Selectable* AxialSelectionNavigator::findTarget(const Selectable& source, vec2 vector,
                                                const InputContext& context) const {
  const MoveDirection direction = DirectionOf(vector);
  const NavigationMode mode = source.navigation.mode;
  if (mode == (isSideways(vector) ? NavigationMode::Vertical : NavigationMode::Horizontal)) return nullptr;
  if (mode == NavigationMode::Explicit) {
    Selectable* const neighbour = source.Neighbour(direction);
    return IsUsable(neighbour) ? neighbour : nullptr;
  }

  std::vector<Selectable*> candidates = context.AvailableSelectables();
  std::erase_if(candidates, [&](const Selectable* each) {
    return each == &source || !CanBeNavigatedTo(each) || isScrolledAway(*each, source);
  });
  if (const auto* advanced = source.Object().Find<AdvancedSelectableNavigation>()) {
    const auto& overrides = advanced->GetNavDataByDirection(direction);
    for (const Ref<Selectable>& target : overrides.TargetSelectables)
      if (std::ranges::count(candidates, target.Get()) > 0) return target.Get();
    if (!overrides.FallbackToAutomaticSearchBehaviour) return nullptr;
  }

  const Camera* camera = context.contextCamera.Get();
  // The rows of a list come first: one that is scrolled away would lose to whatever stands over its place.
  if (const auto* list = isSideways(vector) ? nullptr : source.Object().FindAbove<ClipArea>()) {
    std::vector<Selectable*> rows = candidates;
    std::erase_if(rows, [&](const Selectable* each) { return !each->Object().IsBelow(list->Object()); });
    if (Selectable* found = search(source, glm::normalize(vector), rows, camera)) return found;
  }
  if (preferCardinalDirections) {
    const vec2 cardinal = glm::sign(vector) * (isSideways(vector) ? vec2(1, 0) : vec2(0, 1));
    if (Selectable* found = search(source, cardinal, candidates, camera)) return found;
  }
  return search(source, glm::normalize(vector), candidates, camera);
}

Selectable* AxialSelectionNavigator::search(const Selectable& source, vec2 direction,
                                            const std::vector<Selectable*>& candidates, const Camera* camera) const {
  const vec2 start = startOf(source, camera);
  const Ray ray{vec3(start, 0), vec3(direction, 0)};
  Selectable* found = nullptr;
  float limit = Endless;
  for (Selectable* candidate : candidates) {
    const auto [center, extents] = footprintOf(*candidate, camera);
    if (fastAndRectless || !extents || glm::dot(center - start, direction) <= 0) continue;
    const std::optional<float> distance = Bounds{vec3(center, 0), vec3(*extents, 0.5f)}.Hit(ray);
    if (!distance || *distance >= limit) continue;
    limit = *distance;
    found = candidate;
  }

  // What the ray hit gives way only to something nearer that no ray can hit.
  const bool rayHit = found != nullptr;
  float best = 0;
  for (Selectable* candidate : candidates) {
    const auto [center, extents] = footprintOf(*candidate, camera);
    const float distance = glm::distance(start, center);
    if ((rayHit && extents) || distance == 0 || distance >= limit) continue;
    const float alignment = glm::dot(direction, (center - start) / distance);
    const float score = 1 / std::pow(distance, 2 - alignment);
    if (alignment <= navVectorDotThreshhold || score <= best) continue;
    best = score;
    found = candidate;
  }
  return found;
}

DESCRIBE_RECORD(AdvancedSelectableNavigation::DirectionalNavigationData, void, MEMBER(TargetSelectables, "targets"),
                MEMBER(FallbackToAutomaticSearchBehaviour, "fallback"))
DESCRIBE_RECORD(AdvancedSelectableNavigation, void,
                MEMBER(AllowSelectionWhenNoninteractable, "allowSelectionWhenNoninteractable"),
                MEMBER(SourceSelectionCenter, "sourceSelectionCenter"), MEMBER(NavigateLeft, "left"),
                MEMBER(NavigateRight, "right"), MEMBER(NavigateUp, "up"), MEMBER(NavigateDown, "down"))
DESCRIBE_RECORD(AxialSelectionNavigator, void, MEMBER(repeatDelay, "repeatDelay"),
                MEMBER(navActionsAllowedPerSecond, "navActionsAllowedPerSecond"),
                MEMBER(navVectorDeadzone, "navVectorDeadzone"),
                MEMBER(navVectorDotThreshhold, "navVectorDotThreshhold"),
                MEMBER(preferCardinalDirections, "preferCardinalDirections"),
                MEMBER(fastAndRectless, "fastAndRectless"))

}  // namespace client::ui
