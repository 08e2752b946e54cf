#pragma once

#include "client/core/events/endorsement.h"
#include "client/menus/menus.h"
#include "foundation/json/class_info.h"

namespace client::menus {

struct LogoutRequest : Request {};

// The service that asks whoever minds when the user is about to sign out.
class LogoutEndorser final : public SubscribableEndorser<LogoutRequest> {
 public:
  RECORD(LogoutEndorser);
};

// Whether the user has a seat in a live match that waits in the lobby. It is lost with the sign-in.
bool WaitsForLiveMatch();

// Signs out, and forgets the account, unless somebody denies it.
Steps<Wait> Logout();

// Has the user confirm it.
class LogOutConfirmation final : public Component {
 public:
  RECORD(LogOutConfirmation);

 private:
  void onStart() override;
  void onDestroy() override { asking = nullptr; }

  Subscription asking;
};

}  // namespace client::menus
