#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/entities/game_log.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

// What a match of this game tells its players beside the messages that every match has.
namespace game {

using EbblingPrices = OrderedMap<EbblingService, int>;

// Set the prices of the trading faction's services.
struct EbblingPricesRequired : SelectionMessage {
  EbblingPrices currentPrices;
  std::string kind;
  bool forced = false;  // the player may not pass

  std::string ToString() const override;
  DESCRIBED(EbblingPricesRequired);
};

// Answers with the new prices, or with none when the player passes.
struct ChosenEbblingPrices : GameMessage, ISelectionCounter {
  EbblingPrices selection;
  int counter = 0;

  ChosenEbblingPrices() = default;
  ChosenEbblingPrices(GameID gameID, EbblingPrices selection, int counter)
      : selection(std::move(selection)), counter(counter) {
    this->gameID = gameID;
  }

  int GetCounter() const override { return counter; }
  std::string ToString() const override;
  DESCRIBED(ChosenEbblingPrices);
};

// How the game ended for one player.
struct GameResultsEntry {
  AccountID accountID;
  std::shared_ptr<LocalizableText> playerName;
  bool didWin = false;
  int score = 0;
  int progress = 0;  // towards victory, as a computer player judges it
  Factions faction = Factions::Invalid;

  // How the result is presented.
  std::vector<std::string> additionalLookupTags;
  std::string asSpecific;
  bool showScores = false;

  bool wasDominanceWin = false;
  Suits dominanceSuit = Suits::Invalid;           // of the player's active dominance card
  Factions coalitionFaction = Factions::Invalid;  // whom the player has joined

  // Counts for achievements and for diagnosis.
  int causedOutrages = 0;
  int playedFavorCards = 0;
  int crossbowStrikesTaken = 0;
  OrderedMap<std::string, int> pointSources;  // victory points by cause
  OrderedMap<std::string, int> finalItems;    // by the name of their type
  OrderedMap<std::string, int> extraReports;

  RECORD(GameResultsEntry);
};

// The game is over. Goes to everybody.
struct GameResults : GameMessage {
  std::vector<GameResultsEntry> results;
  std::vector<SerializedGameLog> actionLog;

  DESCRIBED(GameResults);
};

// ---- Effects

struct CameraMoved : EffectMessage {
  EntityID locationID;          // what to look at
  std::string flavor;           // tells the client what the move is for
  bool recordPosition = false;  // the client remembers the position
  AccountID suppressForPlayer;  // whose camera stays where it is

  DESCRIBED(CameraMoved);
};

// A named effect at an entity.
struct KavonPlayFX : EffectMessage {
  EntityID locationID;
  std::string fxName;
  std::shared_ptr<ReadOnlyAttributes> attributes;

  DESCRIBED(KavonPlayFX);
};

// A named effect in the scene of a battle.
struct KavonBattlePlayFX : EffectMessage {
  EntityID player;
  std::string fxName;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  EntityID battleArea;

  DESCRIBED(KavonBattlePlayFX);
};

// Shows a player's hand to whoever gets this.
struct RevealHand : EffectMessage {
  AccountID player;
  std::shared_ptr<LocalizableText> prompt;

  DESCRIBED(RevealHand);
};

struct MarkForOutrage : EffectMessage {
  AccountID player;
  std::shared_ptr<LocalizableText> prompt;

  DESCRIBED(MarkForOutrage);
};

// A card has joined a decree.
struct DecreeAssignedTo : EffectMessage {
  DESCRIBED(DecreeAssignedTo);
};

}  // namespace game
