#include <fmt/format.h>

#include <set>
#include <string>
#include <tuple>
#include <utility>

#include "fuzz/visit_test.h"

namespace client::menus {
namespace {

using standin::Failure;
using standin::Fault;
using standin::Line;

enum class Mishap { Ignores, IsLate, Refuses, GoesAway };

// Returns what tells a request from the others: the path of its address, or the type of its frame.
std::string kindOf(const std::string& text) {
  if (text.starts_with('/')) return text.substr(0, text.find('?'));
  const std::size_t type = text.find(":\"") + 2;
  return text.substr(type, text.find('"', type) - type);
}

class FailingService : public VisitTest, public testing::WithParamInterface<std::tuple<VisitTest::Errand, Mishap>> {
 protected:
  void befall(Mishap mishap, Line line, const std::string& request) {
    standin::Network& network = service.network;
    switch (mishap) {
      case Mishap::Ignores:
        return network.Fail({.fault = Fault::Ignore, .line = line, .about = request, .times = Failure::Always});
      case Mishap::Refuses:
        return network.Fail({.fault = Fault::Refuse, .line = line, .about = request, .times = Failure::Always});
      case Mishap::GoesAway:
        return network.GoAway();
      case Mishap::IsLate:
        // A frame comes just after the client has given up. An answer of the web is late in real time, in which the
        // simulated clock gets much further.
        return network.Fail(line == Line::Web ? Failure{.fault = Fault::Delay, .about = request, .seconds = 0.2}
                                              : Failure{.fault = Fault::Delay, .line = line, .seconds = 33});
    }
  }
};

// The errand is run once to learn its requests, and then once for each of them.
TEST_P(FailingService, AnErrandEndsAsItShouldOrWithASentenceAndTheWayHomeIsOpen) {
  const auto [errand, mishap] = GetParam();
  ASSERT_NO_FATAL_FAILURE(Arrive());
  std::set<std::pair<Line, std::string>> requests;
  service.network.onHeard = [&](Line line, const std::string& text) { requests.emplace(line, kindOf(text)); };
  ASSERT_TRUE(errand.run(*this)) << Screen();
  service.network.onHeard = nullptr;

  // Not every request is made again: some depend on the time, and some are only made the first time.
  int mishaps = 0;
  for (const auto& [line, request] : requests) {
    SCOPED_TRACE(request);
    ASSERT_NO_FATAL_FAILURE(Recover());
    service.network.onHeard = [&](Line on, const std::string& text) {
      if (on == line && kindOf(text) == request && !std::exchange(impatient, true)) befall(mishap, line, request);
    };
    const bool hasEnded = errand.run(*this);
    const std::string screen = Screen();
    ASSERT_TRUE(GoHome()) << "There is no way back from " << Screen();
    EXPECT_TRUE(hasEnded || !told.empty()) << "It ends without a word at " << screen;
    service.network.onHeard = nullptr;
    mishaps += impatient;
  }
  EXPECT_GT(mishaps, 0);
  RecordProperty("mishaps", mishaps);
  Recover();
}

std::string nameOfCase(const testing::TestParamInfo<FailingService::ParamType>& info) {
  constexpr const char* mishaps[] = {"Ignored", "Late", "Refused", "Gone"};
  return fmt::format("{}{}", std::get<0>(info.param).name, mishaps[static_cast<int>(std::get<1>(info.param))]);
}

INSTANTIATE_TEST_SUITE_P(AtEachRequest, FailingService,
                         testing::Combine(testing::ValuesIn(VisitTest::Errands()),
                                          testing::Values(Mishap::Ignores, Mishap::IsLate, Mishap::Refuses,
                                                          Mishap::GoesAway)),
                         nameOfCase);

}  // namespace
}  // namespace client::menus
