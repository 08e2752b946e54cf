/*
 * Keeps the interaction state of a control and decides where directional navigation leads. Presses
 * and hovering set flags, which State() combines with the canvas groups and the event system's
 * current selection; being selected is not stored here. A move goes from Moved() to Neighbour(),
 * which applies the navigation mode and either follows an explicit link or lets Search() score the
 * live controls by angle and distance.
 */
#include "platform/ui/selectable.h"

#include <limits>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/graphic.h"

namespace platform {
namespace {

// How long a control looks pressed after a press with a key, in seconds.
constexpr double keyPressTime = 0.1;

vec3 directionOf(MoveDirection direction) {
  switch (direction) {
    case MoveDirection::Left:
      return {-1, 0, 0};
    case MoveDirection::Up:
      return {0, 1, 0};
    case MoveDirection::Right:
      return {1, 0, 0};
    case MoveDirection::Down:
      return {0, -1, 0};
    case MoveDirection::None:
      break;
  }
  return vec3(0);
}

vec3 centerOf(const Component& component) {
  Transform& transform = TransformOf(component);
  return transform.Rectangle() ? transform.PointToWorld(vec3(transform.Rectangle()->Area().Center(), 0))
                               : transform.Position();
}

}  // namespace

std::vector<Selectable*> Selectable::All() {
  std::vector<Selectable*> live;
  for (Selectable* each : Listed<Selectable>::All())
    if (IsLive(*each)) live.push_back(each);
  return live;
}

bool Selectable::IsInteractable() const { return interactable && GroupsAllowInput(Object()); }

// A control that can no longer be used stays selected. If another control were selected instead, the next key would
// press one that the user hasn't chosen.
void Selectable::SetInteractable(bool on) { interactable = on; }

ControlState Selectable::State() const {
  if (!IsInteractable()) return ControlState::Disabled;
  // Pressed is tested before Selected because a left press usually selects the control too, which
  // would otherwise hide the pressed look.
  if (pressed) return ControlState::Pressed;
  const EventSystem* events = EventSystem::Current();
  if (events && events->Selected() == &Object()) return ControlState::Selected;
  return hovered ? ControlState::Highlighted : ControlState::Normal;
}

void Selectable::PointerPressed(PointerData& pointer) {
  if (pointer.button != PointerData::Button::Left || !IsInteractable()) return;
  pressed = true;
  EventSystem* events = EventSystem::Current();
  if (events && navigation.mode != NavigationMode::None) events->Select(&Object());
}

void Selectable::PointerReleased(PointerData& pointer) {
  // Interactability isn't checked here, so a control that is switched off while held still drops
  // its pressed state.
  if (pointer.button == PointerData::Button::Left) pressed = false;
}

void Selectable::onDisable() { hovered = pressed = false; }

void Selectable::showPress() { Start(pressForMoment()); }

// Runs as a coroutine: the flag stays set across the wait, and State() reports Pressed meanwhile
// if the control is interactable.
Steps<Wait> Selectable::pressForMoment() {
  pressed = true;
  co_yield runtime::RealSeconds{keyPressTime};
  pressed = false;
}

void Selectable::Moved(MoveData& move) {
  Selectable* next = Neighbour(move.direction);
  EventSystem* events = EventSystem::Current();
  // An explicit link can name a control that isn't live, so this is checked here too. Without a
  // target, the move stays unused.
  if (!next || !events || !IsLive(*next)) return;
  events->Select(&next->Object());
  move.used = true;
}

Selectable* Selectable::Neighbour(MoveDirection direction) const {
  if (direction == MoveDirection::None) return nullptr;
  const bool sideways = direction == MoveDirection::Left || direction == MoveDirection::Right;
  switch (navigation.mode) {
    case NavigationMode::None:
      return nullptr;
    case NavigationMode::Horizontal:
      return sideways ? Search(directionOf(direction)) : nullptr;
    case NavigationMode::Vertical:
      return sideways ? nullptr : Search(directionOf(direction));
    case NavigationMode::Automatic:
      return Search(directionOf(direction));
    case NavigationMode::Explicit:
      break;
  }
  // The direction's number is the index, so this order must match MoveDirection. None has already
  // returned above and never gets here.
  const Ref<Selectable>* const neighbours[] = {&navigation.left, &navigation.up, &navigation.right, &navigation.down};
  return neighbours[static_cast<int>(direction)]->Get();
}

Selectable* Selectable::Search(vec3 direction) const {
  Transform& transform = TransformOf(*this);
  // The search starts from the control's edge in this direction, not from its middle.
  vec3 start = centerOf(*this);
  if (RectTransform* rect = transform.Rectangle()) {
    const vec3 local = glm::inverse(transform.Rotation()) * direction;
    // The minimum of 1 keeps the divisions below valid for a rectangle without width or height.
    const vec2 size = glm::max(rect->Size(), vec2(1));
    // Dividing by `reach` stretches the direction until it meets the border. For a size of 100 by
    // 40 and a move to the right, reach is 1 / 100 * 2 = 0.02, and 1 / 0.02 = 50 is the distance
    // from the center to the right edge.
    const float reach = std::max(std::abs(local.x) / size.x, std::abs(local.y) / size.y) * 2;
    if (reach > 0) start = transform.PointToWorld(vec3(rect->Area().Center() + vec2(local) / reach, 0));
  }
  Selectable* nearest = nullptr;
  float best = 0;
  for (Selectable* each : Listed<Selectable>::All()) {
    if (each == this || !IsLive(*each) || each->navigation.mode == NavigationMode::None || !each->IsInteractable())
      continue;
    const vec3 way = centerOf(*each) - start;
    const float along = glm::dot(direction, way);
    // Both count: lying straight ahead, and being near.
    const float away = glm::length(way);
    // For a direction of length 1, this is the squared cosine of the angle divided by the
    // distance. A control 100 units straight ahead scores 0.01 and beats one 60 units away at 45
    // degrees, with 0.5 / 60 = 0.0083. Controls beside or behind score 0 and are never chosen,
    // which also avoids dividing by a distance of 0.
    const float score = along > 0 ? along * along / (away * away * away) : 0;
    // On a tie, the control that was listed earlier stays.
    if (score <= best) continue;
    best = score;
    nearest = each;
  }
  return nearest;
}

DESCRIBE_RECORD(Navigation, void, MEMBER(mode, "mode"), MEMBER(left, "left"), MEMBER(up, "up"), MEMBER(right, "right"),
                MEMBER(down, "down"))
DESCRIBE_RECORD(Selectable, void, PROPERTY(Interactable, SetInteractable, "interactable"),
                MEMBER(navigation, "navigation"), OPERATION(SetInteractable, "SetInteractable"))

}  // namespace platform
