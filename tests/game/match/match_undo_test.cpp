/*
 * Checks what taking back a step restores: the phase, the turn location, the ruling faction and
 * the log. The tests set the time by hand, add undo entries at chosen moments and run the undo
 * ability themselves, newest entry first. Comparing the time afterwards shows which entry was
 * taken back.
 */
#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "game/kavon_match_test.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

using enum Factions;

class MatchUndo : public KavonMatchTest {
 protected:
  // The phase is kept on the playmat and the location on the player, so one moment of a turn needs
  // both.
  void SetTime(Phases phase, int turnLocation) {
    match->playmat->SetAttribute(KavonAttributes::Phase, phase);
    Player(OstrelBryx).SetAttribute(KavonAttributes::PlayerTurnLocation, turnLocation);
  }
  std::pair<std::optional<Phases>, int> Time() {
    return {match->playmat->GetAttributeValue(KavonAttributes::Phase), Player(OstrelBryx).CurrentTurnLocation()};
  }
  void Undo() {
    Run(AsAction([this] { return match->playmat->undo->Action(Context(*match->playmat)); }, *match));
  }
};

TEST_F(MatchUndo, GoesBackToWhereTheStepBegan) {
  Begin({OstrelBryx, EbblingCompany});
  // Mercenaries count for their hirer's rule in daylight, but not in birdsong.
  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Mercenaries});
  // This lone warrior makes the ruler depend on the phase: OstrelBryx by day, EbblingCompany in
  // birdsong.
  Place(EbblingCompany, PieceTypes::Warrior, Node(1));
  // Reads the stored ruler anew at each call, so the expectations hold only if it fits the
  // restored phase.
  const auto ruler = [&] { return Node(1).GetAttributeValue(KavonAttributes::RulingFaction); };

  SetTime(Phases::Setup, 5);
  // The entry is kept because the log line below has to be tied to its node.
  const auto setUp = match->CreateNewUndoEntry(Player(OstrelBryx));
  Run(setUp.add);
  Run(AddGameLog(KavonGameLog("Log.Build"), *match, &setUp.node));
  SetTime(Phases::Birdsong, 20);
  Run(match->CreateNewUndoEntry(Player(OstrelBryx)).add);
  SetTime(Phases::Daylight, 300);
  Run(match->CreateNewUndoEntry(Player(OstrelBryx)).add);
  // Moves the time past the last entry, so that the first undo has to go from 320 back to 300.
  SetTime(Phases::Daylight, 320);

  Undo();
  EXPECT_EQ(Time(), std::pair(std::optional(Phases::Daylight), 300));
  EXPECT_EQ(ruler(), OstrelBryx);
  Undo();
  EXPECT_EQ(Time(), std::pair(std::optional(Phases::Birdsong), 20));
  EXPECT_EQ(ruler(), EbblingCompany);
  // A step of the set-up restores its own phase and location when it is undone. Here, only its log lines are undone.
  Undo();
  EXPECT_EQ(Time(), std::pair(std::optional(Phases::Birdsong), 20));
  // Taking a line back adds an entry of its own and leaves the line in the list, which makes 2.
  EXPECT_EQ(match->LogHolder()->GetAttributeValue(TCAttributes::GameLogs, {}).size(), 2u);
}

TEST_F(MatchUndo, APassTakesBackTheStepsBeneathItNewestFirst) {
  Begin({OstrelBryx, SkerraDynasties});
  // Static, because the handler below captures nothing and stays registered after this test.
  static std::vector<int> undone;
  constexpr ActionUndoID noted{"00000000-0000-0000-0000-000000000001"};
  constexpr ActionUndoID unknown{"00000000-0000-0000-0000-000000000002"};
  KavonUndoActions::Add(noted, [](UndoNode* node) -> Steps<ActionPtr> {
    undone.push_back(node->GetAttributeValue(KavonAttributes::Cost, 0));
    co_return;
  });

  SetTime(Phases::Birdsong, 30);
  Run(KavonUndoActions::CreateReturnToPassedSelectionNode(Player(OstrelBryx)));
  // Only steps 1 and 4 have a registered action. The unknown id of step 2 and the empty one of
  // step 3 must not stop the undo.
  for (int step = 0; const ActionUndoID& id : {noted, unknown, ActionUndoID(), noted}) {
    UndoNode& child = Create<UndoNode>(*match, &Player(OstrelBryx));
    child.SetAttribute(TCAttributes::ActionUndoID, id);
    child.SetAttribute(KavonAttributes::Cost, ++step);
    Run(child.Add(GetLatestUndoNode(*match)));
  }
  SetTime(Phases::Daylight, 310);
  Undo();
  EXPECT_THAT(std::exchange(undone, {}), ElementsAre(4, 1));
  EXPECT_EQ(Time(), std::pair(std::optional(Phases::Birdsong), 30));
}

TEST_F(MatchUndo, CanBeForbiddenByALesson) {
  Begin({OstrelBryx, SkerraDynasties});
  EXPECT_TRUE(match->GameSpecificUndoIsAvailable(nullptr));
  EXPECT_TRUE(match->GameSpecificUndoIsAvailable(&Player(OstrelBryx)));
  // The ban is an attribute of one player, so the other can still undo.
  Player(OstrelBryx).SetAttribute(KavonAttributes::TutorialDisabledActions, {"Undo"});
  EXPECT_FALSE(match->GameSpecificUndoIsAvailable(&Player(OstrelBryx)));
  EXPECT_TRUE(match->GameSpecificUndoIsAvailable(&Player(SkerraDynasties)));
}

}  // namespace
}  // namespace game
