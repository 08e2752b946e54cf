#include "framework/match/guide/guide_sequence.h"

#include "client/match/hud/prompt_line.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/match/cutscenes/cut_scene.h"
#include "framework/match/guide/prompt_bar.h"
#include "framework/match/messages/sequence_builder.h"
#include "platform/animation/tween.h"
#include "platform/scene/canvas.h"

namespace framework::match {
namespace {

constexpr double fadeSeconds = 0.2;

Steps<Wait> hidePromptBar() {
  if (auto* bar = Finder::TryFind<PromptRenderer>()) co_yield Each(bar->Hide());
}

Steps<Wait> fadePanels(float from, float to) {
  auto* line = Finder::TryFind<SelectionPromptRenderer>();
  SceneObject* panels = line ? line->Object().Parent() : nullptr;
  if (!panels) co_return;
  auto* group = panels->Find<CanvasGroup>();
  if (!group) group = &panels->Add<CanvasGroup>();
  group->blocksRaycasts = to > 0;
  co_yield group->Start(Tween(fadeSeconds, [group, from, to](float way) { group->alpha = glm::mix(from, to, way); }));
}

}  // namespace

Steps<Wait> GuideSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  const auto fade = [](float from, float to) {
    return [from, to](const CommandPtr&) { return AsCommand(fadePanels(from, to)); };
  };
  SequenceBuilder steps(std::move(commands));
  steps.BookendAll(Is<ShowCutSceneCommand>, fade(1, 0), fade(0, 1)).Prepend(AsCommand(hidePromptBar()));
  co_yield Each(KavonGenericSequence::runAnimationCommands(steps.Steps()));
}

}  // namespace framework::match
