#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/menus/setup/match_config.h"
#include "client/ui/text/localized_string.h"
#include "foundation/messages/game_session.h"
#include "runtime/event.h"

// A game that waits in the lobby, as one user sees it. This is a plain model, independent of screens and sockets.

namespace client::menus {

// Returns what a player sends to the lobby when taking a seat. The faction Invalid stands for a random one.
OrderedMap<std::string, std::string> PlayerMetadataFor(Factions faction, bool advancedMode);

// Seats() always contains four seats, in this order: people who have joined, free seats, computers, unused seats. The
// record was written by other players' programs, so values that make no sense are ignored.
class PendingGameData final : public GameSetupData {
 public:
  PendingGameData(KVLPendingGameMetadata record, AccountID user);

  // Both functions mark this data as changed.
  void UpdateWith(KVLPendingGameMetadata newRecord);
  void CloseMatch();

  const KVLPendingGameMetadata& Record() const { return record; }
  GameID ID() const { return record.gameID; }
  // The game is named after the person who has been in it longest.
  const std::string& Title() const { return title; }
  // Returns whether the lobby has removed the game, or everybody has left.
  bool IsOver() const { return closed || record.playersInGame.empty(); }
  // Returns how many people have joined. They have the first seats.
  std::size_t JoinedCount() const { return record.playersInGame.size(); }
  std::size_t FreeSeatCount() const { return humanSeats - JoinedCount(); }
  bool IsFull() const { return FreeSeatCount() == 0; }

  bool AlreadyInGame() const { return record.IsPlayerInGame(user); }
  // Keep the returned Subscription until the user's request for a seat is answered. If the game closes before that, the
  // user may have got the last seat, and the game may have started. So MayHaveUser() then returns true.
  [[nodiscard]] Subscription AskForSeat() { return seatRequest; }
  bool MayHaveUser() const { return AlreadyInGame() || (IsOver() && seatRequest.use_count() > 1); }
  // Returns whether the user is the creator, or took over when the creator left.
  bool IsCreator() const;
  // Returns whether the creator has canceled the game. This is assumed if the game closed within a second after the
  // creator left. If the next player had taken over and started the game, it would have closed later.
  bool IsCalledOff() const { return calledOff; }
  // Returns the message for a game that has closed without a match.
  LocalizedString WhyClosed() const;
  bool CanStartEarly() const { return IsCreator() && JoinedCount() >= 2 && !IsFull(); }
  // Returns the seat that the user has, or would get by joining; nullopt if the game is full without them.
  std::optional<std::size_t> OwnSeat() const;
  // Returns whether the game can begin with the chosen factions. Returns false if another player has the user's
  // faction, or if there aren't enough factions left for the people who want a random one. This can happen if two
  // people join at the same moment. Also returns false if there is no seat for the user.
  bool EnoughFactionsLeft() const;
  // Returns whether somebody has just taken the faction that the user had chosen. The user may not have noticed that
  // yet.
  bool HasJustLostFaction() const;

  // Only the faction of the seat that the user would take can be changed.
  void ChangeFaction(std::size_t seat, int step) override;
  void ChangePlayerType(std::size_t, int) override {}
  std::string SeatTitle(std::size_t seat) const override;
  std::string Vacancy(std::size_t seat) const override;
  bool IsSettled() const override { return true; }

 private:
  bool isOpenToOthers(std::size_t seat) const;
  std::vector<Factions> randomFactionsOf(std::size_t seat) const;

  const AccountID user;
  KVLPendingGameMetadata record;
  std::string title, leftByCreator;
  std::size_t humanSeats = 0;
  double updatedAt = 0;
  std::optional<double> factionLostAt;
  bool closed = false, calledOff = false;
  const Subscription seatRequest = std::make_shared<bool>();
};

}  // namespace client::menus
