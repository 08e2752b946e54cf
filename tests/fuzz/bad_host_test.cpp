/*
 * Plays matches with a host whose messages have been mixed up, and fails if the client crashes or
 * takes too long over them. listen() collects the messages of real matches by name as they are
 * sent. attack() draws from that collection, damages the copies, wraps them in one sequence and
 * sends them to the client. The test repeats this at one table after another until its time is up,
 * and leaves each match before it hosts the next. The text of the latest sequence is kept for the
 * failure output.
 */
#include <fmt/format.h>

#include <algorithm>
#include <boost/json.hpp>
#include <chrono>
#include <cstdlib>
#include <iterator>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/online/online_host.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/json.h"
#include "foundation/messages/message.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "platform/storage/files.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

namespace json = boost::json;
using standin::HostedGame;
using standin::Line;

// Entities that the client's tree looks for by their names, or has made itself.
constexpr const char* names[] = {
    "Board",     "KavonPlaymat", "Player0", "Player66", "SelectionAttrsEnt", "KavonCamera", "Abilities", "Playable",
    "BoardNode", "Hand",         "Warrior", "Deck",     "ItemArea",          "KavonItem",   "Sawmill",   ""};
// Sequences that may never come up in a match of persons and one computer.
constexpr const char* sequences[] = {"PassToPlayer",      "Relentless",     "WarTax",
                                     "EscalatedDaylight", "Revolt",         "Turmoil",
                                     "GeneralEvent",      "BattleResolved", "BattleStarted",
                                     "BattleFight",       "BattleDamage",   "BattleAftermath",
                                     "EnlistWarden",      "PlayAmbush",     "WendbotMarksmanHit",
                                     "UpdatedObjectives", "RunParallel",    "OneTimeTutorialAction"};
// anyMessage() sends these with nothing but a gameID, so the client meets them without the other
// values that it may expect.
constexpr const char* messages[] = {
    "ShowPopup",       "SetPrompt",    "SetObjectActive",     "ShowCutScene",    "PassToPlayer",       "TutorialEvent",
    "AttributesReset", "Shuffled",     "ActivePlayerSet",     "EntityDestroyed", "IdleResignFromGame", "GameEnded",
    "GameResults",     "RevealHand",   "MarkForOutrage",      "CameraMoved",     "PBMTurnFinished",    "GamePaused",
    "PostMulligan",    "EffectPlayed", "ShowHighlightMessage"};

// A host that sends true messages of a match, but about the wrong things, at the wrong time and in any sequence.
class BadHost : public VisitTest {
 protected:
  void listen() {
    service.network.onSending = [this](Line line, std::string_view, const std::string& text) {
      // What attack() sends is left out, because damaged messages would otherwise be collected as
      // true ones and damaged again and again.
      if (line != Line::Match || text.starts_with('9') || attacking) return;
      boost::system::error_code none;
      const json::value whole = json::parse(text.substr(8), none);
      // The JSON starts after eight characters. The message proper lies inside an envelope, and
      // the pointer is null if the text has another shape.
      const json::value* carried = none ? nullptr : whole.find_pointer("/value/msg", none);
      if (!carried || !carried->is_object()) return;
      const std::string name(carried->at("name").as_string());
      // Shape() also collects the identifiers in the message.
      damage.Shape(json::serialize(*carried));
      // This makes an entry even for a kind that is then not kept, so anyMessage() has to expect
      // empty lists.
      std::vector<json::value>& alike = heard[name];
      if (name == "SerializedGameState") return;
      // Keeps at most 60 messages of a kind. After that a new one takes the place of a random one,
      // so memory stays bounded and the collection holds both early and late messages.
      if (alike.size() < 60)
        alike.push_back(*carried);
      else
        alike[damage.Roll(alike.size())] = *carried;
    };
  }

  template <class T, std::size_t size>
  T anyOf(T const (&all)[size]) {
    return all[damage.Roll(size)];
  }

  // Each damage may nest the value more deeply.
  json::value damaged(const json::value& whole) {
    // The parser's usual limit is a depth of 32, which repeated damage could exceed. Text that
    // can't be read would throw here, so Shape() has to return valid JSON.
    return json::parse(damage.Shape(json::serialize(whole)), {}, {.max_depth = 1000});
  }

  // Starts over whenever a draw is of no use. This comes to an end, because one draw in five takes
  // a name from the list above and doesn't depend on what has been heard.
  json::value anyMessage(const HostedGame& game) {
    json::value message;
    if (damage.Roll(5) == 0) {
      message = json::object{{"name", anyOf(messages)}, {"value", json::object{{"gameID", game.plan.id}}}};
    } else {
      auto kind = std::next(heard.begin(), damage.Roll(heard.size()));
      // The messages that start and stop a sequence are left to attack(), which sends exactly one
      // of each.
      if (kind->second.empty() || kind->first.ends_with("Sequence")) return anyMessage(game);
      message = kind->second[damage.Roll(kind->second.size())];
    }
    for (std::size_t blows = damage.Roll(4); blows > 0; --blows) message = damaged(message);
    // Damage may have removed the value or turned it into something else, and the lines below need
    // an object to write to.
    if (!message.is_object() || !message.get_object()["value"].is_object()) return anyMessage(game);
    json::object& value = message.get_object()["value"].get_object();
    if (value.contains("entityName") && damage.Roll(2)) value["entityName"] = anyOf(names);
    if (value.contains("parentEntityID") && damage.Roll(3) == 0) value.erase("parentEntityID");
    // Written last, because damage may have changed it. Every message thus names the match that is
    // being played.
    value["gameID"] = game.plan.id;
    return message;
  }

  // Sends random messages in a sequence, which may have the name of one kind and the attributes of another.
  void attack(HostedGame& game) {
    const std::string sequence = SequenceID::New().ToString();
    const auto tell = [&](json::value carried) {
      const std::string message = json::serialize(json::object{
          {"name", "SequenceMessage"}, {"value", json::object{{"sequenceID", sequence}, {"msg", std::move(carried)}}}});
      // Leaves out unreadable messages: the connection rejects them, and then the client only loads the match again.
      if (Value read; !JSON::TryDeserialize(message, read) || !read.AsObject<NetworkMessageEvent>()) return;
      last += message + '\n';
      game.Tell(ada, message);
    };
    // This also makes an entry if there is none yet, so the collection is never empty when
    // anyMessage() rolls for a kind.
    const auto& starts = heard["StartSequence"];
    json::object start{{"gameID", game.plan.id}};
    if (!starts.empty()) start = starts[damage.Roll(starts.size())].at("value").as_object();
    start["sequenceID"] = sequence;
    if (damage.Roll(2)) start["name"] = anyOf(sequences);
    if (damage.Roll(2) && start.contains("attributes")) start["attributes"] = damaged(start["attributes"]);
    // Read after the name may have been exchanged, so that the end of the sequence carries the
    // same name as its start.
    const json::value name = start.contains("name") ? start["name"] : "";

    last.clear();
    attacking = true;
    tell(json::object{{"name", "StartSequence"}, {"value", start}});
    // Between one and six messages go between the start and the end.
    for (std::size_t count = 1 + damage.Roll(6); count > 0; --count) tell(anyMessage(game));
    tell(json::object{{"name", "StopSequence"},
                      {"value", json::object{{"gameID", game.plan.id}, {"sequenceID", sequence}, {"name", name}}}});
    attacking = false;
    // The file remains if the client crashes, which also ends the test.
    if (const char* file = std::getenv("VORN_ATTACK")) files::Write(file, last, files::Durable::No);
  }

  static bool isAtTheTable() {
    const auto* host = Finder::TryFind<match::VarneOnlineMatch>();
    return host && !host->Leaving() && Whereabouts::Now() == Place::Match;
  }

  fuzz::Damage damage{fuzz::Seed()};
  // Sorted by name, so the same roll picks the same kind as long as the same kinds have been
  // heard.
  std::map<std::string, std::vector<json::value>> heard;
  std::string last;
  bool attacking = false;
};

TEST_F(BadHost, NeverCrashesOrHangsTheClient) {
  framesPerSecond = 6;
  service.games.seed = static_cast<int>(fuzz::Seed());
  const char* minutes = std::getenv("VORN_MINUTES");  // 20 seconds without it
  // With VORN_MINUTES at 5 the test runs for 300 seconds. A text that is not a number counts as 0,
  // and then no table is opened at all.
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(minutes ? 60 * std::atoi(minutes) : 20);
  LaunchToLanding();
  SignIn(ada);
  GoHome();
  listen();
  int tables = 0, attacks = 0;
  while (std::chrono::steady_clock::now() < end) {
    constexpr const char* factions[] = {"OstrelBryx", "FenlowAlliance", "Wendrik", "VessaCult", "EbblingCompany"};
    adasFaction = factions[damage.Roll(std::size(factions))];
    HostedGame& game = Host("Casual");
    game.PlayFor(ada);
    // Rolls anew at each check, so the match goes on for a random while. In turn 1 one roll in six
    // is low enough, and from turn 6 on every roll is, because the highest is 5.
    RunUntil([&] { return game.Rules().playmat->OnTurn() > static_cast<int>(damage.Roll(6)); }, 600);
    game.PlayFor(ada, false);
    Enter(game);
    Clock::Main().SetTimeScale(10);
    ++tables;
    // The client may have to load the match again once or twice.
    const auto returns = [this] {
      // The wait also ends at a message or on the landing screen, where the client won't get back
      // to the table by itself. The second check then makes the answer false.
      return RunUntil([this] { return isAtTheTable() || Screen() == "Message" || Screen() == "Landing"; }, 100) &&
             isAtTheTable();
    };
    // The limit counts over all tables. If the first one ends after 40 attacks, the second may go
    // on until there are 300 in all.
    while (returns() && std::chrono::steady_clock::now() < end && attacks < tables * 150) {
      attack(game);
      ++attacks;
      const auto start = std::chrono::steady_clock::now();
      // The condition is never true, so this runs for its full second, in which the client deals
      // with the messages. The time measured around it is real time, and more than 10 seconds of
      // it count as a hang.
      RunUntil([] { return false; }, 1);
      const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
      if (taken.count() > 10) ADD_FAILURE() << taken.count() << " s for\n" << last;
      // The comma keeps both calls under the condition, so that the automatic play is switched off
      // again whenever it was switched on.
      if (damage.Roll(4) == 0) game.PlayFor(ada), game.PlayFor(ada, false);
    }
    Clock::Main().SetTimeScale(1);
    // The client may have been thrown out of the match already, and then there is nothing to
    // resign from on its side.
    if (isAtTheTable()) Execute(match::KavonExitMatch(/*resign=*/true));
    for (int presses = 0; !RunUntil([] { return Whereabouts::InMenus(); }, 5) && presses < 30; ++presses)
      Platform::Main().Script().Stroke(Key::Escape);
    // Ends the match on the host's side too, whichever way the client has left it.
    game.Resign(ada);
    ASSERT_TRUE(GoHome()) << Screen() << '\n' << last << CommandExecutor::GetExecutingCommands();
  }
  RecordProperty("tables", tables);
  RecordProperty("attacks", attacks);
  fmt::print("{} tables, {} attacks\n", tables, attacks);
}

}  // namespace
}  // namespace client::menus
