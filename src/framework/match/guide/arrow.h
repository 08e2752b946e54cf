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

// Shows an arrow from the first entity in `EntityIDs` to the last. If there is only one entity, the arrow begins at the
// `origin` of the ArrowPresenter.
struct ShowArrow final : ClientAction {
  std::vector<EntityID> EntityIDs;
  ArrowID Handle;
  std::string AdditionalParams;  // with "reticle", the target is marked as well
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

// Makes the actions after it wait until the player has pressed anywhere on the screen, or the button "Submit".
struct WaitForMouse final : ClientAction {
  DESCRIBED(WaitForMouse);
};

// An arrow from one place on the screen to another. Its body stretches with the distance, and its tail fades if the
// distance is short. Lengths are in the units of its canvas.
class UIArrow final : public Component {
 public:
  // `arrowRoot` contains the whole arrow. `rotationRoot` is placed at the start of the arrow and turned towards the
  // target. `headRoot` is moved to the end of the arrow.
  Ref<SceneObject> arrowRoot, rotationRoot, headRoot;
  Ref<CanvasGroup> head, tailGroup;
  // Marks the target. It replaces the head if the arrow is short.
  Ref<CanvasGroup> reticle;
  Ref<Particles> reticleEmitter;
  float reticleFadeDuration = 0.25f;
  // The visible part of the arrow's body, which grows with the arrow. If it is longer than `bodyStretchZeroLength`, its
  // picture is stretched.
  Ref<SceneObject> bodyMask;
  float maskHeightOffset = -120;
  float bodyStretchZeroLength = 250, bodyStretchOneLength = 750, maxUnstretchedBodyLength = 512;
  float tailAlphaZeroLength = 120, tailAlphaOneLength = 240;

  // Both points are in pixels of the window.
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
  // The sign in the middle of the arrow. Hidden if the arrow has no label.
  Ref<SceneObject> sign;
  Ref<Label> label;
  // The start of arrows that have only a target.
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

// For testing an arrow outside of a match: the arrow follows each press, and has a reticle while the left Control key
// is held.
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
