/*
 * Plays single tutorial steps in a running match and checks what the learner sees and what the
 * step waits for. A test builds a step, hands it to play, and learns from the result whether the
 * lesson could go on; then it acts through scripted input and asks hasEnded again. What is on
 * screen is read back as the keys of dialogs and the names of marks, not as pixels. The tests
 * share the handle of the last step played, and the IDs of steps tie later ones, such as hiding or
 * updating, to earlier ones. Time passes just when a test runs it, so the order of runs and
 * presses matters.
 */
#include "client/match/lessons/tutorial_effects.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "client/match/camera/camera_control.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/data/presentation_data.h"
#include "client/match/hud/hud_test.h"
#include "client/match/hud/player_pages.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/lessons/kept_in_sight.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/magnifier/beside.h"
#include "client/match/nodes/selection.h"
#include "client/match/sequences/banner.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/lessons/tutorial_constants.h"
#include "game/records/objective.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/ui/image.h"
#include "support/player/audit.h"

namespace client::match {
namespace {

using enum Factions;
using Kind = TutorialStepKind;
using Step = KavonTutorialAction;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LessonSteps : public HudTest {
 protected:
  // Settling after the start brings the match to rest, so that a step's effects aren't mixed with
  // those of the opening.
  explicit LessonSteps(const std::vector<Seat>& seats = {Person(OstrelBryx), Computer(SkerraDynasties)}) {
    StartMatch(Settings(seats));
    Settle();
  }

  // Returns whether the next step could follow by now.
  bool play(const Step& step) {
    // The handle of the step before is replaced here, so hasEnded speaks of the latest step alone.
    playing = Execute(TutorialEffects::Get().Play(step));
    return hasEnded();
  }
  // Not a mere query: each call lets 0.6 seconds pass. Delays that tests count on, such as the
  // time before a key is accepted, include these runs.
  bool hasEnded() {
    RunFor(0.6);
    return playing.Ended();
  }
  static Step says(const std::string& key, std::optional<int> id = 0,
                   TutorialDialogType type = TutorialDialogType::ClickToContinue) {
    return {.id = id, .text = std::make_shared<LocalizableText>(key), .dialogType = type};
  }
  static Step hides(int id) { return {.kind = Kind::HideTutorialAction, .id = id}; }
  // The local player is the entity of the call, so a match must be running when the step is built.
  Step calls(int id, const std::string& name) const {
    return {.kind = Kind::CallToAction, .id = id, .name = name, .entity = Tree().GetActiveLocalPlayer()->ID()};
  }

  static std::vector<std::string> said() {
    std::vector<std::string> keys;
    for (const SightedDialog& dialog : DialogsOnScreen()) keys.push_back(dialog.key);
    return keys;
  }
  static bool isSeen(const EntityComponent& clearing) {
    return CameraLocationManager::Get().SeesWell(TransformOf(ViewManager::Get().ViewFor(clearing.ID())).Position());
  }
  static std::vector<std::string> marked() {
    std::vector<std::string> names;
    for (const SightedMark& mark : MarksOnScreen()) names.push_back(mark.name);
    return names;
  }
  // Needs a dialog on screen that has a button. If either is missing, at or value throws and the
  // test fails here.
  static void pressNext() { Platform::Main().Script().Click(DialogsOnScreen().at(0).button.value()); }
  // Takes the last mark, which is the one a call has just added when older marks are still shown.
  static void followPointer() { Platform::Main().Script().Click(MarksOnScreen().back().point.value()); }
  bool pageSurvivesEscape() {
    Platform::Main().Script().Stroke(Key::Escape);
    RunFor(0.6);
    return FindOpenPanel(IsPromptOf<PlayerInformationPrompt>);
  }

  RoutineHandle playing;
};

// Goes through the types in turn: one that holds the lesson until it is read, one that doesn't
// block, and one that is opened, waited for, updated and hidden under the same ID.
TEST_F(LessonSteps, DialogsWaitAsTheirTypeSays) {
  EXPECT_FALSE(play(says("lessons.goals")));
  pressNext();
  EXPECT_TRUE(hasEnded());
  EXPECT_THAT(said(), IsEmpty());

  Step aside = says("lessons.goals");
  aside.blocking = false;
  // Played without the helper, since that would let time pass: a step that doesn't block must have
  // ended at once.
  EXPECT_TRUE(Execute(TutorialEffects::Get().Play(aside)).Ended());
  RunFor(0.6);
  // This press comes 0.6 seconds after the dialog and is ignored. The next comes after 1.2 seconds
  // and closes it.
  Platform::Main().Script().Stroke(Key::Space);
  RunFor(0.6);
  EXPECT_THAT(said(), ElementsAre("lessons.goals")) << "nobody can have read it yet";
  Platform::Main().Script().Stroke(Key::Space);
  RunFor(0.6);
  EXPECT_THAT(said(), IsEmpty());

  EXPECT_TRUE(play(says("lessons.goals", 4, TutorialDialogType::Continuable)));
  // A second dialog with the ID of an open one does not replace its text. That takes an
  // UpdateDialog step, as further down.
  EXPECT_TRUE(play(says("lessons.next", 4, TutorialDialogType::Persistent)));
  EXPECT_THAT(said(), ElementsAre("lessons.goals"));
  EXPECT_FALSE(DialogsOnScreen().at(0).button);
  // The button is missing until a step waits for it. Pressing it ends the wait but leaves the
  // dialog open, so the update that follows still finds ID 4.
  EXPECT_FALSE(play({.kind = Kind::WaitForContinue, .id = 4}));
  pressNext();
  EXPECT_TRUE(hasEnded());
  EXPECT_TRUE(play({.kind = Kind::UpdateDialog, .id = 4, .text = std::make_shared<LocalizableText>("lessons.next")}));
  EXPECT_THAT(said(), ElementsAre("lessons.next"));
  EXPECT_TRUE(play(hides(4)));
  EXPECT_THAT(said(), IsEmpty());
}

TEST_F(LessonSteps, KeysGoToANoticeThatLiesOverALesson) {
  EXPECT_FALSE(play(says("lessons.goals")));
  const auto notice = std::make_shared<FlavoredDismissablePrompt>("lessons.next");
  Execute(DisplayKavonPrompt(KavonModalScope::Application, notice));
  // A press may come too early to count, so up to three are tried, with 1.5 seconds before each.
  // The loop stops as soon as the notice is resolved, because one more press would go to the
  // lesson below it.
  for (int presses = 0; presses < 3 && !notice->Resolved(); ++presses) {
    RunFor(1.5);
    Platform::Main().Script().Stroke(Key::Return);
    RunFor(0.1);
  }
  EXPECT_TRUE(notice->Resolved());
  RunFor(1.5);
  // The presses must not have reached the lesson. Its dialog is still there, and the next Return
  // belongs to it.
  EXPECT_THAT(said(), ElementsAre("lessons.goals"));
  Platform::Main().Script().Stroke(Key::Return);
  EXPECT_TRUE(hasEnded());
}

TEST_F(LessonSteps, ALessonSpeaksToWhateverThePersonHasUsedLast) {
  InputScript& input = Platform::Main().Script();
  // Runs a moment before it reads, because the text of an open dialog changes with the input in
  // use. Both inputs go to the same point, so the kind of input is the one difference.
  const auto words = [&] {
    RunFor(0.1);
    return Scenes::Main().FindAll<TutorialPromptBehaviour>().at(0)->text->Text();
  };
  input.Move({640, 650});
  play(says("practice.openingline", 1, TutorialDialogType::Persistent));
  EXPECT_THAT(words(), HasSubstr("Point at anything"));
  input.Tap({640, 650});
  EXPECT_THAT(words(), HasSubstr("Hold a finger on anything"));
}

TEST_F(LessonSteps, WhyAPressDidNothingIsToldWhileALessonSpeaks) {
  auto& line = *Hud("PromptLine").Find<SelectionPromptRenderer>();
  // Hides the fixture's isSeen, which is about clearings. Here the alpha of the line's frame
  // decides.
  const auto isSeen = [&] { return OrThrow(line.frame->Find<CanvasGroup>()).alpha == 1; };
  EXPECT_TRUE(isSeen());
  play(says("lessons.goals", 1, TutorialDialogType::Persistent));
  EXPECT_FALSE(isSeen());
  // An explanation breaks through the hiding for a while. After four seconds the line is hidden
  // again, since the dialog is still open.
  line.Explain("Drag the card.");
  EXPECT_TRUE(isSeen());
  RunFor(4);
  EXPECT_FALSE(isSeen());
}

TEST_F(LessonSteps, ABannerAndTheLineAtItsPlaceAreNeverSeenTogether) {
  const CanvasGroup& line = *Hud("PromptLine/Frame").Find<CanvasGroup>();
  {
    // The banner lasts as long as this block. Its end lets the line fade in again, for which the
    // two seconds below leave time.
    const Banner banner("AllianceRevoltPrompt");
    RunFor(0.2);
    EXPECT_EQ(line.alpha, 0);
  }
  RunFor(2);
  EXPECT_EQ(line.alpha, 1);
}

TEST_F(LessonSteps, WhatNothingWaitsForGoesWhenThePlayerIsAskedAgain) {
  // The step has ended before the player passes, so nothing would take the dialog away but the
  // next question.
  Step notice = says("prompt.game.aitakeover");
  notice.blocking = false;
  EXPECT_TRUE(play(notice));
  EXPECT_THAT(said(), ElementsAre("prompt.game.aitakeover"));
  Pass();
  ASSERT_TRUE(Settle());
  EXPECT_THAT(said(), IsEmpty());
}

TEST_F(LessonSteps, AStepThatMissesWhatItIsAboutIsLoggedAndPassedOver) {
  // The cases lack an ID, name an ID or index that doesn't exist, or make a call that can't be
  // answered now. FindBuildDialog is a known call, as anchors_test.cpp checks, so being known
  // isn't enough.
  const std::pair<Step, std::string> cases[] = {
      {says("lessons.goals", std::nullopt, TutorialDialogType::Persistent), "without a tutorial ID"},
      {{.kind = Kind::UpdateDialog, .id = 9}, "Tried to update"},
      {{.kind = Kind::WaitForContinue, .id = 9}, "Tried to wait"},
      {{.kind = Kind::VisualHighlight, .id = 1, .name = TutorialConstants::Score}, "without sufficient context"},
      {{.kind = Kind::VisualHighlight, .id = 1, .name = TutorialConstants::Score, .index = 9}, "existing effect"},
      {calls(1, "Whistle"), "call to action Whistle"},
      {calls(1, TutorialConstants::FindBuildDialog), "call to action FindBuildDialog"},
  };
  for (const auto& [step, complaint] : cases) {
    EXPECT_TRUE(Execute(TutorialEffects::Get().Play(step)).Ended()) << complaint;
    // One complaint is expected for each step. The routine must end without a frame being run, or
    // a faulty step could hold up the lesson.
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr(complaint)));
  }
}

TEST_F(LessonSteps, AStepOfAStageRunsBeforeThePlayerMayChooseAndGoesWithItsNode) {
  Step later = says("lessons.goals", 1), stays = says("lessons.next", 2, TutorialDialogType::Persistent);
  Step withdrawn = says("lessons.progress", 3);
  later.selectionStepTwoOnly = stays.selectionStepTwoOnly = withdrawn.selectionStepTwoOnly = true;
  // All four end at once, since steps of a stage are merely put aside until then. Hiding ID 3
  // takes that step out of the queue, although it was the first to be put there.
  for (const Step& step : {withdrawn, later, stays, hides(3)}) EXPECT_TRUE(play(step));
  EXPECT_THAT(said(), IsEmpty());

  Pass();
  RunUntil([] { return !said().empty(); }, 30);
  EXPECT_THAT(said(), ElementsAre("lessons.goals"));
  // The first dialog of the stage blocks, so the player can't choose yet. Once it is pressed away,
  // the persistent one follows, and as it waits for nothing, input is taken again.
  EXPECT_FALSE(KavonSelectionResponder::Get().TakesInput());
  pressNext();
  RunFor(1);
  EXPECT_THAT(said(), ElementsAre("lessons.next"));
  EXPECT_TRUE(KavonSelectionResponder::Get().TakesInput());

  // The persistent dialog has no step that hides it. It goes because the node it belonged to is
  // left.
  Pass();
  Settle();
  EXPECT_THAT(said(), IsEmpty());
}

TEST_F(LessonSteps, APageThatWasCalledForStaysOpenUntilTheLessonLetsItGo) {
  // The call ends when the page is open, not when it is pointed at. Escape doesn't close the page
  // afterwards, because the lesson may still have steps about it.
  EXPECT_FALSE(play(calls(1, TutorialConstants::OpenInfoPanel)));
  followPointer();
  EXPECT_TRUE(hasEnded());
  EXPECT_TRUE(pageSurvivesEscape());
  const SceneObject& pages = FindOpenPanel(IsPromptOf<PlayerInformationPrompt>)->Object();
  // Reads the name from the page now shown, so it tells whose page is open after a change.
  const auto owner = [&] { return TextOf(*FindChild(pages, "Panel/Pages")->Children().at(0), "Header/Name"); };
  Press(*FindChild(pages, "Panel/Arrows/Next"));
  EXPECT_EQ(owner(), "Skerra Dynasties");
  // The focus is on something of the learner's own page, so the pages turn back from Skerra
  // Dynasties first.
  EXPECT_TRUE(play({.kind = Kind::TutorialFocus, .id = 2, .name = "action_focus"}));
  EXPECT_EQ(owner(), "Ostrel Bryx") << "the lesson speaks of this page";
  EXPECT_FALSE(play(calls(3, TutorialConstants::ResolveDialog)));
  EXPECT_THAT(marked(), ElementsAre("Phases", "Close"));
  // Whatever this click brings up covers the marked phases. Their mark must go, while the one on
  // the button that closes stays and is then followed.
  Platform::Main().Script().Click(ScreenAreaOf(*FindChild(pages, "Panel/Turn")).Center());
  RunFor(0.2);
  EXPECT_THAT(marked(), ElementsAre("Close")) << "what is marked on the page is covered";
  followPointer();
  EXPECT_TRUE(hasEnded());

  // Hiding the step that opened a page closes the page. The player can close the next page.
  play(calls(1, TutorialConstants::OpenInfoPanel));
  followPointer();
  EXPECT_TRUE(hasEnded());
  EXPECT_TRUE(play(hides(1)));
  EXPECT_THAT(OpenPrompts(), IsEmpty());
  // With nothing open there is nothing to resolve, so the call ends at once and doesn't hold up
  // the lesson.
  EXPECT_TRUE(play(calls(3, TutorialConstants::ResolveDialog)));
  Press(OrThrow(FindChild(SeatOf(OstrelBryx), "Header")));
  EXPECT_FALSE(pageSurvivesEscape());
}

TEST_F(LessonSteps, ADialogMakesWayForWhatIsMarked) {
  const EntityComponent& card = *Tree().GetPlayerPile(OstrelBryx, "Hand")->Children().Items().at(1);
  play(says("lessons.goals", 1, TutorialDialogType::Persistent));
  // The hint points at a card in the hand, which lies near the dialog's usual place. LessonFlaws
  // then has to find nothing to complain of.
  play({.kind = Kind::ShowHint, .id = 2, .entity = card.ID()});
  ASSERT_EQ(marked().size(), 1u);
  EXPECT_THAT(LessonFlaws(), IsEmpty());

  // This call ends after the card has been looked at. Resting on it isn't enough: the pointer must
  // leave it again, so the lesson doesn't speak over a card that is being read.
  EXPECT_FALSE(play({.kind = Kind::CallToAction, .id = 3, .name = TutorialConstants::ZarqEntity, .entity = card.ID()}));
  Platform::Main().Script().Move(MarksOnScreen().back().point.value());
  EXPECT_FALSE(hasEnded()) << "while the card is read";
  Platform::Main().Script().Move({640, 650});
  EXPECT_TRUE(hasEnded());
  play(hides(2));
  EXPECT_THAT(marked(), IsEmpty());
}

TEST_F(LessonSteps, ADialogStaysWhereItIsReadWhileThePlayerMovesTheMap) {
  auto& control = CameraControlProvider::Get();
  play(says("lessons.goals", 1, TutorialDialogType::Persistent));
  // The second round adds a mark on a clearing, which moves with the map. Even then the dialog
  // must not run away from it during a drag.
  for (const bool marksClearing : {false, true}) {
    SCOPED_TRACE(marksClearing);
    if (marksClearing) play({.kind = Kind::ShowHint, .id = 2, .entity = Tree().Clearings()[5]->ID()});
    // Gives the dialog time to find its place, so that the place noted below is the final one. It
    // is compared exactly, so the slightest shift fails.
    RunFor(2);
    const SceneObject& dialog = Scenes::Main().Find<KeepsClear>()->Object();
    const vec2 place = ScreenAreaOf(dialog).Min();
    control.ZoomBy(-0.5f);
    RunFor(1);
    for (const vec2 drag : {vec2(0, 400), vec2(-500, 0), vec2(0, -400), vec2(500, -400)}) {
      control.TranslateScreenDelta({640, 360}, vec2(640, 360) + drag);
      RunFor(0.4);
      EXPECT_EQ(ScreenAreaOf(dialog).Min(), place);
    }
  }
}

TEST_F(LessonSteps, WhatALessonPointsAtComesBackOnceIfThePlayerWasMovingTheMap) {
  auto& control = CameraControlProvider::Get();
  const EntityComponent &one = *Tree().Clearings()[0], &other = *Tree().Clearings()[1];
  // Puts the camera low over a far part of the map and then drags by one pixel, which counts as
  // the player's own hand on the map.
  const auto lookAway = [&] {
    control.Place(control.Bounded({{7.5, -2.6}, control.minHeight}));
    control.TranslateScreenDelta({100, 100}, {101, 100});
  };
  lookAway();
  play({.kind = Kind::ShowHint, .id = 1, .entity = one.ID()});
  play({.kind = Kind::ShowHint, .id = 2, .entity = other.ID()});
  // Twenty drags with 0.1 seconds between them keep the hand on the map for two seconds. The
  // camera must not pull against it in that time.
  for (int drags = 0; drags < 20; ++drags) {
    control.TranslateScreenDelta({100, 100}, {101, 100});
    RunFor(0.1);
  }
  EXPECT_FALSE(isSeen(one)) << "while the player's hand moves the map";
  RunFor(0.7);
  // By now the camera is on its way, and the drag cuts the flight short. As the clearings haven't
  // been seen yet, it has to set out again.
  lookAway();  // this ends the flight
  RunFor(2);
  EXPECT_TRUE(isSeen(one) && isSeen(other));
  // From here on the hint is used up. The camera stays where the player takes it, even after three
  // seconds.
  lookAway();
  RunFor(3);
  EXPECT_FALSE(isSeen(one)) << "the player has seen it, and looks elsewhere now";
}

TEST_F(LessonSteps, WhatALessonPointsAtIsShownThoughTheLastFlightHasKeptTheLearnersZoom) {
  auto& control = CameraControlProvider::Get();
  const EntityComponent &one = *Tree().Clearings()[0], &other = *Tree().Clearings()[8];
  control.Place(control.Bounded({{7.5, -2.6}, control.minHeight}));
  Execute(CameraLocationManager::Get().GoToLocationCommand(other.ID()));
  RunFor(1);
  // Makes sure that the case is what it claims: the flight has reached one clearing and the other
  // is out of sight. Otherwise the hint would have nothing to do.
  ASSERT_TRUE(isSeen(other) && !isSeen(one));
  play({.kind = Kind::ShowHint, .id = 1, .entity = one.ID()});
  RunFor(2);
  EXPECT_TRUE(isSeen(one));
}

TEST_F(LessonSteps, AnEnlargedCardOpensWhereItDoesntCoverTheText) {
  play(says("lessons.goals", 1, TutorialDialogType::Persistent));
  const SceneObject& dialog = Scenes::Main().Find<KeepsClear>()->Object();
  // Goes through the whole hand, because cards at its ends and in its middle leave different room
  // for the enlarged one.
  for (const EntityComponent* card : Tree().GetPlayerPile(OstrelBryx, "Hand")->Children()) {
    RestOn(OrThrow(ViewManager::Get().ViewFor(card->ID()).Object().FindBelow<Image>()).Object());
    ASSERT_TRUE(Shown());
    EXPECT_FALSE(ShownCovers(dialog));
  }
}

TEST_F(LessonSteps, ADialogMakesWayForABanner) {
  play(says("lessons.goals", 1, TutorialDialogType::Persistent));
  const SceneObject& dialog = Scenes::Main().Find<KeepsClear>()->Object();
  const auto isAtTop = [&] { return ScreenAreaOf(dialog).Max().y > 640; };
  SceneObject& board = OrThrow(CanvasOf(dialog)).Root().Object().CreateChild("Board");
  // The board fills the canvas except for 130 at the top. With its weight of 300 it drives the
  // dialog into that strip, which is where the banner then appears.
  RectOf(board).Fill({.top = 130});
  board.Add<KeptInSight>().weight = 300;
  RunFor(0.8);
  ASSERT_TRUE(isAtTop());
  const Banner banner("AllianceRevoltPrompt");
  RunFor(0.8);
  EXPECT_FALSE(isAtTop());
}

TEST_F(LessonSteps, GoalsKeepTheirRowsAndTheOpenOnesComeFirst) {
  const auto rows = [] {
    // Just rows that are active count, and they are compared as objects, so the test notices when
    // a goal is moved to another row instead of keeping its own.
    std::vector<const SceneObject*> shown;
    for (const auto& child : Hud("Drawers/Goals").Children())
      if (child->Name().starts_with("Row") && child->ActiveInHierarchy()) shown.push_back(child.get());
    return shown;
  };
  const auto goals = [&](std::vector<Objective> list) { Tell(*Tree().Playmat(), KavonAttributes::Objectives, list); };
  // The goal with ID 1 is listed second but shown first, with 2 of 5 done. The numbers after the
  // key are the progress and the target.
  goals({{2, "lessons.next", 0, 1}, {1, "lessons.goals", 2, 5}});
  const auto first = rows();
  ASSERT_EQ(first.size(), 2u);
  EXPECT_EQ(TextOf(*first[0], "Progress/Count"), "2 / 5");

  // ID 1 is done, so its row goes behind the open one. ID 7 belongs to no goal in the list and
  // must not add a row.
  Tell(*Tree().Playmat(), KavonAttributes::CompletedObjectives, std::vector{1, 7});
  EXPECT_THAT(rows(), ElementsAre(first[1], first[0]));
  EXPECT_TRUE(FindChild(*first[0], "Done")->ActiveSelf());
  goals({{2, "lessons.next", 0, 1}});
  EXPECT_THAT(rows(), ElementsAre(first[1]));
  goals({});
  EXPECT_FALSE(Hud("Drawers/Goals").ActiveSelf());
}

TEST_F(LessonSteps, HiddenElementsAreNeitherSeenNorUsedUntilTheyLeaveTheList) {
  // Each call replaces the whole list. The shop comes back because the second list leaves it out,
  // not because of a step that shows it.
  const auto hide = [&](std::vector<std::string> names) {
    Tell(Player(OstrelBryx), KavonAttributes::HiddenVisualElements, names);
  };
  const auto alphaOf = [](const char* way) { return OrThrow(Hud(way).Find<CanvasGroup>()).alpha; };
  hide({TutorialConstants::ShopInHud, TutorialConstants::WarriorsInHud});
  EXPECT_EQ(alphaOf("Corner/Shop"), 0);
  EXPECT_FALSE(IsLive(Hud("Corner/Shop")));
  hide({TutorialConstants::WarriorsInHud});
  EXPECT_EQ(alphaOf("Corner/Shop"), 1);
  EXPECT_TRUE(IsLive(Hud("Corner/Shop")));
  EXPECT_EQ(alphaOf("Own/Player/Panel/Stats/WarriorsInHud"), 0);
}

TEST_F(LessonSteps, KeysAreLedToWhereALessonPoints) {
  // A key is pressed before the first call, so that the keys are in use when it arrives.
  Platform::Main().Script().Stroke(Key::Up);
  RunFor(0.1);
  // Each call that opens something is followed by one that closes it, so the next starts with
  // nothing open. The first Return comes 0.6 seconds after the call and is ignored; the second,
  // 0.6 seconds later, does what the lesson asks.
  for (const char* call : {TutorialConstants::OpenStore, TutorialConstants::ResolveDialog,
                           TutorialConstants::OpenInfoPanel, TutorialConstants::ResolveDialog}) {
    EXPECT_FALSE(play(calls(1, call)));
    Platform::Main().Script().Stroke(Key::Return);
    EXPECT_FALSE(hasEnded()) << "nobody can have seen it yet: " << call;
    Platform::Main().Script().Stroke(Key::Return);
    EXPECT_TRUE(hasEnded()) << call;
  }
}

TEST_F(LessonSteps, APressTooManyNeitherOpensThePageAgainNorChoosesAnything) {
  Platform::Main().Script().Stroke(Key::Up);
  RunFor(0.1);
  const SelectionNode* const question = Selection::Get().CurrentChoice();
  const Selectable* opener = nullptr;
  for (const char* call : {TutorialConstants::OpenInfoPanel, TutorialConstants::ResolveDialog}) {
    EXPECT_FALSE(play(calls(1, call)));
    // Kept from the first round alone: this is the control that opens the page, and the one a
    // surplus press could hit again.
    if (!opener) opener = SelectedControl();
    // Together with the 0.6 seconds in play this is long enough for a single Return to count.
    RunFor(1);
    Platform::Main().Script().Stroke(Key::Return);
    EXPECT_TRUE(hasEnded()) << call;
  }
  // The press too many. It must neither reopen the page nor answer the question that was open
  // before the calls.
  Platform::Main().Script().Stroke(Key::Return);
  RunFor(1);
  EXPECT_THAT(OpenPrompts(), IsEmpty());
  EXPECT_EQ(Selection::Get().CurrentChoice(), question);
  EXPECT_NE(SelectedControl(), opener);
}

// The last field is the name of the mark expected for the call. It also names the test, so it must
// be unique among the cases and fit for a test name.
struct OpeningCall {
  Factions learner;
  std::string name;
  std::string control;
};

class LessonCalls : public LessonSteps, public testing::WithParamInterface<OpeningCall> {
 protected:
  // The parameter decides who is seated, and the match starts in the base's constructor. That
  // works because GoogleTest sets the parameter before it creates the fixture.
  LessonCalls() : LessonSteps({Person(GetParam().learner), Computer(OstrelBryx)}) {}
};

TEST_P(LessonCalls, LeadThePlayerInAndOutAgain) {
  // The outrage hand can be called for once outrage has been caused, so this is set up by hand. It
  // is done for all cases, though one of them needs it.
  Player(OstrelBryx).GetOne<OutrageCauseData>().SetCausedOutrage(true);
  Tell(Player(OstrelBryx), KavonAttributes::OutrageHand, std::vector<EntityID>());
  // The second pair leads out again: the shop is left by Close, the other two by Cancel. It relies
  // on the first having opened something.
  for (const auto& [call, control] :
       {std::pair{GetParam().name, GetParam().control},
        {TutorialConstants::ResolveDialog, GetParam().control == "Shop" ? "Close" : "Cancel"}}) {
    EXPECT_FALSE(play(calls(1, call)));
    ASSERT_THAT(marked(), ElementsAre(control));
    followPointer();
    EXPECT_TRUE(hasEnded()) << call;
  }
}

INSTANTIATE_TEST_SUITE_P(, LessonCalls,
                         testing::Values(OpeningCall{FenlowAlliance, TutorialConstants::OpenStore, "Shop"},
                                         OpeningCall{FenlowAlliance, "OpenOutrageHandOstrelBryx", "Look"},
                                         OpeningCall{VessaCult, TutorialConstants::OpenLostSouls, "LostSouls"}),
                         [](const auto& each) { return each.param.control; });

}  // namespace
}  // namespace client::match
