/*
 * Shows an arrow between two points of the screen, on request of match messages. The commands for
 * showing and hiding only change the presenter's table of arrows and end at once. In each late
 * update, the presenter chooses one entry, turns its entities into screen points and passes them
 * to UIArrow::Show(). That call lays out the parts immediately, while the head and the reticle
 * fade in UIArrow::onLateUpdate(). Outside a match, UIArrowTester drives an arrow with the pointer
 * instead.
 */
#include "framework/match/guide/arrow.h"

#include <algorithm>

#include "client/core/scene/directions.h"
#include "client/core/scene/or_throw.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/layout/canvas_space.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "framework/match/cutscenes/pieces.h"
#include "platform/animation/particles.h"
#include "platform/app.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace framework::match {
namespace {

// Returns how far `value` has come from `zero` to `one`, limited to 0 to 1: 150 between 100 and
// 200 gives 0.5. Equal or reversed limits give 1, which also avoids a division by zero.
float between(float value, float zero, float one) {
  return one > zero ? std::clamp((value - zero) / (one - zero), 0.0f, 1.0f) : 1.0f;
}

class ShowArrowCommand final : public Command {
 public:
  explicit ShowArrowCommand(std::shared_ptr<ShowArrow> message) : message(std::move(message)) {}

 private:
  Steps<Wait> execute() override {
    // The arrow stays in the table until a HideArrow with the same handle removes it.
    if (auto* arrows = Finder::TryFind<ArrowPresenter>()) arrows->Add(*message);
    co_return;
  }

  const std::shared_ptr<const ShowArrow> message;
};

class HideArrowCommand final : public Command {
 public:
  explicit HideArrowCommand(const HideArrow& message) : handle(message.Handle) {}

 private:
  Steps<Wait> execute() override {
    if (auto* arrows = Finder::TryFind<ArrowPresenter>()) arrows->Remove(handle);
    co_return;
  }

  const ArrowID handle;
};

class WaitForMouseCommand final : public Command {
 public:
  explicit WaitForMouseCommand(const WaitForMouse&) {}

 private:
  Steps<Wait> execute() override {
    auto* const input = Finder::TryFind<InputManager>();
    if (!input) co_return;
    // The press that has led to this command doesn't count.
    co_yield NextFrame{};
    // The services are looked up anew at each check, since they may go away during the wait. If
    // the input or the match is gone, the wait ends, as no press could end it any more.
    co_yield runtime::Until{[] {
      auto* now = Finder::TryFind<InputManager>();
      const auto* keys = FindOnEventSystem<InputDetector>();
      return !now || !Finder::TryFind<KavonMatchHub>() || now->AnyPressStarted() ||
             (keys && keys->ButtonWasPressed("Submit"));
    }};
  }
};

}  // namespace

void UIArrow::Hide() {
  arrowRoot->SetActive(false);
  // The next Show() then counts as a first appearance and sets the opacities without a fade.
  previousShow = false;
}

void UIArrow::Show(vec2 source, vec2 target, bool showReticle) {
  Canvas& canvas = OrThrow(CanvasOf(Object()));
  // Both points are converted to canvas units first, because the lengths below are compared with
  // settings of the layout.
  const vec2 from = UGUIUtil::ScreenPointToCanvasPoint(source, canvas);
  const vec2 to = UGUIUtil::ScreenPointToCanvasPoint(target, canvas);
  const vec2 way = to - from;
  const float length = glm::length(way);
  RectOf(*rotationRoot).SetAnchoredPosition(from);
  FaceAlongPlane(*rotationRoot, vec3(way, 0));
  // The root has been turned towards the target, so the head only needs a distance along the
  // root's own y axis.
  RectOf(*headRoot).SetAnchoredPosition({0, length});
  RectOf(*reticle).SetAnchoredPosition(to);
  // The offset adapts the body to the distance between the points. The limit at 0 keeps a very
  // short arrow from getting a negative size.
  stretchBody(std::max(0.0f, length + maskHeightOffset));
  tailGroup->alpha = between(length, tailAlphaZeroLength, tailAlphaOneLength);

  arrowRoot->SetActive(true);
  reticleIsShown = showReticle;
  // The head is hidden only if a reticle marks the target and the arrow is too short for its tail
  // to be visible.
  showHead = !showReticle || length > tailAlphaZeroLength;
  // While the arrow stays visible, onLateUpdate() fades towards the two flags. Only on its first
  // appearance are the opacities set directly, so that no old values are seen.
  if (previousShow) return;
  previousShow = true;
  head->alpha = showHead ? 1 : 0;
  reticle->alpha = showReticle ? 1 : 0;
}

// Makes the body `length` long. There are two ways to do this. Up to `bodyStretchZeroLength`, the body's size is
// changed, and its scale stays 1. From `bodyStretchOneLength` on, the size stays the same, and the body is scaled,
// which stretches its picture. Between the two lengths, the scale gradually takes over.
void UIArrow::stretchBody(float length) const {
  float scale = 1;
  if (bodyStretchOneLength > 0 && length >= bodyStretchZeroLength && bodyStretchZeroLength <= bodyStretchOneLength) {
    // With the two limits at 100 and 200 and an unstretched length of 100, a length of 150 gives
    // `most` = 2, a scale of 1.5 and a size of 100. A length of 300 gives a scale of 3 and again a
    // size of 100.
    const float most = std::max(bodyStretchOneLength, length) / maxUnstretchedBodyLength;
    scale = glm::mix(1.0f, most, between(length, bodyStretchZeroLength, bodyStretchOneLength));
  }
  // Size times scale must equal `length`, or the body would no longer meet the head.
  RectOf(*bodyMask).SetSize({RectOf(*bodyMask).Size().x, length / scale});
  TransformOf(*bodyMask).SetLocalScale({1, scale, 1});
}

void UIArrow::onLateUpdate() {
  // With a duration of 0.5 and a frame of 0.1, a full fade takes five steps of 0.2. A duration of
  // 0 finishes it in one frame.
  const float step = reticleFadeDuration > 0 ? static_cast<float>(Clock::Main().DeltaTime()) / reticleFadeDuration : 1;
  const auto fade = [step](CanvasGroup& group, bool shown) {
    group.alpha = shown ? std::min(1.0f, group.alpha + step) : std::max(0.0f, group.alpha - step);
  };
  fade(*head, showHead);
  fade(*reticle, reticleIsShown);
  // The exact comparison works because the fade is limited to 1 and so ends at precisely that
  // value.
  if (reticleEmitter) reticleEmitter->SetEnabled(reticle->alpha == 1);
}

void ArrowPresenter::Add(const ShowArrow& shown) {
  // A second message with the same handle replaces the first and starts its delay again. A delay
  // of 1500 milliseconds makes the arrow due 1.5 seconds from now.
  arrows[shown.Handle] = {shown.EntityIDs, shown.Label ? shown.Label->DisplayText() : "",
                          shown.AdditionalParams.find("reticle") != std::string::npos,
                          Clock::Main().Time() + static_cast<double>(shown.WaitMilliseconds) / 1000};
}

void ArrowPresenter::onLateUpdate() {
  const double now = Clock::Main().Time();
  const ArrowData* newest = nullptr;
  // Only one arrow is visible at a time: the last one in the table's order whose delay is over.
  for (const auto& [handle, data] : arrows)
    if (now >= data.showsAt) newest = &data;
  // If the chosen arrow has no visible goal, everything is hidden. Other arrows that are due
  // aren't tried.
  if (newest && point(*newest)) return;
  arrow->Hide();
  sign->SetActive(false);
}

bool ArrowPresenter::point(const ArrowData& data) {
  const auto placeOf = [](EntityID entity) { return ViewManager::Get().Find(entity); };
  // The last entity is the goal, and the first is the start if there are at least two. So {3, 7}
  // points from 3 to 7, while {7} points from `origin` to 7. Entities between them are ignored,
  // and a start without a view is replaced by `origin`.
  const EntityView* goal = data.entities.empty() ? nullptr : placeOf(data.entities.back());
  const EntityView* start = data.entities.size() > 1 ? placeOf(data.entities.front()) : nullptr;
  if (!goal) return false;
  const vec2 from = ScreenPositionOf(start ? start->Object() : *origin);
  const vec2 to = ScreenPositionOf(goal->Object());
  arrow->Show(from, to, data.hasReticle);
  sign->SetActive(!data.label.empty());
  label->SetText(data.label);
  // The label sits halfway along the arrow. Since this runs in each late update, it follows when
  // the camera or the pieces move.
  RectOf(*sign).SetAnchoredPosition(
      UGUIUtil::ScreenPointToCanvasPoint((from + to) / 2.0f, OrThrow(CanvasOf(Object()))));
  return true;
}

void UIArrowTester::onStart() {
  // In a match, the arrow belongs to the presenter, so the tester removes itself.
  if (Finder::TryFind<KavonMatchHub>()) Destroy();
}

void UIArrowTester::onUpdate() {
  UIArrow& arrow = OrThrow(Object().Find<UIArrow>());
  const auto& presses = InputManager::Find().Presses();
  // The first press is kept until it ends, so further presses meanwhile don't move the arrow.
  if (!activePress && !presses.empty()) activePress = presses.front();
  if (!activePress) return;
  if (activePress->Ended) {
    activePress = nullptr;
    return arrow.Hide();
  }
  const InputState& input = Platform::Main().Input();
  arrow.Show(activePress->Down.Position, activePress->Current.Position, input.keys.Held(Key::LeftControl));
}

// clang-format off
DESCRIBE(ShowArrow, ClientAction,
         MEMBER(EntityIDs, "entityIDs"),
         MEMBER(Handle, "handle"),
         MEMBER(AdditionalParams, "additionalParams"),
         MEMBER(Label, "label"),
         MEMBER(WaitMilliseconds, "waitMilliseconds"),
         MEMBER(Kwargs, "kwargs"))
DESCRIBE(HideArrow, ClientAction,
         MEMBER(Handle, "handle"))
DESCRIBE(WaitForMouse, ClientAction)
// clang-format on
DESCRIBE_RECORD(UIArrow, void, MEMBER(arrowRoot, "arrowRoot"), MEMBER(rotationRoot, "rotationRoot"),
                MEMBER(headRoot, "headRoot"), MEMBER(head, "head"), MEMBER(tailGroup, "tailGroup"),
                MEMBER(reticle, "reticle"), MEMBER(reticleEmitter, "reticleEmitter"),
                MEMBER(reticleFadeDuration, "reticleFadeDuration"), MEMBER(bodyMask, "bodyMask"),
                MEMBER(maskHeightOffset, "maskHeightOffset"), MEMBER(bodyStretchZeroLength, "bodyStretchZeroLength"),
                MEMBER(bodyStretchOneLength, "bodyStretchOneLength"),
                MEMBER(maxUnstretchedBodyLength, "maxUnstrestchedBodyLength"),
                MEMBER(tailAlphaZeroLength, "tailAlphaZeroLength"), MEMBER(tailAlphaOneLength, "tailAlphaOneLength"))
DESCRIBE_RECORD(ArrowPresenter, void, MEMBER(arrow, "arrow"), MEMBER(sign, "sign"), MEMBER(label, "label"),
                MEMBER(origin, "origin"))
DESCRIBE_RECORD(UIArrowTester, void)

void RegisterArrowMessages() {
  // Each message type is registered twice: as a class, and below in the table that pairs it with
  // its command.
  classes::Register<ShowArrow, HideArrow, WaitForMouse>();
  MessageCommands::Register<ShowArrow, ShowArrowCommand>();
  MessageCommands::Register<HideArrow, HideArrowCommand>();
  MessageCommands::Register<WaitForMouse, WaitForMouseCommand>();
}

}  // namespace framework::match
