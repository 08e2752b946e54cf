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

// Messages over everything else, each for some seconds.
class ScreenLogger final : public Component {
 public:
  double delay = 5;
  Ref<Label> label;

  // Makes the one that all share, at the first message.
  static void Log(std::string message);

  RECORD(ScreenLogger);

 private:
  Steps<Wait> show(std::string message);
  void draw();

  std::vector<std::string> msgs;
};

// Tells what lies under each press when that ends, in the eyes of all cameras; the log gets the whole way to it.
class RayCastTester final : public Component {
 public:
  RECORD(RayCastTester);

 private:
  void onStart() override;

  Subscription pressing;
};

// Draws the boxes that pointers meet, what components draw as gizmos, and where the pointer meets something, over all
// cameras. It fills a canvas.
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

// Lists all objects of all scenes, but for the event system and what belongs to the list itself. The list is made anew
// whenever this is enabled.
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
