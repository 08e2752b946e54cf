#pragma once

#include <memory>
#include <string>

#include "client/menus/menus.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/failable.h"

namespace game {
class KavonMatchInitData;
}

// From the landing menu to a match on this device.

namespace client::menus {

class ContinueOfflineGamePrompt;
class SerializedMatchComponent;

// Shows the kinds of local matches, until the next screen comes.
CommandPtr RunLocalPlayFlow();

class LocalPlayModePrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

class LocalPlayModePromptBehaviour final : public PromptBehaviour<LocalPlayModePrompt> {
 public:
  // On while a match of some challenge waits.
  Ref<SceneObject> savedChallenge;

  void Event_Challenges();
  void Event_Back();

  RECORD(LocalPlayModePromptBehaviour);

 private:
  void initialize() override;
};

// Finds out how a preset is to be played: its saved game goes on, or people set up a new one, which then takes the
// saved one's place. It fails with Cancelled when they go back, and nothing has been deleted then.
class RunConfigureOfflineMatchFlow : public IFailable {
 public:
  static constexpr int Cancelled = 1;

  explicit RunConfigureOfflineMatchFlow(const KavonMatchInitData& preset);

  // For PlayOfflineMatch.
  std::shared_ptr<KavonMatchInitData> ConfiguredResult;
  ErrorInfo Status() const override { return ConfiguredResult ? ErrorInfo::NONE : ErrorInfo(Cancelled); }

 protected:
  // Whether the saved game goes on.
  virtual Steps<Wait> ask(std::shared_ptr<ContinueOfflineGamePrompt> question);
  // Sets the result, unless people go back.
  virtual Steps<Wait> setUpNewGame();

  const std::shared_ptr<SerializedMatchComponent> matchData;

 private:
  Steps<Wait> execute() override;
};

// Runs such a flow, and then its match. It goes on when the menus have gone.
RoutineHandle ConfigureAndPlay(std::shared_ptr<RunConfigureOfflineMatchFlow> flow);

bool HasSavedGame(const KavonMatchInitData& preset);
// What continues that. None when there is none, it is damaged, or it can't be opened just now.
std::shared_ptr<KavonMatchInitData> ContinuationOf(const KavonMatchInitData& preset);

VORN_ENUM(ContinueGameResult, Dismiss, Continue, Delete);

class ContinueOfflineGamePrompt final : public ResolvablePrompt<ContinueGameResult> {
 public:
  void Dismiss() override { Resolve(ContinueGameResult::Dismiss); }
};

class ContinueOfflineGamePromptBehaviour final : public ResolvablePromptBehaviour<ContinueGameResult> {
 public:
  void Event_Continue() { Event_Resolve(ContinueGameResult::Continue); }
  void Event_NewGame() { Event_Resolve(ContinueGameResult::Delete); }

  RECORD(ContinueOfflineGamePromptBehaviour);
};

// On a button that leads into a match of a preset.
class PresetButton final : public Component {
 public:
  std::string scenarioName;
  // Shows while the preset has a saved game; there need be none.
  Ref<SceneObject> saveIcon;

  void Event_Play();

  RECORD(PresetButton);

 private:
  void onStart() override;

  RoutineHandle playing;
};

void RegisterLocalPlay();

}  // namespace client::menus
