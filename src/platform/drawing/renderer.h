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

// Draws all that can be seen, once a frame.
//
// What a drawable said of itself is kept until it says something else, and where that lies on the screen until it or
// its camera moves. A frame is a list of such pieces. It is compared with the last one, and only the parts of the
// window in which they differ are drawn anew: where nothing changed, nothing is drawn.
class Renderer {
 public:
  explicit Renderer(Output& output);
  ~Renderer();

  // Answers whether anything is different from the last frame. What isn't sharp in time becomes so in later frames.
  bool Draw(ivec2 windowSize);
  // Draws all of the frame, however long it takes until all is sharp.
  void DrawSharp(ivec2 windowSize);
  // Only finds out what a frame would show on canvases, and where.
  void Arrange(ivec2 windowSize);
  // See LargePicture::IsAwaited().
  bool AwaitsPicture() const;
  // Has the next frame drawn as a whole.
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
  // What is sorted as one: a drawable in the world, or a canvas with all that it shows.
  struct Group {
    Canvas* canvas = nullptr;
    Camera* camera = nullptr;  // the only one that shows it; else all do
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
  const std::int64_t id;  // no other renderer's textures can be used
  vec2 window{0};
  bool painting = true;
  double publishedWork = 0;  // that this frame has taken so far
  bool isOverBudget = false;

  // Kept between frames, so that their memory is.
  std::vector<Group> groups;
  std::size_t groupCount = 0;
  std::vector<const Group*> visible;
  std::vector<Layer> current;
  std::vector<Layer> last;
  std::vector<Ref<Drawable>> onCanvases;
  std::size_t onCanvasesCount = 0;
};

}  // namespace platform
