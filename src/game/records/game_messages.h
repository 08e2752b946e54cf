#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/entities/game_log.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

// Messages between the match and its players that are specific to this game.
namespace game {

using EbblingPrices = OrderedMap<EbblingService, int>;

// Asks the trading faction to set the prices of its services.
struct EbblingPricesRequired : SelectionMessage {
  EbblingPrices currentPrices;
  std::string kind;
  bool forced = false;  // the player may not pass

  std::string ToString() const override;
  DESCRIBED(EbblingPricesRequired);
};

// Answers EbblingPricesRequired with the new prices, or with an empty map to undo the last step.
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
  int progress = 0;  // towards victory, as a computer player judges it; only filled in for diagnosis
  Factions faction = Factions::Invalid;

  // Tags with which the client finds the player's picture. For a wanderer, they name the character.
  std::vector<std::string> additionalLookupTags;
  // The character of a wanderer. Only filled in for diagnosis, like the statistics below.
  std::string asSpecific;
  bool showScores = false;

  bool wasDominanceWin = false;
  Suits dominanceSuit = Suits::Invalid;           // of the player's active dominance card
  Factions coalitionFaction = Factions::Invalid;  // whom the player has joined

  // Statistics for diagnosis. They are only filled in if the settings of the match have `diagnosticMode`.
  int causedOutrages = 0;
  int playedFavorCards = 0;
  int crossbowStrikesTaken = 0;
  OrderedMap<std::string, int> pointSources;  // victory points by cause
  OrderedMap<std::string, int> finalItems;    // by the name of their type; also a wanderer's "emptySlots"
  OrderedMap<std::string, int> extraReports;

  RECORD(GameResultsEntry);
};

// Sent to all players when the game is over.
struct GameResults : GameMessage {
  std::vector<GameResultsEntry> results;
  std::vector<SerializedGameLog> actionLog;

  DESCRIBED(GameResults);
};

// ---- Effects

struct CameraMoved : EffectMessage {
  EntityID locationID;          // what to look at
  std::string flavor;           // tells the client what the move is for
  bool recordPosition = false;  // the client can return to this position later
  AccountID suppressForPlayer;  // the player whose camera stays where it is

  DESCRIBED(CameraMoved);
};

// Plays the effect `fxName` at an entity.
struct KavonPlayFX : EffectMessage {
  EntityID locationID;
  std::string fxName;
  std::shared_ptr<ReadOnlyAttributes> attributes;

  DESCRIBED(KavonPlayFX);
};

// Plays the effect `fxName` in the scene of a battle.
struct KavonBattlePlayFX : EffectMessage {
  EntityID player;
  std::string fxName;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  EntityID battleArea;

  DESCRIBED(KavonBattlePlayFX);
};

// Shows a player's hand to everybody who gets this message.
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

// Sent when a player has finished adding cards to the decree.
struct DecreeAssignedTo : EffectMessage {
  DESCRIBED(DecreeAssignedTo);
};

}  // namespace game
