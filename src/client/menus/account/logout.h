#pragma once

#include "client/core/events/endorsement.h"
#include "client/menus/menus.h"
#include "foundation/json/class_info.h"

namespace client::menus {

struct LogoutRequest : Request {
  // Whether the user wants to change to another account. The form for that follows, where they can still go back. So
  // they only have to confirm this if it costs them a seat: see WaitsForLiveMatch().
  bool isChange = false;
};

// Asks its subscribers for consent when the user is about to sign out. Each of them can prevent it.
class LogoutEndorser final : public SubscribableEndorser<LogoutRequest> {
 public:
  RECORD(LogoutEndorser);
};

// Returns whether the user has a seat in a live match that still waits in the lobby. Signing out gives up that seat.
bool WaitsForLiveMatch();

// Signs out and forgets the account, unless a subscriber of LogoutEndorser prevents it.
Steps<Wait> Logout();

// Asks the user to confirm signing out.
class LogOutConfirmation final : public Component {
 public:
  RECORD(LogOutConfirmation);

 private:
  void onStart() override;
  void onDestroy() override { asking = nullptr; }

  Subscription asking;
};

}  // namespace client::menus
