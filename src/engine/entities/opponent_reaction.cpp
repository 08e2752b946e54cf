#include "engine/entities/opponent_reaction.h"

#include "foundation/json/json.h"

namespace engine {

DESCRIBE_RECORD(OpponentReaction, void,
                MEMBER(ability, "ability"),
                MEMBER(source, "source"),
                MEMBER(amount, "amount"),
                MEMBER(card, "Card"))

}  // namespace engine
