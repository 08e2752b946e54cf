/*
 * Tells the match thread which questions are open and whether it has to stop. A waiting question
 * replaces the open ones, while a parallel one joins them and lets the action go on.
 */
#include "engine/actions/waits.h"

#include <fmt/format.h>

#include "engine/entities/player_entity.h"
#include "engine/match/match_thread.h"

namespace engine {
namespace {

std::string describe(std::string_view marker, const PlayerEntity* player, int counter) {
  return fmt::format("[{}] PlayerEntity {}, Counter {}", marker, player ? player->accountID.ToString() : "", counter);
}

}  // namespace

bool WaitForResponseAction::Stop(MatchThread& thread) {
  // Forgetting has to come first; otherwise the new question would be dropped, too.
  thread.ForgetResponses();
  thread.AddPendingResponse(playerEntity, counter);
  return true;
}

std::string WaitForResponseAction::ToString() const { return describe("WaitForResponseAction", playerEntity, counter); }

bool ParallelResponseAction::Stop(MatchThread& thread) {
  // With question 7 open, adding 8 leaves both open.
  thread.AddPendingResponse(playerEntity, counter);
  return false;
}

std::string ParallelResponseAction::ToString() const {
  return describe("ParallelResponseAction", playerEntity, counter);
}

}  // namespace engine
