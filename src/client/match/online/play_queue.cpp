/*
 * Gives PlayQueue its record description, which lists no members.
 */
#include "client/match/online/play_queue.h"

#include "foundation/json/json.h"

namespace client::match {

DESCRIBE_RECORD(PlayQueue, void)

}  // namespace client::match
