#pragma once

#include <optional>
#include <string>

#include "client/menus/account/form.h"
#include "foundation/util/enum_names.h"

// Lets the user add another player as a friend, block them or report them.

namespace platform {
class Dropdown;
}

namespace client::menus {

// Blocks an account if the user confirms that. The block is stored only on this device, which hides the account's chat
// lines and invitations. The service ends the friendship and all invitations between the account and the user. Then the
// user may report the account.
Steps<Wait> RunBlockAccountFlow(std::string name, AccountID account);
// Asks for a reason, and sends the report as feedback. It contains the player's name. If the reason is Abusive, it also
// contains their chat messages.
Steps<Wait> RunReportPlayerFlow(std::string name, AccountID account);

// Offers to befriend, block or report a player. It opens from a line of the chat or a player's badge.
class ChatSocialPromptBehaviour final : public PromptBehaviour<> {
 public:
  Ref<Button> addButton;
  Ref<Label> message;

  void Event_AddPlayerAsFriend();
  void Event_BlockPlayer();

  RECORD(ChatSocialPromptBehaviour);

 private:
  void initialize() override;
  void goOnWith(Steps<Wait> flow);

  std::string name;
  AccountID account;
};

VORN_ENUM(KavonReportReason, Abusive, InappropriateUsername, Griefing, Cheating);

struct PlayerReport {
  std::string text;
  KavonReportReason reason;
};

// The result is nullopt if the prompt was dismissed.
struct ReportPlayerPrompt final : ResolvablePrompt<std::optional<PlayerReport>> {
  explicit ReportPlayerPrompt(const std::string& name);
  void Dismiss() override { markResolved(); }
};

class ReportPlayerPromptBehaviour final : public PromptBehaviour<ReportPlayerPrompt, FormBehaviour> {
 public:
  Ref<TextInput> mainBodyText;
  Ref<Dropdown> reasonDropdown;

  void Event_Send();

  RECORD(ReportPlayerPromptBehaviour);

 private:
  void fillIn() override;
  // The user can send the report without typing a text, because a reason is always selected in the dropdown.
  bool review() override { return true; }
};

}  // namespace client::menus
