#pragma once

#include <vector>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"

namespace client::shell {

struct SyncChallengeData {
  int key = 0;  // the challenge
  int value = 0;

  RECORD(SyncChallengeData);
};

// To the challenge service: what was gained since it last heard. From it: the totals of the account.
struct SyncChallenges final : Object {
  std::vector<SyncChallengeData> progress;
  int Level = -1;

  DESCRIBED(SyncChallenges);
};

}  // namespace client::shell
