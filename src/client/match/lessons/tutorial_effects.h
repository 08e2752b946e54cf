#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/lessons/open_panels.h"
#include "client/match/lessons/tutorial_mark.h"
#include "client/match/selection/surroundings.h"
#include "game/lessons/tutorial_step.h"
#include "platform/scene/template.h"

namespace client::match {

class TutorialPrompt;

// The service that puts the steps of lessons and hints on the screen. What a step shows stays under the step's id until
// a later one hides that id. A step that misses what it is about is logged and passed over: the lesson goes on.
class TutorialEffects final : public Component, public ISelectionLessons {
 public:
  static TutorialEffects& Get();

  // Each has a TutorialMark: for "look here", for "click here", and for the one part of a page that is spoken of.
  TemplatePtr highlightTemplate, pointerTemplate, focusTemplate;

  // Ends when the next step may come. One that belongs to a stage of a question is only noted: it runs when a step of
  // that stage is entered, before the player may choose, and is hidden when that is left.
  Steps<Wait> Play(KavonTutorialAction step);

  Steps<Wait> RunSelectionScopedActions(std::shared_ptr<SelectionNode> node, std::optional<int> stage) override;
  void TerminateSelectionScopedActions(const SelectionNode& node) override;
  Subscription ShowSelectionHint(EntityID entity) override;
  Subscription PointAt(SceneObject& control) override;
  Subscription HintPhaseButton() override;

  // ---- For the calls to action ----

  // Each is shown while the answer is held.
  [[nodiscard]] Subscription PointAt(TutorialMark::Targets targets);
  [[nodiscard]] Subscription Highlight(TutorialMark::Targets targets, const std::string& caption = {});

  // Later steps mean this panel by the id, and hiding that closes it. `keptOpen` is held until then, or ReleasePanel().
  void Adopt(int id, Panel& panel, Subscription keptOpen);
  // Lets the player close the panel that was adopted last, and answers it.
  Ref<Panel> ReleasePanel();

  // Whether the lesson waits for the player to do something that it points at.
  bool AwaitsCallToAction() const { return calling.use_count() > 1; }
  // Of those that stand; or none.
  std::shared_ptr<TutorialPrompt> NewestDialog() const;
  // Gives a dialog its button, until that is pressed. Ends at once for none.
  static Steps<Wait> WaitForContinue(std::shared_ptr<TutorialPrompt> dialog);

  RECORD(TutorialEffects);

 private:
  struct Dialog {
    int id;
    std::shared_ptr<TutorialPrompt> prompt;
    RoutineHandle display;
    Subscription outdated;
  };
  struct Effect {
    Subscription shown;
    Ref<Panel> panel;
  };
  struct HeldBack {
    int stage;
    KavonTutorialAction step;
    const SelectionNode* ranFor = nullptr;
  };

  Steps<Wait> run(KavonTutorialAction step);
  Steps<Wait> showDialog(KavonTutorialAction step);
  std::shared_ptr<TutorialPrompt> dialogWith(int id) const;
  void showHighlight(const KavonTutorialAction& step);
  TutorialMark::Targets targetsOf(const KavonTutorialAction& step) const;
  void showHint(const KavonTutorialAction& step);
  void disableClientAction(const KavonTutorialAction& step);
  // Answers the display of the dialog that is closing, if it was one.
  RoutineHandle hide(int id);
  Subscription mark(const TemplatePtr& look, TutorialMark::Targets targets, const std::string& caption = {});

  // The newest last.
  std::vector<Dialog> dialogs;
  std::map<int, Effect> effects;
  std::vector<HeldBack> selectionScopedQueue;
  Subscription focus;
  const Subscription calling = std::make_shared<bool>();
  Ref<Panel> adopted;
  Subscription adoptedKeptOpen;
};

}  // namespace client::match
