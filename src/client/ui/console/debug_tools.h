#pragma once

#include <string>
#include <vector>

#include "client/ui/ui.h"
#include "platform/drawing/drawable.h"
#include "platform/scene/canvas.h"
#include "platform/scene/template.h"
#include "platform/ui/label.h"
#include "platform/ui/layout_groups.h"
#include "platform/ui/toggle.h"

// What developers switch on to see what the client is doing.

namespace client::ui {

// Shows messages on top of everything else, each for `delay` seconds.
class ScreenLogger final : public Component {
 public:
  double delay = 5;
  Ref<Label> label;

  // Shows a message with the logger that the whole program shares. The first call creates this logger.
  static void Log(std::string message);

  RECORD(ScreenLogger);

 private:
  Steps<Wait> show(std::string message);
  void draw();

  std::vector<std::string> msgs;
};

// When a press ends, casts a ray from each camera through the position of the press. Shows the names of all objects
// whose colliders are hit, and logs their full paths.
class RayCastTester final : public Component {
 public:
  RECORD(RayCastTester);

 private:
  void onStart() override;

  Subscription pressing;
};

// Draws the box colliders, the gizmos of components, and the place where the pointer hits a collider, on top of what
// the cameras show. Its object must fill a canvas.
class BoundsRenderer final : public Drawable {
 public:
  RECORD(BoundsRenderer);

 private:
  void onLateUpdate() override { Redraw(); }
  void draw(Painter& painter) override;
};

// One object in the list of the HierarchyInfoRenderer, with a toggle that switches it off and on.
class HierarchyItemRenderer final : public Component {
 public:
  Ref<Label> nameLabel;
  Ref<Toggle> activeToggle;
  Ref<LinearLayout> layoutGroup;
  Ref<CanvasGroup> canvasGroup;

  void SetLinkedSceneObject(SceneObject& object);
  void SetIndent(float pixels) { layoutGroup->padding.left = pixels; }

  RECORD(HierarchyItemRenderer);

 private:
  void onStart() override;
  void onUpdate() override;

  Ref<SceneObject> linkedSceneObject;
  Subscription toggling;
};

// Lists all objects of all scenes, except for the event system and the list itself. The list is updated whenever this
// component is enabled.
class HierarchyInfoRenderer final : public Component {
 public:
  TemplatePtr itemTemplate;
  Ref<SceneObject> itemListParent;

  void Refresh();

  RECORD(HierarchyInfoRenderer);

 private:
  void onEnable() override { Refresh(); }
  void list(SceneObject& object, int depth);

  std::vector<Ref<HierarchyItemRenderer>> itemRenderers;
  std::size_t listed = 0;
};

}  // namespace client::ui
