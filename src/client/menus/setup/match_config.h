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

// The facets of a match that is being set up.

namespace client::menus {

// What counts for all seats.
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
  // With the timer that goes with it.
  void SetLive(bool live);
  // Of the factions that people play.
  std::vector<Factions> Banned() const;

  // As the preferences have it for matches on this device, and for games of the lobby.
  static KavonMatchConfigData LastOffline();
  static KavonMatchConfigData LastOnline();
  // For the next of its kind; but for bans and the password.
  void Remember() const;
};

// What a screen for setting up shows and changes. As it stands it is that of a match on this device.
class GameSetupData : public VersionedDataComponent {
 public:
  GameSetupData(PlayerSlots seats, KavonMatchConfigData config, ClientMatchConfigData limits = {})
      : Limits(std::move(limits)), seats(std::move(seats)), config(std::move(config)) {}

  const ClientMatchConfigData Limits;
  const PlayerSlots& Seats() const { return seats; }
  const KavonMatchConfigData& Config() const { return config; }
  bool HasComputer() const;

  // Each counts as a change. A step is one on (1) or back (-1).
  PlayerSlots& EditSeats() { return markDirty(), seats; }
  virtual void SetConfig(KavonMatchConfigData changed);
  virtual void ChangeFaction(std::size_t seat, int step);
  virtual void ChangePlayerType(std::size_t seat, int step);

  // Who sits there, for people.
  virtual std::string SeatTitle(std::size_t seat) const;
  // The key of what a seat says in place of a faction, while nobody sits there; else empty.
  virtual std::string Vacancy(std::size_t seat) const;
  // Whether people type their names.
  bool TakesNames() const { return !config.IsOnline() && Limits.maxHumanPlayers > 1; }
  // Whether the automated opponents stay as they are set up.
  virtual bool IsSettled() const { return false; }
  // The key of what the person at a seat is called unless they type a name; empty where the preset has none.
  std::string DefaultName(std::size_t seat) const;

 private:
  PlayerSlots seats;
  KavonMatchConfigData config;
};

// A copy of a preset, to be filled in and played.
class SerializedMatchComponent final : public VersionedDataComponent {
 public:
  explicit SerializedMatchComponent(const KavonMatchInitData& preset) : Match(preset.KavonClone()) {}

  const std::shared_ptr<KavonMatchInitData> Match;

  // Whether people choose the seats. Lessons and challenges bring theirs.
  bool IsClientConfigurable() const;
  // Fills a seat, and makes those before it where they are missing. A negative level means a person; the faction
  // Invalid, one that is drawn from those that the preset allows.
  void ConfigurePlayer(std::size_t playerSlot, Factions faction, int aiLevel, std::string name,
                       std::shared_ptr<TickwellConfig> tickwellConfig = nullptr);
  // The map, and all seats that aren't off.
  void Configure(const GameSetupData& setup, bool cooperative);
};

}  // namespace client::menus
