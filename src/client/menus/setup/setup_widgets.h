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

// The widgets of a set-up screen. They show a GameSetupData, and some of them change it.

namespace client::menus {

// Returns a text such as "Turn by turn, 5 days a turn".
std::string PaceText(bool isLive, std::optional<std::chrono::seconds> turnTimer);
// Returns the color of a faction, as a background for cream text and signs.
Color SeatColorOf(Factions faction);

// One seat: who sits there, and as which faction.
class ConfigureGamePlayerSlot final : public VersionedSubscriber<GameSetupData>, public CharacterCheck {
 public:
  int seat = 0;
  Ref<Label> playerType;
  // The button that `playerType` is on.
  Ref<Selectable> titleButton;
  // Has the faction's color.
  Ref<Graphic> band;
  Ref<ChoiceTile> faction;
  // The arrows show while they can change something. `vacancy` takes the place of the faction while nobody sits here.
  Ref<SceneObject> typeArrows, factionArrows, vacancy;
  Ref<Label> vacancyText;
  // Only shown for a person, and if several people can play on this device.
  Ref<TextInput> nameField;
  // Only shown for an automated opponent. The button opens its settings, and the label on it sums them up.
  Ref<Selectable> tickwellSettings;
  Ref<Label> tickwellSummary;

  // `step` is 1 for the next choice, or -1 for the previous one.
  void Event_ChangeFaction(int step);
  void Event_ChangePlayerType(int step) { Model()->ChangePlayerType(seat, step); }
  void Event_SetName(std::string name);
  void OpenTickwellConfig();

  // Refuses characters of markup, and names that are too long for the panels of a match.
  char32_t Check(const std::string& text, std::size_t place, char32_t character) override;

  RECORD(ConfigureGamePlayerSlot);

 private:
  void dirtyUpdate() override;
};

// Shows the map and, if a computer plays, its level; for a game of the lobby also its pace, and what else its creator
// has chosen.
class GameDetailsSummary : public VersionedSubscriber<GameSetupData> {
 public:
  Ref<Label> summary;

  RECORD(GameDetailsSummary);

 private:
  void dirtyUpdate() final;
};

// A GameDetailsSummary on a button, which opens the dialog to change the settings.
class GameDetailsButton final : public GameDetailsSummary {
 public:
  void OpenGameDetailsConfig();

  RECORD(GameDetailsButton);
};

// Provides a tooltip that explains what is special about the chosen map. Its object must be inside the object of a
// GameDetailsSummary, from which it reads the map.
class KavonMapTooltipSource final : public TooltipSource {
 public:
  std::string Data() const override;

  RECORD(KavonMapTooltipSource);
};

// Explains the level, the traits and the character of an automated opponent. Must be inside the object of a
// ConfigureGamePlayerSlot.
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
