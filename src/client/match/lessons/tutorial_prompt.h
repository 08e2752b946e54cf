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

// What a lesson or a hint says. Its text may change while it stands, and it has a button while it awaits one.
class TutorialPrompt final : public DismissablePrompt {
 public:
  explicit TutorialPrompt(const KavonTutorialAction& step);

  std::shared_ptr<const LocalizableText> Text;
  // The path of the speaker's picture; empty without one.
  std::string Portrait;

  bool AwaitsContinue = false;
  // Ends that wait, and with it a dialog that is only clicked away.
  void Continue();

  bool YieldsTo(const IPrompt&) const override { return true; }

 private:
  const bool endsWithContinue;
};

// Return, Enter and Space do what its button does.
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
  // The prompt line keeps silent while the lesson speaks.
  std::vector<Subscription> silence;
};

}  // namespace client::match
