/*
 * Plays a battle in a match set to "PassAndPlay" and checks that the device was last passed to the
 * faction that is being asked. SetUp prepares a clearing, hands and crafted cards, Attack starts
 * the battle through the crafted card, and Fight answers five questions in a fixed order.
 * Meanwhile afterMessage follows the passes and keeps `holder`, which the tests compare with the
 * faction asked.
 */
#include "engine/messages/messages.h"
#include "foundation/messages/sequence_messages.h"
#include "game/played_match_test.h"

namespace game {
namespace {

using enum Factions;
using namespace archetypes;

// A battle on a shared device, in which both sides have an ambush and a crafted card, and the defender loses one of
// two different pieces.
class PassAndPlayBattle : public PlayedMatchTest {
 protected:
  void SetUp() override {
    const auto settings = Settings({SkerraDynasties, OstrelBryx});
    settings->options["matchType"] = "PassAndPlay";
    Start(settings);
    FinishSetup();
    Clear(Node(5));
    PutWarriors(SkerraDynasties, 4, Node(5));
    target = &PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(5));
    PutToken(OstrelBryx, TokenTypes::Wood, Node(5));
    for (Factions faction : {SkerraDynasties, OstrelBryx}) SetHand(faction, {AmbushBird});
    PutCard(PricedHitBird, *Player(SkerraDynasties).persistentArea);
    PutCard(CounterHitBird, *Player(OstrelBryx).persistentArea);
    dawnfight = &PutCard(DawnBattleRabbit, *Player(SkerraDynasties).persistentArea);
    JumpTo(SkerraDynasties, Checkpoints::BirdsongDone);
  }
  void Attack() { Use(*dawnfight, {target}); }

  void afterMessage(const MessagePtr& message) override {
    // A pass arrives wrapped in a sequence message. For other messages both casts give null, and
    // the holder stays as it was.
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    if (const auto* pass = sequence ? dynamic_cast<const PassToPlayer*>(sequence->msg.get()) : nullptr) {
      holder = match->GetPlayerEntity(pass->accountID)->faction;
    }
  }

  // Fights the battle to its end, and calls `beforeEachAnswer` at each question.
  void Fight(const std::function<void()>& beforeEachAnswer) {
    Attack();
    const std::pair<const char*, Factions> questions[] = {
        {"ChooseAmbushCards", OstrelBryx},         {"CancelDefenderAmbush", SkerraDynasties},
        {"ChooseInterruptCards", SkerraDynasties}, {"ChooseInterruptCards", OstrelBryx},
        {"ChoosePiecesToRemove", OstrelBryx},
    };
    for (const auto& [prompt, asked] : questions) {
      // Runs ahead of the checks, so that a caller can reload the match and have the checks apply
      // to the resumed one.
      beforeEachAnswer();
      ASSERT_TRUE(IsAt(prompt)) << Prompt();
      EXPECT_EQ(Asked(), asked) << prompt;
      EXPECT_EQ(holder, asked) << prompt;
      // Loaded before the answer is given, because answering lets the battle run on to its next
      // question.
      if (IsAt("CancelDefenderAmbush")) LoadDice(0, 0);
      IsAt("ChooseInterruptCards") ? Decline() : Choose(*Offered().front());
    }
    EXPECT_EQ(holder, SkerraDynasties);
    EXPECT_EQ(Points(SkerraDynasties), 1);
  }

  // Starts without a faction, so a check against it fails until a pass has been seen.
  Factions holder = Invalid;  // who has the device
  Entity* target = nullptr;
  const Entity* dawnfight = nullptr;
};

TEST_F(PassAndPlayBattle, WhoeverIsAskedHasTheDevice) {
  Fight([] {});
}

// The defender holds no ambush here, yet gets the device and a question with nothing to choose.
// Skipping it would tell the attacker what the hand lacks.
TEST_F(PassAndPlayBattle, NobodyLearnsFromTheDeviceWhetherThereIsAnAmbush) {
  SetHand(OstrelBryx, {PricedHitBird});
  Attack();
  ASSERT_TRUE(IsAt("ChooseAmbushCards")) << Prompt();
  EXPECT_THAT(Offered(), testing::IsEmpty());
  EXPECT_EQ(holder, OstrelBryx);
  Decline();
  EXPECT_TRUE(IsAt("ChooseInterruptCards")) << Prompt();
  EXPECT_EQ(holder, SkerraDynasties);
}

// The hand of the traders is visible to everybody, so there is nothing to learn.
TEST_F(PassAndPlayBattle, NobodyIsAskedForAnAmbushThatAllCanSeeToBeMissing) {
  // Replaces the match of SetUp, so the target and the attacking card have to be set again below.
  const auto settings = Settings({SkerraDynasties, EbblingCompany});
  settings->options["matchType"] = "PassAndPlay";
  Start(settings);
  FinishSetup();
  Clear(Node(5));
  PutWarriors(SkerraDynasties, 4, Node(5));
  PutWarriors(EbblingCompany, 1, Node(5));
  target = Pieces(EbblingCompany, PieceTypes::Warrior, Node(5)).front();
  SetHand(EbblingCompany, {PricedHitBird});
  dawnfight = &PutCard(DawnBattleRabbit, *Player(SkerraDynasties).persistentArea);
  JumpTo(SkerraDynasties, Checkpoints::BirdsongDone);
  Attack();
  EXPECT_FALSE(IsAt("ChooseAmbushCards")) << Prompt();
  EXPECT_EQ(holder, SkerraDynasties);
}

TEST_F(PassAndPlayBattle, AResumedOneGoesOnWithWhoeverWasAskedAndShowsNoStepTwice) {
  mirror.emplace();
  Fight([&] {
    // Forgetting the holder makes the next check depend on a pass sent after the reload.
    holder = Invalid;
    Reload();
    EXPECT_TRUE(mirror->Shows(*match->playmat));
  });
}

}  // namespace
}  // namespace game
