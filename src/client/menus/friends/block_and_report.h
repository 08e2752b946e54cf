#pragma once

#include <optional>
#include <string>

#include "client/menus/account/form.h"
#include "foundation/util/enum_names.h"

// What a person can do about somebody in the chat, of the lobby or of a match.

namespace platform {
class Dropdown;
}

namespace client::menus {

// Asks first. The block is this device's own: it hides the account's lines and invitations. Friendship and invitations
// between the two end at the service. Then it offers to report them.
Steps<Wait> RunBlockAccountFlow(std::string name, AccountID account);
// Asks what has happened, and sends that as feedback: with the name or the lines that it is about.
Steps<Wait> RunReportPlayerFlow(std::string name, AccountID account);

// The offer that a line of the chat opens.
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

// It has no result when it was dismissed.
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
  // The reason alone will do.
  bool review() override { return true; }
};

}  // namespace client::menus
