#include "client/menus/friends/friend_game.h"

#include <algorithm>
#include <memory>

#include "client/match/online/game_service.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/menus/account/form.h"
#include "client/menus/account/login.h"
#include "client/menus/friends/friend_codes.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

constexpr double patienceForOlderMatches = 3;  // in seconds

// Returns the match with all these friends that is in `after` but not in `before`, or an empty id.
GameID newMatchWith(const std::vector<AccountIDUsername>& friends, const std::vector<SaveMetaData>& before,
                    const std::vector<SaveMetaData>& after) {
  for (const SaveMetaData& match : after) {
    const auto sits = [&](const AccountIDUsername& each) { return !match.NameForAccountID(each.accountID).empty(); };
    if (std::ranges::all_of(friends, sits) && !std::ranges::count(before, match.gameID, &SaveMetaData::gameID))
      return match.gameID;
  }
  return {};
}

}  // namespace

Steps<Wait> RunFriendGameFlow(std::string account) {
  for (std::array<std::string, 3> seats = {account};;) {
    const auto form = std::make_shared<CreateFriendGamePrompt>();
    form->PromptData = Titled("friends.game.title");
    form->Seats = seats;
    co_yield Each(DisplayWhileSignedIn(form));
    if (!form->Result) co_return;
    seats = form->Seats;

    std::vector<AccountIDUsername> friends;
    for (const std::string& seat : seats)
      if (const RosterEntryPtr entry = PlatformProvider::Find().Friends.GetEntryByID(seat))
        friends.push_back({AccountID(seat), StripFriendCode(entry->username)});
    // Lists the user's matches before the request. If the answer to the request gets lost, the new match is the one
    // that isn't in this list.
    const auto listingBefore = std::make_shared<GetReconnectableGames>();
    co_yield listingBefore | WaitingForServer(patienceForOlderMatches);
    const auto starting = std::make_shared<RequestFriendMatch>(friends);
    // The request runs by itself, because the new match ends the menus, and this dialog with them.
    co_yield Execute(starting | WithServerSpinner());
    // Here, StartFailed means that the user didn't want to wait for the match any longer. If the match had failed to
    // load, this line wouldn't be reached: by then, the match's scene has replaced the menus and ended this dialog.
    if (starting->Status().Code == PlayMatchCommand::StartFailed) co_yield ShowMessage("friends.game.unknown");
    if (starting->Status().Succeeded() || PlayMatchCommand::IsSettled(starting->Status())) co_return;

    if (!starting->MayHaveTakenEffect()) {
      co_yield ShowMessage("friends.game.failure");
      continue;
    }
    // The match may have begun even though the answer to `starting` got lost.
    const auto listing = std::make_shared<GetReconnectableGames>();
    co_yield listing | WithServerSpinner();
    if (!listingBefore->Games || !listing->Games || Device::Main().Network() == Reachability::None) {
      co_yield ShowMessage("friends.game.unknown");
      co_return;
    }
    const GameID begun = newMatchWith(friends, *listingBefore->Games, *listing->Games);
    if (begun) co_return OwnMatches::Find().Enter(begun);
    co_yield ShowMessage("friends.game.failure");
  }
}

void CreateFriendGame::initialize() {
  for (std::size_t place = 0; place < seats.size(); ++place)
    listening.push_back(seats[place]->OnChanged.Listen([this, place](int option) {
      if (showing) return;
      Prompt()->Seats.at(place) = offered.at(place).at(option);
      showSeats();
    }));
  listening.push_back(PlatformProvider::Find().Friends.OnUpdated.Listen([this] { isOutdated = true; }));
  showSeats();
}

// The options don't change while a dropdown is open.
void CreateFriendGame::onUpdate() {
  if (isOutdated && !Dropdown::Opened()) showSeats();
}

void CreateFriendGame::showSeats() {
  showing = true;
  isOutdated = false;
  std::vector<RosterEntryPtr> friends = PlatformProvider::Find().Friends.All();
  std::erase_if(friends, [](const RosterEntryPtr& each) { return !each->playsThisGame; });
  FriendCodes codes;
  for (const RosterEntryPtr& each : friends) codes.Add(each->username);
  std::array<std::string, 3>& taken = Prompt()->Seats;
  for (std::string& seat : taken)
    if (!std::ranges::count(friends, seat, &RosterEntry::accountID)) seat.clear();
  for (std::size_t place = 0; place < seats.size(); ++place) {
    offered[place] = {""};
    std::vector<std::string> texts{L::LT("friends.game.empty")};
    for (const RosterEntryPtr& each : friends) {
      const std::string& account = each->accountID;
      if (account != taken[place] && std::ranges::count(taken, account)) continue;
      offered[place].push_back(account);
      const std::string name = ShownName(each->username) + codes.Of(each->username);
      texts.push_back(each->online ? L::LT("friends.game.online", {name}) : name);
    }
    seats[place]->SetOptions(std::move(texts));
    seats[place]->SetValue(static_cast<int>(std::ranges::find(offered[place], taken[place]) - offered[place].begin()));
  }
  startButton->SetInteractable(std::ranges::any_of(taken, [](const std::string& seat) { return !seat.empty(); }));
  showing = false;
}

void CreateFriendGame::Event_SendChallenge() {
  if (!Prompt()->Resolved()) Prompt()->Resolve(true);
}

DESCRIBE_RECORD(CreateFriendGame, void, MEMBER(seats, "seats"), MEMBER(startButton, "startButton"),
                OPERATION(Event_SendChallenge, "Event_SendChallenge"))

}  // namespace client::menus
