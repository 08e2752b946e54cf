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

// A list that all copies of a record share: what is added to the list of one copy is in all of them.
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

  // Returns a copy of the settings and the seats, with the same game ID, but a new random seed. The state of a saved
  // game isn't copied.
  std::shared_ptr<KavonMatchInitData> KavonClone() const;
  std::shared_ptr<MatchInitData> Clone() const override { return KavonClone(); }

  std::vector<AccountID> GetAccountIDs(bool human) const override;

  // ---- The seats

  // The settings of each seat. SeatPlayers() decides the order of turns.
  std::vector<std::shared_ptr<KavonPlayerMatchInitData>> kavonPlayers;
  // Returns the first seat of a faction, or nullptr. Factions::Invalid finds the first seat whose faction is left to
  // chance.
  KavonPlayerMatchInitData* GetPlayerInitData(Factions faction) const;

  // ---- The scenario, and how the menus show it

  std::string scenarioName;  // chooses the ScenarioScript
  std::string category;
  std::string description;
  std::string difficulty;
  std::string gameType;
  Factions tutorialBannerFaction = Factions::Invalid;
  std::shared_ptr<ClientMatchConfigData> clientMatchOptions;  // what people may choose in the menus

  // ---- The rules of the game

  int scoreToWin = 30;
  // Whether the people play together. Stored in `options`, so that the lobby sends it along.
  bool CooperativeMode() const;
  void SetCooperativeMode(bool on);
  MapLayout chosenMap = MapLayout::Fall;
  bool skipRuins = false;
  bool unlimitedItemSupply = false;
  ScenarioRules scenarioRules;
  int playmatTurnIndicator = 0;
  int matchTurnIndicator = 0;

  // ---- The draw deck

  std::vector<ArchetypeID> deckStacking;  // additional cards, which lie above the standard cards
  int deckNumberToNotShuffle = 0;         // this many cards stay on top when the deck is shuffled
  SharedList<ArchetypeID> filterFromDeck;
  SharedList<ArchetypeID> addToDeck;  // below the standard cards, before the deck is shuffled

  // ---- The computer players

  std::string aiConstantsFile;  // the tuning of computer players at level 0: the JSON itself, not the name of a file
  SharedList<ScoreForBuilding> scoreForBuildings;
  SharedList<SpecialClearing> specialClearings;

  bool diagnosticMode = false;  // the match results contain more statistics

  DESCRIBED(KavonMatchInitData);

 protected:
  // The copy shares its seats with the original; KavonClone() then copies them, too.
  KavonMatchInitData(const KavonMatchInitData&) = default;
};

// A scenario and its key.
struct KavonMatchData {
  std::string id;
  std::string sceneRef;
  std::string scenarioRef;  // the name of the preset file that contains it
  std::shared_ptr<KavonMatchInitData> matchInitData;

  const std::string& GetKey() const { return id; }
  // Returns a copy of the settings for a new game. Its option "scenario" is the key of this scenario.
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
