#include "client/ui/navigation/axial_navigator.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/input_detector.h"
#include "platform/scene/canvas.h"
#include "platform/scene/collider.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/covered.h"
#include "platform/ui/graphic.h"
#include "platform/ui/layout_groups.h"
#include "platform/ui/scroll_view.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace client::ui {
namespace {

constexpr char horizontalAxis[] = "Horizontal";
constexpr char verticalAxis[] = "Vertical";

// A stick counts as released below this fraction of the tilt that moves the selection.
constexpr float letGo = 0.7f;

// Returns whether `control` is in a list and scrolled out of view. The selection must not move there from outside of
// the list, because something else may be visible at the control's position. If `from` is in the same list, this
// returns false: the selection can move to the control, and the list then scrolls.
bool isScrolledAway(const Selectable& control, const Selectable& from) {
  const auto* const list = control.Object().FindAbove<ClipArea>();
  if (!list || from.Object().IsBelow(list->Object())) return false;
  const auto corners = RectOf(control).WorldCorners();
  const vec3 center = TransformOf(*list).PointToLocal((corners[0] + corners[2]) / 2.0f);
  return !RectOf(*list).Area().Contains(center);
}

// For moves from or to a control in the 3D world, the control that is selected next may be up to 78 degrees to the side
// of the pressed direction. This is the cosine of that angle.
constexpr float leastCosineInWorld = 0.2f;

bool isSideways(vec2 vector) { return std::abs(vector.x) > std::abs(vector.y); }

// The position and size of a control in two dimensions, as the person sees it. `extents` is half of the size.
//
// To find the next control, the navigator casts a ray in the pressed direction. The ray can't hit a control without
// `extents`. Such a control is found by its center, even if this isn't on the ray. `extents` is missing for controls
// without a rectangle, and for all controls in the 3D world: they aren't arranged in rows, so rays might never hit some
// of them.
struct Footprint {
  vec2 center{0};
  std::optional<vec2> extents;
};

vec2 flatten(vec3 point, const Camera* camera) { return camera ? camera->WorldToScreen(point) : point; }

// Returns the control's object, or for a scroll bar, the view that it scrolls.
const SceneObject& placeOf(const Selectable& control) {
  const auto* list = dynamic_cast<const ScrollBar*>(&control) ? control.Object().FindAbove<ScrollView>() : nullptr;
  return list ? list->Object() : control.Object();
}

// Returns the row that a control is in: a SelectionRow, or a child of a VerticalLayout. If the control isn't in a row,
// returns placeOf(control).
const SceneObject& rowOf(const Selectable& control) {
  const SceneObject* row = &control.Object();
  for (; const SceneObject* column = row->Parent(); row = column)
    if (row->Find<SelectionRow>() || column->Find<VerticalLayout>()) return *row;
  return placeOf(control);
}

Footprint footprintOf(const SceneObject& object, const Camera* camera) {
  // `camera` is only for objects that aren't on a canvas. A canvas has its own camera, or none if it lies over the
  // screen.
  Canvas* const canvas = CanvasOf(object);
  if (canvas) camera = canvas->EventCamera();
  Transform& transform = TransformOf(object);
  if (!transform.Rectangle()) return {flatten(transform.Position(), camera), std::nullopt};
  const auto corners = transform.Rectangle()->WorldCorners();
  const vec2 center = flatten((corners[0] + corners[2]) / 2.0f, camera);
  if (canvas && canvas->Root().mode == CanvasMode::World) return {center, std::nullopt};
  return {center, glm::abs(flatten(corners[2], camera) - center)};
}

vec2 startOf(const Selectable& control, const Camera* camera) {
  const auto* advanced = control.Object().Find<AdvancedSelectableNavigation>();
  if (!advanced || !advanced->SourceSelectionCenter) return footprintOf(placeOf(control), camera).center;
  return flatten(TransformOf(*advanced->SourceSelectionCenter).Position(), camera);
}

bool standsInWorld(const Selectable* control) {
  Canvas* const canvas = CanvasOf(control->Object());
  return !canvas || canvas->Root().mode == CanvasMode::World;
}

// Returns how well a place lies in a direction: the nearer and the more straight ahead, the higher. Returns 0 if the
// cosine of the angle isn't larger than `leastCosine`.
float fitOf(vec2 start, vec2 place, vec2 direction, float leastCosine) {
  const float distance = glm::distance(start, place);
  const float alignment = distance == 0 ? 0 : glm::dot(direction, (place - start) / distance);
  return alignment > leastCosine ? 1 / std::pow(distance, 2 - alignment) : 0;
}

}  // namespace

bool IsOutOfSight(const Selectable& control) {
  Canvas* const canvas = CanvasOf(control.Object());
  if (!canvas) return false;
  const Camera* camera = canvas->EventCamera();
  const auto corners = RectOf(control).WorldCorners();
  const vec2 lower = flatten(corners[0], camera), upper = flatten(corners[2], camera);
  // Controls in a list or in the world come back into view when they are selected: the list scrolls, or the camera
  // follows them.
  const bool isFollowed = canvas->Root().mode == CanvasMode::World || control.Object().FindAbove<ClipArea>();
  const Rect window = canvas->Root().PixelRect();
  const bool hasLeft =
      glm::any(glm::lessThanEqual(upper, window.Min())) || glm::any(glm::greaterThanEqual(lower, window.Max()));
  if (hasLeft && !isFollowed) return true;
  constexpr vec2 places[] = {{0.5f, 0.5f}, {0.1f, 0.5f}, {0.9f, 0.5f}, {0.5f, 0.1f}, {0.5f, 0.9f}};
  return std::ranges::all_of(places,
                             [&](vec2 part) { return IsCoveredAt(control.Object(), glm::mix(lower, upper, part)); });
}

bool CanBeNavigatedTo(const Selectable* control) {
  if (!control || !IsLive(*control) || control->navigation.mode == NavigationMode::None) return false;
  if (control->IsInteractable()) return true;
  // In a group that allows no input, such as a panel that has faded out, keys can't select anything.
  const auto* advanced = control->Object().Find<AdvancedSelectableNavigation>();
  return advanced && advanced->AllowSelectionWhenNoninteractable && GroupsAllowInput(control->Object());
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

bool AxialSelectionNavigator::IsLetGo(vec2 vector) const { return glm::length(vector) < navVectorDeadzone * letGo; }

Selectable* AxialSelectionNavigator::GetSelectionNavigation(Selectable* current, const InputContext& context) {
  if (Window::Main().KeyboardVisible()) return current;
  if (!current || !IsLive(*current) || current->navigation.mode == NavigationMode::None)
    return context.GetInitialSelection();

  const vec2 vector = MoveVector();
  if (DirectionOf(vector) == MoveDirection::None) {
    if (IsLetGo(vector)) consecutiveMoveCount = 0;
    return current;
  }
  const bool similar = glm::dot(vector, lastMoveVector) > 0;
  if (!mayMove(similar)) return current;
  noteDirection(vector, similar);
  if (!way.empty() && way.back().to.Get() != current) way.clear();
  Selectable* const target = findTarget(*current, vector, context);
  NoteMove(target ? *target : *current);
  if (!target) return current;
  if (leadsBack(vector) && target == way.back().from.Get()) {
    way.pop_back();
  } else {
    way.push_back({current, target, DirectionOf(vector)});
  }
  return target;
}

bool AxialSelectionNavigator::leadsBack(vec2 vector) const {
  return !way.empty() && DirectionOf(-vector) == way.back().by;
}

bool AxialSelectionNavigator::mayMove(bool similar) const {
  if (detector->ButtonWasPressed(horizontalAxis) || detector->ButtonWasPressed(verticalAxis)) return true;
  const float pause = similar && consecutiveMoveCount == 1 ? repeatDelay : 1 / navActionsAllowedPerSecond;
  return Clock::Main().UnscaledTime() > prevActionTime + pause;
}

void AxialSelectionNavigator::NoteMove(const Selectable& reached) {
  lastMove = {Clock::Main().UnscaledTime(), &reached};
}

void AxialSelectionNavigator::noteDirection(vec2 vector, bool similar) {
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

  Selectable* const back = leadsBack(vector) ? way.back().from.Get() : nullptr;
  const bool mayGoBack = std::ranges::count(candidates, back) > 0 && !IsOutOfSight(*back);
  const auto distance = [camera = context.contextCamera.Get()](const Selectable& from, const Selectable& to) {
    return glm::distance(startOf(from, camera), footprintOf(placeOf(to), camera).center);
  };

  while (true) {
    Selectable* const found = choose(source, vector, candidates, context.contextCamera.Get());
    // `back` is the control from which the person came, if this direction leads back there. Usually, `back` is selected
    // again. But if `found` is in the current row and `back` isn't, `found` is selected instead.
    const bool staysInRow = found && &rowOf(*found) == &rowOf(source);
    // In the 3D world, `found` is also selected instead of `back` if it is nearer. Otherwise, the person might never
    // reach `found`, because perhaps no other control leads there.
    const bool passesBy = mayGoBack && standsInWorld(&source) && standsInWorld(back) && found && standsInWorld(found) &&
                          distance(source, *found) < distance(source, *back);
    if (mayGoBack && !passesBy && (!staysInRow || &rowOf(*back) == &rowOf(source))) return back;
    if (!found || !IsOutOfSight(*found)) return found;
    std::erase(candidates, found);
  }
}

Selectable* AxialSelectionNavigator::choose(const Selectable& source, vec2 vector,
                                            const std::vector<Selectable*>& candidates, const Camera* camera) const {
  const vec2 direction = glm::normalize(vector);
  std::vector<Selectable*> inWorld, overScreen;
  std::ranges::partition_copy(candidates, std::back_inserter(inWorld), std::back_inserter(overScreen), standsInWorld);
  const auto byFit = [&](std::vector<Selectable*>& controls) {
    const auto fit = [&](const Selectable* each) {
      return fitOf(startOf(source, camera), footprintOf(placeOf(*each), camera).center, direction, leastCosineInWorld);
    };
    std::erase_if(controls, [&](const Selectable* each) { return fit(each) <= 0; });
    std::ranges::stable_sort(controls, std::ranges::greater(), fit);
  };
  if (standsInWorld(&source)) {
    byFit(inWorld);
    if (!inWorld.empty()) return inWorld.front();
    // There is no control in the world in this direction. Of the controls on the screen that are in this direction,
    // choose the one with the highest InitialSelectionPriority.
    byFit(overScreen);
    return InputContext{.listSelectables = [&] { return overScreen; }}.GetInitialSelection();
  }

  const vec2 cardinal = glm::sign(vector) * (isSideways(vector) ? vec2(1, 0) : vec2(0, 1));
  // Rows of the same list come first. Otherwise, a row that is scrolled out of view would lose to a control that is
  // visible at its position.
  if (const auto* list = isSideways(vector) ? nullptr : source.Object().FindAbove<ClipArea>()) {
    std::vector<Selectable*> rows = candidates;
    std::erase_if(rows, [&](const Selectable* each) { return !each->Object().IsBelow(list->Object()); });
    if (Selectable* found = search(source, preferCardinalDirections ? cardinal : direction, rows, camera)) return found;
  }
  if (preferCardinalDirections)
    if (Selectable* found = search(source, cardinal, candidates, camera)) return found;
  if (Selectable* found = search(source, direction, candidates, camera)) return found;
  byFit(inWorld);
  return inWorld.empty() ? nullptr : inWorld.front();
}

Selectable* AxialSelectionNavigator::search(const Selectable& source, vec2 direction,
                                            const std::vector<Selectable*>& candidates, const Camera* camera) const {
  const vec2 start = startOf(source, camera);
  const Ray ray{vec3(start, 0), vec3(direction, 0)};
  Selectable* found = nullptr;
  float limit = Endless, nearest = Endless;
  for (Selectable* candidate : candidates) {
    // Up and down, the selection moves row by row, to the nearest control of each row.
    const SceneObject& row = rowOf(*candidate);
    const bool asRow = !isSideways(direction) && &row != &rowOf(source);
    const auto [center, extents] = footprintOf(asRow ? row : placeOf(*candidate), camera);
    if (fastAndRectless || !extents || glm::dot(center - start, direction) <= 0) continue;
    const std::optional<float> distance = Bounds{vec3(center, 0), vec3(*extents, 0.5f)}.Hit(ray);
    // For a move up or down, all controls of another row have the same `distance`. The nearest of them is chosen. The
    // vertical distance counts more, so that the nearest line of controls wins if the row contains several.
    const vec2 way = glm::abs(footprintOf(placeOf(*candidate), camera).center - start);
    const float away = way.x + 10 * way.y;
    if (!distance || std::pair(*distance, away) >= std::pair(limit, nearest)) continue;
    limit = *distance;
    nearest = away;
    found = candidate;
  }

  // Searches by the centers of the controls. If the ray has hit a control, this loop only checks whether a control
  // without `extents`, which the ray can't hit, is nearer.
  const bool rayHit = found != nullptr;
  float best = 0;
  for (Selectable* candidate : candidates) {
    const auto [center, extents] = footprintOf(placeOf(*candidate), camera);
    if ((rayHit && extents) || glm::distance(start, center) >= limit) continue;
    const float fit = fitOf(start, center, direction, navVectorDotThreshhold);
    if (fit <= best) continue;
    best = fit;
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
DESCRIBE_RECORD(SelectionRow, void)
DESCRIBE_RECORD(AxialSelectionNavigator, void, MEMBER(repeatDelay, "repeatDelay"),
                MEMBER(navActionsAllowedPerSecond, "navActionsAllowedPerSecond"),
                MEMBER(navVectorDeadzone, "navVectorDeadzone"),
                MEMBER(navVectorDotThreshhold, "navVectorDotThreshhold"),
                MEMBER(preferCardinalDirections, "preferCardinalDirections"),
                MEMBER(fastAndRectless, "fastAndRectless"))

}  // namespace client::ui
