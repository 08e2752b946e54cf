/*
 * Extends the list of abilities a player may be offered and then refreshes the current offer to
 * match. The action yields two attribute changes in order: first the longer list, then the offer,
 * which is read anew from the player's faction class.
 */
#include "game/lessons/offered_abilities.h"

#include <optional>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "game/attributes.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"

namespace game {
namespace {

template <class T>
std::vector<T> joined(std::vector<T> first, const std::vector<T>& second) {
  // Keeps order and duplicates: {A, B} and {B, C} give {A, B, B, C}.
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

// Returns the player's possible abilities, or nullopt for a faction that doesn't choose among abilities.
std::optional<std::vector<EntityID>> offerOf(const KavonPlayerEntity* player) {
  if (auto* seat = dynamic_cast<const OstrelBryxPlayer*>(player)) return seat->GetPossibleDaylightAbilities();
  if (auto* seat = dynamic_cast<const WendrikPlayer*>(player)) return seat->GetPossibleDaylightAbilities();
  if (auto* seat = dynamic_cast<const EbblingCompanyPlayer*>(player)) return seat->GetPossibleDaylightAbilities();
  if (auto* seat = dynamic_cast<const FenlowAlliancePlayer*>(player)) {
    return joined(seat->GetPossibleDaylightActions(), seat->GetPossibleEveningActions());
  }
  if (auto* seat = dynamic_cast<const VessaCultPlayer*>(player)) {
    return joined(seat->GetPossibleActions(AbilityTypes::BirdsongActivated),
                  seat->GetPossibleActions(AbilityTypes::DaylightActivated));
  }
  // This is nullopt, not an empty list: an empty list would still be written as the offer.
  return {};
}

// Both parameters are held by value, so the coroutine keeps its own copies while suspended between
// the yields.
Steps<ActionPtr> addToOffer(KavonPlayerEntity* player, std::vector<AbilityID> more) {
  const auto& named = KavonAttributes::OverridePossibleAvailableSelections;
  // Without a list yet, the default {} makes `more` the whole list; later calls append to it.
  co_yield ChangeAttribute(*player, named, joined(player->GetAttributeValue(named, {}), more));
  // Asked only after the first change has been yielded, so don't compute it earlier.
  if (const auto offer = offerOf(player)) {
    co_yield ChangeAttribute(*player, KavonAttributes::PossibleAvailableSelections, *offer);
  }
}

}  // namespace

ActionPtr AddOverwriteAbility(KavonPlayerEntity& player, std::vector<AbilityID> abilities) {
  // The lambda holds `player` by reference, so the player must outlive the action.
  return AsAction([&player, abilities = std::move(abilities)] { return addToOffer(&player, abilities); }, player.match);
}

}  // namespace game
