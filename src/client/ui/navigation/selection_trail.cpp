/*
 * Remembers which controls were pressed on each screen and offers them for selection when that
 * screen is built again. A starting screen enters itself in the trail, turns the stored places
 * back into controls, and puts them ahead of its configured initial selections. From then on it
 * notes each press below it. Places are stored as names and counts, not pointers, since the old
 * objects may be gone.
 */
#include "client/ui/navigation/selection_trail.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/navigation/create_input_context.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// `control` must be below `screen`, because the climb ends only there. The third child named Row
// becomes {Row, 2}, and each step is put in front so that the path reads from the top down.
SelectionTrail::Place placeOf(const SceneObject& control, const SceneObject& screen) {
  SelectionTrail::Place place;
  for (const SceneObject* object = &control; object != &screen; object = object->Parent()) {
    const auto& siblings = object->Parent()->Children();
    const auto before = std::count_if(siblings.begin(), siblings.begin() + object->SiblingIndex(),
                                      [&](const auto& each) { return each->Name() == object->Name(); });
    place.insert(place.begin(), {object->Name(), before});
  }
  return place;
}

// Returns the control at `place`, or nullptr if the screen has changed and has no control there now.
Selectable* controlAt(const SelectionTrail::Place& place, const SceneObject& screen) {
  const SceneObject* object = &screen;
  for (const auto& [name, before] : place) {
    const SceneObject* next = nullptr;
    // `passed` counts only children with the right name, since the && skips the increment for
    // others. It then moves beyond `before`, so no later sibling can match.
    for (std::size_t passed = 0; const auto& child : object->Children())
      if (child->Name() == name && passed++ == before) next = child.get();
    if (!next) return nullptr;
    object = next;
  }
  return object->Find<Selectable>();
}

}  // namespace

// With stops A, B and C, entering A drops B and C and returns A's presses. Entering B after that
// starts with an empty list.
std::vector<SelectionTrail::Place> SelectionTrail::Enter(const std::string& screen) {
  const auto known = std::ranges::find(stops, screen, &Stop::screen);
  if (known == stops.end()) {
    stops.push_back({screen, {}});
  } else {
    stops.erase(known + 1, stops.end());
  }
  return stops.back().pressed;
}

// Removing an equal place first keeps the list free of duplicates: pressing X, Y and X again
// leaves X, Y. A press before the first Enter() is ignored.
void SelectionTrail::Note(Place pressed) {
  if (stops.empty()) return;
  std::vector<Place>& all = stops.back().pressed;
  std::erase(all, pressed);
  all.insert(all.begin(), std::move(pressed));
}

void SelectionTrailStop::onStart() {
  auto* const trail = FindOnEventSystem<SelectionTrail>();
  if (!trail) return;
  std::vector<Ref<Selectable>> before;
  for (const SelectionTrail::Place& place : trail->Enter(Object().Name()))
    if (Selectable* control = controlAt(place, Object())) before.emplace_back(control);
  // The configured priorities stay behind the remembered controls and serve when none of those can
  // be selected.
  auto& preferred = OrThrow(Object().Find<CreateInputContext>()).initialSelectionPriority;
  preferred.insert(preferred.begin(), before.begin(), before.end());
  presses =
      EventSystem::Current()->OnPress.Listen([this, trail = Ref<SelectionTrail>(trail)](const SceneObject& pressed) {
        // The pressed object may be a part of a control, such as its label, so this climbs to the
        // control. The IsBelow() test keeps presses on other screens out and meets the
        // precondition of placeOf().
        const auto* control = pressed.FindAbove<Selectable>();
        if (trail && control && control->Object().IsBelow(Object())) trail->Note(placeOf(control->Object(), Object()));
      });
}

DESCRIBE_RECORD(SelectionTrail, void)
DESCRIBE_RECORD(SelectionTrailStop, void)

}  // namespace client::ui
