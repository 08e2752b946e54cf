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

// Returns the question without the choices that would harm a partner of the player, by attacking it or by taking its
// pieces, cards or items. If the player can't decline and has no other choice, the harmful choices stay. Returns null
// if the player should decline.
std::shared_ptr<SelectionMessage> SparePartners(const KavonPlayerEntity& player,
                                                std::shared_ptr<SelectionMessage> question);

}  // namespace ai
