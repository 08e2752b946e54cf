#pragma once

#include <optional>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/ui/event_data.h"

namespace platform {

// Something visible on a canvas, such as a picture or a text. It has one color, and pointers hit its rectangle.
class Graphic : public Drawable {
 public:
  // Whether pointers can hit it; else they reach what is behind.
  bool raycastTarget = true;

  // Returns the graphic's own color or, if none was set, its default color.
  Color Tint() const { return tint ? *tint : usualTint(); }
  const std::optional<Color>& OwnTint() const { return tint; }
  void SetTint(std::optional<Color> color);

  RECORD(Graphic);

 protected:
  virtual Color usualTint() const { return {}; }

 private:
  std::optional<Color> tint;
};

// A graphic that shows nothing: an area that pointers hit.
class HitArea final : public Graphic {
 public:
  RECORD(HitArea);

 private:
  void draw(Painter&) override {}
};

// Returns whether the user can operate the object, according to the canvas groups on it and its ancestors.
bool GroupsAllowInput(const SceneObject& object);
// Returns whether the canvas groups on the object and its ancestors let it stop pointers. If not, pointers pass through
// the object to what is behind it.
bool GroupsStopPointers(const SceneObject& object);

// Adds the graphics that the last frame showed under a point of the screen and that pointers can hit.
void RaycastCanvases(vec2 position, std::vector<PointerHit>& hits);

}  // namespace platform
