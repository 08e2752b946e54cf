/*
 * Searches the prompts on the screen for a panel that a lesson can work with, and blocks the
 * closing of one for as long as a Subscription lives.
 */
#include "client/match/lessons/open_panels.h"

#include <vector>

#include "client/match/lessons/tutorial_anchors.h"
#include "client/shell/prompts/prompter.h"
#include "game/lessons/tutorial_constants.h"
#include "platform/ui/button.h"

namespace client::match {

Panel* FindOpenPanel(const PromptTest& test) {
  Panel* found = nullptr;
  // The search goes on after a match, so of several panels that pass, the last one visited is
  // returned.
  for (const KavonGenericPrompter* prompter : Listed<KavonGenericPrompter>::All())
    for (const auto& shown : prompter->Object().Children())
      if (auto* panel = shown->Find<Panel>(); IsOpen(panel) && test(*panel->Prompt())) found = panel;
  return found;
}

// FindOpenPanel() dereferences Prompt() right after this check, so a panel without a prompt must
// fail here.
bool IsOpen(const Ref<Panel>& panel) {
  return panel && panel->Prompt() && panel->Prompt()->TheySeenMe && !panel->Prompt()->Resolved();
}

Subscription KeepOpen(Panel& panel) {
  std::vector<Ref<Button>> closers;
  for (const SceneObject* closer : TutorialAnchors::Get().Find(TutorialConstants::ResolveDialog, panel.Object()))
    closers.emplace_back(closer->Find<Button>());
  // The panel or a button may be gone before the Subscription ends, hence the checks of each Ref.
  const auto allowClosing = [closers, held = Ref<Panel>(&panel)](bool allowed) {
    if (!held) return;
    held->SetEnabled(allowed);
    for (const Ref<Button>& closer : closers)
      if (closer) closer->SetInteractable(allowed);
  };
  allowClosing(false);
  return Subscription(&panel, [allowClosing](void*) { allowClosing(true); });
}

}  // namespace client::match
