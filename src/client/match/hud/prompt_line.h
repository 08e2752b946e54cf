#pragma once

#include <cstdint>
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
// that come in quick succession wait for each other, so that none only flickers. A press on the board or a card that
// chooses nothing is answered here with the reason.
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
  // Why a press did nothing, for a while.
  void Explain(const std::string& reason);
  // While anybody holds such an answer, only reasons are seen.
  [[nodiscard]] Subscription HideForTutorial();

  void DirtyUpdate() override;

  RECORD(SelectionPromptRenderer);

 private:
  void start() override;
  std::string whatOthersDo() const;
  void queue(std::string text);
  Steps<Wait> showInTurn();
  void show(const std::string& text, bool isReason = false);
  void showFrame() const;
  void pressed(EntityID entity);
  Steps<Wait> explainIfRefused(EntityID pressed);
  Steps<Wait> explain(std::string reason);

  // As it was last queued; none once another text has taken its place.
  std::optional<std::string> activity;
  std::deque<std::string> promptTexts;
  RoutineHandle showing;
  // The last of the texts, which comes back after a reason.
  std::string asked;
  RoutineHandle explaining;
  std::int64_t pressedIn = -1;
  bool showsReason = false;
  int hidden = 0;
  Subscription steps, questions, comings, presses;
};

}  // namespace client::match
