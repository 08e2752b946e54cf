#pragma once

#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "game/setup/match_init_data.h"
#include "platform/scene/template.h"

namespace client::menus {

std::string LessonTitle(const KavonMatchInitData& lesson);

// Shows the lessons, also to somebody who has just given one up. It ends when the menu has opened, not when it is left.
Steps<Wait> RunTutorialFlow(bool gaveUp = false);

class TutorialSelectPrompt final : public KavonTopLevelMenuPrompt {
 public:
  bool GaveUp = false;

  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

// A card for each lesson without a category of its own, and one for the practice match. Once it has opened it may
// suggest what to do next.
class TutorialSelectPromptBehaviour final : public PromptBehaviour<TutorialSelectPrompt> {
 public:
  // A button with a ChoiceTile and a ProgressionStatusRenderer.
  TemplatePtr matchTemplate;
  Ref<SceneObject> basicLessons, advancedLessons;

  void Event_Back();

  RECORD(TutorialSelectPromptBehaviour);

 private:
  void initialize() override;
  void addCard(const KavonMatchInitData& lesson, SceneObject& row);
  void play(const KavonMatchInitData& lesson);

  Steps<Wait> suggestNextStep();

  std::vector<Subscription> clicks;
  RoutineHandle playing;
};

void RegisterLessonMenu();

}  // namespace client::menus
