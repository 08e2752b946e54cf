#include "client/match/online/own_match.h"

namespace client::match {

NextStep OwnMatch::Next() const {
  using enum NextStep;
  static constexpr NextStep steps[][5] = {
      // Unknown, Waiting, Running, AtTable, Gone
      {Ask, Rest, Enter, Rest, TellOfLoss},       // In
      {Ask, Rest, Offer, Rest, Forget},           // Later
      {Ask, LeaveLobby, Resign, Resign, Forget},  // Out
  };
  return steps[static_cast<int>(wish)][static_cast<int>(seat)];
}

void OwnMatch::Hear(Seat word) {
  if (word == seat || (word == Seat::Running && seat != Seat::Waiting)) return;
  seat = word;
  step.Stop();
}

void OwnMatch::HearAnswer(bool hasSeat, double now) {
  if (!expected || expected == hasSeat || now >= expectedUntil) seat = hasSeat ? Seat::Running : Seat::Gone;
}

}  // namespace client::match
