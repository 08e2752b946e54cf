/*
 * Runs one test body in several processes. The process without a role hosts the simulated service
 * and, sitting by sitting, starts the test again for one or both persons, whose role text says
 * which part to play. The host passes the authority, the configuration, the game's tree and its
 * results to them as files, so it must write these before a client reads them. At the end, it
 * searches what the clients have printed, stored and sent for secrets.
 */
#include "support/meeting/meeting_test.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <map>
#include <set>
#include <sstream>
#include <string>

#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "platform/storage/files.h"
#include "support/service/plain.h"
#include "support/service/service.h"

namespace client::menus {
namespace {

using standin::Account;
using standin::HostedGame;
using testing::HasSubstr;

std::set<std::string> secretsOf(standin::Service& service) {
  std::set<std::string> secrets;
  for (const Person* person : {&Ada, &Bob}) {
    const Account& account = service.accounts.At(person->email);
    secrets.insert({account.password, account.signature});
  }
  for (const std::string& frame : service.network.Frames(standin::Line::Match, "JoinGameSession")) {
    const standin::json::value message = standin::json::parse(frame);
    for (const char* id : {"gameSessionID", "playerSessionID"})
      secrets.insert(standin::TextIn(standin::Member(message, "value"), id));
  }
  // Clients also send a game's session id in queries. It is escaped there, and this form must be kept secret, too.
  for (const TestRequest& request : service.network.Requests("gameSessionID=")) {
    // Takes the text between the '=' after the name and the next '&'. From
    // "?gameSessionID=a%3Ab&x=1" it takes "a%3Ab". Without a '&', `find` returns npos, and
    // `substr` takes all the rest.
    const std::string rest = request.target.substr(request.target.find('=', request.target.find("gameSessionID")) + 1);
    secrets.insert(rest.substr(0, rest.find('&')));
  }
  return secrets;
}

}  // namespace

void MeetingTest::Meet() {
  const std::optional<std::string> role = lockstep::OwnRole();
  if (!role) return host();

  std::istringstream words(*role);
  std::string name;
  int sitting = 0, number = 0;
  MeetingFolder folder;
  // The words come in the order in which `hold` writes them. A path is streamed in quotes, so it
  // may contain spaces, but the name may not.
  words >> name >> sitting >> number >> folder.path;
  Sit(name == Ada.name ? Ada : Bob, static_cast<Sitting>(sitting), folder, number);
}

void MeetingTest::hold(Sitting sitting, const std::vector<const Person*>& persons) {
  // After a failure, `Lead` just returns, and `host` would go on to the next sitting. This check
  // lets `host` call `hold` in a row without looking at each outcome.
  if (HasFailure()) return;
  // The first sitting has the number 1, which gives printed-1.txt. The number also goes into the
  // role, where it keeps the seeds and picture names of the sittings apart.
  ++sittings;
  std::vector<lockstep::Role> roles;
  for (const Person* person : persons) {
    std::ostringstream words;
    words << person->name << ' ' << static_cast<int>(sitting) << ' ' << sittings << ' ' << common.path;
    roles.push_back({words.str(), common.Home(*person) / fmt::format("printed-{}.txt", sittings)});
  }
  lockstep::Lead(roles);
}

void MeetingTest::host() {
  Loop loop(Clock::Kind::Simulated);
  standin::Service service({.encrypted = true});
  service.JoinLoop();
  service.games.scoreToWin = 6;
  files::Write(common.Authority(), service.network.Authority(), files::Durable::No);
  for (const Person* person : {&Ada, &Bob}) {
    std::filesystem::create_directories(common.Home(*person) / "data");
    files::Write(common.Home(*person) / "data" / "game.cfg", service.Configuration() + "NetworkLogging=true\n",
                 files::Durable::No);
  }

  const auto& games = service.games.All();
  // The first game must be noted while its players are still running: they compare their screens
  // with the files, and `hold` returns only when both have ended. Once the results exist, the
  // listener does nothing more, so the score is raised just once.
  const Subscription noting = loop.OnDraw.Listen([&] {
    if (games.size() != 1 || !games[0]->IsOver() || exists(common.Results())) return;
    note(*games[0]);
    service.games.scoreToWin = 15;  // the next game must not end during the few turns that are played
  });
  hold(Sitting::First, {&Ada, &Bob});
  if (HasFailure()) return;
  const Account &ada = service.accounts.At(Ada.email), &bob = service.accounts.At(Bob.email);
  EXPECT_TRUE(service.social.AreFriends(ada, bob));
  ASSERT_EQ(games.size(), 2u);
  HostedGame& game = *games[1];

  for (const Person* person : {&Bob, &Ada, &Bob, &Ada}) {
    // Ada has begun this game, so Bob is next. The tree is written anew before each turn, because
    // the client compares its table with it before answering anything.
    note(game);
    hold(Sitting::TakeTurn, {person});
  }
  EXPECT_GT(game.Rules().playmat->OnTurn(), 0);
  hold(Sitting::Resign, {&Bob});
  if (HasFailure()) return;
  // No client is running now, so the host runs the loop itself until the game asks Ada.
  ASSERT_TRUE(loop.RunUntil([&] { return game.IsAsked(ada); }, 600));
  note(game);
  hold(Sitting::HearOfResigning, {&Ada});

  // Ada's remaining turns would test nothing new, so the computer plays them.
  game.PlayFor(ada);
  ASSERT_TRUE(loop.RunUntil([&] { return game.IsOver(); }, 3600));
  note(game);
  hold(Sitting::SeeTheEnd, {&Ada});

  for (const Sitting sitting : {Sitting::FindMatch, Sitting::PlayTogether}) {
    hold(sitting, {&Ada, &Bob});
    if (HasFailure()) return;
    HostedGame& found = *games.back();
    EXPECT_TRUE(found.Seats(ada) && found.Seats(bob));
    for (const Account* account : {&ada, &bob}) found.Resign(*account);
  }
  EXPECT_EQ(games.size(), 4u);

  EXPECT_THAT(service.network.TakeComplaints(), testing::IsEmpty());
  if (!HasFailure()) searchForSecrets(service);
}

void MeetingTest::note(HostedGame& game) {
  files::Write(common.Tree(), JSON::ToJSON(game.Rules().playmat->Serialize()), files::Durable::No);
  files::Write(common.Results(), game.Results(), files::Durable::No);
}

void MeetingTest::searchForSecrets(standin::Service& service) {
  std::map<std::string, std::string> written;
  for (const Person* person : {&Ada, &Bob})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(common.Home(*person)))
      if (entry.is_regular_file()) written[entry.path().lexically_relative(common.path)] = files::Read(entry.path());
  for (int number = 0; const TestRequest& feedback : service.network.Requests("submitfeedback"))
    written[fmt::format("feedback {}", ++number)] = feedback.body;

  // Checks that the logs are searched, too, and that they mention the requests that carried secrets.
  for (const char* place :
       {"feedback 1", "feedback 2", "feedback 3", "homes/Bobby/printed-1.txt", "homes/Bobby/data/output_log_stale.txt"})
    EXPECT_THAT(written[place], HasSubstr("PlayerSession")) << place;
  const std::set<std::string> secrets = secretsOf(service);
  // The least number is 4 + 4 + 9 = 17. A set that came out too small would let the search below
  // pass without looking for much.
  EXPECT_GE(secrets.size(), 4 + 2 * 2 + 9u) << "Each game has an id in two forms, and each visit to a table its own";

  for (const auto& [place, text] : written)
    for (const std::string& secret : secrets)
      EXPECT_EQ(text.find(secret), std::string::npos) << place << " holds " << secret;
}

}  // namespace client::menus
