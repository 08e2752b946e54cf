#pragma once

#include <string_view>
#include <vector>

#include "client/menus/setup/match_config.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"

// The dialogs that open on top of a set-up. Each has a copy of what it changes, which means something only once it has
// been confirmed.

namespace client::menus {

class EditingPrompt : public ResolvablePrompt<bool> {
 public:
  explicit EditingPrompt(std::string_view titleKey);

  void Dismiss() override { Resolve(false); }
};

// The map, and how well the computer plays.
struct ConfigureGameDetailsPrompt final : EditingPrompt {
  ConfigureGameDetailsPrompt() : EditingPrompt("setup.details.title") {}

  KavonMatchConfigData Config;
  // Without a computer at the table its level can't be chosen.
  bool HasComputer = true;
  // The seats for which the factions have to do.
  PlayerSlots Seats;
};

class ConfigureGameDetailsPromptBehaviour final : public PromptBehaviour<ConfigureGameDetailsPrompt> {
 public:
  // Their toggles stand in the order of MapLayout, and of the levels.
  Ref<SceneObject> mapSelectionToggles, aILevelToggles;

  void Event_Confirm();

  RECORD(ConfigureGameDetailsPromptBehaviour);

 private:
  void initialize() override;
};

// Beside that, in the dialog for a game of the lobby: pace, factions and password.
class OnlineGameDetailsBehaviour final : public PromptBehaviour<ConfigureGameDetailsPrompt> {
 public:
  Ref<Toggle> liveTurnTimeToggle, casualTurnTimeToggle, randomFactionsToggle;
  // Its toggles stand in the order of PlayerFactions(). What is off is banned.
  Ref<SceneObject> factionToggles;
  // Shows while those that are on would leave too much of the map uncontested.
  Ref<SceneObject> factionWarning;
  Ref<TextInput> password;

  // The last two that are on can't be switched off.
  void Event_ToggleAvailableFaction();
  // Before the other behaviour's, which resolves the prompt.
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
  // Rows of toggles: by VornbotDifficulty, by the faction's traits, by their number, and by WendrikCharacters.
  Ref<SceneObject> difficultyToggles, traitToggles, randomTraitToggles, characterToggles;
  // On while traits are drawn, and not chosen.
  Ref<Toggle> randomToggle;
  // What only the automated wanderer has.
  Ref<SceneObject> characterSection;

  // Shows the row that goes with `randomToggle`, with no traits in it.
  void ChangeTraitAssignmentType();
  void Event_Confirm();

  RECORD(ConfigureTickwellSettingsPromptBehavior);

 private:
  void initialize() override;
  void showTraits(const TickwellConfigData& config);
};

// Whether the players stand together against the automated opponents; the last question before a match.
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

// Tells what seats can be given, the first time that somebody sets up a match. It goes with that screen.
void ShowSeatTipOnce(Component& screen);

}  // namespace client::menus
