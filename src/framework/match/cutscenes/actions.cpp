/*
 * Carries out the actions of a cut-scene. Play() does the immediate part of an action and returns
 * a command for what the scene can wait for, or nullptr if there is nothing to wait for. Longer
 * work runs as coroutines that may outlast the action, the pieces or the managers, so they take
 * their arguments by value and check references again after waiting. Signals that go through the
 * CutSceneManager connect the actions: one action waits for what another action, an effect or a
 * click sets off.
 */
#include "framework/match/cutscenes/actions.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <utility>

#include "client/match/board/highlight_renderer.h"
#include "client/match/input/playmat_input.h"
#include "client/ui/animation/blocking_animation.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "framework/match/cutscenes/camera_positions.h"
#include "framework/match/cutscenes/pieces.h"
#include "framework/match/hints/hinter.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/selectable.h"
#include "runtime/log.h"

namespace framework::match {
namespace {

EnvironmentCameraManager& camera() { return Finder::FindOrThrow<EnvironmentCameraManager>(); }

HighlightRenderer& highlights() { return Finder::FindOrThrow<HighlightRenderer>(); }

// The name is taken by value, because the coroutine still needs it after the frame it waits. By
// then the renderer may be gone, hence TryFind() in the second half, while the first half throws
// without a renderer.
Steps<Wait> setHighlight(std::string fxName, bool isVisible, bool responds) {
  highlights().SetVisible(fxName, isVisible);
  co_yield NextFrame{};
  if (auto* renderer = Finder::TryFind<HighlightRenderer>()) renderer->AddInteractionResponder(fxName, responds);
}

// Switches the effect off when the signal is given, unless the scene ends before.
Steps<Wait> endHighlight(Ref<CutSceneManager> manager, std::string signal, std::string fxName) {
  co_yield Each(manager->WaitForSignal(signal));
  if (manager) co_yield Each(setHighlight(fxName, false, false));
}

// Makes the pieces clickable, waits until the signals of all pieces that were found have been
// given, and then removes what it added. With three entries of which one has no view, it waits for
// two signals and cleans up six components. They stay on a piece until the last signal, even if
// that piece's own signal has been given.
Steps<Wait> awaitClicks(std::vector<CutSceneUnitData> interactions) {
  // Held as Ref, because a piece and its components may disappear during the wait.
  std::vector<Ref<Component>> added;
  std::vector<CommandPtr> signals;
  for (const CutSceneUnitData& each : interactions) {
    EntityView* view = ViewAt(each.unitPath);
    // Without a view, the piece could never be clicked, so nothing waits for it.
    if (!view) {
      LogError("View Not Found For {}", each.unitPath);
      continue;
    }
    auto& click = view->Object().Add<ShowCutSceneOnClick>();
    click.cutSceneKey = each.cutSceneKey;
    added.emplace_back(&click);
    added.emplace_back(&view->Object().Add<Selectable>());
    // Keeps the board from moving if the pointer slips during the click.
    auto& input = view->Object().Add<ClickAndDragInputHandler>();
    input.IsBlocker = true;
    added.emplace_back(&input);
    signals.push_back(AsCommand(CutSceneManager::Get().WaitForSignal(each.waitForSignal)));
  }
  // If no view was found, there is nothing to wait for and the action ends at once.
  if (!signals.empty()) co_yield Parallel(std::move(signals));
  for (const Ref<Component>& component : added)
    if (component) component->Destroy();
}

}  // namespace

CommandPtr CutSceneCameraAction::Play() { return AsCommand(camera().TransitionTo(cameraID)); }

CommandPtr CutSceneCameraDrag::Play() {
  // Set before the camera moves, because EnvironmentCameraManager::arrive() reads this flag to
  // decide whether the camera is released.
  camera().SetDragEnabled(dragEnabled);
  return dragEnabled ? AsCommand(camera().TransitionBackToEnvironment()) : nullptr;
}

CommandPtr CutSceneSaveCameraAction::Play() {
  camera().SavePosition();
  return nullptr;
}

CommandPtr CutSceneLoadCameraAction::Play() { return AsCommand(camera().LoadPosition()); }

CommandPtr CutSceneEmitSignal::Play() {
  CutSceneManager::Get().EmitSignal(signal);
  return nullptr;
}

CommandPtr CutSceneWaitForSignal::Play() { return AsCommand(CutSceneManager::Get().WaitForSignal(signalName)); }

// Without a view or an Animator, this does nothing and the scene goes on. The parameter is set
// before the decision about waiting, so the animation starts in both cases.
CommandPtr CutScenePlayAnimation::Play() {
  MirrelView* view = highlights().GetView(viewKey);
  auto* animator = view ? view->Object().Find<Animator>() : nullptr;
  if (!animator) return nullptr;
  param.Set(*animator);
  if (!blockOnAnimation) return nullptr;
  // The animation may have given the signal already, for example in a match that is continued.
  auto* const remembered = view->Object().Find<AnimationSignal>();
  return AsCommand(remembered ? remembered->WaitForSignal("Unblock") : view->WaitForSignal("Unblock"));
}

CommandPtr CutScenePlayFX::Play() {
  FXHelper* helper = highlights().HelperForKey(viewKey);
  FXUnit* effect = helper ? helper->SpawnInternal(viewKey) : nullptr;
  if (!effect) return nullptr;
  // With the `bubbledSignal` "Hit", for example, the list becomes "Unblock" and "Hit". The signal
  // is passed on to the cut-scenes even if this action doesn't block.
  std::vector<std::string> awaited{"Unblock"};
  if (!bubbledSignal.empty()) {
    effect->BubbleUpSignal(bubbledSignal, *CutSceneManager::Get().signalView);
    awaited.push_back(bubbledSignal);
  }
  return blockOnAnimation ? std::make_shared<WaitForSignals>(*effect, std::move(awaited)) : nullptr;
}

// Overrides the variant of Play() that gets the context, in order to hand the same context to the
// nested cut-scene.
CommandPtr CutScenePlayCutscene::Play(const CutsceneContextPtr& context) {
  return CutSceneManager::Get().PlayCutScene(cutSceneKey, context);
}

CommandPtr CutSceneSetHighlight::Play() {
  // Runs beside the returned command, so the scene waits until the effect is switched on, but not
  // until `EndSignal`.
  if (isVisible && !EndSignal.empty()) Execute(endHighlight(&CutSceneManager::Get(), EndSignal, fxName));
  return AsCommand(setHighlight(fxName, isVisible, respondToInteraction));
}

void CutSceneSetHints::setHint(const EntityComponent& piece, bool value) const {
  Finder::FindOrThrow<HintManager>().SetHint(piece.ID(), hintFlavor, hintStrength, value);
}

CommandPtr CutSceneSetHints::Play() {
  // The same command is returned to the scene and shared with endWithSignal(), which can thereby
  // stop it halfway through the pieces.
  const std::shared_ptr<InterruptableCommand> hinting = AsCommand(setUnitHints(hintValue)) | WithInterrupt();
  if (hintValue && !EndSignal.empty()) Execute(endWithSignal(hinting));
  return hinting;
}

// Switches the hints off after the signal. `hinting` is a shared pointer of its own, so it can be
// interrupted even if the action no longer exists; the members may be used only after `self` has
// been checked.
Steps<Wait> CutSceneSetHints::endWithSignal(std::shared_ptr<InterruptableCommand> hinting) {
  const Ref<CutSceneSetHints> self = this;
  co_yield Each(CutSceneManager::Get().WaitForSignal(EndSignal));
  // Must happen before the hints are switched off, or the first run could go on switching on hints
  // behind the second.
  hinting->Interrupt();
  if (!self) co_return;
  // Together with the next frame, this is as long as setUnitHints() takes for one piece.
  co_yield Seconds{stagger};
  co_yield NextFrame{};
  if (self) co_yield Each(setUnitHints(false));
}

Steps<Wait> CutSceneSetHintsOnUnits::setUnitHints(bool value) {
  const Ref<CutSceneSetHintsOnUnits> self = this;
  // Loops over a copy, because the action and its `unitPaths` may be destroyed while the loop
  // waits. Three pieces with a stagger of 0.3 take three frames and 0.9 seconds, as the pause also
  // follows the last piece.
  for (const std::string& path : std::vector(unitPaths)) {
    if (!PieceAt(path)) continue;
    co_yield NextFrame{};
    if (!self) co_return;
    // Looked up again, because the piece may have left during the frame. The first lookup spares
    // the wait for pieces that aren't there.
    if (const EntityComponent* piece = PieceAt(path)) setHint(*piece, value);
    if (stagger > 0) co_yield Seconds{stagger};
    if (!self) co_return;
  }
}

std::string CutSceneSetHintsOnUnits::Describe() const {
  return fmt::format("Set Hint on units: {} : {} : {}", fmt::join(unitPaths, ", "), hintFlavor,
                     hintValue ? "True" : "False");
}

CommandPtr CutSceneRequireInteractionWithUnits::Play() { return AsCommand(awaitClicks(interactions)); }

std::string CutSceneRequireInteractionWithUnits::Describe() const {
  std::vector<std::string> units;
  // Gives "path:key" for each piece, joined by commas below.
  for (const CutSceneUnitData& each : interactions) units.push_back(each.unitPath + ':' + each.cutSceneKey);
  return fmt::format("Require Interaction With Units: {}", fmt::join(units, ", "));
}

// The quoted names are the keys of the stored data. Note that `EndSignal` has the key "endSignal".
DESCRIBE_RECORD(CutSceneCameraAction, CutSceneAction, MEMBER(cameraID, "cameraID"))
DESCRIBE_RECORD(CutSceneCameraDrag, CutSceneAction, MEMBER(dragEnabled, "dragEnabled"))
DESCRIBE_RECORD(CutSceneSaveCameraAction, CutSceneAction)
DESCRIBE_RECORD(CutSceneLoadCameraAction, CutSceneAction)
DESCRIBE_RECORD(CutSceneEmitSignal, CutSceneAction, MEMBER(signal, "signal"))
DESCRIBE_RECORD(CutSceneWaitForSignal, CutSceneAction, MEMBER(signalName, "signalName"))
DESCRIBE_RECORD(CutScenePlayAnimation, CutSceneAction, MEMBER(viewKey, "viewKey"), MEMBER(param, "param"),
                MEMBER(blockOnAnimation, "blockOnAnimation"))
DESCRIBE_RECORD(CutScenePlayFX, CutSceneAction, MEMBER(viewKey, "viewKey"), MEMBER(bubbledSignal, "bubbledSignal"),
                MEMBER(blockOnAnimation, "blockOnAnimation"))
DESCRIBE_RECORD(CutScenePlayCutscene, CutSceneAction, MEMBER(cutSceneKey, "cutSceneKey"))
DESCRIBE_RECORD(CutSceneSetHighlight, CutSceneAction, MEMBER(fxName, "fxName"), MEMBER(isVisible, "isVisible"),
                MEMBER(respondToInteraction, "respondToInteraction"), MEMBER(EndSignal, "endSignal"))
DESCRIBE_RECORD(CutSceneSetHints, CutSceneAction, MEMBER(hintFlavor, "hintFlavor"),
                MEMBER(hintStrength, "hintStrength"), MEMBER(hintValue, "hintValue"), MEMBER(stagger, "stagger"),
                MEMBER(EndSignal, "endSignal"))
DESCRIBE_RECORD(CutSceneSetHintsOnUnits, CutSceneSetHints, MEMBER(unitPaths, "unitPaths"))
DESCRIBE_RECORD(CutSceneUnitData, void, MEMBER(unitPath, "unitPath"), MEMBER(waitForSignal, "waitForSignal"),
                MEMBER(cutSceneKey, "cutSceneKey"))
DESCRIBE_RECORD(CutSceneRequireInteractionWithUnits, CutSceneAction, MEMBER(interactions, "interactions"))

}  // namespace framework::match
