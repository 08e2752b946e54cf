#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/match/nodes/selection.h"
#include "client/match/online/game_service.h"
#include "client/match/online/online_host.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/message_consumer.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/message.h"
#include "framework/online/line/frames.h"
#include "fuzz/damage.h"
#include "fuzz/readers.h"
#include "fuzz/visit_test.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "platform/storage/cipher.h"
#include "runtime/clock.h"
#include "support/servers/deflate.h"
#include "support/service/plain.h"

namespace client::menus {
namespace {

namespace json = boost::json;
using standin::HostedGame;
using standin::Line;

bool holds(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Returns the names of the classes in a frame. Most frames of a match are alike in that.
std::string classesIn(std::string_view frame) {
  constexpr std::string_view key = R"("name":")";
  std::set<std::string_view> names;
  for (std::size_t at = 0; (at = frame.find(key, at)) != frame.npos;) {
    at += key.size();
    names.insert(frame.substr(at, frame.find('"', at) - at));
  }
  return fmt::to_string(fmt::join(names, " "));
}

class Nonsense : public VisitTest {
 protected:
  // Returns what the stand-in sends during all errands and the beginning of a match, by the names of its readers.
  std::map<std::string, std::set<std::string>> record() {
    std::map<std::string, std::set<std::string>> traffic;
    std::map<std::string, int> recorded;
    service.network.onSending = [&](Line line, std::string_view address, std::string& text) {
      // A whole state would take as long as hundreds of other texts. NonsenseInAMatch sends damaged ones to the client.
      if (text.empty() || text.size() > 8000) return;
      if (line == Line::Match && ++recorded[classesIn(text)] > 2) return;
      for (const fuzz::Reader& reader : fuzz::Readers())
        if (line == reader.line && holds(address, reader.about)) traffic[reader.name].insert(text);
    };
    Arrive();
    for (const Errand& errand : Errands()) {
      EXPECT_TRUE(errand.run(*this)) << errand.name;
      Recover();
    }

    HostedGame& game = Host("Casual");
    EXPECT_TRUE(Enter(game).Succeeded());
    game.Chat(bob, "Good luck");
    service.notifications.Add(
        ada, standin::Envelope(
                 "PBMTurnReady",
                 json::object{{"gameID", game.plan.id}, {"players", game.plan.PlayersToJson()}, {"turnNumber", 1}}));
    const auto games = std::make_shared<GetReconnectableGames>();
    Run(games);
    Clock::Main().Advance(10);
    for (int questions = 0; questions < 40 && RunUntil([&] { return game.IsAsked(ada); }); ++questions) answerFor(game);
    service.network.onSending = nullptr;

    const std::string payload = fmt::format(R"({{"session":{},"platform_token":{}}})", game.Session(), ada.Token());
    for (const std::string& body : traffic["lobby"]) {
      using namespace framework::online;
      traffic["frames"].insert(RawMessage{1, RawFlags::CLEAR, body}.ToBytes());
      traffic["frames"].insert(RawMessage{2, RawFlags::Compressed, "x\x9c" + Deflate(body)}.ToBytes());
    }
    traffic["link"] = {payload, "vorn://play?payload=" + ToBase64(payload)};
    return traffic;
  }

  // Makes the computer answer the open question for Ada.
  void answerFor(HostedGame& game) {
    game.PlayFor(ada);
    game.PlayFor(ada, false);
    RunUntil([&] { return !game.IsAsked(ada); }, 2);
  }

  fuzz::Damage damage{fuzz::Seed()};
};

TEST_F(Nonsense, EveryReaderUnderstandsRealTrafficAndSurvivesItDamaged) {
  auto traffic = record();
  for (const fuzz::Reader& reader : fuzz::Readers()) {
    SCOPED_TRACE(reader.name);
    const std::vector<std::string> seeds(traffic[reader.name].begin(), traffic[reader.name].end());
    ASSERT_TRUE(std::ranges::any_of(seeds, reader.read));
    if (const char* corpus = std::getenv("VORN_CORPUS")) {
      const std::filesystem::path folder = std::filesystem::path(corpus) / reader.name;
      std::filesystem::create_directories(folder);
      for (std::size_t at = 0; at < seeds.size(); ++at)
        files::Write(folder / fmt::format("seed{}", at), seeds[at], files::Durable::No);
    }

    for (int input = 0; input < 400; ++input) {
      const std::string& sound = seeds[damage.Roll(seeds.size())];
      const std::string text = input % 4 ? damage.Shape(damage.Shape(sound)) : damage.Bytes(sound);
      ASSERT_NO_THROW(reader.read(text)) << text;
    }
  }
}

TEST_F(Nonsense, OnEveryErrandTheWayHomeStaysOpen) {
  ASSERT_NO_FATAL_FAILURE(Arrive());
  int damaged = 0;
  for (const Errand& errand : Errands()) {
    SCOPED_TRACE(errand.name);
    impatient = true;
    service.network.onSending = [&](Line, std::string_view address, std::string& text) {
      // A user who is told of a forced update has to quit.
      if (holds(address, "/update/") || damage.Roll(2)) return;
      text = damage.Shape(text);
      ++damaged;
    };
    errand.run(*this);
    service.network.onSending = nullptr;
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
  RecordProperty("damaged", damaged);
}

// ---- In a match

constexpr std::string_view wholeState = "SerializedGameState";

struct Target {
  const char* name;
  // The damage is done to `share` percent of the frames that contain `about`, or of the entities of a state.
  std::string_view about;
  std::size_t share;
  int questions;
};
void PrintTo(const Target& target, std::ostream* out) { *out << target.name; }

class NonsenseInAMatch : public Nonsense, public testing::WithParamInterface<Target> {
 protected:
  // May damage a frame. It stays readable, because the connection rejects any other.
  void spoil(std::string& frame) {
    const Target& target = GetParam();
    if (!holds(frame, target.about) || holds(frame, wholeState) != (target.about == wholeState)) return;
    json::value whole = json::parse(frame.substr(8), {}, {.max_depth = 200});
    boost::system::error_code missing;
    json::value* carried = whole.find_pointer("/value/msg/value", missing);
    const bool isBracket = holds(frame, "StartSequence") || holds(frame, "StopSequence");
    if (carried && target.about == wholeState) {
      spoilEntity(carried->at("entities").as_object());
      frame = frame.substr(0, 8) + json::serialize(whole);
      return;
    }
    // Damage to the envelope only loses a message, and damage to the start or stop of a sequence makes the client load
    // the match again. So both are rare.
    json::value& victim = carried && damage.Roll(30) ? *carried : whole;
    if (damage.Roll(isBracket ? 3000 : 100) >= target.share) return;
    for (std::size_t blows = 1 + damage.Roll(1 + frame.size() / 400); blows > 0; --blows) {
      const json::value before = std::exchange(victim, json::parse(damage.Shape(json::serialize(victim))));
      const std::string text = json::serialize(whole);
      if (Value read;
          !JSON::TryDeserialize(text, read) || !read.AsObject<NetworkMessageEvent>() || !victim.is_object()) {
        victim = before;
        continue;
      }
      frame = frame.substr(0, 8) + text;
      ++damaged;
    }
  }

  // Damages an entity and those below it. Most keep their place, because a state whose tree can't be built is rejected
  // as a whole.
  void spoilEntity(json::object& entity) {
    json::value children = std::exchange(entity["children"], json::array());
    if (children.is_array())
      for (json::value& child : children.get_array()) spoilEntity(child.as_object());
    if (damage.Roll(3000) < GetParam().share) {
      entity.erase("parentID");
      ++damaged;
    } else if (damage.Roll(100) < GetParam().share) {
      const auto before = JSON::Parse<SerializedEntity>(json::serialize(entity));
      const std::string text = damage.Shape(json::serialize(entity));
      SerializedEntity after;
      const bool isReadable = text.starts_with('{') && JSON::TryDeserialize(text, after);
      if (isReadable &&
          ((after.entityID == before.entityID && after.parentID == before.parentID) || !damage.Roll(200))) {
        entity = json::parse(text).as_object();
        ++damaged;
      }
    }
    entity["children"] = std::move(children);
  }

  static bool isAtTheTable() {
    const auto* host = Finder::TryFind<VarneOnlineMatch>();
    return host && !host->Leaving() && Whereabouts::Now() != Place::EnteringMatch;
  }

  // Clicks on something that glows, or on a button of the match.
  void clickAround() {
    std::vector<Sighted> sighted = ChoosableOnScreen();
    std::erase_if(sighted, [](const Sighted& thing) {
      return !thing.glows && (thing.Says("settings") || thing.Says("chat") || thing.Says("showlog"));
    });
    const bool wantsGlow = damage.Roll(3) && std::ranges::any_of(sighted, &Sighted::glows);
    std::erase_if(sighted, [&](const Sighted& thing) { return wantsGlow && !thing.glows; });
    if (!sighted.empty()) Platform::Main().Script().Click(sighted[damage.Roll(sighted.size())].point);
    RunUntil([] { return false; }, 1);
  }

  // Returns false if the client has left the table, or hangs.
  bool playQuestion(HostedGame& game) {
    const auto isAsked = [&] {
      return isAtTheTable() && game.IsAsked(ada) && Finder::FindOrThrow<KavonMatchMessageConsumer>().Idle();
    };
    const auto hasLeft = [&] { return Screen() == "Message" || Screen() == "Landing" || game.IsOver(); };
    for (int looks = 0; !RunUntil([&] { return isAsked() || hasLeft(); }, 5); ++looks) {
      if (looks == 60) return ADD_FAILURE() << "It hangs:\n" << CommandExecutor::GetExecutingCommands(), false;
      if (!isAtTheTable() || OpenPrompts().empty()) continue;
      // By chance alone, the one button that closes a prompt may never be found.
      if (looks > 30) Platform::Main().Script().Stroke(Key::Escape);
      clickAround();
    }
    if (hasLeft()) return false;
    for (int clicks = 0; clicks < 5 && isAsked(); ++clicks) clickAround();
    // Ada's clicks may not have answered the question that the rules have really asked.
    if (isAsked()) answerFor(game);
    return true;
  }

  int damaged = 0;
};

TEST_P(NonsenseInAMatch, NeverCrashesOrHangsTheClient) {
  framesPerSecond = 6;
  service.games.seed = static_cast<int>(fuzz::Seed());
  constexpr const char* factions[] = {"OstrelBryx", "FenlowAlliance", "Wendrik", "VessaCult", "EbblingCompany"};
  adasFaction = factions[fuzz::Seed() % std::size(factions)];
  LaunchToLanding();
  SignIn(ada);
  GoHome();
  HostedGame& game = Host("Casual");
  // The client joins later in the match with some seeds than with others.
  game.PlayFor(ada);
  RunUntil([&] { return game.Rules().playmat->OnTurn() > static_cast<int>(fuzz::Seed() % 12); }, 600);
  game.PlayFor(ada, false);
  service.network.onSending = [&](Line line, std::string_view, std::string& text) {
    if (line == Line::Match && !text.starts_with('9')) spoil(text);
  };

  Enter(game);
  Clock::Main().SetTimeScale(10);
  int questions = 0;
  while (questions < GetParam().questions && playQuestion(game)) ++questions;
  if (Screen() == "Message") EXPECT_TRUE(GoHome()) << Screen();
  service.network.onSending = nullptr;
  EXPECT_GT(damaged, 0);
  RecordProperty("damaged", damaged);
  RecordProperty("questions", questions);
}

INSTANTIATE_TEST_SUITE_P(Damaged, NonsenseInAMatch,
                         testing::Values(Target{"States", wholeState, 50, 3}, Target{"Sequences", "", 30, 4},
                                         Target{"Questions", "\"counter\"", 100, 8}),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace client::menus
