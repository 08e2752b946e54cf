#pragma once

#include <list>
#include <string>
#include <vector>

#include "client/core/assets/template_lookup.h"
#include "client/shell/prompts/modal_scope.h"
#include "client/ui/animation/blocking_animation.h"
#include "client/ui/prompts/prompt.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/live.h"

namespace client::shell {

// Shows the prompts of its scopes as its children: it finds a prompt's template in content/prompts/, hands the prompt
// to the template's behaviours, opens it, and closes and destroys it when the prompt is resolved. A new prompt waits
// until the prompt on top has closed or yields to it.
//
// A prompt belongs to the scene that was active when it was requested. When that scene or the prompter is destroyed,
// the prompt is dismissed and disappears at once. With `promptsOutliveScenes`, only the end of the prompter counts.
class KavonGenericPrompter final : public Component {
 public:
  // Returns the prompter for this scope, or nullptr. Throws if there are two. A prompter that names the scope takes
  // precedence over one with `allowNoScope`.
  static KavonGenericPrompter* For(KavonModalScope scope);

  KavonModalScope scope = KavonModalScope::MenusModals;
  // Further scopes that this prompter serves. With `allowNoScope`, it also serves all scopes that no other prompter
  // names.
  std::vector<KavonModalScope> moreScopes;
  bool allowNoScope = false;
  // For curtains, which hide a change of scenes, and for dialogs in front of them.
  bool promptsOutliveScenes = false;
  // A child of the prompter that is kept right behind the prompt on top.
  Ref<SceneObject> modalBackground;
  // How many seconds a prompt takes to open, and to fade out, if its template has no PromptAnims. If no other prompt is
  // shown or waiting, the prompt doesn't fade out. Only `blockingCloseAnim` plays then, if it is set.
  float fallbackFadeTimeSecs = 0.2f;
  // Plays when the last prompt has closed and none is waiting, usually with all input blocked.
  Ref<TriggeredBlockingAnimation> blockingCloseAnim;
  // Templates that take precedence over those of content/prompts/.
  TemplateLookupPtr preloadedPrompts;
  // Raised when a prompt begins while no other is shown.
  SceneEvent<> onNewPromptingStarted;
  // Raised when another prompt gets to the top, with the ShowModalBG of that prompt. Raised with false when the last
  // prompt closes.
  SceneEvent<bool> onShowModalBG;

  // The prompt on top, or nullptr.
  IPrompt* CurrentPrompt() const { return shown.empty() ? nullptr : shown.back()->prompt.get(); }
  bool IsPrompting() const { return !shown.empty(); }
  // From the back to the front.
  std::vector<IPrompt*> ShownPrompts() const {
    std::vector<IPrompt*> prompts;
    for (const Display* each : shown) prompts.push_back(each->prompt.get());
    return prompts;
  }

  // Begins to show a prompt. The routine ends when the object that shows the prompt is destroyed. Code that wants to
  // show a prompt usually calls DisplayKavonPrompt(), which finds the prompter and calls this function.
  RoutineHandle Prompt(PromptPtr prompt, KavonPromptDisplayData displayData);

  RECORD(KavonGenericPrompter);

 private:
  struct Display {
    PromptPtr prompt;
    KavonPromptDisplayData wishes;
    std::string scene;
    bool waiting = true;
    Ref<SceneObject> instance;
    RoutineHandle routine, backdrop;
  };

  void onEnable() override;
  void sceneLeft(const std::string& scene);

  Steps<Wait> run(Display* display);
  bool mayBegin(const Display& display);
  void begin(Display& display);
  bool instantiate(Display& display);
  Steps<Wait> open(Display* display);
  Steps<Wait> close(Display* display);
  void swapBackdrop(Display& display, PromptPtr newOwner);
  bool isAlone(const Display& display) const;
  void leave(const Display& display);
  void forget(const Display& display);
  void placeBackground() const;

  const Listed<KavonGenericPrompter> listed{*this};
  // `displays` has all prompts that are waiting, shown or fading out, in the order of their arrival. `shown` only has
  // those between begin() and leave(), the top one last.
  std::list<Display> displays;
  std::vector<const Display*> shown;
  std::string loadedVignetteScene;
  Subscription scenes;
};

// Whether a dialog lies over the screen that the user is on, such as the settings or a question of the menus.
bool DialogIsOpen();

}  // namespace client::shell
