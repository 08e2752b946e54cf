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

// The prompt line, in a view of the playmat. It shows one sentence: what the player is asked, or what another player is
// doing. If several texts come at once, each is shown for a moment before the next one. If the player presses a card or
// a place on the board, and nothing is chosen, the line says why.
class SelectionPromptRenderer final : public Observer {
 public:
  Ref<Label> promptText;
  // Above what a computer does now, this shows what was done before, so that the player has the time to read it.
  Ref<Label> lastDeeds;
  // Active while there is a text.
  Ref<SceneObject> frame;

  // Shows the text of the step or, if it has none, that of its question.
  void SetSelectionPromptText(const SelectionNode& node);
  // Shows this text until any other one replaces it.
  void SetSelectionPromptText(const LocalizableText& text) { queue(text.DisplayText()); }
  // Shows what the player whose turn it is does now, until the next such text, question or turn.
  void Tell(std::string deed);
  void ResetSelectionPromptText();
  // Shows for a few seconds why a press did nothing.
  void Explain(const std::string& reason);
  // Hides the line while the returned Subscription exists, except for what Explain() says.
  [[nodiscard]] Subscription Hide();

  void DirtyUpdate() override;

  RECORD(SelectionPromptRenderer);

 private:
  void start() override;
  std::string whatOthersDo() const;
  void queue(std::string text);
  Steps<Wait> showInTurn();
  void show(const std::string& text, bool isReason = false);
  void showFrame() const;
  void showLastDeeds() const;
  void pressed(EntityID entity);
  Steps<Wait> explainIfRefused(EntityID pressed);
  Steps<Wait> explain(std::string reason);

  // The last queued text about what another player is doing. nullopt once a question has replaced it.
  std::optional<std::string> activity;
  // The player whose deed `activity` tells. Empty if it is another text, such as the phase of the turn.
  EntityID teller;
  std::deque<std::string> promptTexts;
  // Whether the next text is about something new, even if it is the same as the last one.
  bool isNew = false;
  RoutineHandle showing;
  // The text that the line shows normally. After the line has explained why a press did nothing, it shows this text
  // again.
  std::string asked;
  // The last deeds that Tell() was called for since the player was asked something.
  std::deque<std::string> toldDeeds;
  RoutineHandle explaining;
  std::int64_t pressedIn = -1;
  bool showsReason = false;
  int hidden = 0;
  Subscription steps, questions, comings, presses;
};

}  // namespace client::match
