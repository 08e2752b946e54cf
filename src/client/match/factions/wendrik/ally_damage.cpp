/*
 * Switches the warning about the ally on or off from the current selection in the prompt.
 */
#include "client/match/factions/wendrik/ally_damage.h"

#include <algorithm>

#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void WendrikAllyDamagePromptBehaviour::onUpdate() {
  if (!prompt) return;
  const auto isWarrior = [](EntityID choice) {
    const EntityComponent* piece = MatchEntities().Find(choice);
    return piece && Is(*piece, KavonEntityFlags::Warrior);
  };
  // Warns when warriors make up more than half of the required hits. With 3 to select, 3 / 2 gives
  // 1, so the second warrior triggers it; with 4, the third does. Choices that can't be found or
  // aren't warriors don't count.
  relationshipWarning->SetActive(std::ranges::count_if(Prompt()->Result(), isWarrior) > Prompt()->MinToSelect / 2);
}

DESCRIBE_RECORD(WendrikAllyDamagePromptBehaviour, void, MEMBER(relationshipWarning, "relationshipWarning"))

}  // namespace client::match
