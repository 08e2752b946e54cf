#pragma once

#include <array>
#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"

namespace client::menus {

// Lets the user choose up to three friends, with `account` as the first, starts a match with them, and enters it. The
// service notifies the friends. After a failure the form appears again as it was.
Steps<Wait> RunFriendGameFlow(std::string account);

struct CreateFriendGamePrompt final : ResolvablePrompt<bool> {
  // The accounts of the chosen friends. An empty text is an empty seat.
  std::array<std::string, 3> Seats;

  void Dismiss() override { markResolved(); }
};

// Each seat offers the friends who play this game and have no other seat. Somebody who is no longer a friend loses the
// seat.
class CreateFriendGame final : public PromptBehaviour<CreateFriendGamePrompt> {
 public:
  std::vector<Ref<Dropdown>> seats;
  Ref<Button> startButton;

  void Event_SendChallenge();

  RECORD(CreateFriendGame);

 private:
  void initialize() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }
  void showSeats();

  // For each seat, the accounts that its dropdown offers. An empty text stands for an empty seat.
  std::array<std::vector<std::string>, 3> offered;
  bool showing = false;
  bool isOutdated = false;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
