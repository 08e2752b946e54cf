#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/match/match_init_data.h"
#include "foundation/json/json.h"
#include "game/enums.h"
#include "game/setup/player_init_data.h"
#include "game/setup/scenario_records.h"

namespace game {

// A list that the copies of a record have in common: what one adds, all get.
template <class T>
class SharedList {
 public:
  std::vector<T>& operator*() const { return *list; }
  std::vector<T>* operator->() const { return list.get(); }

 private:
  std::shared_ptr<std::vector<T>> list = std::make_shared<std::vector<T>>();
};

// Everything that a game of this kind needs to start: what every match needs, and what its scenario fixes. The seats
// are `kavonPlayers`; the engine's own list of seats stays empty.
class KavonMatchInitData : public MatchInitData {
 public:
  KavonMatchInitData() = default;
  using MatchInitData::MatchInitData;

  // Another game of the same scenario with the same seats. It keeps the identifier of this one.
  std::shared_ptr<KavonMatchInitData> KavonClone() const;
  std::shared_ptr<MatchInitData> Clone() const override { return KavonClone(); }

  std::vector<AccountID> GetAccountIDs(bool human) const override;

  // ---- The seats

  std::vector<std::shared_ptr<KavonPlayerMatchInitData>> kavonPlayers;  // in their order
  // The first seat of a faction, or none. The first open seat is that of Factions::Invalid.
  KavonPlayerMatchInitData* GetPlayerInitData(Factions faction) const;

  // ---- The scenario, and how the menus show it

  std::string scenarioName;  // chooses scripts and filters
  std::string category;
  std::string description;
  std::string difficulty;
  std::string gameType;
  Factions tutorialBannerFaction = Factions::Invalid;
  std::shared_ptr<ClientMatchConfigData> clientMatchOptions;  // what people may choose

  // ---- The rules of the game

  int scoreToWin = 30;
  // An option, so that it travels with the lobby's game.
  bool CooperativeMode() const;
  void SetCooperativeMode(bool on);
  MapLayout chosenMap = MapLayout::Fall;
  bool skipRuins = false;
  bool unlimitedItemSupply = false;
  ScenarioRules scenarioRules;
  int playmatTurnIndicator = 0;
  int matchTurnIndicator = 0;

  // ---- The draw deck

  std::vector<ArchetypeID> deckStacking;  // on top of the standard cards
  int deckNumberToNotShuffle = 0;         // so many cards from the top on
  SharedList<ArchetypeID> filterFromDeck;
  SharedList<ArchetypeID> addToDeck;  // at the bottom

  // ---- The computer players

  std::string aiConstantsFile;  // their tuning at level 0, as JSON
  SharedList<ScoreForBuilding> scoreForBuildings;
  SharedList<SpecialClearing> specialClearings;

  bool diagnosticMode = false;  // the results tell more

  DESCRIBED(KavonMatchInitData);

 protected:
  // Shares the seats: KavonClone() gives the copy its own.
  KavonMatchInitData(const KavonMatchInitData&) = default;
};

// A scenario under its key.
struct KavonMatchData {
  std::string id;
  std::string sceneRef;
  std::string scenarioRef;  // the set that it belongs to
  std::shared_ptr<KavonMatchInitData> matchInitData;

  const std::string& GetKey() const { return id; }
  // The settings for a new game, which knows its scenario by the option "scenario".
  std::shared_ptr<KavonMatchInitData> GetMatchInitData() const;
};

}  // namespace game

template <class T>
struct foundation::Json<game::SharedList<T>> {
  static void Write(JsonWriter& writer, const game::SharedList<T>& list) { Json<std::vector<T>>::Write(writer, *list); }
  static void Read(JsonReader& reader, game::SharedList<T>& list) {
    list = {};
    Json<std::vector<T>>::Read(reader, *list);
  }
};
