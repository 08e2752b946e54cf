/*
 * Checks that SparePartners removes from a question the choices that would hurt a partner in a
 * cooperative match. The fixture puts a partner and a rival into clearings of different suits, and
 * the tests offer both in the same question. Left returns the targets that remain, and Source
 * shows whether anything can still be chosen. Harm may show in the ability, the prompt, the suit
 * of a card or the battle in progress, and a forced question keeps as many partners as it needs.
 */
#include "ai/judgement_test.h"
#include "ai/profile/sparing_partners.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

using enum Factions;

// One partner and one rival, each with a warrior in a clearing of another suit.
class Partners : public JudgementTest {
 protected:
  Partners() {
    Table({OstrelBryx, SkerraDynasties, ElectricSkerra});
    match->matchInitData->SetCooperativeMode(true);
    partner = &Add(SkerraDynasties, 1, 0);
    const auto& nodes = match->playmat->board->nodes;
    // The suits must differ, or a card that sweeps one suit would hit partner and rival alike.
    // Places without a suit are skipped, as Favor would take them for rabbit clearings.
    there = *std::ranges::find_if(
        nodes, [&](const Entity* node) { return Suit(*node) != Suit(Node(0)) && Suit(*node) != Suits::Invalid; });
    rival = &Add(ElectricSkerra, 1, there->Index());
  }

  // The favor that sweeps the clearings of that suit.
  Entity& Favor(Suits suit) {
    using namespace archetypes;
    const ArchetypeID card = suit == Suits::Fox     ? FoxSweepFox
                             : suit == Suits::Mouse ? MouseSweepMouse
                                                    : RabbitSweepRabbit;
    return PutCard(card, *Player(OstrelBryx).hand);
  }

  // Returns the targets that the first offered entity keeps; empty if the entity itself isn't offered any more.
  std::vector<Entity*> Left(const TargetQuestion& question) {
    // The result is null when no choice is left, so this has to be tested before the cast to a
    // reference.
    const auto spared = SparePartners(*match->players.front(), question);
    return spared ? Candidates(dynamic_cast<const SelectionWithTargetsRequired&>(*spared), *match)
                  : std::vector<Entity*>();
  }

  Entity* partner;
  Entity* rival;
  KavonBoardNode* there;
};

TEST_F(Partners, AreNoTargetsOfWhatDoesHarm) {
  // The prompt "any" says nothing about harm here, so the ability on offer has to reveal it.
  for (const AbilityID& harmful :
       {abilities::BattleAbility, abilities::WendrikBattleAbility, abilities::EbblingBattleAbility,
        abilities::CultCrusadeBattleAbility, abilities::DawnfightAbility, abilities::CultConvertAbility,
        abilities::CultSanctifyAbility, abilities::WendrikStrikeAbility, abilities::StealAbility,
        abilities::InstigateAbility}) {
    EXPECT_THAT(Left(OneOf("any", {&Ability(1, harmful)}, {partner, rival})), ElementsAre(rival));
    EXPECT_EQ(Source(OneOf("any", {&Ability(1, harmful)}, {partner})), nullptr);
  }
  Entity& ally = Player(SkerraDynasties);
  Entity& enemy = Player(ElectricSkerra);
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::PursesnatchAbility)}, {&ally, &enemy})), ElementsAre(&enemy));
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::HandpeekAbility)}, {&ally, &enemy})),
              ElementsAre(&ally, &enemy));
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::WendrikAidAbility)}, {partner, rival})),
              ElementsAre(partner, rival));
  // These questions offer no ability, so their prompt alone tells that the chosen one gets hurt.
  for (const char* prompt : {VessaPrompts::Crusade, WendrikPrompts::Defender}) {
    EXPECT_THAT(Left(Among(prompt, {partner, rival})), ElementsAre(rival));
    EXPECT_EQ(Source(Among(prompt, {partner})), nullptr);
  }

  match->matchInitData->SetCooperativeMode(false);
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::BattleAbility)}, {partner, rival})),
              ElementsAre(partner, rival));
}

TEST_F(Partners, AreNotSweptAwayWithAWholeClearingOrSuit) {
  Entity& atPartner = Favor(Suit(Node(0)));
  Entity& atRival = Favor(Suit(*there));
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::CraftAbility)}, {&atPartner, &atRival})),
              ElementsAre(&atRival));
  EXPECT_THAT(Left(OneOf("any", {&Ability(1, abilities::ScorchedEarthAbility)}, {&Node(0), there})),
              ElementsAre(there));
  // Here the clearings are offered themselves and aren't targets of an ability, so the test looks
  // at the source that remains.
  const auto revolt = SparePartners(Player(OstrelBryx), OneOf(FenlowPrompts::Revolt, {&Node(0), there}));
  EXPECT_EQ(FirstSource(dynamic_cast<const SelectionWithTargetsRequired&>(*revolt)), there->entityID);
}

TEST_F(Partners, AreOnlyHarmedWhereThePlayerHasNoOtherChoice) {
  Entity& card = PutCard(archetypes::AmbushFox, *Player(OstrelBryx).hand);
  const auto decree = [&](const std::vector<Entity*>& plays) {
    const auto question = OneOf(SkerraPrompts::Resolve(DecreeTypes::Battle), plays, {&card});
    question->forced = true;
    std::vector<EntityID> left;
    const auto spared = SparePartners(Player(OstrelBryx), question);
    for (const auto& [play, steps] : dynamic_cast<const SelectionWithTargetsRequired&>(*spared).targetMap) {
      left.push_back(play);
    }
    return AsEntities(left, *match);
  };
  // A card or an ability that is offered beside the pieces doesn't count as the other choice. With
  // the rival present the partner is dropped, but without the rival it stays, although `beside`
  // could still be chosen. The cast gives both elements of the list the same type.
  for (Entity* beside : {&card, static_cast<Entity*>(&Ability(1, abilities::HandpeekAbility))}) {
    EXPECT_THAT(decree({beside, partner, rival}), ElementsAre(beside, rival));
    EXPECT_THAT(decree({beside, partner}), ElementsAre(beside, partner));
  }

  Entity& item = PutCard(archetypes::AmbushFox, *Player(OstrelBryx).hand);
  const auto hits = Among(WendrikPrompts::DamageWithAllies, {partner, &Add(SkerraDynasties, 1, 0), &item}, 2);
  auto& step = dynamic_cast<EntityListTargetInformation&>(*hits->targetMap.begin()->second.front());
  // Two of the three must be selected, and the item is the only one that isn't a partner's. One
  // partner therefore has to stay to make up the number, and it comes after the item. If both were
  // removed, the question couldn't be answered.
  step.forced = true;
  step.minimumToSelect = 2;
  EXPECT_THAT(Left(hits), ElementsAre(&item, partner));
}

TEST_F(Partners, AreNotAmbushedWhenTheyAttack) {
  Add(OstrelBryx, 2, 0);
  const auto hand = SetHand(OstrelBryx, {archetypes::AmbushBird});
  const auto ambush = Among(Prompts::Ambush, hand);
  for (const auto& [attacker, isAmbushed] : {std::pair(SkerraDynasties, false), {ElectricSkerra, true}}) {
    Add(attacker, 2, 0);
    auto battle = Make<CombatInfo>();
    battle->attacker = Player(attacker).accountID;
    battle->defender = Player(OstrelBryx).accountID;
    // The question doesn't say who attacks. That follows from the combat details on the playmat,
    // so they must be set before Source is called, and each round replaces those of the round
    // before.
    battle->nodeToBattleIn = Node(0).entityID;
    match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
    EXPECT_EQ(Source(ambush) != nullptr, isAmbushed);
    EXPECT_EQ(Source(OneOf("any", {&Ability(1, abilities::BackblowAbility)})) != nullptr, isAmbushed);
  }
}

}  // namespace
}  // namespace ai
