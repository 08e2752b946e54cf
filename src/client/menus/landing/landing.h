#pragma once

#include <memory>
#include <string>

#include "client/match/host/exit_match.h"
#include "client/menus/menus.h"
#include "client/menus/settings/settings_flow.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/template.h"

// The game's home screen. To leave it, start the flow that shows another screen. The home screen closes when that
// screen opens.

namespace client::menus {

// Shows the landing menu, in the scene "Menus", and signs in a remembered account meanwhile. Ends when the menu has
// opened, not when the user leaves it.
Steps<Wait> RunLandingFlow();

// Waits until the landing menu has been open for this many seconds with nothing in front of it.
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
  // If nobody is signed in, the next three show the sign-in first, and Event_Account() shows only the sign-in.
  void Event_MultiPlayerModes();
  void Event_Friends();
  void Event_Leaderboards();
  void Event_Account();
  void Event_Settings();
  // Asks the user first.
  void Event_Quit();

  RECORD(LandingPromptBehaviour);

 private:
  // Starts the flow of a dialog, unless another one is open. If `reportedAs` isn't nullptr, reports to analytics that
  // the user has opened the screen with this name.
  void openDialog(Steps<Wait> flow, const char* reportedAs = nullptr);

  // The open dialog, such as the sign-in, the settings or the question before quitting.
  RoutineHandle dialog;
};

// The service that leads from a match back to the menus.
class MenuFlows : public Component, public IMenuFlows {
 public:
  // The services of the menus, instantiated whenever the scene "Menus" is loaded. They aren't part of the scene's own
  // file, because matches load that scene, too, and mustn't depend on the classes of the menus.
  TemplatePtr menuServices;

  // After a lesson, shows the menu of lessons. After any other match, and in a demo, shows the landing menu.
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) override;
  Steps<Wait> RunLandingFlow() override;
  Steps<Wait> RunSettingsFlow() override { return menus::RunSettingsFlow(); }
  Steps<Wait> RunSignInFlow() override;
  // Shows the kinds of local matches, until the next screen opens.
  virtual CommandPtr RunLocalPlayFlow();
  std::string TextOfVictory(const std::string& scenario, bool byDominance, bool isFirst) const override;

  RECORD(MenuFlows);

 private:
  void onAwake() override;
  // Shows the landing menu if the screen has stayed empty. That happens if a flow closes a screen and then ends without
  // opening another, for example because a match can't be entered.
  void onUpdate() override;
  // Creates the prompt of the landing menu.
  virtual std::shared_ptr<KavonTopLevelMenuPrompt> landing() const;

  Subscription loads;
  RoutineHandle signingIn;
  double secondsWithoutScreen = 0;
};

void RegisterLanding();

}  // namespace client::menus
