/*
 * Once per frame, offers an update to the selected object, turns the bound axes and buttons into
 * move, submit and cancel events for it, and then follows the pointers. Navigation reads the
 * bindings that activation loads, so activation must come first. The number and time of the last
 * moves carry over between frames and pace the repeats.
 */
#include "platform/ui/pointer_module.h"

#include <algorithm>
#include <cmath>

#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/selectable.h"
#include "runtime/clock.h"

namespace platform {
namespace {

// Less than this is no direction. A direction that is held moves once, again after a while, then steadily.
constexpr float deadZone = 0.6f;
constexpr double firstRepeat = 0.5;
constexpr double nextRepeats = 0.1;

}  // namespace

void PointerModule::Activate() {
  bindings = InputBindings::Main();
  if (!events().Selected()) events().Select(events().firstSelected.Get());
}

void PointerModule::Process() {
  EventData update;
  Send(events().Selected(), &SelectedUpdateHandler::SelectedUpdated, update);
  // An object that marks the update as used keeps the keys to itself for this frame. The pointers
  // are followed regardless.
  if (!update.used && events().sendsNavigationEvents) navigate();
  pointers.Follow(events());
}

bool PointerModule::IsPointerOverObject(int pointerID) const {
  const PointerData* pointer = pointers.Find(pointerID);
  return pointer && pointer->entered;
}

void PointerModule::navigate() {
  const InputState& input = Platform::Main().Input();
  const double now = runtime::Clock::Main().UnscaledTime();
  const vec2 way(bindings->Axis(input, "Horizontal"), bindings->Axis(input, "Vertical"));
  // A direction held from 0 s moves at about 0, 0.5, 0.6 and 0.7 s. Letting go resets the count,
  // so the next push moves at once.
  if (glm::length(way) < deadZone) {
    moves = 0;
  } else if (moves == 0 || now >= lastMove + (moves == 1 ? firstRepeat : nextRepeats)) {
    ++moves;
    lastMove = now;
    if (!events().Selected()) {
      // The first move only shows where one is.
      const std::vector<Selectable*> all = Selectable::All();
      const auto first = std::ranges::find_if(all, [](const Selectable* each) {
        return each->IsInteractable() && each->navigation.mode != NavigationMode::None;
      });
      SceneObject* const wanted = events().firstSelected.Get();
      events().Select(wanted && wanted->ActiveInHierarchy() ? wanted
                      : first == all.end()                  ? nullptr
                                                            : &(*first)->Object());
    } else {
      MoveData move;
      move.vector = way;
      // An exact diagonal counts as vertical: (0.7, 0.7) moves up.
      const bool sideways = std::abs(way.x) > std::abs(way.y);
      move.direction = sideways ? (way.x > 0 ? MoveDirection::Right : MoveDirection::Left)
                                : (way.y > 0 ? MoveDirection::Up : MoveDirection::Down);
      Send(events().Selected(), &MoveHandler::Moved, move);
    }
  }

  EventData data;
  // The selection is looked up again for each event, because a handler may have changed it.
  if (bindings->Pressed(input, "Submit")) Send(events().Selected(), &SubmitHandler::Submitted, data);
  if (bindings->Pressed(input, "Cancel")) Send(events().Selected(), &CancelHandler::Canceled, data);
}

DESCRIBE_RECORD(PointerModule, void)

}  // namespace platform
