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

// Screen: over everything, in pixels. Camera: in front of a camera, at a distance. World: wherever its object stands.
VORN_ENUM(CanvasMode, Screen, Camera, World);

// When the screen has another shape than the design: all of the design fits, or its width does, or its height.
VORN_ENUM(CanvasFit, All, Width, Height);

// The surface on which rectangles are laid out and drawn. The outermost canvas of a tree fits its rectangle to the
// screen (unless it stands in the world), in units of a design of `designSize`: what is 100 units high there takes the
// same part of every screen.
class Canvas final : public Component {
 public:
  CanvasMode mode = CanvasMode::Screen;
  Ref<Camera> camera;  // for CanvasMode::Camera; without one it is drawn as CanvasMode::Screen
  float planeDistance = 100;
  int sortingLayer = 0;
  int sortingOrder = 0;
  // A canvas within another one is drawn in its place in the tree, unless this gives it an order of its own.
  bool overrideSorting = false;

  vec2 designSize{1920, 1080};
  CanvasFit fit = CanvasFit::All;

  // Pixels of the screen for one unit.
  float Scale() const;
  // Its part of the window.
  Rect PixelRect() const;
  // The outermost canvas above it, or itself.
  Canvas& Root();
  // The camera that shows it: none for one that is drawn over everything.
  Camera* EventCamera();

  RECORD(Canvas);

  // Fits its rectangle to the screen, where it is the outermost one. Done once a frame, before OnLayout.
  void Fit();

 private:
  void onEnable() override { Fit(); }

  const Listed<Canvas> listed{*this};
};

// Fades everything below it, and says whether it takes part in input.
class CanvasGroup final : public Component {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;
  bool ignoreParentGroups = false;

  RECORD(CanvasGroup);
};

// Cuts off what lies below it in the tree and outside of its rectangle.
class ClipArea final : public Component {
 public:
  RECORD(ClipArea);
};

// The nearest canvas above an object, or on it; none off canvases.
Canvas* CanvasOf(const SceneObject& object);

// A point of the screen on the plane of an object that is on a canvas, in the object's own space; none when the
// canvas's camera doesn't see the plane there.
std::optional<vec2> ScreenToLocal(const SceneObject& object, vec2 screenPoint);
// Whether a point of the screen lies in the object's rectangle.
bool ContainsScreenPoint(const SceneObject& object, vec2 screenPoint);

// What the last frame showed on canvases, in the order of drawing: the last one lies on top.
std::vector<Drawable*> DrawnOnCanvases();

}  // namespace platform
