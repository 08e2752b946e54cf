#pragma once

#include <string_view>
#include <vector>

#include "client/menus/setup/match_config.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"

// The dialogs that open over a set-up screen. Each changes a copy of the settings, which is only used if the user
// confirms the dialog.

namespace client::menus {

class EditingPrompt : public ResolvablePrompt<bool> {
 public:
  explicit EditingPrompt(std::string_view titleKey);

  void Dismiss() override { Resolve(false); }
};

// Changes the map, and how well the computer plays.
struct ConfigureGameDetailsPrompt final : EditingPrompt {
  ConfigureGameDetailsPrompt() : EditingPrompt("setup.details.title") {}

  KavonMatchConfigData Config;
  // Whether a computer plays. If not, its level can't be chosen.
  bool HasComputer = true;
  // The seats, for the warning that the available factions leave too much of the map uncontested.
  PlayerSlots Seats;
};

class ConfigureGameDetailsPromptBehaviour final : public PromptBehaviour<ConfigureGameDetailsPrompt> {
 public:
  // The toggles in `mapSelectionToggles` are in the order of MapLayout. Those in `aILevelToggles` are in the order of
  // KavonConstants::AIDifficultyLevels.
  Ref<SceneObject> mapSelectionToggles, aILevelToggles;

  void Event_Confirm();

  RECORD(ConfigureGameDetailsPromptBehaviour);

 private:
  void initialize() override;
};

// Adds pace, factions and password to the dialog of ConfigureGameDetailsPromptBehaviour, for a game of the lobby.
class OnlineGameDetailsBehaviour final : public PromptBehaviour<ConfigureGameDetailsPrompt> {
 public:
  Ref<Toggle> liveTurnTimeToggle, casualTurnTimeToggle, randomFactionsToggle;
  // Its toggles stand in the order of PlayerFactions(). What is off is banned.
  Ref<SceneObject> factionToggles;
  // Shown if the available factions would leave too much of the map uncontested.
  Ref<SceneObject> factionWarning;
  Ref<TextInput> password;

  // The last two factions that are on can't be switched off.
  void Event_ToggleAvailableFaction();
  // Copies the choices to the prompt. Call this before ConfigureGameDetailsPromptBehaviour::Event_Confirm(), which
  // resolves the prompt.
  void Event_ConfirmOnline();

  RECORD(OnlineGameDetailsBehaviour);

 private:
  void initialize() override;
  std::vector<Factions> available() const;
};

// Difficulty, traits and character of an automated opponent.
struct TickwellSettingsPrompt final : EditingPrompt {
  explicit TickwellSettingsPrompt(const PlayerSlot& seat);

  const Factions Faction;
  TickwellConfigData Config;
};

class ConfigureTickwellSettingsPromptBehavior final : public PromptBehaviour<TickwellSettingsPrompt> {
 public:
  // Each of these objects contains toggles for a list of values, in the order of that list:
  //
  // - difficultyToggles: VornbotDifficulty
  // - traitToggles: the faction's traits, as in TraitsForFaction()
  // - randomTraitToggles: the number of random traits, from 0
  // - characterToggles: WendrikCharacters
  Ref<SceneObject> difficultyToggles, traitToggles, randomTraitToggles, characterToggles;
  // On if the traits are random, and not chosen.
  Ref<Toggle> randomToggle;
  // The settings that only the automated wanderer has.
  Ref<SceneObject> characterSection;

  // Called when `randomToggle` changes. Shows the toggles for random traits if `randomToggle` is on, and otherwise
  // those for chosen traits. The traits that were selected before are cleared.
  void ChangeTraitAssignmentType();
  void Event_Confirm();

  RECORD(ConfigureTickwellSettingsPromptBehavior);

 private:
  void initialize() override;
  void showTraits(const TickwellConfigData& config);
};

// Asks whether the players play together against the automated opponents. This is the last question of the set-up.
struct CoopOptionPrompt final : EditingPrompt {
  CoopOptionPrompt() : EditingPrompt("setup.coop.title") {}

  bool CoopMode = false;
};

class CoopOptionPromptBehaviour final : public PromptBehaviour<CoopOptionPrompt> {
 public:
  Ref<Toggle> coopToggle;

  void Event_Confirm();

  RECORD(CoopOptionPromptBehaviour);

 private:
  void initialize() override { coopToggle->SetOnQuietly(Prompt()->CoopMode); }
};

// Shows a tip about the seats the first time that somebody sets up a match. The tip closes with `screen`.
void ShowSeatTipOnce(Component& screen);

}  // namespace client::menus
