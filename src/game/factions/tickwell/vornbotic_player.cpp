/*
 * Represents the personality of an automated opponent as cards and hands its set-up and the phases
 * of its turn to a script. A new player settles difficulty and traits in its settings, then
 * creates a card for each. A stored player already has these cards. Both constructors end with
 * findPersonality(), which fills the pointers that later queries read.
 */
#include "game/factions/tickwell/vornbotic_player.h"

#include <algorithm>
#include <stdexcept>

#include "game/attributes.h"
#include "game/factions/equipment.h"
#include "game/factions/tickwell/mechanical_mind.h"
#include "game/factions/tickwell/turn_script.h"
#include "game/match/kavon_match.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

// The callers hold the script only as a temporary, which is destroyed once it has returned its
// action. That action therefore must not refer to the script.
std::unique_ptr<ITurnScript> scriptOf(VornboticPlayer& bot) {
  std::unique_ptr<ITurnScript> script = ITurnScript::make ? ITurnScript::make(bot) : nullptr;
  if (!script) throw std::logic_error(EnumUtil::ToString(bot.faction) + " can't be played: it has no script.");
  return script;
}

}  // namespace

VornboticPlayer::VornboticPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings,
                                 std::string entityName)
    : KavonPlayerEntity(match, std::move(settings), std::move(entityName)) {
  if (!tpMatchInitData->tickwellConfig) tpMatchInitData->tickwellConfig = Make<TickwellConfig>();
  TickwellConfig& config = *tpMatchInitData->tickwellConfig;
  config.difficulty = MechanicalMindUtils::ReifyRandomDifficulty(faction, config.difficulty);
  config.traits = MechanicalMindUtils::RollRandomTraits(match, faction, config.traits);

  // The member initialisers ran before this body, when a new player had no such area yet, so the
  // pointer has to be set here.
  tickwellPersonality = CreateArea(*this, EntityNames::TickwellPersonality);
  CreateEntityFor(config.difficulty, *tickwellPersonality, EntityNames::PersonalityCard);
  for (const ArchetypeID& trait : config.traits) {
    CreateEntityFor(trait, *tickwellPersonality, EntityNames::PersonalityCard);
  }
  findPersonality();
}

VornboticPlayer::VornboticPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : KavonPlayerEntity(match, stored, parent) {
  findPersonality();
}

// Tells the cards apart by the trait flag: a card without it is taken as the difficulty. Appends
// to `traits`, so a second call would list them twice.
void VornboticPlayer::findPersonality() {
  for (Entity* card : tickwellPersonality->Children()) {
    if (card->GetAttributeValue(KavonAttributes::VornbotTrait, false)) {
      traits.push_back(card);
    } else {
      difficulty = card;
    }
  }
}

void VornboticPlayer::commonVornbotInitialize() { activeOrderZone = CreateArea(*this, EntityNames::ActiveOrderZone); }

VornbotDifficulty VornboticPlayer::GetDifficulty() const {
  if (!difficulty) return VornbotDifficulty::None;  // the difficulty is a card, which a cheat can remove
  return difficulty->GetAttributeValue(KavonAttributes::VornbotDifficulty, VornbotDifficulty::None);
}

bool VornboticPlayer::HasTickwellTrait(const ArchetypeID& trait) {
  return std::ranges::any_of(traits, [&](const Entity* card) { return ArchID(*card) == trait; });
}

// Needs `activeOrderZone`, which a new player has only after commonVornbotInitialize().
Entity* VornboticPlayer::OrderCard() const {
  return activeOrderZone->Children().empty() ? nullptr : activeOrderZone->Children().front();
}

std::shared_ptr<PlayerSetupAction> VornboticPlayer::GetSetupActions() { return scriptOf(*this)->Setup(); }
ActionPtr VornboticPlayer::GetBirdsongActions() { return scriptOf(*this)->Birdsong(); }
ActionPtr VornboticPlayer::GetDaylightActions() { return scriptOf(*this)->Daylight(); }
ActionPtr VornboticPlayer::GetEveningActions() { return scriptOf(*this)->Evening(); }

}  // namespace game
