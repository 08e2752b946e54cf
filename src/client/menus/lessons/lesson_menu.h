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

// Shows the lessons. If the player has just given up a lesson, the menu may suggest trying again. Ends when the menu
// has opened, not when the player leaves it.
Steps<Wait> RunTutorialFlow(bool gaveUp = false);

class TutorialSelectPrompt final : public KavonTopLevelMenuPrompt {
 public:
  bool GaveUp = false;

  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

// Shows a card for each lesson and for the practice match. Basic lessons that have a category are left out. Once the
// menu has opened, it may suggest what to do next.
class TutorialSelectPromptBehaviour final : public PromptBehaviour<TutorialSelectPrompt> {
 public:
  // A button with a ChoiceTile and a ProgressionStatusRenderer.
  TemplatePtr matchTemplate;
  Ref<SceneObject> basicLessons, advancedLessons;

  void Event_Back();

  RECORD(TutorialSelectPromptBehaviour);

 private:
  void initialize() override;
  void onStart() override;
  void addCard(const KavonMatchInitData& lesson, SceneObject& row);
  void play(const KavonMatchInitData& lesson);

  Steps<Wait> suggestNextStep();

  std::vector<Subscription> clicks;
  RoutineHandle playing;
};

void RegisterLessonMenu();

}  // namespace client::menus
