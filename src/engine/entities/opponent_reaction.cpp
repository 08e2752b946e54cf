#include "engine/entities/opponent_reaction.h"

#include "foundation/json/json.h"

namespace engine {

// clang-format off
DESCRIBE_RECORD(OpponentReaction, void,
                MEMBER(ability, "ability"),
                MEMBER(source, "source"),
                MEMBER(amount, "amount"),
                MEMBER(card, "Card"))
// clang-format on

}  // namespace engine
