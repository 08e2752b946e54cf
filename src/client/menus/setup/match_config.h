#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/data/data_composition.h"
#include "client/menus/setup/seat_rules.h"
#include "game/setup/match_init_data.h"

// The facets of a match that is being set up.

namespace client::menus {

// What counts for all seats.
struct KavonMatchConfigData {
  MapLayout ChosenMap = MapLayout::Fall;
  int AILevel = 1;

  // As the preferences have it for matches on this device.
  static KavonMatchConfigData LastOffline();
  void RememberOffline() const;
};

// What a screen for setting up shows and changes.
class GameSetupData final : public VersionedDataComponent {
 public:
  GameSetupData(PlayerSlots seats, KavonMatchConfigData config, ClientMatchConfigData limits)
      : Limits(std::move(limits)), seats(std::move(seats)), config(config) {}

  const ClientMatchConfigData Limits;
  const PlayerSlots& Seats() const { return seats; }
  const KavonMatchConfigData& Config() const { return config; }

  // Each counts as a change.
  PlayerSlots& EditSeats() { return markDirty(), seats; }
  KavonMatchConfigData& EditConfig() { return markDirty(), config; }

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
