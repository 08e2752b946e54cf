#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "platform/drawing/drawable.h"
#include "platform/drawing/output.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "runtime/ref.h"

namespace platform {

class TextureStore;

// Draws everything that can be seen, once a frame.
//
// The shapes of a drawable are kept until it is redrawn, and their places on the screen until it or its camera moves. A
// frame is a list of such shapes. Without a graphics card, only the parts of the window in which it differs from the
// last frame are painted again.
class Renderer {
 public:
  explicit Renderer(Output& output);
  ~Renderer();

  // Paints the frame, and returns whether it differs from the last one. What can't be drawn sharply in time becomes
  // sharp in later frames.
  bool Draw(ivec2 windowSize);
  // Paints the whole frame, however long it takes until everything is sharp.
  void DrawSharp(ivec2 windowSize);
  // Finds out what a frame would show on canvases, and where, without painting it.
  void Arrange(ivec2 windowSize);
  // See LargePicture::IsAwaited().
  bool AwaitsPicture() const;
  // Makes the next frame be painted as a whole.
  void Forget() { last.clear(); }

  const std::vector<Ref<Drawable>>& OnCanvases() const { return onCanvases; }

  // Part of a frame: a drawable as one camera sees it.
  struct View;

 private:
  struct Lens;
  struct Item {
    Drawable* drawable;
    float alpha;
    Rect clip;
  };
  // A unit of sorting: a drawable in the world, or a canvas with everything that it shows.
  struct Group {
    Canvas* canvas = nullptr;
    Camera* camera = nullptr;  // the only one that shows it, or nullptr
    bool overEverything = false;
    int layer = 0;
    int sortingLayer = 0;
    int sortingOrder = 0;
    float distance = 0;
    vec3 position{0};
    std::vector<Item> items;
  };

  void compose(ivec2 windowSize);
  void gather();
  void gatherWorld(SceneObject& object);
  void gatherCanvas(SceneObject& object, std::size_t group, float alpha, Rect clip, const Lens& lens);
  std::size_t addGroup(const Component& component, int sortingLayer, int sortingOrder);
  std::size_t addCanvas(Canvas& canvas);
  void showVisible(const Lens& lens);
  void show(const Group& group, const Lens& lens);
  void clear(const Rect& area, Color color);
  bool isAffordable(const Drawable& drawable);
  View& viewOf(Drawable& drawable, const Lens& lens, float alpha);
  std::vector<Rect> changes() const;
  Lens lensOf(Camera* camera) const;

  Output& output;
  std::unique_ptr<TextureStore> textures;
  const std::int64_t id;  // stored in each View, because its textures are only for this renderer
  vec2 window{0};
  bool painting = true;
  double publishedWork = 0;  // pixels read or painted in this frame for downloaded content: see PublishedLimits::Work
  bool isOverBudget = false;

  // The lists are kept between frames to reuse their memory.
  std::vector<Group> groups;
  std::size_t groupCount = 0;
  std::vector<const Group*> visible;
  std::vector<Layer> current;
  std::vector<Layer> last;
  std::vector<Ref<Drawable>> onCanvases;
  std::size_t onCanvasesCount = 0;
};

}  // namespace platform
