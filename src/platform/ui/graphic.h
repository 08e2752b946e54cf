#pragma once

#include <optional>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/ui/event_data.h"

namespace platform {

// Something that can be seen on a canvas and has one colour: a picture, a text. Pointers hit its rectangle.
class Graphic : public Drawable {
 public:
  // Whether pointers can hit it; else they reach what is behind.
  bool raycastTarget = true;

  // Without a colour of its own it has its usual one.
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

// Whether the groups above an object let it take part in input, and stop pointers.
bool GroupsAllowInput(const SceneObject& object);
bool GroupsStopPointers(const SceneObject& object);

// Adds the graphics that the last frame showed under a point of the screen and that pointers can hit.
void RaycastCanvases(vec2 position, std::vector<PointerHit>& hits);

}  // namespace platform
