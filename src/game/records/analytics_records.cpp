#include "game/records/analytics_records.h"

#include "foundation/json/json.h"

namespace game {

// clang-format off
DESCRIBE_RECORD(PlayerScore, void,
                MEMBER(acctID, "acctID"),
                MEMBER(score, "score"))
DESCRIBE_RECORD(PlayerType, void,
                MEMBER(acctID, "acctID"),
                MEMBER(isAI, "isAI"),
                MEMBER(aiLevel, "aiLevel"),
                MEMBER(clientPlatform, "clientPlatform"),
                MEMBER(clientVersion, "clientVersion"),
                MEMBER(faction, "faction"),
                MEMBER(wendrikCharacter, "wendrikCharacter"))
// clang-format on

}  // namespace game
