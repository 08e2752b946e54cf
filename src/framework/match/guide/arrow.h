#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/input/press.h"
#include "foundation/messages/client_events.h"
#include "foundation/util/ordered_map.h"
#include "framework/match/match.h"
#include "platform/scene/canvas.h"

namespace platform {
class Label;
class Particles;
}  // namespace platform

namespace framework::match {

using ArrowID = ID<struct ArrowIDKind>;

// An arrow from the first of these entities to the last. With a single one it comes from where the scene has it begin.
struct ShowArrow final : ClientAction {
  std::vector<EntityID> EntityIDs;
  ArrowID Handle;
  std::string AdditionalParams;  // "reticle": the goal is marked as well
  std::shared_ptr<LocalizableText> Label;
  std::int64_t WaitMilliseconds = 0;
  OrderedMap<std::string, std::string> Kwargs;

  DESCRIBED(ShowArrow);
};

struct HideArrow final : ClientAction {
  ArrowID Handle;

  HideArrow() = default;
  explicit HideArrow(ArrowID handle) : Handle(handle) {}
  DESCRIBED(HideArrow);
};

// Nothing more is shown until the player has pressed somewhere.
struct WaitForMouse final : ClientAction {
  DESCRIBED(WaitForMouse);
};

// Points from one place of the screen to another, with a body that stretches and a tail that fades. Lengths are in the
// units of its canvas.
class UIArrow final : public Component {
 public:
  // The whole; what is turned, from the tail on; the point, which is moved to the end.
  Ref<SceneObject> arrowRoot, rotationRoot, headRoot;
  Ref<CanvasGroup> head, tailGroup;
  // Marks the goal in place of the point.
  Ref<CanvasGroup> reticle;
  Ref<Particles> reticleEmitter;
  float reticleFadeDuration = 0.25f;
  // Cuts the body, which is longer, and may be stretched.
  Ref<SceneObject> bodyMask;
  float maskHeightOffset = -120;
  float bodyStretchZeroLength = 250, bodyStretchOneLength = 750, maxUnstretchedBodyLength = 512;
  float tailAlphaZeroLength = 120, tailAlphaOneLength = 240;

  // Pixels of the window.
  void Show(vec2 source, vec2 target, bool showReticle);
  void Hide();

  RECORD(UIArrow);

 private:
  void onAwake() override { Hide(); }
  void onLateUpdate() override;
  void stretchBody(float length) const;

  bool showHead = true;
  bool reticleIsShown = false;
  bool previousShow = false;
};

// The service that shows the arrows that the rules ask for, one at a time: the newest.
class ArrowPresenter final : public Component {
 public:
  Ref<UIArrow> arrow;
  // Stands in the middle of the arrow, where that has a label.
  Ref<SceneObject> sign;
  Ref<Label> label;
  // Where an arrow comes from that has a goal only.
  Ref<SceneObject> origin;

  void Add(const ShowArrow& shown);
  void Remove(ArrowID handle) { arrows.erase(handle); }

  RECORD(ArrowPresenter);

 private:
  struct ArrowData {
    std::vector<EntityID> entities;
    std::string label;
    bool hasReticle = false;
    double showsAt = 0;
  };

  void onLateUpdate() override;
  bool point(const ArrowData& data);

  OrderedMap<ArrowID, ArrowData> arrows;
};

// For trying an arrow: it follows each press, outside of a match. With the left Control key it has a reticle.
class UIArrowTester final : public Component {
 public:
  RECORD(UIArrowTester);

 private:
  void onStart() override;
  void onUpdate() override;

  PressPtr activePress;
};

void RegisterArrowMessages();

}  // namespace framework::match
