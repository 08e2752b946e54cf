#pragma once

#include "client/match/match.h"
#include "platform/geometry.h"
#include "runtime/scene_object.h"

namespace client::match {

// Returns the lower left corner for a box that belongs to `anchor`. The box is placed above the anchor if there is
// room, otherwise below it, otherwise at its side towards the middle of the screen. It keeps a margin from all edges of
// the screen. If it is too large for that, it keeps only the margins at the top and on the right.
vec2 CornerBeside(const Rect& anchor, vec2 box, vec2 screen);

// Places `box` next to `anchor`, at the corner that CornerBeside() returns. The box must be a child of a screen canvas,
// but the anchor may be on any canvas, even one in the world. If there is a panel right above the anchor, the box is
// placed so that it doesn't cover the panel. If the anchor is a card, the box doesn't cover the text of a lesson, as
// long as there is room above or beside that text. If the anchor is a card in a question about a battle, the box goes
// to the lower left corner of the screen, so that the player can see both the battle and the question.
void PlaceBeside(SceneObject& box, const SceneObject& anchor);

// Returns the area of the window that an object on any canvas covers, in pixels. The object of a unit view has no size,
// so the area of its pictures is used.
Rect ScreenAreaOf(const SceneObject& object);

}  // namespace client::match
