/*
 * Supplies what the hosts share: simple messages with a counter, the session's listeners, and a
 * check on each update. The check records the end of a match and deals with a stuck one. It does
 * neither while the match is being left.
 */
#include "client/match/host/varne_match.h"

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/match/pump/message_queue.h"
#include "client/match/results/ended_matches.h"
#include "client/online/session/session_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "runtime/entropy.h"

namespace client::match {

namespace {

struct Count {
  int counter = 0;

  RECORD(Count);
};

struct CountedMessage final : Object {
  std::string name;
  Count value;

  DESCRIBED(CountedMessage);
};

}  // namespace

DESCRIBE_RECORD(Count, void, MEMBER(counter, "counter"))
DESCRIBE(CountedMessage, void, MEMBER(name, "name"), MEMBER(value, "value"))

void VarneMatch::WriteSimpleMessage(std::string name) {
  constexpr std::uint32_t counters = 100'000'000;
  const auto message = std::make_shared<CountedMessage>();
  message->name = std::move(name);
  // The cast to unsigned comes before the remainder, so the counter is never negative: -1 becomes
  // 4,294,967,295, which gives 94,967,295.
  message->value.counter = static_cast<int>(static_cast<std::uint32_t>(entropy::Next()) % counters);
  Write(message);
}

EventHandlers& VarneMatch::Listeners() { return SessionProvider::Find().Listeners(); }

void VarneMatch::onUpdate() {
  // User() is empty in a local match, so the end of such a match isn't recorded here.
  if (User() && ServiceIsUpToDate() && !Leaving())
    if (const auto results = Finder::FindOrThrow<KavonGameMessageQueue>().Results())
      EndedMatches::Find().RecordEndAtTable(*results);
  if (IsStuck() && !Leaving() && Whereabouts::Now() != Place::EnteringMatch) leaveOrReload();
}

void ReportStuckMatch() {
  if (auto* host = Finder::TryFind<VarneMatch>()) host->HandleStuckMatch();
}

}  // namespace client::match
