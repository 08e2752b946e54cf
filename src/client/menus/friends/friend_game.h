#pragma once

#include <array>
#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"

namespace client::menus {

// Has the user seat up to three friends, starts a match with them, and enters it. The service tells the friends. The
// first seat is for `account`. After a failure the seats are as they were, for another try.
Steps<Wait> RunFriendGameFlow(std::string account);

struct CreateFriendGamePrompt final : ResolvablePrompt<bool> {
  // Accounts; empty for nobody.
  std::array<std::string, 3> Seats;

  void Dismiss() override { markResolved(); }
};

// Each seat offers the friends who play this game and don't sit elsewhere. Who ceases to be one leaves it.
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

  // The accounts behind the options of each seat.
  std::array<std::vector<std::string>, 3> offered;
  bool showing = false;
  bool isOutdated = false;
  std::vector<Subscription> listening;
};

}  // namespace client::menus
