#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/match/match.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace foundation {
class LocalizableText;
}
namespace game {
struct KavonTutorialAction;
}
namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// A dialog of a lesson or a hint. Its text may change while it is open, and it has a button only while it waits for a
// press.
class TutorialPrompt final : public DismissablePrompt {
 public:
  explicit TutorialPrompt(const KavonTutorialAction& step);

  std::shared_ptr<const LocalizableText> Text;
  // The path of the speaker's picture; empty without one.
  std::string Portrait;

  bool AwaitsContinue = false;
  // Called when the player presses the dialog's button, so that the lesson goes on. Closes a dialog of the type
  // ClickToContinue. Any other dialog stays open, but its button disappears.
  void Continue();

  bool YieldsTo(const IPrompt&) const override { return true; }

 private:
  const bool endsWithContinue;
};

// Return, Enter and Space press the button of the dialog.
class TutorialPromptBehaviour final : public PromptBehaviour<TutorialPrompt> {
 public:
  Ref<Label> text;
  Ref<Image> portrait;
  // Active while the dialog waits for its button.
  Ref<SceneObject> buttons;

  void Event_Continue();

  RECORD(TutorialPromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;
  void draw();

  std::shared_ptr<const LocalizableText> drawn;
  std::uint64_t drawnWords = 0;
  // The prompt line is hidden while these exist.
  std::vector<Subscription> silence;
};

}  // namespace client::match
