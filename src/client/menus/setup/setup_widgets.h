#pragma once

#include <chrono>
#include <cstddef>
#include <optional>
#include <string>

#include "client/core/data/subscriber.h"
#include "client/menus/setup/choice_tile.h"
#include "client/menus/setup/match_config.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "platform/ui/text_input.h"

// What a screen for setting up is made of. Each shows and changes the GameSetupData of its prompt.

namespace client::menus {

// "Turn by turn, 5 days a turn"
std::string PaceText(bool isLive, std::optional<std::chrono::seconds> turnTimer);
// What cream letters and signs stand on to tell a faction.
Color SeatColorOf(Factions faction);

// One seat: who sits there, and as which faction.
class ConfigureGamePlayerSlot final : public VersionedSubscriber<GameSetupData>, public CharacterCheck {
 public:
  int seat = 0;
  Ref<Label> playerType;
  // Bears that.
  Ref<Selectable> titleButton;
  // In the faction's colour.
  Ref<Graphic> band;
  Ref<ChoiceTile> faction;
  // The arrows show while they can change something; `vacancy` in place of the faction while nobody sits here.
  Ref<SceneObject> typeArrows, factionArrows, vacancy;
  Ref<Label> vacancyText;
  // For a person, where several play at this device.
  Ref<TextInput> nameField;
  // For an automated opponent: a button, and on it how that is set up.
  Ref<Selectable> tickwellSettings;
  Ref<Label> tickwellSummary;

  // One on (1) or back (-1).
  void Event_ChangeFaction(int step);
  void Event_ChangePlayerType(int step) { Model()->ChangePlayerType(seat, step); }
  void Event_SetName(std::string name);
  void OpenTickwellConfig();

  // A name fits the panels of a match, and is no markup.
  char32_t Check(const std::string& text, std::size_t place, char32_t character) override;

  RECORD(ConfigureGamePlayerSlot);

 private:
  void dirtyUpdate() override;
};

// Tells the map and the computer's level; for a game of the lobby also its pace, and what else its creator has chosen.
class GameDetailsSummary : public VersionedSubscriber<GameSetupData> {
 public:
  Ref<Label> summary;

  RECORD(GameDetailsSummary);

 private:
  void dirtyUpdate() final;
};

// The button that says so, and opens the dialog where it is changed.
class GameDetailsButton final : public GameDetailsSummary {
 public:
  void OpenGameDetailsConfig();

  RECORD(GameDetailsButton);
};

// In a GameDetailsSummary: what is special about the map.
class KavonMapTooltipSource final : public TooltipSource {
 public:
  std::string Data() const override;

  RECORD(KavonMapTooltipSource);
};

// In a ConfigureGamePlayerSlot: what the level, the traits and the character of its automated opponent mean.
class TickwellTooltipSource final : public TooltipSource {
 public:
  std::string Data() const override;

  RECORD(TickwellTooltipSource);
};

// Shows a warning while the factions would leave too much of the map uncontested.
class FactionWarning final : public VersionedSubscriber<GameSetupData> {
 public:
  Ref<SceneObject> warning;

  RECORD(FactionWarning);

 private:
  void dirtyUpdate() override;
};

}  // namespace client::menus
