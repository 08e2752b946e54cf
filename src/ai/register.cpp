/*
 * Links the game to its computer players by installing one factory, which picks a profile from the
 * player's faction.
 */
#include "ai/register.h"

#include "ai/automated/scripts.h"
#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "ai/fenlow/fenlow_alliance_ai_profile.h"
#include "ai/ostrel/ostrel_profile.h"
#include "ai/profile/ai_profile.h"
#include "ai/skerra/skerra_ai_profile.h"
#include "ai/vessa/vessa_cult_ai_profile.h"
#include "ai/wendrik/wendrik_ai_profile.h"
#include "game/register.h"

namespace ai {
namespace {

// The caller owns the result, which is never null: a faction without a case of its own gets the
// general AIProfile.
std::unique_ptr<IAIProfile> makeProfile(KavonPlayerEntity& player) {
  switch (player.faction) {
    case Factions::OstrelBryx:
      return std::make_unique<OstrelBryxAIProfile>(player);
    case Factions::SkerraDynasties:
      return std::make_unique<SkerraDynastiesAIProfile>(player);
    case Factions::FenlowAlliance:
      return std::make_unique<FenlowAllianceAIProfile>(player);
    // Without its own label, the second Wendrik player would fall through to the general profile.
    case Factions::Wendrik:
    case Factions::SecondWendrik:
      return std::make_unique<WendrikAIProfile>(player);
    case Factions::VessaCult:
      return std::make_unique<VessaCultAIProfile>(player);
    case Factions::EbblingCompany:
      return std::make_unique<EbblingCompanyAIProfile>(player);
    default:
      return std::make_unique<AIProfile>(player);
  }
}

}  // namespace

void RegisterAI() {
  RegisterGame();
  // Assigning replaces the previous value, so a repeated call leaves the same factory in place.
  IAIProfile::make = makeProfile;
  RegisterTurnScripts();
}

}  // namespace ai
