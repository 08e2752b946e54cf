#pragma once

#include <functional>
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

// The service that shows the steps of lessons and hints, such as dialogs and highlights. A highlight, for example,
// stays on the screen until a later step hides it by its id. If a step refers to something that isn't on the screen,
// the lesson usually goes on without the step.
class TutorialEffects final : public Component, public ISelectionLessons {
 public:
  static TutorialEffects& Get();

  // Templates with a TutorialMark. A highlight tells the player to look at something, and a pointer tells them to click
  // it. A focus shows which part of a page the dialog is about.
  TemplatePtr highlightTemplate, pointerTemplate, focusTemplate;

  // Shows a step of a lesson, and ends when the next one may come. A step that belongs to a stage of a question is
  // usually only recorded. It is shown when the player comes to that stage, before they may choose, and hidden when
  // they leave it.
  Steps<Wait> Play(KavonTutorialAction step);
  // Calls `then` when the steps that were only recorded have been shown, or at once if there are none.
  void AfterRecordedSteps(std::function<void()> then);

  Steps<Wait> RunSelectionScopedActions(std::shared_ptr<SelectionNode> node, std::optional<int> stage) override;
  void TerminateSelectionScopedActions(const SelectionNode& node) override;
  Subscription ShowSelectionHint(EntityID entity) override;
  Subscription PointAt(SceneObject& control) override;
  Subscription HintPhaseButton() override;

  // ---- For the calls to action ----

  // Each mark is shown while the returned Subscription exists.
  [[nodiscard]] Subscription PointAt(TutorialMark::Targets targets);
  [[nodiscard]] Subscription Highlight(TutorialMark::Targets targets, const std::string& caption = {});

  // Gives an open panel an id, so that later steps can mark parts of the panel or close it. `keptOpen` is the
  // Subscription that prevents the player from closing the panel, or nullptr. It is dropped when a step closes the
  // panel, by ReleasePanel(), or by the next call of Adopt().
  void Adopt(int id, Panel& panel, Subscription keptOpen);
  // Lets the player close the panel that was last passed to Adopt(), and returns it.
  Ref<Panel> ReleasePanel();

  // Whether the lesson waits for the player to do something that it points at.
  bool AwaitsCallToAction() const { return calling.use_count() > 1; }
  // Returns the newest dialog that is still open, or nullptr.
  std::shared_ptr<TutorialPrompt> NewestDialog() const;
  // Shows the button of a dialog until it is pressed. Ends at once if `dialog` is nullptr.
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
  // Hides what is shown under this id. If that is a dialog, returns a routine that ends when the dialog has closed.
  RoutineHandle hide(int id);
  Subscription mark(const TemplatePtr& look, TutorialMark::Targets targets, const std::string& caption = {});

  // The newest last.
  std::vector<Dialog> dialogs;
  std::map<int, Effect> effects;
  std::vector<HeldBack> selectionScopedQueue;
  std::vector<std::function<void()>> afterRecordedSteps;
  Subscription focus;
  const Subscription calling = std::make_shared<bool>();
  Ref<Panel> adopted;
  Subscription adoptedKeptOpen;
};

}  // namespace client::match
