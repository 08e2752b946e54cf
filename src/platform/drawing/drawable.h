#pragma once

#include <memory>
#include <string>

#include "foundation/json/class_info.h"
#include "platform/drawing/shader_values.h"
#include "platform/geometry.h"
#include "runtime/component.h"

namespace platform {

class Painter;

// A component that can be seen. Below a canvas it belongs to that canvas, and the order of the tree is the order of
// drawing: a parent before its children, these from first to last. Elsewhere it stands in the world, and cameras draw
// it by sorting layer, then order, then from far to near.
class Drawable : public Component {
 public:
  Drawable();
  ~Drawable() override;

  int sortingLayer = 0;
  int sortingOrder = 0;

  // It came with a bundle: see PublishedLimits::Work.
  bool isPublished = false;

  // It looks different from now on: draw() is called once more before the next frame is shown. Moving, turning,
  // scaling, fading and hiding it cost no redrawing and need no call; another size of its rectangle redraws by itself.
  void Redraw() { drawn = false; }

  // A value by which it is drawn: see shader_values.h.
  void SetShaderValue(const std::string& name, vec4 value);
  vec4 ShaderValue(const std::string& name, vec4 otherwise = vec4(0)) const;

  // Where it could be seen in the last frame, in pixels of the window: all of the window, less what clip areas above it
  // cut off.
  const Rect& VisibleArea() const { return visibleArea; }

  RECORD(Drawable);

 protected:
  // Says what it looks like, in the space of its object. Nothing of the painter may be kept.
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
