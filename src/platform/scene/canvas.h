#pragma once

#include <optional>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "platform/drawing/drawable.h"
#include "platform/geometry.h"
#include "platform/scene/camera.h"
#include "platform/ui/live.h"
#include "runtime/component.h"
#include "runtime/ref.h"

namespace platform {

// Where a canvas is drawn. Screen: over everything, in pixels. Camera: in front of a camera, at `planeDistance`. World:
// where its object stands.
VORN_ENUM(CanvasMode, Screen, Camera, World);

// A canvas is designed for a screen of the size `designSize`. If the real screen has another aspect ratio, this decides
// what is made to fit the screen: the whole design, its width, or its height.
VORN_ENUM(CanvasFit, All, Width, Height);

// The surface on which rectangles are laid out and drawn. The outermost canvas of a tree fits its rectangle to the
// screen, unless it stands in the world.
//
// Lengths are in units, not in pixels. A screen with the aspect ratio of `designSize` is always that many units wide
// and high, whatever its resolution. So 100 units take the same part of every such screen.
class Canvas final : public Component {
 public:
  CanvasMode mode = CanvasMode::Screen;
  // For CanvasMode::Camera; without a camera, the canvas is drawn as CanvasMode::Screen. For CanvasMode::World,
  // pointers hit the canvas through this camera or, without one, through Camera::Main().
  Ref<Camera> camera;
  float planeDistance = 100;
  int sortingLayer = 0;
  int sortingOrder = 0;
  // Whether a canvas within another one is drawn by its own sorting layer and order. If not, it is drawn in its place
  // in the tree.
  bool overrideSorting = false;

  vec2 designSize{1920, 1080};
  CanvasFit fit = CanvasFit::All;

  // Returns how many pixels of the screen one unit has; 1 for a canvas in the world.
  float Scale() const;
  // Returns the canvas's part of the window.
  Rect PixelRect() const;
  // Returns the outermost canvas above this one in the tree, or this one itself.
  Canvas& Root();
  // Returns the camera that shows the canvas; nullptr if it is drawn over everything.
  Camera* EventCamera();

  RECORD(Canvas);

  // Fits the rectangle of an outermost canvas to the screen. Called when the canvas is enabled, and in each frame
  // before Platform::OnLayout.
  void Fit();

 private:
  void onEnable() override { Fit(); }

  const Listed<Canvas> listed{*this};
};

// Fades its object and everything below it in the tree, and decides whether they take part in input.
class CanvasGroup final : public Component {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;
  bool ignoreParentGroups = false;

  RECORD(CanvasGroup);
};

// Cuts off the parts of the objects below it in the tree that lie outside of its own rectangle. Canvases with
// `overrideSorting` aren't cut off.
class ClipArea final : public Component {
 public:
  RECORD(ClipArea);
};

// Returns the canvas on an object or, if it has none, the nearest one above it in the tree. Returns nullptr if there is
// none.
Canvas* CanvasOf(const SceneObject& object);

// Returns the point on an object's plane that is visible at a point of the screen. The result is in the object's own
// space. Returns nullopt if the camera of the object's canvas doesn't see the plane there.
std::optional<vec2> ScreenToLocal(const SceneObject& object, vec2 screenPoint);
// Returns whether a point of the screen lies in the object's rectangle.
bool ContainsScreenPoint(const SceneObject& object, vec2 screenPoint);

// Returns the drawables that the last frame had on canvases, in the order of drawing: the last one lies on top.
std::vector<Drawable*> DrawnOnCanvases();

}  // namespace platform
