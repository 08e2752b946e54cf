#pragma once

#include <string>

#include "client/menus/menus.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command.h"
#include "platform/scene/template.h"

namespace platform {
class Button;
class Label;
class ScrollView;
}  // namespace platform

namespace client::menus {

class SelectChallengeDifficultyButton;
class SelectedChallengeRenderer;

// Shows the challenges, until the next screen comes.
CommandPtr RunChallengesFlow();

class ChallengesSelectPrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

// A list of all groups, in a section for each set of presets, beside the challenge that is chosen.
class ChallengesSelectPromptBehaviour final : public PromptBehaviour<ChallengesSelectPrompt> {
 public:
  Ref<ScrollView> list;
  // A section has a ChoiceTile for its heading, and the entries go into its last child.
  TemplatePtr sectionTemplate, challengeEntryTemplate;
  Ref<SelectedChallengeRenderer> details;
  // Says that the chosen one is locked, saved or won.
  Ref<Label> status;
  Ref<Button> playButton;

  void Choose(SelectChallengeDifficultyButton& entry);
  // Plays the chosen one; where a faction is to be chosen it leads there first, since the arrow keys would choose
  // other challenges on their way.
  void Confirm();

  void Event_Play();
  void Event_OnReturnToLocalPlay();

  RECORD(ChallengesSelectPromptBehaviour);

 private:
  void initialize() override;
  void addSection(const std::string& set);
  Steps<Wait> scrollToChosen();

  Ref<SelectChallengeDifficultyButton> chosen;
  RoutineHandle playing;
};

void RegisterChallengeMenu();

}  // namespace client::menus
