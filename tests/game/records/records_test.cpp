/*
 * Tests the records that name entities by identifier, and two helpers that work on entities. The
 * fixture gives a test its own bare match, which the test fills with just what it looks up. Some
 * tests check what a lookup in that match finds, others pin parts of the JSON or all of it, and
 * the rest cover the conversions between suits and hint signs, the hints for targets, and the
 * search for abilities below a card.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/actions/decorators.h"
#include "engine/entities/ability.h"
#include "engine/entities/player_entity.h"
#include "foundation/json/json.h"
#include "game/match_utility.h"
#include "game/plain_match.h"
#include "game/records/game_messages.h"
#include "game/records/hint_strength.h"
#include "game/records/hints.h"
#include "game/records/playmat_records.h"
#include "game/register.h"
#include "runtime/loop.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Adds only a type to Entity, which is what GetNode<Clearing>() and GetDestination<Clearing>()
// need to tell a clearing from the plain item below.
struct Clearing : Entity {
  using Entity::Entity;
};

class Records : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterGame(); }

  Loop loop{Clock::Kind::Simulated};
  PlainMatch match;
};

TEST_F(Records, FindWhatTheyName) {
  CombatInfo battle;
  // On an empty record the two lookups differ: a missing attacker is null, but a missing node
  // throws, so the node has to be set before it is asked for.
  EXPECT_EQ(battle.GetAttacker(match), nullptr);
  EXPECT_THROW(battle.GetBattleNode(match), std::out_of_range);

  auto& player = Create<PlayerEntity>(match, AccountID::New(), "Ann");
  match.AddPlayer(player);
  battle.attacker = player.accountID;
  EXPECT_EQ(battle.GetAttacker(match), &player);

  auto& clearing = Create<Clearing>(match, "BoardNode_1");
  auto& item = Create<Entity>(match, "KavonItem");
  item.SetAttribute(KavonAttributes::ItemType, ItemTypes::Torch);
  // Both identifiers belong to entities of the match, but the destination is no Clearing, so the
  // typed lookup gives null.
  const MoveInfo move{.nodeToMoveFrom = clearing.entityID, .nodeToMoveTo = item.entityID};
  EXPECT_EQ(move.GetNode<Clearing>(match), &clearing);
  EXPECT_EQ(move.GetDestination<Clearing>(match), nullptr);

  // One type comes back for each identifier, in the same order. The clearing has no item type and
  // still keeps its place, as Invalid.
  ServiceInfo service{.itemsToExhaust = {item.entityID, clearing.entityID}};
  EXPECT_THAT(service.GetItemTypesToExhaust(match), ElementsAre(ItemTypes::Torch, ItemTypes::Invalid));
  EXPECT_EQ(service.GetChosenHandCard(match), nullptr);
  service.chosenHandCard = EntityID::New();
  EXPECT_EQ(service.GetChosenHandCard(match), nullptr);
}

TEST_F(Records, KeepTheNamesOfOlderSaves) {
  CombatInfo battle{.maxAttackerHits = 2};
  battle.attackerDamageMods.push_back({"CappedDamageRoll", 1, true});
  const std::string text = JSON::ToJSON(battle);
  EXPECT_THAT(text, HasSubstr(R"("MaxAttackerRoll":2)"));
  // No key that ends in Defender may hold a string, since no defender was set.
  EXPECT_THAT(text, Not(HasSubstr("Defender\":\"")));
  EXPECT_EQ(JSON::ToJSON(JSON::Parse<CombatInfo>(text)), text);
  EXPECT_EQ(JSON::ToJSON(MoveInfo()), R"({"NumberToMove":1})");
}

TEST_F(Records, MessagesTravelUnderTheirNames) {
  auto effect = std::make_shared<EffectPlayed>();
  auto camera = std::make_shared<CameraMoved>();
  camera->flavor = "battle";
  effect->effectMessage = camera;
  const std::string text = JSON::ToJSON(effect);
  // The inner message carries its name beside its value, so that the reader can turn the field
  // back into a CameraMoved.
  EXPECT_THAT(text, HasSubstr(R"({"name":"CameraMoved","value":{"flavor":"battle","recordPosition":false}})"));
  const auto read = JSON::Deserialize<EffectPlayed>(text);
  EXPECT_TRUE(std::dynamic_pointer_cast<CameraMoved>(read->effectMessage));

  const ChosenEbblingPrices passed(GameID(), {}, 7);
  EXPECT_EQ(JSON::ToJSON(passed), R"({"name":"ChosenEbblingPrices","value":{"selection":{},"counter":7}})");
  ChosenEbblingPrices chosen(GameID(), {{EbblingService::Riverboats, 2}}, 7);
  const auto answer = JSON::Deserialize<ChosenEbblingPrices>(JSON::ToJSON(chosen));
  EXPECT_EQ(answer->selection, chosen.selection);
  EXPECT_THAT(JSON::ToJSON(GameResultsEntry()), HasSubstr(R"("dominanceSuit":"Invalid")"));
}

TEST_F(Records, SuitsHaveSigns) {
  struct Case {
    Suits suit;
    KavonHintStrength sign;
    TargetPreference preference;
    const char* name;
  };
  // The names on the two sides are unrelated, so the pairs are spelled out: the suit Fox gives the
  // sign Fox, which converts to ForcedAttacker, which converts back to Fox.
  for (const Case& each : {Case{Suits::Rabbit, KavonHintStrength::Rabbit, TargetPreference::Super, "Rabbit"},
                           Case{Suits::Fox, KavonHintStrength::Fox, TargetPreference::ForcedAttacker, "Fox"},
                           Case{Suits::Mouse, KavonHintStrength::Mouse, TargetPreference::Depleted, "Mouse"},
                           Case{Suits::Bird, KavonHintStrength::Bird, TargetPreference::Suboptimal, "Bird"}}) {
    EXPECT_EQ(KavonHintStrength::FromSuit(each.suit), each.sign);
    EXPECT_EQ(TargetPreference(each.sign), each.preference);
    EXPECT_EQ(KavonHintStrength(each.preference), each.sign);
    EXPECT_EQ(each.sign.ToString(), each.name);
  }
  EXPECT_THROW(KavonHintStrength::FromSuit(Suits::Invalid), std::invalid_argument);
  // A strength that is no suit sign can still be printed, but it has no preference to convert to.
  EXPECT_EQ(KavonHintStrength(TargetStrength::Negative).ToString(), "Invalid");
  EXPECT_THROW(static_cast<void>(TargetPreference(KavonHintStrength(TargetStrength::Negative))), std::invalid_argument);
}

TEST_F(Records, HintsStandAtTheirTargets) {
  auto& clearing = Create<Clearing>(match, "BoardNode_1");
  const auto suitOf = [](Entity&) {
    MutableAttributes hint;
    hint.SetAttribute(KavonAttributes::Suit, Suits::Fox);
    return hint;
  };
  const auto attributes = KavonHintUtils::HintAttributesFor(std::vector{&clearing}, suitOf);
  const auto hints = attributes->GetAttributeValue(KavonAttributes::KavonHinting);
  EXPECT_EQ(hints->at(clearing.entityID)->GetAttributeValue(KavonAttributes::Suit), Suits::Fox);
  // Hints are keyed by the identifier of their target, so a target that is given twice is refused.
  EXPECT_THROW(KavonHintUtils::HintValuesFor(std::vector{&clearing, &clearing}, suitOf), std::invalid_argument);
}

// The least that can be created as an ability: no steps, no cost and an empty identifier, so the
// test tells two of them apart by name.
struct Skill : AbilityDefinition {
  using AbilityDefinition::AbilityDefinition;
  AbilityID GetAbilityID() const override { return {}; }
  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return nullptr; }
};

TEST_F(Records, AbilitiesStandUnderTheirHolder) {
  const auto any = [](AbilityDefinition&) { return true; };
  const auto named = [](AbilityDefinition& ability) { return ability.name == "Second"; };
  auto& card = Create<Entity>(match, "Playable");
  EXPECT_THAT(MatchUtility::SelectAbilities(nullptr, any), IsEmpty());
  EXPECT_THAT(MatchUtility::SelectAbilities(&card, any), IsEmpty());
  EXPECT_THROW(MatchUtility::SelectSingleAbility(card, any), std::invalid_argument);

  auto& holder = Create<Entity>(match, "Abilities");
  holder.MoveTo(card);
  auto& first = Create<Skill>(match, "First", nullptr);
  auto& second = Create<Skill>(match, "Second", nullptr);
  first.MoveTo(holder);
  second.MoveTo(holder);
  // Duplicates stay: naming a card with two abilities twice gives four results, card by card, in
  // the order in which the abilities were moved in.
  EXPECT_THAT(MatchUtility::SelectAbilities({&card, &card}, any), ElementsAre(&first, &second, &first, &second));
  EXPECT_EQ(&MatchUtility::SelectSingleAbility(card, named), &second);
}

}  // namespace
}  // namespace game
