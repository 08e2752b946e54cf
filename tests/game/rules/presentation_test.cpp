/*
 * Runs actions that only show something to players and compares the messages as RulesTest writes
 * them down. Most name an entity and the players who get to see it. One test reads the attributes
 * of a sequence directly, and the last covers how SetBoolAction is undone.
 */
#include "game/rules/presentation.h"

#include "engine/pickers/target_picker.h"
#include "foundation/messages/sequence_messages.h"
#include "game/records/playmat_records.h"
#include "game/rules/rules_test.h"

namespace game {
namespace {

using enum Factions;

class PresentationTest : public RulesTest {
 protected:
  PresentationTest() { Begin({OstrelBryx, SkerraDynasties}); }
};

TEST_F(PresentationTest, IsForEverybodyOrForOne) {
  RulesSeat& ostrel = Seat(OstrelBryx);
  // The text ends in a blank because the flavor, empty here, follows it. Below, "Near" takes that
  // position.
  EXPECT_THAT(Run(MoveCameraTo(Node(3))), ElementsAre("BoardNode_3 "));
  EXPECT_THAT(Run(MoveCameraTo(Node(3), {.suppressForPlayer = &ostrel})),
              ElementsAre("BoardNode_3  but for OstrelBryx"));
  EXPECT_THAT(Run(MoveCameraTo(Node(3), {.flavor = "Near", .sendToOnePlayer = &ostrel})),
              ElementsAre("OstrelBryx sees BoardNode_3 Near"));
  EXPECT_THAT(Run(ShowHand(Seat(SkerraDynasties), ostrel)), ElementsAre("OstrelBryx sees the hand of SkerraDynasties"));
}

TEST_F(PresentationTest, OfAnEntityMayBeASequenceInWhichItComesFromAPlayer) {
  EXPECT_THAT(Run(PresentEntity(Node(3))), ElementsAre("PresentEntity at BoardNode_3"));
  EXPECT_THAT(Run(PresentEntity(Node(3), "Repair")), ElementsAre("Repair {", "PresentEntity at BoardNode_3", "}"));

  std::shared_ptr<ReadOnlyAttributes> how;
  // Takes the place of the host's dispatcher to get at the attributes, which the written form
  // doesn't show. The reference cast throws if a message is not a SequenceMessage, while the
  // pointer cast gives null for a message that doesn't start a sequence, so those are passed over.
  match->host.messageDispatcher = [&](const AccountID&, const MessagePtr& message) {
    const auto start = std::dynamic_pointer_cast<StartSequence>(dynamic_cast<SequenceMessage&>(*message).msg);
    if (start) how = start->attributes;
  };
  Run(PresentEntity(Node(3), "Repair", &Seat(OstrelBryx)));
  // Stops the test if no sequence was started, as the next check dereferences the pointer.
  ASSERT_TRUE(how);
  // Each pair holds the entity shown and the entity it appears to come from, in that order.
  EXPECT_THAT(how->GetAttributeValue(KavonAttributes::AnimationSourceOverrides, {}),
              ElementsAre(std::pair(Node(3).entityID, Seat(OstrelBryx).entityID)));
}

TEST_F(PresentationTest, OfABattleNamesItsPlace) {
  auto battle = Make<CombatInfo>();
  battle->nodeToBattleIn = Node(4).entityID;
  // The effect is not told where the battle is. It finds the clearing through the playmat's
  // CombatDetails, so these must be set before it runs.
  match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
  EXPECT_THAT(Run(PlayBattleFXAt(FXNames::DiceDamage, Seat(OstrelBryx), 3)),
              ElementsAre("DiceDamage at OstrelBryx in BoardNode_4 3"));
}

TEST_F(PresentationTest, AnUndoneTruthIsTheOpposite) {
  const auto set = Make<SetBoolAction>(KavonAttributes::Disabled, true, *match);
  Run(Targeting(set, Node(1)));
  EXPECT_EQ(Node(1).GetAttributeValue(KavonAttributes::Disabled), true);
  // Undo writes the negated value and doesn't restore an earlier one: the attribute was not set by
  // this test beforehand, yet it ends up as false. The target has to be supplied again through the
  // context.
  Run(set->Undo(Context(Node(1))));
  EXPECT_EQ(Node(1).GetAttributeValue(KavonAttributes::Disabled), false);
}

}  // namespace
}  // namespace game
