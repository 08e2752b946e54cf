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

// A game that waits in the lobby, as one user sees it. Nothing here knows a screen or a socket.

namespace client::menus {

// What a person who takes a seat tells the lobby about it. The faction Invalid is a random one.
OrderedMap<std::string, std::string> PlayerMetadataFor(Factions faction, bool advancedMode);

// Its four seats are those of the people who have joined, the free ones, the computers, and the empty rest. Other
// players' programs have written its record: a value that makes no sense is passed over, and the others count.
class PendingGameData final : public GameSetupData {
 public:
  PendingGameData(KVLPendingGameMetadata record, AccountID user);

  // Each is a change.
  void UpdateWith(KVLPendingGameMetadata newRecord);
  void CloseMatch();

  const KVLPendingGameMetadata& Record() const { return record; }
  GameID ID() const { return record.gameID; }
  // After the person who has been in it longest.
  const std::string& Title() const { return title; }
  // The lobby has removed it, or everybody has left.
  bool IsOver() const { return closed || record.playersInGame.empty(); }
  // The people who have joined have the first seats.
  std::size_t JoinedCount() const { return record.playersInGame.size(); }
  std::size_t FreeSeatCount() const { return humanSeats - JoinedCount(); }
  bool IsFull() const { return FreeSeatCount() == 0; }

  bool AlreadyInGame() const { return record.IsPlayerInGame(user); }
  // The user is asking for a seat for as long as somebody keeps the answer. If it closes meanwhile, they may have one.
  [[nodiscard]] Subscription AskForSeat() { return seatRequest; }
  bool MayHaveUser() const { return AlreadyInGame() || (IsOver() && seatRequest.use_count() > 1); }
  // When the creator leaves, the next in line takes over.
  bool IsCreator() const;
  // Its creator has called it off: they have left, and at the same moment it closed. Whoever is next in line could have
  // started it only later.
  bool IsCalledOff() const { return calledOff; }
  // What is told once it has closed without a match.
  LocalizedString WhyClosed() const;
  bool CanStartEarly() const { return IsCreator() && JoinedCount() >= 2 && !IsFull(); }
  // Where the user sits, or would on joining; none in a game that is full without them.
  std::optional<std::size_t> OwnSeat() const;
  // Whether the own seat's faction is nobody else's, and leaves one for each person who takes a random one. Two who
  // join at the same moment can spoil that.
  bool EnoughFactionsLeft() const;
  // Whether somebody else has taken the user's faction, so lately that they may not have seen it.
  bool HasJustLostFaction() const;

  // Only the seat that the user would take has a faction to change.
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
