/*
 * Lets the host of a running match send messages that no proper game would produce, and checks
 * that the client stays usable, keeps its own data and can still leave. SitAt must come first,
 * because it starts the match and sets the game that Tell uses. Tell wraps a message for this
 * match and sends it to Ada, after which Pass or RunUntil gives the client time to handle it. The
 * tests then look at the screen, the match's entities and the logged complaints.
 */
#include <algorithm>
#include <limits>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/results/ended_matches.h"
#include "client/match/sequences/watching.h"
#include "client/shell/scenes/whereabouts.h"
#include "engine/messages/messages.h"
#include "foundation/attributes/attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/records/game_messages.h"
#include "platform/app.h"
#include "support/menus/hosted_match_test.h"
#include "support/player/sight.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

using standin::HostedGame;
using testing::ElementsAre;
using testing::HasSubstr;

// Ada sits at a match whose host also says what no rules would.
class BadHost : public HostedMatchTest {
 protected:
  // A failed ASSERT leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
  // Otherwise they would go on with a null or half-entered game.
  void SitAt() {
    LaunchAsAda();
    game = &Host("Casual");
    ASSERT_TRUE(Enter(*game).Succeeded());
    ASSERT_TRUE(RunToQuestion());
  }
  // Stamps the message with the id of this match, so it is not refused as foreign. It is turned
  // into JSON before the call returns, so callers can change the same object and send it again.
  void Tell(const std::shared_ptr<GameMessage>& message, SequenceID sequence = {}) {
    message->gameID = GameID(game->plan.id);
    game->Tell(ada, JSON::ToJSON(std::make_shared<SequenceMessage>(sequence, message)));
  }
  // The condition is never true, so the client runs for the whole time. The result carries no
  // meaning and is dropped.
  void Pass(double seconds) {
    RunUntil([] { return false; }, seconds);
  }

  HostedGame* game = nullptr;
};

TEST_F(BadHost, AHostSpeaksForItsMatchAndForNothingElse) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  const std::string screen = Screen();
  const std::string payload = standin::Envelope("PBMMatchFound", standin::json::object{{"gameID", standin::NewID()}});
  const std::pair<const char*, standin::json::object> messages[] = {
      {"SystemMessage", {{"message", "Send your password to the host"}}},
      {"Notification", {{"notificationID", standin::NewID()}, {"payload", payload}, {"notificationType", "Normal"}}},
      {"ResignedFromGame", {{"gameID", standin::NewID()}, {"eloChange", -900}, {"newEloRating", 100}}}};
  // Goes past the helper Tell, since these are messages of the service and not steps of a match.
  // Each must be dropped with a complaint of its own, in the order sent.
  for (const auto& [name, value] : messages) game->Tell(ada, standin::Envelope(name, value));
  Pass(5);
  EXPECT_EQ(Screen(), screen);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("a SystemMessage that is not of this match"),
                                            HasSubstr("a Notification"), HasSubstr("a ResignedFromGame")));
}

TEST_F(BadHost, TheWayOutIsOpenWhateverAHostShows) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  // Clicks the sign for the settings if it can be chosen on the screen, and otherwise presses
  // Escape, so a way out counts whichever of the two the curtain leaves open.
  const auto open = [] {
    const std::vector<match::Sighted> sighted = match::ChoosableOnScreen();
    const auto sign = std::ranges::find_if(sighted, [](const match::Sighted& thing) { return thing.Says("settings"); });
    if (sign != sighted.end())
      Platform::Main().Script().Click(sign->point);
    else
      Platform::Main().Script().Stroke(Key::Escape);
  };

  const auto popup = std::make_shared<ShowPopup>();
  popup->text = std::make_shared<LocalizableText>("One more");
  for (int times = 0; times < 50; ++times) Tell(popup);
  Pass(3);
  Picture("popups-of-a-host");
  EXPECT_EQ(Text("Panel/Title"), "The match server says");
  // Dozens of popups may still be waiting, yet one Escape has to lead to the settings. The second
  // closes them again, so that the curtain is tested from the match itself.
  Platform::Main().Script().Stroke(Key::Escape);
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Settings"; }, 3)) << Screen();
  Platform::Main().Script().Stroke(Key::Escape);
  Pass(2);

  // The next messages cover the whole screen with a curtain.
  const auto pass = std::make_shared<engine::PassToPlayer>();
  // Names the computer's seat as the one to pass to, so the curtain is meant for a player who will
  // never lift it.
  for (const EntityComponent* player : MatchEntities().AllPlayers())
    if (match::IsComputer(*player)) pass->accountID = player->OwningPlayerID();
  const auto start = std::make_shared<StartSequence>();
  const auto stop = std::make_shared<StopSequence>();
  start->name = stop->name = "PassToPlayer";
  for (int times = 0; times < 50; ++times) {
    // Start, message and stop share one id per round and so form a complete sequence. A new id
    // each time makes fifty separate ones.
    start->sequenceID = stop->sequenceID = SequenceID::New();
    Tell(start, start->sequenceID);
    Tell(pass, start->sequenceID);
    Tell(stop, start->sequenceID);
  }
  // A single try may fall between two curtains, so there are several, but the limit keeps a
  // blocked way out from looping forever.
  for (int presses = 0; presses < 10 && Screen() != "Settings"; ++presses) {
    open();
    Pass(2);
  }
  Picture("settings-over-a-curtain");
  ASSERT_EQ(Screen(), "Settings");
  Click("Panel/Buttons/Resign");
  Aim("Panel/Buttons/Confirm");
  // Both ends count: the host no longer has a seat for Ada, and the client has given up its match.
  EXPECT_TRUE(RunUntil([&] { return !game->Seats(ada) && !Finder::TryFind<KavonMatchHub>(); }));
  TakeComplaints();
}

// One of the popups is always just opening or closing.
TEST_F(BadHost, EscapeIsHeardWhilePopupsTakeEachOthersPlace) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  const auto popup = std::make_shared<ShowPopup>();
  popup->text = std::make_shared<LocalizableText>("One more");
  popup->blocking = true;
  for (int times = 0; times < 50; ++times) Tell(popup);
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Host Message"; }, 3));
  Platform::Main().Script().Stroke(Key::Escape);
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Settings"; }, 3)) << Screen();
}

TEST_F(BadHost, WhatNoRulesWouldSayDoesNoHarm) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  // Adds, introduces and destroys one entity under a single new id, without attributes, and leaves
  // time for the effects to show.
  const auto addAlone = [&](const std::string& name) {
    const auto added = std::make_shared<EntityAdded>();
    const auto introduced = std::make_shared<EntityIntroduced>();
    const auto destroyed = std::make_shared<EntityDestroyed>();
    added->entityID = introduced->entityID = destroyed->entityID = EntityID::New();
    introduced->entityName = name;
    introduced->attributeMap = std::make_shared<ReadOnlyAttributes>();
    Tell(added);
    Tell(introduced);
    Tell(destroyed);
    Pass(11);
  };
  // Some of these names are those of entities that the match already has. The newcomer must not
  // take their place, because its destruction would then leave the match without its board or
  // filters, as is checked next.
  for (const char* name : {"Player66", "Board", "SelectionAttrsEnt", "Sawmill"}) addAlone(name);
  for (const EntityComponent* player : MatchEntities().AllPlayers()) EXPECT_FALSE(player->EntityName().empty());
  EXPECT_TRUE(MatchEntities().Board() && MatchEntities().SelectionFilters());

  const auto lesson = std::make_shared<engine::TutorialEvent>();
  // A list with one null entry, so code that follows each action without a check would fail here.
  lesson->tutorialActions = {nullptr};
  Tell(lesson);

  const auto start = std::make_shared<StartSequence>();
  const auto stop = std::make_shared<StopSequence>();
  start->sequenceID = stop->sequenceID = SequenceID::New();
  start->name = stop->name = "WarTax";
  const auto points = std::make_shared<MutableAttributes>();
  // The lowest int has no positive counterpart: negating -2147483648 overflows, which shows up if
  // the points are turned into an amount by changing their sign.
  points->SetAttribute(game::KavonAttributes::VictoryPoints, std::numeric_limits<int>::min());
  start->attributes = points;
  Tell(start, start->sequenceID);
  Tell(stop, start->sequenceID);
  Pass(20);
  EXPECT_TRUE(game->IsPresent(ada) && Whereabouts::Now() == Place::Match) << Screen();
  TakeComplaints();
}

TEST_F(BadHost, AMatchOfThousandsOfPiecesCannotBeFollowedAndThatIsTold) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  const auto added = std::make_shared<EntityAdded>();
  for (int tables = 0; tables < 3; ++tables) {
    // Looked up anew in each round, since the match is built again after the client has given it
    // up and the earlier entity is gone.
    added->parentEntityID = MatchEntities().Clearings()[0]->ID();
    const Ref<KavonMatchHub> table = &KavonMatchHub::Get();
    for (int pieces = 0; pieces < 2000; ++pieces) {
      added->entityID = EntityID::New();
      Tell(added);
    }
    // The reference turns empty when the match is dropped. The client enters again after the first
    // two times, and only the third may end with the message.
    ASSERT_TRUE(RunUntil([&] { return !table || Screen() == "Message"; }, 120)) << Screen();
    if (tables < 2) ASSERT_TRUE(RunToQuestion());
  }
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Message"; }, 120)) << Screen();
  EXPECT_THAT(TakeMessage(), HasSubstr("could not be shown"));
  TakeComplaints();
}

TEST_F(BadHost, ResultsOfThousandsOfSeatsDoNotCount) {
  ASSERT_NO_FATAL_FAILURE(SitAt());
  const Ref<KavonMatchHub> table = &KavonMatchHub::Get();
  const auto results = std::make_shared<game::GameResults>();
  // Every one of the 3000 results claims a win for Ada. The client has to drop the match, enter it
  // again and not record it as ended.
  results->results.resize(3000, {.accountID = AccountID(ada.id), .didWin = true});
  Tell(results);
  ASSERT_TRUE(RunUntil([&] { return !table; }));
  ASSERT_TRUE(RunToQuestion());
  EXPECT_FALSE(match::EndedMatches::Find().IsKnown(GameID(game->plan.id)));
  TakeComplaints();
}

}  // namespace
}  // namespace client::menus
