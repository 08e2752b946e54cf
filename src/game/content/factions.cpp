/*
 * Holds one row for each faction, whether a person plays it or a script does. AddFaction() makes
 * the archetype of a faction from its row, and AIPlayerName() reads the name of a computer player
 * from the same row. Both search the table by faction, so a new faction needs a row here before
 * either is called for it.
 */
#include "game/content/factions.h"

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <utility>

#include "game/content/catalogue.h"

namespace game {
namespace {

using namespace abilities;
using namespace archetypes;
using enum Factions;

struct FactionRow {
  ArchetypeID id;
  // The key of the table. A search takes the first match, so a second row for the same faction
  // would have no effect.
  Factions faction;
  // The text key of the faction's own name. Wendrik and SecondWendrik share one, and differ only
  // in the name of their computer player.
  std::string_view name;
  // Written out in full because the spelling can't be derived from the faction:
  // aiplayername.vessaCult has a capital letter, while aiplayername.skerradynasties has none.
  std::string_view aiPlayerName;
  std::initializer_list<AbilityID> abilities;  // in the order in which they are offered
};

// clang-format off
constexpr FactionRow factions[] = {
    {SkerraDynastiesArchetype, SkerraDynasties, "SkerraDynasties", "aiplayername.skerradynasties",
     {ClaimDominanceAbility}},  // it recruits, moves, fights and builds by its decree
    {OstrelBryxArchetype, OstrelBryx, "OstrelBryx", "aiplayername.ostrelbryx",
     {MarchAbility, BuildAbility, RecruitAbility, BattleAbility, SpendBirdForAction, OverworkAbility,
      ClaimDominanceAbility}},
    {WendrikArchetype, Wendrik, "Wendrik", "aiplayername.wendrik",
     {WendrikMoveAbility, WendrikBattleAbility, WendrikExploreAbility, WendrikAidAbility, WendrikQuestAbility,
      WendrikStrikeAbility, WendrikRepairAbility, ClaimDominanceAbility, CraftAbility}},
    {FenlowAllianceArchetype, FenlowAlliance, "FenlowAlliance", "aiplayername.fenlowalliance",
     {CraftAbility, MobilizeAbility, TrainAbility, ClaimDominanceAbility, OrganizeAbility, BattleAbility,
      FenlowAllianceMoveAbility, FenlowAllianceRecruitAbility}},
    {SecondWendrikArchetype, SecondWendrik, "Wendrik", "aiplayername.secondwendrik",
     {WendrikMoveAbility, WendrikBattleAbility, WendrikExploreAbility, WendrikAidAbility, WendrikQuestAbility,
      WendrikStrikeAbility, WendrikRepairAbility, ClaimDominanceAbility, CraftAbility}},
    {VessaCultArchetype, VessaCult, "VessaCult", "aiplayername.vessaCult",
     {CultCrusadeBattleAbility, CultCrusadeMoveAndBattleAbility, CultConvertAbility, CultSanctifyAbility,
      CultBuildAbility, CultRecruitAbility, CultScoreAbility, CultSacrificeAbility, ClaimDominanceAbility}},
    {EbblingCompanyArchetype, EbblingCompany, "EbblingCompany", "aiplayername.ebblingCompany",
     {EbblingMoveAbility, EbblingBattleAbility, EbblingRecruitAbility, EbblingEstablishTradePostAbility,
      EbblingDrawAbility, EbblingCraftAbility, EbblingExportAbility, ClaimDominanceAbility}},

    // Automated opponents follow a script in place of abilities.
    {MechanicalOstrelArchetype, MechanicalOstrel, "MechanicalOstrel", "aiplayername.mechanicalostrel", {}},
    {ElectricSkerraArchetype, ElectricSkerra, "ElectricSkerra", "aiplayername.electricskerra", {}},
    {AutomatedAllianceArchetype, AutomatedAlliance, "AutomatedAlliance", "aiplayername.automatedAlliance", {}},
    {WendbotArchetype, Wendbot, "Wendbot", "aiplayername.wendbot", {}},
};
// clang-format on

}  // namespace

// Unlike the other content, a faction gets no ArchID here. KavonArchetype::Build() sets it on each
// entity that it creates.
void AddFaction(KavonArchetypes& content, Factions faction) {
  // The result is dereferenced at once, so the faction must have a row. Factions::Invalid has
  // none.
  const FactionRow& row = *std::ranges::find(factions, faction, &FactionRow::faction);
  auto archetype = std::make_unique<KavonArchetype>(row.id);
  // Index is the number of the faction plus one: a faction with the number 3 gets 4. AbilityIDs is
  // set even if the list is empty, as it is for the automated opponents.
  archetype->Has(KavonAttributes::Faction, faction)
      .Has(KavonAttributes::Index, static_cast<int>(faction) + 1)
      .Has(CoreAttributes::Name, Text(row.name))
      .Has(KavonAttributes::AbilityIDs, row.abilities);
  content.Add(std::move(archetype));
}

// The view points to a string literal in the table, so it stays valid for as long as the program
// runs.
std::string_view AIPlayerName(Factions faction) {
  return std::ranges::find(factions, faction, &FactionRow::faction)->aiPlayerName;
}

}  // namespace game
