#pragma once

#include <string>
#include <utility>

#include "client/menus/account/form.h"
#include "client/ui/prompts/prompt.h"
#include "platform/ui/text_input.h"

// What a user can do about a friend. Each flow shows a spinner until the service has answered, and a message if the
// request has failed or its outcome is unknown. Accounts are named by their ids as the service writes them.

namespace client::menus {

// Asks whom to invite, by name or e-mail address, until an invitation is on its way or the person gives up.
Steps<Wait> RunAddFriendFlow();
// Invites this account without asking.
Steps<Wait> RunAddFriendFlow(AccountID account);
// Asks for confirmation first.
Steps<Wait> RunRemoveFriendFlow(std::string account);
// Makes the service send an e-mail to a friend who doesn't play this game yet.
Steps<Wait> RunInviteFriendFlow(std::string account);

// These show no message after a success, because the list shows the change.
Steps<Wait> AcceptFriendInvite(std::string sender);
Steps<Wait> DeclineFriendInvite(std::string sender);
Steps<Wait> CancelFriendRequest(std::string invitee);

// The result is the text that was entered, or empty if the prompt was dismissed.
struct AddFriendPrompt final : ResolvablePrompt<std::string> {
  explicit AddFriendPrompt(std::string typed) : Typed(std::move(typed)) {}
  void Dismiss() override { markResolved(); }

  // The initial text of the field.
  const std::string Typed;
};

class AddFriendPromptBehaviour final : public PromptBehaviour<AddFriendPrompt, FormBehaviour> {
 public:
  Ref<TextInput> inputField;
  Ref<SceneObject> invalidInputIcon;

  void Event_SendInvite();

  RECORD(AddFriendPromptBehaviour);

 private:
  void fillIn() override { inputField->SetText(Prompt()->Typed); }
  bool review() override;
};

}  // namespace client::menus
