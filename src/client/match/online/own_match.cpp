/*
 * Chooses the next step for a match from the user's wish and seat, and filters reports that may be
 * outdated.
 */
#include "client/match/online/own_match.h"

namespace client::match {

NextStep OwnMatch::Next() const {
  using enum NextStep;
  static constexpr NextStep steps[][5] = {
      // Columns: Seat (Unknown, Waiting, Running, AtTable, Gone). Rows: Wish.
      {Ask, Rest, Enter, Rest, TellOfLoss},       // In
      {Ask, Rest, Offer, Rest, Forget},           // Later
      {Rest, Rest, Rest, Rest, Forget},           // NotNow
      {Ask, LeaveLobby, Resign, Resign, Forget},  // Out
  };
  // The enumerators' values are the indexes, so their order must match the table's rows and
  // columns.
  return steps[static_cast<int>(wish)][static_cast<int>(seat)];
}

bool OwnMatch::IsSought() const {
  return (wish == Wish::In || wish == Wish::Later) && (seat == Seat::Unknown || seat == Seat::Running);
}

void OwnMatch::Hear(Seat word) {
  const bool mayCease = seat == Seat::Waiting || seat == Seat::AtTable;
  // A repeated report also returns here, so it doesn't interrupt the running step.
  if (word == seat || (word == Seat::Running && seat != Seat::Waiting) || (word == Seat::Unknown && !mayCease)) return;
  seat = word;
  step.Stop();
}

void OwnMatch::HearAnswer(bool hasSeat, double now) {
  // After GiveUp() at the table, `expected` is false: for 15 seconds a "true" leaves the seat
  // Unknown, and Next() returns Ask again.
  if (!expected || expected == hasSeat || now >= expectedUntil) seat = hasSeat ? Seat::Running : Seat::Gone;
}

}  // namespace client::match
