/*
 * Holds back a match's messages until its first state. Once that has passed, `initialized` stays
 * true and everything gets through unchecked.
 */
#include "client/match/pump/velorin.h"

#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "runtime/log.h"
#include "runtime/type_name.h"

namespace client::match {

bool Velorin::Passes(const GameMessagePtr& message) {
  if (initialized) return true;
  const GameMessagePtr carried = Unwrapped(message);
  // A wrapper without content is judged, and named in the log, as itself.
  const IGameMessage& content = carried ? *carried : *message;
  if (carried == message) {
    LogError("Received a non-SequenceMessage GameMessage while Velorin is not initialized: Skipping {}",
             TypeName(typeid(content)));
    return false;
  }
  if (dynamic_cast<const SerializedGameState*>(&content)) return initialized = true;
  const auto* start = dynamic_cast<const StartSequence*>(&content);
  // Leaves `initialized` false, so between this start and the state, other messages are still
  // dropped.
  if (start && start->name == "SerializedGameStateSequence") return true;
  LogError("Velorin is not initialized: Skipping {}", TypeName(typeid(content)));
  return false;
}

}  // namespace client::match
