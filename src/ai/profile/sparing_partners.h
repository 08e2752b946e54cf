#pragma once

#include <memory>

#include "ai/ai.h"

namespace foundation {
struct SelectionMessage;
}

namespace game {
class KavonPlayerEntity;
}

namespace ai {

// The question without whatever would do a partner of the player harm: attack it, or take its pieces, cards or items.
// Where there is no other choice and the player can't decline, the harm stays on offer. None when the player had better
// decline.
std::shared_ptr<SelectionMessage> SparePartners(const KavonPlayerEntity& player,
                                                std::shared_ptr<SelectionMessage> question);

}  // namespace ai
