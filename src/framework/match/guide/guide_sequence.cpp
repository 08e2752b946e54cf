/*
 * Clears the screen for a cut-scene: the prompt bar is hidden first, and the panels fade out
 * before the cut-scene and back in after it. runAnimationCommands adds these steps to the given
 * commands and leaves the playing to the base class.
 */
#include "framework/match/guide/guide_sequence.h"

#include "client/core/scene/scene_objects.h"
#include "client/match/hud/prompt_line.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/guide/prompt_bar.h"
#include "framework/match/messages/sequence_builder.h"
#include "framework/match/model/match_timeline.h"
#include "platform/animation/tween.h"
#include "platform/scene/canvas.h"

namespace framework::match {
namespace {

constexpr double fadeSeconds = 0.2;

Steps<Wait> hidePromptBar() {
  if (auto* bar = Finder::TryFind<PromptRenderer>()) co_yield Each(bar->Hide());
}

// Returns the game's panels over the board, and the tray.
std::vector<Ref<CanvasGroup>> panels() {
  std::vector<Ref<CanvasGroup>> groups;
  const auto* line = Finder::TryFind<SelectionPromptRenderer>();
  const auto* tray = Finder::TryFind<MatchTimeline>();
  for (SceneObject* canvas : {line ? line->Object().Parent() : nullptr, tray ? &tray->Object() : nullptr})
    if (canvas) groups.emplace_back(&GetComponentForced<CanvasGroup>(*canvas));
  return groups;
}

Steps<Wait> fadePanels(float from, float to) {
  const std::vector<Ref<CanvasGroup>> groups = panels();
  // Input is switched before the fade starts, so panels that are fading out already take no
  // clicks.
  for (const auto& group : groups) group->blocksRaycasts = group->interactable = to > 0;
  if (groups.empty()) co_return;
  // One tween, started on the first panel, drives all of them in step. From 1 to 0, a `way` of
  // 0.25 gives an alpha of 0.75. Each panel is tested again, as it may be destroyed during the
  // fade.
  co_yield groups.front()->Start(Tween(fadeSeconds, [groups, from, to](float way) {
    for (const auto& group : groups)
      if (group) group->alpha = glm::mix(from, to, way);
  }));
}

}  // namespace

Steps<Wait> GuideSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  // Returns a function instead of a command, so that each call makes a new fade.
  const auto fade = [](float from, float to) {
    return [from, to](const CommandPtr&) { return AsCommand(fadePanels(from, to)); };
  };
  SequenceBuilder steps(std::move(commands));
  steps.BookendAll(Is<ShowCutSceneCommand>, fade(1, 0), fade(0, 1)).Prepend(AsCommand(hidePromptBar()));
  co_yield Each(KavonGenericSequence::runAnimationCommands(steps.Steps()));
}

}  // namespace framework::match
