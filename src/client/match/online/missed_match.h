#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/match/match.h"
#include "foundation/commands/error_info.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// A match that goes on without the user: they have a seat in it, and aren't at the table.

namespace client::match {

// Asks the game service whether the user has a seat in a running game, until it has told: also after an outage, or when
// a token that it refuses has been renewed. Who is signed out isn't told. A match that is only about to begin may take
// so many seconds.
Steps<Wait> FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat, double patience = 0);

// The service that knows of such a match, and leads the user back when they are in the menus, outside of the settings.
class MissedMatch final : public Component {
 public:
  static MissedMatch& Find();

  // Looks for a live one, as it does by itself after each sign-in.
  void Seek() { isDue = true; }
  // Tells the user of this one, and leads them back as soon as the service answers. Who would rather come back later is
  // asked once more when it does, for the others play on.
  void Offer(GameID game, std::string message = "disconnect.matchgoeson");
  // At once. Who is signed out has to sign in first.
  void Lead(GameID game);
  // Entering it has failed: tells the user why, and offers it again where that may pass.
  void TellOfFailure(GameID game, const ErrorInfo& failure);
  // Whether the service has yet to answer, or the user to decide.
  bool IsSought() const { return isDue || !seeking.Ended(); }

  RECORD(MissedMatch);

 private:
  void onUpdate() override;
  void startOver(Steps<Wait> steps);
  Steps<Wait> seek();
  Steps<Wait> offer(GameID game, std::string message);
  Steps<Wait> remind(GameID game);
  Steps<Wait> lead(GameID game);

  AccountID user;
  bool isDue = false;
  RoutineHandle seeking;
};

}  // namespace client::match
