#pragma once

#include <chrono>
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/menus/setup/seat_rules.h"
#include "game/setup/match_init_data.h"

// The data of a match that is being set up.

namespace client::menus {

// The settings that apply to all seats.
struct KavonMatchConfigData {
  MapLayout ChosenMap = MapLayout::Fall;
  int AILevel = 1;

  // The rest is for games of the lobby. Their type is "Live" or "Casual".
  std::string MatchType;
  std::optional<std::chrono::seconds> TurnTimer;
  // Nobody chooses a faction.
  bool RandomFactions = false;
  bool CoopMode = false;
  std::vector<Factions> Available = AllAvailableFactions();
  bool HasPassword = false;
  // Known only while the game is being created.
  std::string Password;

  bool IsOnline() const { return !MatchType.empty(); }
  bool IsLive() const;
  // Sets the type to "Live" or "Casual", and the turn timer to the usual one for that type.
  void SetLive(bool live);
  // Returns those of PlayerFactions() that aren't in `Available`.
  std::vector<Factions> Banned() const;

  // Return the settings that Remember() has stored for matches on this device, and for games of the lobby.
  static KavonMatchConfigData LastOffline();
  static KavonMatchConfigData LastOnline();
  // Stores the settings for the next match of this kind. Bans and the password aren't stored.
  void Remember() const;
};

// The data that a set-up screen shows and changes. This class is for a match on this device, and its subclasses are for
// games of the lobby.
class GameSetupData : public VersionedDataComponent {
 public:
  GameSetupData(PlayerSlots seats, KavonMatchConfigData config, ClientMatchConfigData limits = {})
      : Limits(std::move(limits)), seats(std::move(seats)), config(std::move(config)) {}

  const ClientMatchConfigData Limits;
  const PlayerSlots& Seats() const { return seats; }
  const KavonMatchConfigData& Config() const { return config; }
  bool HasComputer() const;

  // Each of these functions marks the data as changed. `step` is 1 for the next choice, or -1 for the previous one.
  PlayerSlots& EditSeats() { return markDirty(), seats; }
  virtual void SetConfig(KavonMatchConfigData changed);
  virtual void ChangeFaction(std::size_t seat, int step);
  virtual void ChangePlayerType(std::size_t seat, int step);

  // Returns a text that says who sits at the seat.
  virtual std::string SeatTitle(std::size_t seat) const;
  // Returns the key of the text that an empty seat shows in place of a faction, or an empty string if the seat is
  // taken.
  virtual std::string Vacancy(std::size_t seat) const;
  // Returns whether people type their names.
  bool TakesNames() const { return !config.IsOnline() && Limits.maxHumanPlayers > 1; }
  // Returns whether the settings of automated opponents can't be changed.
  virtual bool IsSettled() const { return false; }
  // Returns the name of a person who doesn't type one, as the key of a localized text. Returns an empty string if the
  // preset has no name for this seat.
  std::string DefaultName(std::size_t seat) const;

 private:
  PlayerSlots seats;
  KavonMatchConfigData config;
};

// A copy of a match's preset, to be filled in with the players' choices.
class SerializedMatchComponent final : public VersionedDataComponent {
 public:
  explicit SerializedMatchComponent(const KavonMatchInitData& preset) : Match(preset.KavonClone()) {}

  const std::shared_ptr<KavonMatchInitData> Match;

  // Returns whether people choose who sits where. In lessons and challenges that is fixed.
  bool IsClientConfigurable() const;
  // Fills in the data of a seat. If there are fewer seats so far, the missing ones are added. A negative `aiLevel`
  // means a person. Factions::Invalid means a random faction out of those that the preset allows.
  void ConfigurePlayer(std::size_t playerSlot, Factions faction, int aiLevel, std::string name,
                       std::shared_ptr<TickwellConfig> tickwellConfig = nullptr);
  // Copies the map and the seats, except those of PlayerType::Off.
  void Configure(const GameSetupData& setup, bool cooperative);
};

}  // namespace client::menus
