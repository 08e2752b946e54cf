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

// Functions that find what a person sees on the screen. None of them looks up what the rules ask or offer.

namespace client::match {

// Something that invites a click, and a point at which the pointer reaches it.
struct Sighted {
  Ref<SceneObject> object;
  vec2 point{0};
  bool glows = false;  // if not, it is a button or a toggle that can be used
  // The entity of the nearest view around the object, or nullptr.
  const EntityComponent* entity = nullptr;
  // The name of a control's object and the texts of its labels, in lower case.
  std::string wording;

  bool Says(std::string_view word) const { return wording.find(word) != std::string::npos; }
};

// Returns everything that glows, and all buttons and toggles that can be used, unless they are covered or off the
// screen.
std::vector<Sighted> ChoosableOnScreen();

// A fully open dialog of a lesson or a hint.
struct SightedDialog {
  std::string key;  // key of its text, for pictures and faults
  std::optional<vec2> button;
  Rect area;
};
std::vector<SightedDialog> DialogsOnScreen();
// Returns whether no dialog is opening, closing or moving.
bool DialogsAreAtRest();

// A highlight or an arrow of a lesson.
struct SightedMark {
  std::string name;  // name of the object that it marks
  bool points = false;
  Rect area;
  // Where to press on the object that an arrow points at; nullopt if that is covered.
  std::optional<vec2> point;
};
std::vector<SightedMark> MarksOnScreen();

// Returns the views that show the face of their card, including enlarged and covered ones.
std::vector<const EntityView*> OpenCardFaces();

// Returns the newest prompt of each scope, from the back to the front, without spinners and the dialogs of lessons.
std::vector<IPrompt*> OpenPrompts();
// Returns a name such as "SelectCardPrompt-AmbushSelection".
std::string NameOf(const IPrompt& prompt);

}  // namespace client::match
