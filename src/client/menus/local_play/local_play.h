#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/failable.h"

namespace game {
class KavonMatchInitData;
}

// The screens and dialogs through which the user starts or continues a match on this device.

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
  // Shown if a match of any challenge is saved.
  Ref<SceneObject> savedChallenge;

  void Event_Challenges();
  void Event_Back();

  RECORD(LocalPlayModePromptBehaviour);

 private:
  void initialize() override;
};

// Asks how a preset is to be played: the player continues its saved game, or sets up a new one, which replaces the
// saved one. Fails with Cancelled if the player goes back, and nothing has been deleted then.
class RunConfigureOfflineMatchFlow : public IFailable {
 public:
  static constexpr int Cancelled = 1;

  explicit RunConfigureOfflineMatchFlow(const KavonMatchInitData& preset);

  // The settings of the match, for PlayOfflineMatch.
  std::shared_ptr<KavonMatchInitData> ConfiguredResult;
  ErrorInfo Status() const override { return ConfiguredResult ? ErrorInfo::NONE : ErrorInfo(Cancelled); }

 protected:
  // Asks the player whether to continue the saved game.
  virtual Steps<Wait> ask(std::shared_ptr<ContinueOfflineGamePrompt> question);
  // Lets the player set up a new match. Sets ConfiguredResult, unless they go back.
  virtual Steps<Wait> setUpNewGame();

  const std::shared_ptr<SerializedMatchComponent> matchData;

 private:
  Steps<Wait> execute() override;
};

// Runs `flow`, and then the match that it has configured. If the scene of the menus ends, that stops `flow`, but not
// the match.
RoutineHandle ConfigureAndPlay(std::shared_ptr<RunConfigureOfflineMatchFlow> flow);

bool HasSavedGame(const KavonMatchInitData& preset);
// Returns the preset whose saved game was played last, or nullptr if none of them has a saved game.
const KavonMatchInitData* LastSavedOf(const std::vector<const KavonMatchInitData*>& presets);
// Returns the settings that continue the saved game, or nullptr if there is none, it is damaged, or it can't be opened
// at the moment.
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

// On a button: starts a match of a preset.
class PresetButton final : public Component {
 public:
  std::string scenarioName;
  // Optional. Shown if the preset has a saved game.
  Ref<SceneObject> saveIcon;

  void Event_Play();

  RECORD(PresetButton);

 private:
  void onStart() override;

  RoutineHandle playing;
};

void RegisterLocalPlay();

}  // namespace client::menus
