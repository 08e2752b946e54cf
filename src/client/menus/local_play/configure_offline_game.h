#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/menus/setup/match_config.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"

// The screens on which people set up a match from a preset.

namespace client::menus {

class SetupScreenPrompt : public KavonTopLevelMenuPrompt {
 public:
  explicit SetupScreenPrompt(std::shared_ptr<SerializedMatchComponent> matchData);

  const std::shared_ptr<SerializedMatchComponent> MatchData;
  // Whether the match data has been filled in, and is to be played.
  bool Result = false;

  std::string SceneName() const override { return "3dMenu_PassAndPlay"; }
};

// The screen for all seats, the map and the computer's level. It opens with the seats as the user last left them, even
// if they started no match then.
class ConfigureOfflineGamePrompt final : public SetupScreenPrompt {
 public:
  explicit ConfigureOfflineGamePrompt(std::shared_ptr<SerializedMatchComponent> matchData);

  GameSetupData& Setup() const { return PromptData->GetOne<GameSetupData>(); }
  void Play(bool cooperative);
  void Dismiss() override;
};

class ConfigureOfflineGamePromptBehaviour final : public PromptBehaviour<ConfigureOfflineGamePrompt> {
 public:
  void Event_PlayGame();
  void Event_Back();

  RECORD(ConfigureOfflineGamePromptBehaviour);

 private:
  void initialize() override { ShowSeatTipOnce(*this); }
  Steps<Wait> askForCooperation();
};

// The screen on which the player only chooses their own faction. The computer takes the others that the preset allows.
class FactionSelectPrompt final : public SetupScreenPrompt {
 public:
  using SetupScreenPrompt::SetupScreenPrompt;

  const std::vector<Factions>& ValidChoices() const { return MatchData->Match->clientMatchOptions->allowedFactions; }
  void Resolve(Factions faction);
};

class FactionSelectPromptBehaviour final : public PromptBehaviour<FactionSelectPrompt> {
 public:
  // Contains a ChoiceTile for each choice, in their order. Tiles that are left over are hidden.
  Ref<SceneObject> tiles;

  void Event_Resolve(int place) { Prompt()->Resolve(Prompt()->ValidChoices().at(place)); }
  void Event_Back();

  RECORD(FactionSelectPromptBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::menus
