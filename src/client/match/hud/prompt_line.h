#pragma once

#include <deque>
#include <optional>
#include <string>

#include "client/match/data/playmat_data.h"
#include "client/ui/views/observer.h"

namespace platform {
class Label;
}

namespace client::match {

class SelectionNode;

// In a view of the playmat: the one sentence that says what the player is asked, or what another seat is doing. Texts
// that come in quick succession wait for each other, so that none only flickers.
class SelectionPromptRenderer final : public Observer {
 public:
  Ref<Label> promptText;
  // Active while there is a text.
  Ref<SceneObject> frame;

  // That of the step, or else that of its question.
  void SetSelectionPromptText(const SelectionNode& node);
  // Until the next text comes, from wherever.
  void SetSelectionPromptText(const LocalizableText& text) { queue(text.DisplayText()); }
  void ResetSelectionPromptText();
  // It isn't seen while anybody holds such an answer.
  [[nodiscard]] Subscription HideForTutorial();

  void DirtyUpdate() override;

  RECORD(SelectionPromptRenderer);

 private:
  void start() override;
  std::string whatOthersDo() const;
  void queue(std::string text);
  Steps<Wait> showInTurn();
  void showFrame() const;

  // As it was last queued; none once another text has taken its place.
  std::optional<std::string> activity;
  std::deque<std::string> promptTexts;
  RoutineHandle showing;
  int hidden = 0;
  Subscription steps, questions, comings;
};

}  // namespace client::match
