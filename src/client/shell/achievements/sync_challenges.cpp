/*
 * Ties the fields of the challenge messages to their JSON keys; `Level` travels as lower-case
 * "level".
 */
#include "client/shell/achievements/sync_challenges.h"

#include "foundation/json/json.h"

namespace client::shell {

DESCRIBE_RECORD(SyncChallengeData, void, MEMBER(key, "key"), MEMBER(value, "value"))
DESCRIBE_AS(ClassKind::Message, SyncChallenges, void, MEMBER(progress, "progress"), MEMBER(Level, "level"))

}  // namespace client::shell
