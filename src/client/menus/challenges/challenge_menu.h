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

// Lists all challenges, with a section for each set of presets, and shows the chosen one beside the list.
class ChallengesSelectPromptBehaviour final : public PromptBehaviour<ChallengesSelectPrompt> {
 public:
  Ref<ScrollView> list;
  // `sectionTemplate` has a ChoiceTile for the heading. The last child object of the template contains the entries.
  TemplatePtr sectionTemplate, challengeEntryTemplate;
  Ref<SelectedChallengeRenderer> details;
  // Says whether the chosen challenge is locked, saved or won.
  Ref<Label> status;
  Ref<Button> playButton;

  void Choose(SelectChallengeDifficultyButton& entry);
  // Starts the chosen challenge. But if the player can choose a faction for it, this selects the play button instead,
  // because the controls for the faction are next to that button. If the player moved there with the arrow keys, they
  // would choose other challenges on the way.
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
