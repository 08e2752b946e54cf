#pragma once

#include <vector>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"

namespace client::shell {

struct SyncChallengeData {
  int key = 0;  // the id of the challenge
  int value = 0;

  RECORD(SyncChallengeData);
};

// Sent to the challenge service with what was gained since the last report that arrived. Received from it with the
// totals of the account.
struct SyncChallenges final : Object {
  std::vector<SyncChallengeData> progress;
  int Level = -1;

  DESCRIBED(SyncChallenges);
};

}  // namespace client::shell
