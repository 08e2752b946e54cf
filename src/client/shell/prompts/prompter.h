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

// Shows the prompts of one scope as its children: it finds a prompt's template in content/prompts/, hands the prompt to
// its behaviours, opens it, and closes and destroys it when the prompt is resolved. A newcomer waits until the prompt
// on top has closed or yields to it.
//
// A prompt belongs to the scene in which it was asked. When that scene goes, or the prompter does, the prompt is
// dismissed and its display ends at once.
class KavonGenericPrompter final : public Component {
 public:
  // None when no prompter serves the scope; throws when two do. One that serves it by name goes before one that takes
  // what nobody does.
  static KavonGenericPrompter* For(KavonModalScope scope);

  KavonModalScope scope = KavonModalScope::MenusModals;
  // It serves these as well; and all that no other prompter does.
  std::vector<KavonModalScope> moreScopes;
  bool allowNoScope = false;
  // For curtains, which hide a change of scenes.
  bool promptsOutliveScenes = false;
  // A child that is kept right behind the newest prompt.
  Ref<SceneObject> modalBackground;
  // How long a template without PromptAnims counts as opening, and fades when it leaves others behind.
  float fallbackFadeTimeSecs = 0.2f;
  // Plays when the last prompt has closed and none waits. Nobody can do anything meanwhile.
  Ref<TriggeredBlockingAnimation> blockingCloseAnim;
  // Templates that go before those of content/prompts/.
  TemplateLookupPtr preloadedPrompts;
  // A prompt begins while none is shown.
  SceneEvent<> onNewPromptingStarted;
  // What the prompt on top wants, whenever that is another one; false when the last one closes.
  SceneEvent<bool> onShowModalBG;

  // The prompt on top, or none.
  IPrompt* CurrentPrompt() const { return shown.empty() ? nullptr : shown.back()->prompt.get(); }
  bool IsPrompting() const { return !shown.empty(); }
  // From the back to the front.
  std::vector<IPrompt*> ShownPrompts() const {
    std::vector<IPrompt*> prompts;
    for (const Display* each : shown) prompts.push_back(each->prompt.get());
    return prompts;
  }

  // Begins a display, which has ended when the prompt's template is gone. Flows use DisplayKavonPrompt().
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
  // All that wait, show or fade, in the order of their coming; and those that count as shown, the top one last.
  std::list<Display> displays;
  std::vector<const Display*> shown;
  std::string loadedVignetteScene;
  Subscription scenes;
};

// Whether a dialog lies over the screen that the user is on, such as the settings or a question of the menus.
bool DialogIsOpen();

}  // namespace client::shell
