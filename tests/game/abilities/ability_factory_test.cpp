/*
 * Checks that the factory builds the right class for the ability ids in one table, that a match
 * which is saved and loaded has the same abilities as before, and that an unknown ability id is
 * refused. The table serves the first two tests: it lists what must be buildable, and its length
 * tells whether the fixture's match contains enough kinds of ability for the reload to cover them.
 */
#include <set>
#include <typeindex>

#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/match_state.h"
#include "game/abilities/kavon_ability.h"
#include "game/played_match_test.h"

namespace game {
namespace {

struct NamedID {
  std::string name;
  AbilityID id;
};
// The name is written once, so text and id can't drift apart: NAMED(UndoAbility) becomes
// {"UndoAbility", abilities::UndoAbility}.
#define NAMED(name) \
  NamedID { #name, abilities::name }

// clang-format off
const std::vector<NamedID> withClass = {
    NAMED(MarchAbility), NAMED(BattleAbility), NAMED(RecruitAbility), NAMED(OverworkAbility), NAMED(SpendBirdForAction),
    NAMED(BuildAbility),
    NAMED(MobilizeAbility), NAMED(TrainAbility), NAMED(OrganizeAbility), NAMED(FenlowAllianceMoveAbility),
    NAMED(FenlowAllianceRecruitAbility),
    NAMED(WendrikAidAbility), NAMED(WendrikBattleAbility), NAMED(WendrikExploreAbility), NAMED(WendrikMoveAbility),
    NAMED(WendrikQuestAbility), NAMED(WendrikRepairAbility), NAMED(WendrikStrikeAbility),
    NAMED(StealAbility), NAMED(HideoutAbility), NAMED(SalvagerAbility), NAMED(InstigateAbility),
    NAMED(ScorchedEarthAbility),
    NAMED(CultCrusadeBattleAbility), NAMED(CultCrusadeMoveAndBattleAbility), NAMED(CultConvertAbility),
    NAMED(CultSanctifyAbility), NAMED(CultBuildAbility), NAMED(CultRecruitAbility), NAMED(CultScoreAbility),
    NAMED(CultSacrificeAbility),
    NAMED(EbblingBattleAbility), NAMED(EbblingCraftAbility), NAMED(EbblingDrawAbility),
    NAMED(EbblingEstablishTradePostAbility), NAMED(EbblingExportAbility), NAMED(EbblingMoveAbility),
    NAMED(EbblingRecruitAbility),
    NAMED(CraftAbility), NAMED(CardCraftAbility),
    NAMED(TwindrawAbility), NAMED(DusktrekAbility), NAMED(DawnfightAbility), NAMED(HitguardAbility),
    NAMED(HardstrikeAbility), NAMED(HandpeekAbility), NAMED(BackblowAbility), NAMED(LevymanAbility),
    NAMED(LandtitheAbility), NAMED(PursesnatchAbility),
    NAMED(ActivateDominanceAbility), NAMED(ClaimDominanceAbility),
    NAMED(UndoAbility),
};
// clang-format on

class AbilityFactory : public PlayedMatchTest {
 protected:
  // The reload test expects as many kinds of ability in the match as the table has rows, so a new
  // row may need another faction here.
  AbilityFactory() {
    Start({Factions::OstrelBryx, Factions::SkerraDynasties, Factions::FenlowAlliance, Factions::Wendrik,
           Factions::VessaCult, Factions::EbblingCompany});
  }

  const EntityFactory<AbilityID, AbilityDefinition, KavonMatch>& factory = KavonArchetypes::Instance().abilityFactory;
};

TEST_F(AbilityFactory, HasTheClassOfEveryAbility) {
  std::set<AbilityID> ids;
  for (const auto& [name, id] : withClass) {
    ids.insert(id);
    ASSERT_TRUE(factory.HasEntry(id)) << name;
    const AbilityDefinition& ability = factory.CreateEntity(id, *match, nullptr, *match->playmat->box);
    EXPECT_EQ(ability.name, name);
    EXPECT_EQ(ability.GetAbilityID(), id) << name;
  }
  // The set drops repeated ids, so copying one row over another would give 52 in place of 53. A
  // new row has to raise the number.
  EXPECT_EQ(ids.size(), 53u);
}

TEST_F(AbilityFactory, RebuildsEveryAbilityOfAMatchAsItWas) {
  // The list holds ids and types but no pointers to entities, so `before` stays valid whatever
  // Reload() does to them. It follows the order of Descendents(), so a changed order fails too.
  const auto allAbilities = [&] {
    std::vector<std::tuple<EntityID, std::type_index, AbilityID, EntityID, std::optional<AbilityTypes>>> all;
    for (Entity* entity : match->playmat->Descendents()) {
      const auto* ability = dynamic_cast<AbilityDefinition*>(entity);
      if (!ability) continue;
      all.emplace_back(ability->entityID, typeid(*ability), ability->GetAbilityID(), ability->Parent()->entityID,
                       ability->GetAttributeValue(KavonAttributes::AbilityType));
    }
    return all;
  };
  FinishSetup();
  const auto before = allAbilities();
  std::set<AbilityID> kinds;
  for (const auto& ability : before) kinds.insert(std::get<AbilityID>(ability));
  EXPECT_EQ(kinds.size(), withClass.size());

  Reload();
  EXPECT_EQ(allAbilities(), before);
}

TEST_F(AbilityFactory, RefusesASavedAbilityWithoutAClass) {
  Entity& stranger = Create<Entity>(*match, "StrangeAbility");
  // A fresh id has no entry in the factory. The attribute is what marks this plain entity as an
  // ability.
  stranger.SetAttribute(CoreAttributes::AbilityIDAttribute, AbilityID::New());
  EXPECT_THROW(match->CreateEntity(stranger.Serialize(), nullptr), std::out_of_range);
}

}  // namespace
}  // namespace game
