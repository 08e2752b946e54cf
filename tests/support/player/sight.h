#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"
#include "client/ui/prompts/prompt.h"
#include "client/ui/views/entity_view.h"
#include "platform/geometry.h"
#include "runtime/scene_object.h"

// What a person sees on the screen. Nothing here looks at the open question.

namespace client::match {

// Something that invites a click, and a point at which the pointer reaches it.
struct Sighted {
  Ref<SceneObject> object;
  vec2 point{0};
  bool glows = false;  // otherwise it is a live control
  // Of the nearest view, or none.
  const EntityComponent* entity = nullptr;
  // In lower case: the name of a control's object, and what its labels say.
  std::string wording;

  bool Says(std::string_view word) const { return wording.find(word) != std::string::npos; }
};

// All that glows, and all buttons and toggles that can be used. What is off the screen or covered is left out.
std::vector<Sighted> ChoosableOnScreen();

// A dialog of a lesson or a hint that stands still.
struct SightedDialog {
  std::string key;  // of its text, for pictures and faults
  std::optional<vec2> button;
  Rect area;
};
std::vector<SightedDialog> DialogsOnScreen();
// No dialog opens, closes or glides.
bool DialogsAreAtRest();

// A highlight or a pointer of a lesson.
struct SightedMark {
  std::string name;  // of what it marks
  bool points = false;
  Rect area;
  // Where a pointer's thing is reached; none where it is covered.
  std::optional<vec2> point;
};
std::vector<SightedMark> MarksOnScreen();

// The views that tell what their card is, also enlarged ones and those that something covers.
std::vector<const EntityView*> OpenCardFaces();

// The newest prompt of each scope, from the back to the front. Spinners and a lesson's dialogs are left out.
std::vector<IPrompt*> OpenPrompts();
// Such as "SelectCardPrompt-AmbushSelection".
std::string NameOf(const IPrompt& prompt);

}  // namespace client::match
