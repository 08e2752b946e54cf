#pragma once

#include <memory>
#include <string>

#include "foundation/json/class_info.h"
#include "platform/drawing/shader_values.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {

class Painter;

// A component that can be seen. Within the tree of a canvas it belongs to that canvas, and is drawn in the order of the
// tree: a parent before its children, and these from first to last. Elsewhere it stands in the world, and cameras draw
// it by sorting layer, then sorting order, then from far to near.
class Drawable : public Component {
 public:
  Drawable();
  ~Drawable() override;

  int sortingLayer = 0;
  int sortingOrder = 0;

  // Whether this is content of a Bundle, whose drawing is limited: see PublishedLimits::Work.
  bool isPublished = false;

  // Call this when the look has changed: draw() is called again before the drawable is next shown. Moving, turning,
  // scaling, fading and hiding the object need no call and no redrawing. A new size of its rectangle redraws it
  // automatically.
  void Redraw() { drawn = false; }

  // Sets a named value that changes how it is drawn: see shader_values.h.
  void SetShaderValue(const std::string& name, vec4 value);
  vec4 ShaderValue(const std::string& name, vec4 otherwise = vec4(0)) const;

  // Returns the part of the window, in pixels, in which a drawable on a canvas could be seen in the last frame. Clip
  // areas above it in the tree cut off the rest.
  const Rect& VisibleArea() const { return visibleArea; }

  RECORD(Drawable);

 protected:
  // Draws the drawable, in the space of its object. Must not keep a reference to the painter.
  virtual void draw(Painter& painter) = 0;

 private:
  friend class Renderer;
  struct Cache;

  bool drawn = false;
  ShaderValues shaderValues;
  Rect visibleArea;
  std::unique_ptr<Cache> cache;
};

}  // namespace platform
