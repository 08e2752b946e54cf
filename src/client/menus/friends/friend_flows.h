#pragma once

#include <string>
#include <utility>

#include "client/menus/account/form.h"
#include "client/ui/prompts/prompt.h"
#include "platform/ui/text_input.h"

// What a person can do about a friend. Each flow waits for the service behind the spinner, and tells of a failure, or
// that nobody knows. Accounts are named by their ids as the service writes them.

namespace client::menus {

// Asks whom to invite, by name or e-mail address, until an invitation is on its way or the person gives up.
Steps<Wait> RunAddFriendFlow();
Steps<Wait> RunAddFriendFlow(AccountID account);
// Asks first.
Steps<Wait> RunRemoveFriendFlow(std::string account);
// Has the service write to a friend who doesn't play this game yet.
Steps<Wait> RunInviteFriendFlow(std::string account);

// These say nothing of their success, which the list shows.
Steps<Wait> AcceptFriendInvite(std::string sender);
Steps<Wait> DeclineFriendInvite(std::string sender);
Steps<Wait> CancelFriendRequest(std::string invitee);

// Its result is empty when it was dismissed.
struct AddFriendPrompt final : ResolvablePrompt<std::string> {
  explicit AddFriendPrompt(std::string typed) : Typed(std::move(typed)) {}
  void Dismiss() override { markResolved(); }

  // What the form begins with.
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
