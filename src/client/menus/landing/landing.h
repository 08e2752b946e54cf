#pragma once

#include <memory>
#include <string>

#include "client/match/host/exit_match.h"
#include "client/menus/menus.h"
#include "client/menus/settings/settings_flow.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

// The game's home screen. A screen of the menus stays until the next one comes, so a button only starts the flow that
// shows that one.

namespace client::menus {

// Shows the landing menu, in the scene "Menus", and has a remembered account sign in meanwhile. It ends when the menu
// has opened, not when it is left.
Steps<Wait> RunLandingFlow();

// Ends when the landing menu has stood free for so many seconds, with nothing in front of it.
Steps<Wait> WaitForUncoveredLanding(double seconds);

// Ends the program, if the user confirms it.
Steps<Wait> AskToQuit();

class LandingPrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
  Place Location() const override { return Place::Landing; }
};

class LandingPromptBehaviour final : public PromptBehaviour<LandingPrompt> {
 public:
  void Event_SinglePlayerModes();
  void Event_Tutorials();
  void Event_Achievements();
  // These sign in first.
  void Event_MultiPlayerModes();
  void Event_Friends();
  void Event_Leaderboards();
  void Event_Account();
  void Event_Settings();
  // Asks first.
  void Event_Quit();

  RECORD(LandingPromptBehaviour);

 private:
  // Unless another one is open. With `reportedAs`, analytics hear of it as a change to that scene.
  void openDialog(Steps<Wait> flow, const char* reportedAs = nullptr);

  // What stands over the menu: the sign-in, the settings, the question before quitting.
  RoutineHandle dialog;
};

// The service by which a match finds back to the menus.
class MenuFlows : public Component, public IMenuFlows {
 public:
  // Put into the scene "Menus" whenever that is loaded. A match loads it too, so its file names no class of this room.
  TemplatePtr menuServices;

  // After a lesson to the lessons, else to the landing menu.
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) override;
  Steps<Wait> RunLandingFlow() override;
  Steps<Wait> RunSettingsFlow() override { return menus::RunSettingsFlow(); }
  Steps<Wait> RunSignInFlow() override;
  // The kinds of local matches, until the next screen comes.
  virtual CommandPtr RunLocalPlayFlow();
  std::string TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst) const override;

  RECORD(MenuFlows);

 private:
  void onAwake() override;
  // A flow may take a screen away and then end, as one into a match that isn't entered after all. Nobody is left in
  // front of nothing.
  void onUpdate() override;
  // The screen that everybody comes home to.
  virtual std::shared_ptr<KavonTopLevelMenuPrompt> landing() const;

  Subscription loads;
  RoutineHandle signingIn;
  double secondsWithoutScreen = 0;
};

void RegisterLanding();

}  // namespace client::menus
