/*
 * Runs the flows for signing in and shows the buttons that fit the state of the account and the
 * session. The account flow and the guest flow share one handle, so they can't overlap. The guest
 * flow wraps its request in LoginIfNeeded, which gets to know the result through the command's
 * status.
 */
#include "framework/menus/service/guest.h"

#include <memory>
#include <optional>

#include "client/core/app/device_identifier.h"
#include "client/menus/account/account_actions.h"
#include "client/menus/account/login.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "foundation/commands/finder.h"
#include "framework/online/line/game_server.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

class SignInAsGuest final : public IFailable {
 public:
  ErrorInfo Status() const override { return *outcome; }

 private:
  Steps<Wait> execute() override {
    AccountProvider::Find().Out();
    // The answer may come after this command has been destroyed.
    const auto tell = [outcome = outcome](ApiStatus status, const std::optional<AuthResponseError>&) {
      // A failure with the status 0 has no number to report, so it becomes NetworkError. Other
      // failures keep their number, such as 404.
      const int code = static_cast<int>(status);
      *outcome = status == ApiStatus::Success ? ErrorInfo::NONE : code ? code : KvlWebRequestCommand::NetworkError;
    };
    co_yield PlatformProvider::Find().GetGuestToken(LoginPrefs().PlatformAuthURL.Get() + "/account/v2/guestauth",
                                                    DeviceUniqueIdentifier::ID(), tell);
  }

  // Starts as a failure, so that a command that ends without an answer doesn't pass for a success.
  // The callback shares it and may outlive the command.
  const std::shared_ptr<ErrorInfo> outcome = std::make_shared<ErrorInfo>(CoreErrors::UNEXPECTED_EXCEPTION);
};

}  // namespace

void AccountButtons::OpenAccount() { open(RunAccountActionsFlow()); }

void AccountButtons::PlayAsGuest() {
  open(StepsOf(std::make_shared<LoginIfNeeded>(std::make_shared<SignInAsGuest>())));
}

// Throws if there is no game server, but the button is only shown while there is one.
void AccountButtons::ComeBack() { Finder::FindOrThrow<GameServer>().ComeBack(); }

void AccountButtons::onUpdate() {
  const auto* server = Finder::TryFind<GameServer>();
  guestButton->SetActive(AccountProvider::Find().State() == SignInState::Out);
  comeBackButton->SetActive(server && server->WhyAway() == Absence::Elsewhere);
}

void AccountButtons::open(Steps<Wait> flow) {
  // A click while a flow is still open is dropped, not queued.
  if (opened.Ended()) opened = ExecuteInScene(std::move(flow));
}

DESCRIBE_RECORD(AccountButtons, void, MEMBER(guestButton, "guestButton"), MEMBER(comeBackButton, "comeBackButton"),
                OPERATION(OpenAccount, "OpenAccount"), OPERATION(PlayAsGuest, "PlayAsGuest"),
                OPERATION(ComeBack, "ComeBack"))

}  // namespace framework::menus
