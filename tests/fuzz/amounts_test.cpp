#include <fmt/format.h>

#include <algorithm>
#include <boost/json.hpp>
#include <ctime>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/pump/match_hub.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

namespace json = boost::json;
using standin::HostedGame;
using standin::Line;

// In bytes. A frame of a socket has at most 4 MB.
constexpr std::size_t longText = 30'000, longList = std::size_t{3} << 20;
// Processor time that a frame may take under the sanitizers. Work that grows with the square of an amount takes
// minutes.
constexpr double mostSeconds = 10;

bool isID(std::string_view text) { return text.size() == 36 && text[8] == '-'; }

// The texts and lists of a message that a service may fill with anything: no names of classes, identifiers or JSON.
struct Places {
  std::vector<json::value*> texts;
  std::vector<json::array*> lists;

  void Gather(json::value& value) {
    if (value.is_string() && !isID(value.get_string()) && !value.get_string().starts_with('{')) texts.push_back(&value);
    if (json::object* members = value.if_object())
      for (auto& member : *members)
        if (member.key() != "name" && member.key() != "c") Gather(member.value());
    json::array* items = value.if_array();
    if (!items || items->empty()) return;
    lists.push_back(items);
    for (json::value& item : *items) Gather(item);
  }
};

// Changes the identifiers of a copied item, and in every second one the numbers, because lists tell their items apart
// by these.
void renew(json::value& value, int number) {
  if (value.is_string() && isID(value.get_string()))
    value = fmt::format("{:08x}", number) + std::string(value.get_string()).substr(8);
  if (value.is_int64() && number % 2) value = value.get_int64() + number;
  if (json::array* items = value.if_array())
    for (json::value& item : *items) renew(item, number);
  if (json::object* members = value.if_object())
    for (auto& member : *members) renew(member.value(), number);
}

// Sends each kind of message with a text and a list that have become huge, because any service may send as much as it
// likes.
class Amounts : public VisitTest {
 protected:
  Amounts() { options.paints = true; }  // some texts get their lines only when they are drawn

  void Launch() override {
    VisitTest::Launch();
    frames = Loop::Main().OnDraw.Listen([this] {
      const std::clock_t now = std::clock();
      longest = std::max(longest, static_cast<double>(now - frameStart - growing) / CLOCKS_PER_SEC);
      frameStart = now;
      growing = 0;
    });
  }

  // Makes one text and one list in the JSON huge. Anything before the JSON stays.
  void Grow(std::string& text) {
    const std::clock_t start = std::clock();
    const std::size_t head = std::min(text.find_first_of("{["), text.size());
    boost::system::error_code unreadable;
    json::value whole = json::parse(std::string_view(text).substr(head), unreadable);
    if (unreadable) return;
    Places places;
    places.Gather(whole);
    if (!places.texts.empty()) {
      std::string words;
      while (words.size() < longText) words += "word ";
      *places.texts[dice.Roll(places.texts.size())] = words;
    }
    if (!places.lists.empty()) {
      json::array& list = *places.lists[dice.Roll(places.lists.size())];
      const json::value item = list[0];
      const std::size_t count = longList / (json::serialize(item).size() + 1);
      for (std::size_t number = 1; number < count; ++number) renew(list.emplace_back(item), static_cast<int>(number));
    }
    text = text.substr(0, head) + json::serialize(whole);
    growing += std::clock() - start;
  }

  fuzz::Damage dice{fuzz::Seed()};
  double longest = 0;  // the longest frame so far, in seconds

 private:
  Subscription frames;
  std::clock_t frameStart = std::clock(), growing = 0;
};

// Returns what is alike in messages of one kind: the path of the request, or the first names of classes in a frame.
std::string kindOfMessage(std::string_view address, std::string_view text) {
  if (!address.empty()) return std::string(address.substr(0, address.find('?')));
  std::string kind;
  std::size_t at = 0;
  for (const std::string_view key : {R"("c":")", R"("name":")", R"("name":")", R"("name":")"}) {
    const std::size_t found = text.find(key, at);
    if (found == text.npos) continue;
    at = found + key.size();
    kind += text.substr(at, text.find('"', at) - at);
    kind += ' ';
  }
  return kind;
}

TEST_F(Amounts, NoAnswerHoldsUpAFrame) {
  ASSERT_NO_FATAL_FAILURE(Arrive());
  // For each kind of message, the greatest length and the errand that brings it.
  std::map<std::string, std::pair<std::size_t, const Errand*>> kinds;
  for (const Errand& errand : Errands()) {
    service.network.onSending = [&](Line, std::string_view address, const std::string& text) {
      auto& fullest = kinds[kindOfMessage(address, text)];
      fullest = std::max(fullest, {text.size(), &errand});
    };
    errand.run(*this);
    service.network.onSending = nullptr;
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
  for (const auto& [kind, fullest] : kinds) {
    service.network.onSending = [&](Line, std::string_view address, std::string& text) {
      if (kindOfMessage(address, text) == kind) Grow(text);
    };
    longest = 0;
    impatient = true;
    fullest.second->run(*this);
    service.network.onSending = nullptr;
    EXPECT_LT(longest, mostSeconds) << kind << " in " << fullest.second->name;
    ASSERT_NO_FATAL_FAILURE(Recover());
  }
}

// After a huge message it may be impossible to follow the match, so there are several.
TEST_F(Amounts, NoMessageOfAMatchHoldsUpAFrame) {
  LaunchToLanding();
  SignIn(ada);
  ASSERT_TRUE(GoHome());
  std::set<std::string> kinds;
  std::string latest;
  service.network.onSending = [&](Line line, std::string_view address, std::string& text) {
    if (line != Line::Match || !kinds.insert(kindOfMessage(address, text)).second) return;
    latest = kindOfMessage(address, text);
    Grow(text);
  };
  for (int sittings = 0; sittings < 5; ++sittings) {
    HostedGame& game = Host("Casual");
    Enter(game);
    Clock::Main().SetTimeScale(10);
    for (int questions = 0; questions < 12 && Finder::TryFind<match::KavonMatchHub>(); ++questions) {
      game.PlayFor(ada);
      game.PlayFor(ada, false);
      RunUntil([] { return false; }, 5);
      ASSERT_LT(longest, mostSeconds) << latest;
    }
    Clock::Main().SetTimeScale(1);
    if (Finder::TryFind<match::KavonMatchHub>()) Execute(match::KavonExitMatch(/*resign=*/true));
    for (int presses = 0; !RunUntil([] { return Whereabouts::InMenus(); }, 5) && presses < 30; ++presses)
      Platform::Main().Script().Stroke(Key::Escape);
    ASSERT_TRUE(GoHome()) << Screen();
  }
}

}  // namespace
}  // namespace client::menus
