/*
 * Checks the messages that tell the players' screens what to show: sequences around other actions,
 * achievements, popups, cut scenes and camera moves. The tests run actions on the match and then
 * read what it sent, either as a typed list from Sent or as pairs of account and message in
 * `sent`. The account in such a pair is empty if no single player was named. Undoing a popup or a
 * cut scene sends a further message that takes its place.
 */
#include "engine/actions/presentation.h"

#include "engine/actions/sequence.h"
#include "engine/messages/messages.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/effects.h"

namespace card_game {
namespace {

using PresentationTest = RulesTest;

TEST_F(PresentationTest, ASequenceTellsWhatWasSetBeforeItsStart) {
  SequenceHelper sequence("Recruit", *match);
  const ActionPtr bare = sequence.Start();
  sequence.Has(TCAttributes::Points, 3);
  const ActionPtr withPoints = sequence.Start(match->players[1]);
  sequence.Has(TCAttributes::Points, 4);
  // All three actions run after the last Has, yet each start tells the attributes as they were
  // when it was made: none for the first, 3 and not 4 for the second.
  Run(AsAction({bare, withPoints, sequence.Stop()}, *match));

  const auto starts = match->Sent<StartSequence>();
  ASSERT_EQ(starts.size(), 2u);
  EXPECT_EQ(starts[0]->attributes, nullptr);
  EXPECT_EQ(starts[1]->attributes->GetAttributeValue(TCAttributes::Points), 3);
  EXPECT_FALSE(match->sent[0].first);
  EXPECT_EQ(match->sent[1].first, match->players[1]->accountID);
  const auto stop = match->Sent<StopSequence>().at(0);
  EXPECT_EQ(stop->name, "Recruit");
  // The identifier belongs to the helper, so both starts and the stop share it.
  for (const auto& start : starts) EXPECT_EQ(start->sequenceID, stop->sequenceID);
}

TEST_F(PresentationTest, EachRunOfASequenceHasItsOwnIdentifier) {
  const ActionPtr setup = AsSequence(Note("moved"), "Setup");
  Run(WithContext(setup, *match->deck));
  // The same action runs a second time and still gets a new identifier, so that is drawn when it
  // runs and not when it is built.
  Run(setup);
  const auto starts = match->Sent<StartSequence>();
  const auto stops = match->Sent<StopSequence>();
  ASSERT_EQ(starts.size(), 2u);
  EXPECT_EQ(starts[0]->sequenceID, stops[0]->sequenceID);
  EXPECT_NE(starts[0]->sequenceID, starts[1]->sequenceID);
  // The second run was given no context, but `setup` still has the one from the first, so both
  // notes name the deck.
  EXPECT_THAT(notes, ElementsAre("moved@Deck", "moved@Deck"));
}

TEST_F(PresentationTest, AchievementsAreToldUnlessPlayersShareTheDevice) {
  const AccountID owner = match->players[0]->accountID;
  Run(GeneralAchievementEvent(owner, {"craft", "collector"}, *match));
  const auto start = match->Sent<StartSequence>().at(0);
  EXPECT_EQ(start->name, "GeneralEvent");
  EXPECT_THAT(start->attributes->GetAttributeValue(TCAttributes::GeneralEvents, {}), ElementsAre("craft", "collector"));
  EXPECT_EQ(start->attributes->GetAttributeValue(TCAttributes::CurrentTurnPlayer), owner);
  EXPECT_EQ(match->sent.size(), 2u);

  // The option is text, not a bool. With it set, the second event adds nothing to the two messages
  // of the first.
  match->matchInitData->options["isPassAndPlay"] = "True";
  Run(GeneralAchievementEvent(owner, {"craft"}, *match));
  EXPECT_EQ(match->sent.size(), 2u);
}

TEST_F(PresentationTest, APopupThatIsUndoneIsReplacedByAnEmptyOne) {
  const auto popup = Make<ShowTutorialPopup>("tutorial.text", "tutorial.title", false, *match);
  const auto scene = Make<ShowCutSceneAction>("intro", *match);
  // The undo actions are made before anything has run. Their place in the list matters: each comes
  // right after what it takes back.
  Run(AsAction({popup, popup->Undo(Context(*match->playmat)), scene, scene->Undo(Context(*match->playmat))}, *match));
  const auto popups = match->Sent<ShowPopup>();
  ASSERT_EQ(popups.size(), 2u);
  EXPECT_EQ(popups[0]->text->id, "tutorial.text");
  EXPECT_FALSE(popups[0]->blocking);
  EXPECT_EQ(popups[1]->text, nullptr);
  EXPECT_TRUE(popups[1]->blocking);
  // The shared handle ties the empty popup to the one it replaces. The empty one is blocking
  // although the first wasn't.
  EXPECT_EQ(popups[0]->handle, popups[1]->handle);
  EXPECT_EQ(match->Sent<ShowCutScene>().at(0)->cutSceneKey, "intro");
  EXPECT_EQ(match->Sent<ShowCutScene>().at(1)->cutSceneKey, std::nullopt);
}

TEST_F(PresentationTest, TheCameraGoesToAPlaceAndBackToThePlayers) {
  const AccountID player = match->players[0]->accountID;
  Run(AsAction({TransitionCamera("Board", *match, player), ReleaseCamera(*match)}, *match));
  std::vector<std::pair<std::string, AccountID>> moves;
  for (const auto& played : match->Sent<EffectPlayed>()) {
    // The cast throws if any other effect was played, so the list holds camera moves alone.
    const auto& move = dynamic_cast<const CameraTransitionEffect&>(*played->effectMessage);
    EXPECT_EQ(move.delayAfter, 0);
    moves.emplace_back(move.cameraID, move.playerID);
  }
  // Releasing the camera is a transition too, to "EnvDrag" and with a default AccountID in place
  // of the player's.
  EXPECT_THAT(moves, ElementsAre(std::pair("Board", player), std::pair("EnvDrag", AccountID())));
}

}  // namespace
}  // namespace card_game
