/*
 * Drives matches between one human seat and computer seats and checks what the HUD buttons, the
 * prompt line and the tooltips show and do. A typical test starts a match, plays on until the line
 * or the phase button bears a certain text, shapes the position with cheats where needed, presses
 * a control and reads the result. To tell whether a press went through, a test shares the current
 * question before the press and afterwards asks that held object whether its response was sent.
 * Time is advanced explicitly, since several tests turn on how soon one press follows another.
 * Tests that loop over several matches call Restart between them.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "client/match/hud/ability_buttons.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/input/playmat_input.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/choices.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/renderers/entity_values.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/views/container_view.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/match/match_thread.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/cheat_utils.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "hud_test.h"
#include "platform/app.h"
#include "platform/content/picture.h"

namespace client::match {
namespace {

// Adds to HudTest the lookups and inputs that these tests share. The static helpers read the scene
// as it is at the moment of the call, so a text has to be read again after time has run.
class HudButtons : public HudTest {
 protected:
  // Passes whatever comes before the first of the three actions.
  void StartDaylight() {
    // The human seat is OstrelBryx, so tests that call this address that faction when they cheat
    // or read its hand. The wait ends on the exact text of the line, which ties these tests to the
    // wording.
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
    PlayUntil([] { return Line() == "Choose an action."; });
  }
  // Finds the button by the name of the entity behind its view, not by the name of the scene
  // object. If no view matches, null goes to OrThrow, so the end iterator is not dereferenced.
  static SceneObject& ButtonOf(std::string_view ability) {
    const auto views = Hud("Own/Player/Abilities").FindAllBelow<EntityView>();
    const auto found = std::ranges::find(views, ability, [](auto* view) { return view->Data()->EntityName(); });
    return OrThrow(found == views.end() ? nullptr : *found).Object();
  }
  // A control can carry several tooltip sources. The first text that isn't empty wins, and the
  // result is empty if no source has one.
  static std::string TooltipOf(const SceneObject& control) {
    std::string text;
    for (IKavonTooltipSource* source : control.FindAll<IKavonTooltipSource>())
      if (text.empty()) text = source->GetLocalizedTooltip();
    return text;
  }
  static std::string ActionsLeft() { return TextOf(Hud("Own/Player"), "Phase/ActionsCounter"); }
  static std::string Line() { return TextOf(Hud("PromptLine"), "Frame/Text"); }
  // Script() only queues the key; RunScript carries the queue out. Both are needed before the
  // effect can be checked.
  static void Stroke(Key key) {
    Platform::Main().Script().Stroke(key);
    Platform::Main().RunScript();
  }
  // Submits the first available selection straight to the responder, without a tap on a view. The
  // current choice must be an entity list with at least one selection, because front() is taken
  // unchecked. A failed ASSERT in here leaves this helper but not the test that called it.
  void ChooseFirst() {
    const auto& offered = *Selection::Get().CurrentChoice()->As<IEntityListSelection>();
    ASSERT_TRUE(KavonSelectionResponder::Get().AttemptSubmitSelection(offered.AvailableSelections().front()));
    ASSERT_TRUE(Settle());
    RunFor(1);
  }
  // Reads the text of the first open yes/no prompt. Index 0 needs such a prompt to exist, so this
  // and Answer also depend on the press before them having asked something.
  static std::string Asked() {
    return Scenes::Main().FindAll<BoolResolvablePromptBehaviour>().at(0)->Object().FindBelow<Label>()->Text();
  }
  // Resolves the prompt through its own event and then runs a second, so that the consequences are
  // in place when the test goes on.
  void Answer(bool yes) {
    Scenes::Main().FindAll<BoolResolvablePromptBehaviour>().at(0)->Event_Resolve(yes);
    RunFor(1);
  }
};

TEST_F(HudButtons, AnAbilityIsChosenAndLeftAgainByItsOwnButtonOrThePhaseButton) {
  StartDaylight();
  // The first pass leaves by the ability's own button, the second by the phase button. Both
  // pointers are taken before the loop, so the second pass relies on the same scene objects still
  // being there.
  for (SceneObject* leaving : {&ButtonOf("MarchAbility"), &Hud("PhaseButton")}) {
    Press(ButtonOf("MarchAbility"));
    ASSERT_TRUE(Settle());
    EXPECT_TRUE(FindChild(ButtonOf("MarchAbility"), "Sign/Chosen")->ActiveSelf());
    // While one ability is chosen the others are closed, and the phase button turns into the way
    // back.
    EXPECT_FALSE(IsLive(ButtonOf("RecruitAbility")));
    EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), "Cancel");
    EXPECT_NE(Line(), "Choose an action.");

    Press(*leaving);
    ASSERT_TRUE(Settle());
    EXPECT_FALSE(FindChild(ButtonOf("MarchAbility"), "Sign/Chosen")->ActiveSelf());
    EXPECT_TRUE(IsLive(ButtonOf("RecruitAbility")));
    EXPECT_EQ(Line(), "Choose an action.");
    // Choosing and leaving costs nothing: the counter still stands at 3 after each pass.
    EXPECT_EQ(ActionsLeft(), "3 actions left");
  }
}

TEST_F(HudButtons, TheSecondClickOfTwoDoesntLeaveTheAbilityThatTheFirstHasChosen) {
  StartDaylight();
  const auto isChosen = [] { return FindChild(ButtonOf("MarchAbility"), "Sign/Chosen")->ActiveSelf(); };
  // Raises the click directly, so that the pause given is the time that runs before the next one.
  const auto click = [this](double pause) {
    ButtonOf("MarchAbility").Find<Button>()->OnClick.Raise();
    RunFor(pause);
  };
  // The clicks fall at 0, 0.2 and 1.2 seconds. The second comes too soon after the first and is
  // ignored, so March is still chosen; the third comes a full second later and leaves it.
  click(0.2);
  click(1);
  EXPECT_TRUE(isChosen());
  click(1);
  EXPECT_FALSE(isChosen()) << "later it does";
}

TEST_F(HudButtons, WhoeverMovesOnAButtonWhileTheyPressItClicksIt) {
  StartDaylight();
  SceneObject& button = ButtonOf("RecruitAbility");
  // The centre of the rectangle is local to the button and has to be turned into a world point
  // before the script can use it.
  const vec2 center(TransformOf(button).PointToWorld(vec3(RectOf(button).Area().Center(), 0)));
  // The pointer goes down 8 units left of the centre and comes up 8 units right of it. That must
  // still count as a click and not as a drag, which the counter proves by falling from 3 to 2.
  Platform::Main().Script().Drag(center - vec2(8, 0), center + vec2(8, 0));
  Platform::Main().RunScript();
  ASSERT_TRUE(Settle());
  EXPECT_EQ(ActionsLeft(), "2 actions left");
}

TEST_F(HudButtons, UndoTakesAnActionBackUnlessItIsSwitchedOff) {
  StartDaylight();
  Press(ButtonOf("RecruitAbility"));
  ASSERT_TRUE(Settle());
  EXPECT_EQ(ActionsLeft(), "2 actions left");
  // Recruiting can't be repeated at once, so its button is closed until the undo.
  EXPECT_FALSE(IsLive(ButtonOf("RecruitAbility")));

  Press(Hud("Undo"));
  ASSERT_TRUE(Settle());
  EXPECT_EQ(ActionsLeft(), "3 actions left");

  KavonPrefs().AllowUndo.Set(false);
  Press(ButtonOf("RecruitAbility"));
  ASSERT_TRUE(Settle());
  // The preference closes the button but doesn't remove the undo from what the responder holds.
  // Code that asks HasUndo therefore can't conclude that the player may use it.
  EXPECT_TRUE(KavonSelectionResponder::Get().HasUndo());
  EXPECT_FALSE(IsLive(Hud("Undo")));
}

TEST_F(HudButtons, ABattleCostsAnActionOrAnOperation) {
  const std::pair<Factions, const char*> cases[] = {{Factions::OstrelBryx, "One action: "},
                                                    {Factions::FenlowAlliance, "One operation in the evening: "}};
  for (const auto& [faction, cost] : cases) {
    // Restart comes first in the pass, so it also runs before the first match.
    Restart();
    StartMatch(Settings({Person(faction), Computer(Factions::SkerraDynasties)}));
    ASSERT_TRUE(Settle());
    // Only the beginning is compared, as the cost stands before the rest of the tooltip.
    EXPECT_THAT(TooltipOf(ButtonOf("BattleAbility")), testing::StartsWith(cost));
  }
}

TEST_F(HudButtons, AGreyButtonTellsWhatItTakes) {
  StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
  ASSERT_TRUE(Settle());
  EXPECT_EQ(TooltipOf(Hud("Undo")), "There is no step that could be taken back now.");
  PlayUntil([] { return Line().starts_with("Choose a corner"); });
  // Only part of the text is compared, because the reason can stand beside the ability's own
  // description. Once the button can be used, the tooltip is the description alone.
  EXPECT_THAT(TooltipOf(ButtonOf("RecruitAbility")), testing::HasSubstr("Not in this step."));
  PlayUntil([] { return Line() == "Choose an action."; });
  EXPECT_EQ(TooltipOf(ButtonOf("RecruitAbility")), L::LT("tooltip.ability.recruitability"));
  Press(ButtonOf("RecruitAbility"));
  ASSERT_TRUE(Settle());
  EXPECT_EQ(TooltipOf(Hud("Undo")), L::LT("tooltip.hud.undo"));
  // Locks only the undo for the lesson. Its reason replaces the usual tooltip, even though there
  // is a step to take back. The recruit button isn't on the list and is closed because it was just
  // used, so it shows its description, a line break and its own reason.
  Tell(Player(Factions::OstrelBryx), KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"Undo"});
  EXPECT_EQ(TooltipOf(Hud("Undo")), "Not at this point of the lesson.");
  EXPECT_EQ(TooltipOf(ButtonOf("RecruitAbility")),
            L::LT("tooltip.ability.recruitability") + "<br>" + L::LT("tooltip.ability.recruitability.off"));
}

TEST_F(HudButtons, WithoutUndoAQuestionThatOffersNothingElseAnswersItself) {
  // HasUndo also writes the number of choices to its argument. An undo among exactly 1 choice
  // means that there is nothing else to pick.
  const auto offersOnlyUndo = [] {
    int choices = 0;
    return KavonSelectionResponder::Get().HasUndo(&choices) && choices == 1;
  };
  StartDaylight();
  Press(ButtonOf("RecruitAbility"));
  PlayUntil(offersOnlyUndo);
  // Holding the question keeps it alive after it has been answered, so its response can still be
  // read and its address can't be reused by a later question.
  const auto asked = Question()->Share();
  // As long as undo is allowed, the question has to wait for the player, even though it offers
  // nothing else.
  RunFor(2);
  ASSERT_EQ(Question(), asked.get());

  // Undo is switched off in the settings, which are still open.
  const auto dialog = std::make_shared<FlavoredDismissablePrompt>("match.save.failure");
  Execute(DisplayKavonPrompt(KavonModalScope::Settings, dialog));
  KavonPrefs().AllowUndo.Set(false);
  RunFor(2);
  // The open dialog holds the automatic answer back, so a player who switches undo off and on
  // again in the settings loses nothing. Once it is dismissed, the answer follows within two
  // seconds.
  EXPECT_FALSE(asked->Root().ResponseSent());
  dialog->Dismiss();
  RunFor(2);
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, LeavingActionsUnusedIsAskedTwice) {
  StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return Line() == "Choose an action."; });
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  // Declining must bring back the very same question, not a new one like it, hence the comparison
  // of addresses.
  Answer(false);
  EXPECT_EQ(Question(), asked.get());

  Press(Hud("PhaseButton"));
  // The press alone sends nothing; the response goes out with the yes.
  EXPECT_FALSE(asked->Root().ResponseSent());
  Answer(true);
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, LeavingCardsUnplayedIsAskedTwiceOfTheInsurgents) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_FALSE(asked->Root().ResponseSent());
  Answer(true);
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, TheInsurgentsAreAskedOnlyAboutWhatTheyCanDoAndHaveNotDeclined) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  // A condition for the next check: as crafting is closed, the question must speak of mobilizing
  // and not of crafting.
  ASSERT_FALSE(IsLive(ButtonOf("CraftAbility")));
  Press(Hud("PhaseButton"));
  EXPECT_THAT(Asked(), testing::StartsWith("You could still mobilize cards."));
  Answer(false);
  Press(ButtonOf("MobilizeAbility"));
  EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), "Cancel");
  ChooseFirst();
  // With one card chosen, the way out is no longer a cancellation but a completion, and the label
  // tells the two apart.
  EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), "Done");
  Press(Hud("PhaseButton"));
  ASSERT_TRUE(Settle());
  // Mobilizing is still possible, so the next press goes through for another reason: the player
  // has already ended it with "Done", which counts as declining.
  ASSERT_TRUE(IsLive(ButtonOf("MobilizeAbility")));
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, TheInsurgentsKeepAnAmbushUnasked) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  // Empties the hand so that the ambush card dealt next is the only one left. The loop ends only
  // if the cheat removes a card each time.
  while (!Rules().GetPlayerForFaction(Factions::FenlowAlliance)->hand->Children().empty())
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "drop fenlow hand"));
  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card fenlow hand ambushbird"));
  // The cheats change the rules' state; a second of running lets the HUD catch up before the
  // press.
  RunFor(1);
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, AWandererWhoHasDoneNothingIsAskedTwice) {
  StartMatch(Settings({Person(Factions::Wendrik), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  Press(Hud("PhaseButton"));
  Answer(false);
  // A single move is enough: after it the phase button ends the daylight without asking.
  Press(ButtonOf("WendrikMoveAbility"));
  ChooseFirst();
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, AWandererWhoCanOnlyClaimADominanceCardSeesThatAndIsNotAsked) {
  StartMatch(Settings({Person(Factions::Wendrik), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "Skip"; });
  const auto& wanderer = dynamic_cast<game::WendrikPlayer&>(*Rules().GetPlayerForFaction(Factions::Wendrik));
  const auto cheat = [&](const ActionPtr& deed) { Rules().Run(MatchThread::Cheats, deed); };
  // With each item exhausted the wanderer can't act in daylight. This has to happen before "Skip"
  // is pressed, so that daylight already begins without an action.
  for (Entity* item : wanderer.AllItems())
    cheat(ChangeAttribute(*item, KavonAttributes::StatusList, std::vector{Statuses::Exhausted}));
  cheat(CheatUtils::ReadCheat(Rules(), "card wendrik hand dominancefox"));
  // Takes the last card of the hand, which works because the card just dealt was put at the end.
  cheat(Make<engine::Move>(*wanderer.hand->Children().back(), *Rules().playmat->dominanceArea, Rules()));
  cheat(CheatUtils::ReadCheat(Rules(), "card wendrik hand roadbootsfox"));
  Press(Hud("PhaseButton"));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  EXPECT_EQ(Line(), "No action is possible now. Go on to the evening.");

  // Resting on the button brings up its explanation, which must not lie over the passing
  // abilities, since the player may need them at this moment.
  RestOn(Hud("PhaseButton"));
  ASSERT_TRUE(Shown());
  EXPECT_FALSE(ShownCovers(Hud("Own/Player/PassingAbilities")));
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, BeforeTheActionsTheLineNamesOnlyCardsThatCanBeUsedAndTheButtonThatGoesOn) {
  using enum Factions;
  // Each row gives the cards a player holds and the texts that must follow. A card entry is the
  // tail of a cheat, so "hand ambushfox" for OstrelBryx becomes "card OstrelBryx hand ambushfox".
  // The fifth and sixth rows share the same line but for one word, and differ in the label because
  // only the latter has a step to take back.
  const struct {
    Factions faction;
    std::vector<const char*> cards;
    const char* line;
    const char* button;
  } cases[] = {
      {OstrelBryx, {"hand ambushfox"}, "You can't craft any card now. Go on.", "Continue"},
      {OstrelBryx, {"hand dominancefox", "hand roadboots"}, "First, you may craft a card.", "Skip"},
      {OstrelBryx,
       {"hand dominancefox", "hand roadboots", "persistent handpeek"},
       "First, you may craft a card, or use a crafted one.",
       "Skip"},
      {OstrelBryx, {"hand dominancefox"}, "You can't craft any card now. Skip, or play a dominance card.", "Skip"},
      {OstrelBryx,
       {"open dominancefox", "hand ambushfox"},
       "You can't craft any card now. Continue, or claim a dominance card.",
       "Continue"},
      // The first card goes into the decree, which can be undone.
      {SkerraDynasties,
       {"open dominancefox", "hand ambushfox", "hand ambushfox"},
       "You can't craft any card now. Skip, or claim a dominance card.",
       "Skip"},
  };
  for (const auto& [faction, cards, line, button] : cases) {
    StartMatch(Settings({Person(faction), Computer(FenlowAlliance)}));
    ASSERT_TRUE(Settle());
    KavonPlayerEntity& player = *Rules().GetPlayerForFaction(faction);
    const auto cheat = [&](const ActionPtr& deed) { Rules().Run(MatchThread::Cheats, deed); };
    cheat(ChangeAttribute(player, KavonAttributes::VictoryPoints, 10));
    // The dealt hand goes to the box first, so that the line depends on the row's cards alone and
    // not on chance.
    while (!player.hand->Children().empty())
      cheat(Make<engine::Move>(*player.hand->Children().front(), *Rules().playmat->box, Rules()));
    for (const std::string card : cards) {
      cheat(CheatUtils::ReadCheat(Rules(), fmt::format("card {} {}", EnumUtil::ToString(faction), card)));
      // An "open" card belongs in the dominance area. It is moved there from the end of the hand,
      // so this must follow its cheat at once, before another card is dealt.
      if (card.starts_with("open"))
        cheat(Make<engine::Move>(*player.hand->Children().back(), *Rules().playmat->dominanceArea, Rules()));
    }
    // Each expected line contains "craft", so this stops at the crafting step whatever the row.
    // The exact text is compared only afterwards, which makes a wrong wording fail with both texts
    // shown.
    PlayUntil([] { return Line().find("craft") != std::string::npos; });
    EXPECT_EQ(Line(), line);
    EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), button);
    Restart();
  }
}

TEST_F(HudButtons, OnlyADominanceCardWarnsThatPlayingItEndsTheScoring) {
  StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
  ASSERT_TRUE(Settle());
  KavonPlayerEntity& player = *Rules().GetPlayerForFaction(Factions::OstrelBryx);
  Rules().Run(MatchThread::Cheats, ChangeAttribute(player, KavonAttributes::VictoryPoints, 10));
  // The second card is the counterexample: it lies in the same hand and must not bear the warning.
  for (const char* card : {"dominancefox", "roadboots"})
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), fmt::format("card OstrelBryx hand {}", card)));

  std::set<std::string> warning;
  // Notes the kind of each card whose visible label bears the warning. It returns false on
  // purpose, so that RunUntil uses up its full two seconds and looks again and again, catching a
  // warning that shows only briefly.
  const auto look = [&] {
    for (const Label* label : Scenes::Main().FindAll<Label>())
      if (label->Object().ActiveInHierarchy() && label->Text() == L::LT("hud.dominance.warning"))
        warning.insert(EntityValues().Fill(*label->Object().FindAbove<EntityView>()->Data(), "{CardKind}"));
    return false;
  };
  // Stops at the crafting step, or after 20 rounds if that doesn't come. Pass needs an open
  // question, so a round without one only watches.
  for (int step = 0; step < 20 && Line().find("craft") == std::string::npos; ++step) {
    if (Question()) Pass();
    RunUntil(look, 2);
  }
  // The set drops repeats, so a warning seen many times still counts as one kind. A warning on the
  // other card would add a second entry and fail.
  EXPECT_THAT(warning, testing::ElementsAre("Dominance"));
}

TEST_F(HudButtons, OfficersWhoCanDoNothingArentAskedAbout) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  auto& fenlow = dynamic_cast<game::FenlowAlliancePlayer&>(*Rules().GetPlayerForFaction(Factions::FenlowAlliance));
  // One warrior becomes an officer, which gives the evening a single operation to leave unused.
  Rules().Run(MatchThread::Cheats,
              Make<engine::Move>(*fenlow.warriorArea->Children().front(), *fenlow.officerPile, Rules()));
  Press(Hud("PhaseButton"));
  Answer(true);
  ASSERT_TRUE(Settle());
  EXPECT_EQ(Line(), "Go on, or take back your last step.");
  // One operation is left and the press below still goes through unasked, since nothing can be
  // done with it.
  EXPECT_EQ(ActionsLeft(), "Operations left: 1");
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, TheSecondPressOfTwoDoesntEndATurnThatTheFirstLeftOpenToUndo) {
  // Runs the same sequence once with clicks and once with the Return key, because both ways have
  // to ignore a hasty second press.
  for (const bool byKeys : {false, true}) {
    SCOPED_TRACE(byKeys);
    StartMatch(Settings({Person(Factions::VessaCult), Computer(Factions::SkerraDynasties)}));
    PlayUntil([] { return Line() == "Choose a ritual."; });
    // With an empty hand nothing can be crafted, which leads to the line expected further down.
    while (!Rules().GetPlayerForFaction(Factions::VessaCult)->hand->Children().empty())
      Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "drop vessa hand"));
    if (byKeys) {
      Stroke(Key::Right);
      // Return acts on the selected control, so the phase button has to be selected before the
      // first press.
      SelectIfAllowed(Hud("PhaseButton").Find<Button>());
      RunFor(1);
    }
    const auto press = [&] { byKeys ? Stroke(Key::Return) : Hud("PhaseButton").Find<Button>()->OnClick.Raise(); };
    const auto rituals = Question()->Share();
    press();
    // Waits for a different question, not just for one, as the old one may still be open for a
    // moment.
    ASSERT_TRUE(RunUntil([&] { return Question() && Question() != rituals.get(); }, 5));
    const auto evening = Question()->Share();
    RunFor(0.1);
    EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), "End Turn");
    // Counted from the new question, the presses come after about 0.1, 0.3 and 0.7 seconds. The
    // first two are ignored although the button already reads "End Turn"; the last one ends the
    // turn.
    press();
    EXPECT_FALSE(evening->Root().ResponseSent());
    RunFor(0.2);
    EXPECT_EQ(Line(), "You can't craft any card now. Go on.");
    press();
    EXPECT_FALSE(evening->Root().ResponseSent()) << "Nor does the third of three";
    RunFor(0.4);
    press();
    EXPECT_TRUE(evening->Root().ResponseSent());
    Restart();
  }
}

TEST_F(HudButtons, AKeyTakesBackOneStepAfterTheOther) {
  StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
  // Counts the steps that can be taken back. The signed size lets it be compared with plain
  // integers.
  const auto steps = [&] { return std::ssize(Tree().GetPlaymatPile(EntityNames::UndoStack)->Children()); };
  PlayUntil([&] { return steps() == 3; });
  Stroke(Key::Right);
  ASSERT_TRUE(SelectIfAllowed(Hud("Undo").Find<Button>()));
  RunFor(1.5);
  for (int left : {2, 1, 0}) {
    Stroke(Key::Return);
    // Unlike the phase button, undo must accept presses in quick succession: the next key comes
    // 0.1 seconds after input is possible again, and each takes back exactly one step, from 3 down
    // to 0.
    ASSERT_TRUE(RunUntil([&] { return Question() && KavonSelectionResponder::Get().TakesInput(); }, 5));
    RunFor(0.1);
    EXPECT_EQ(steps(), left);
  }
  // The selection has to move off the button once it closes, and the Return that follows must not
  // set off whatever is selected instead.
  EXPECT_NE(SelectedControl(), Hud("Undo").Find<Button>()) << "There is nothing more to take back";
  RunFor(0.4);
  const auto asked = Question()->Share();
  Stroke(Key::Return);
  EXPECT_EQ(Question(), asked.get()) << "A press too many begins nothing";
}

TEST_F(HudButtons, AfterAStepThatFollowsUndoTheNextPressDoesntTakeItBack) {
  StartDaylight();
  Press(ButtonOf("RecruitAbility"));
  ASSERT_TRUE(Settle());
  Stroke(Key::Right);
  ASSERT_TRUE(SelectIfAllowed(Hud("Undo").Find<Button>()));
  RunFor(1.5);
  Stroke(Key::Return);
  ASSERT_TRUE(Settle());
  // After an undo by key the selection stays where it is, so that the next Return can take back
  // another step.
  ASSERT_EQ(SelectedControl(), Hud("Undo").Find<Button>());
  Press(ButtonOf("RecruitAbility"));
  ASSERT_TRUE(Settle());
  // A new action moves the selection away. Otherwise a Return meant to go on would take back what
  // was just done.
  EXPECT_NE(SelectedControl(), Hud("Undo").Find<Button>());
}

TEST_F(HudButtons, AKeyTakesBackStepsOfPromptsToo) {
  for (Factions faction : {Factions::VessaCult, Factions::EbblingCompany}) {
    SCOPED_TRACE(EnumUtil::ToString(faction));
    StartMatch(Settings({Person(faction), Computer(Factions::FenlowAlliance)}));
    // These steps belong to prompts in the setup and not to choices on the board, so they are
    // recognized by the end of the prompt's id.
    PlayUntil([this] { return Question()->Prompt() && Question()->Prompt()->id.ends_with("SetupUndo"); });
    const Button* const undo = Hud("Undo").Find<Button>();
    Stroke(Key::Right);
    ASSERT_TRUE(SelectIfAllowed(Hud("Undo").Find<Button>()));
    RunFor(1.5);
    int taken = 0;
    // The limit of 9 keeps the test from running forever if undo stays open without taking
    // anything back.
    for (; IsLive(Hud("Undo")) && taken < 9; ++taken) {
      EXPECT_EQ(SelectedControl(), undo) << taken << " " << Question()->Prompt()->id;
      Stroke(Key::Return);
      ASSERT_TRUE(Settle());
    }
    // At least two steps must have been taken back, or the test would say nothing about repeated
    // presses.
    EXPECT_GT(taken, 1);
    Restart();
  }
}

TEST_F(HudButtons, AfterAWhileAnArrowPointsAtTheOnlyWayOnWhileThatIsOpen) {
  StartDaylight();
  PlayUntil([] { return Line() == "Go on, or take back your last step."; });
  const SceneObject& arrow = *FindChild(Hud("PhaseButton"), "Idle");
  EXPECT_FALSE(arrow.ActiveSelf());
  RunFor(40);
  // Once the idle time has passed, the arrow follows the button within 0.1 seconds. The third pass
  // shows that reopening the button doesn't start the long wait over.
  for (const bool isOpen : {true, false, true}) {
    Hud("PhaseButton").Find<Button>()->SetInteractable(isOpen);
    RunFor(0.1);
    EXPECT_EQ(arrow.ActiveSelf(), isOpen);
  }
}

TEST_F(HudButtons, OnceTheLastActionIsSpentTheFirstPressEndsTheTurn) {
  for (const bool byKeys : {false, true}) {
    SCOPED_TRACE(byKeys);
    StartDaylight();
    Press(ButtonOf("RecruitAbility"));
    ASSERT_TRUE(Settle());
    if (byKeys) Stroke(Key::Right);
    Pass();
    ASSERT_TRUE(RunUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "End Turn"; }, 10));
    const auto asked = Question()->Share();
    if (byKeys) {
      // Nothing selects the phase button by hand: the selection has to arrive there by itself
      // within a second.
      ASSERT_TRUE(RunUntil([] { return SelectedControl() && &SelectedControl()->Object() == &Hud("PhaseButton"); }, 1));
      Stroke(Key::Return);
    } else {
      Hud("PhaseButton").Find<Button>()->OnClick.Raise();
    }
    // The press comes as soon as the label has changed and still counts, in contrast to the hasty
    // second press, because no earlier press on this button could have been meant.
    RunFor(0.1);
    EXPECT_TRUE(asked->Root().ResponseSent());
    Restart();
  }
}

// The counterpart to unused actions: rituals may be left without a yes/no prompt, so the first
// press already sends the response.
TEST_F(HudButtons, LeavingRitualsUnusedIsNot) {
  StartMatch(Settings({Person(Factions::VessaCult), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return Line() == "Choose a ritual."; });
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, WhoHasDiscardedEnoughCanDoBothThatTheLineNames) {
  StartDaylight();
  // Four more cards push the hand over its limit, so that discarding is asked for at the end of
  // the turn.
  for (int card = 0; card < 4; ++card)
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ostrel hand ambush"));
  PlayUntil([] { return Line() == "You have discarded enough. Continue, or take back your last step."; });
  EXPECT_EQ(TextOf(Hud("PhaseButton"), "Label"), "Continue");
  EXPECT_TRUE(IsLive(Hud("PhaseButton")));
  Press(Hud("Undo"));
  ASSERT_TRUE(Settle());
  // Undo brings back the last discarded card, so the hand is again exactly 1 over the limit.
  EXPECT_EQ(Line(), "Your hand is 1 over the limit. Choose a card to discard.");
}

TEST_F(HudButtons, TheSelectionByKeysStaysWhereItWasLeftWhileNothingWasAsked) {
  StartDaylight();
  Stroke(Key::Right);
  const SceneObject& first = SelectedControl()->Object();
  // Recruits by a click and not by the key, so the selection isn't tied to the button that was
  // used.
  ButtonOf("RecruitAbility").Find<Button>()->OnClick.Raise();
  ASSERT_TRUE(RunUntil([this] { return !Question(); }, 5));
  Stroke(Key::Left);
  Stroke(Key::Left);
  const Selectable* left = SelectedControl();
  // Makes sure that both strokes fell into the gap between two questions. Without it the test
  // could pass without having touched the case it is about.
  ASSERT_FALSE(Question());
  ASSERT_NE(&left->Object(), &first);
  ASSERT_TRUE(Settle());
  // The next question must not pull the selection back to a place of its own choosing.
  EXPECT_EQ(SelectedControl(), left);
}

TEST_F(HudButtons, KeysGoDownFromTheActionsThoughNothingCanBeTakenBack) {
  StartDaylight();
  KavonPrefs().AllowUndo.Set(false);
  RunFor(0.1);
  ASSERT_FALSE(IsLive(Hud("Undo")));
  Stroke(Key::Right);
  EventSystem::Current()->Select(&ButtonOf("MarchAbility"));
  Stroke(Key::Down);
  // The undo button is closed but still reachable by keys, so the way down from the actions
  // doesn't end in nothing.
  EXPECT_EQ(EventSystem::Current()->Selected(), &Hud("Undo"));
}

TEST_F(HudButtons, APressThatWasMeantForTheLastWordOnTheButtonDoesNothing) {
  StartDaylight();
  Press(ButtonOf("MarchAbility"));
  ASSERT_TRUE(Settle());
  const auto press = [] { Hud("PhaseButton").Find<Button>()->OnClick.Raise(); };
  const auto isAsking = [] { return !Scenes::Main().FindAll<BoolResolvablePromptBehaviour>().empty(); };
  press();
  ASSERT_TRUE(RunUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; }, 5));
  // This press comes right after "Cancel" has turned into "To Evening" and must do nothing. The
  // one 0.7 seconds later is meant for the new label and brings up the yes/no prompt.
  press();
  RunFor(0.3);
  EXPECT_FALSE(isAsking());
  RunFor(0.4);
  press();
  RunFor(0.3);
  EXPECT_TRUE(isAsking());
}

TEST_F(HudButtons, APressThatWasMeantForTheLastQuestionSkipsNoOther) {
  StartMatch(Settings({Person(Factions::SkerraDynasties), Computer(Factions::OstrelBryx)}));
  PlayUntil([] { return Line().starts_with("Choose a card to add to your decree"); });
  // One of them can be crafted with the first roost, wherever that stands.
  for (const char* card : {"homeboots", "stowbag", "crossbow"})
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), std::string("card skerra hand ") + card));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "Skip"; });
  const auto press = [] { Hud("PhaseButton").Find<Button>()->OnClick.Raise(); };
  const auto before = Question()->Share();
  press();
  ASSERT_TRUE(RunUntil([&] { return Question() && Question() != before.get(); }, 5));
  const auto crafting = Question()->Share();
  RunFor(0.1);
  // Both questions label the button "Skip", so the label can't warn the player that the question
  // has changed. The delay has to be tied to the question as well.
  ASSERT_EQ(TextOf(Hud("PhaseButton"), "Label"), "Skip");
  // The presses come about 0.1, 0.35 and 0.6 seconds after the new question, and only the third is
  // accepted.
  for (const bool takes : {false, false, true}) {
    press();
    EXPECT_EQ(crafting->Root().ResponseSent(), takes);
    RunFor(0.25);
  }
}

TEST_F(HudButtons, WhoMayLetAnAutomatedOpponentDrawIsToldThatItScores) {
  // The first opponent is the control case: without an automated one the description has to stay
  // empty.
  for (const Factions other : {Factions::FenlowAlliance, Factions::AutomatedAlliance}) {
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties), Computer(other)}));
    PlayUntil([] { return Line() == "Choose an action."; });
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ostrel persistent shareddrawrabbit"));
    PlayUntil([this] { return Question()->Kind() == "PlayInterrupt"; });
    ChooseFirst();
    EXPECT_EQ(TextOf(Scenes::Main().FindAll<EntitiesPromptBehaviour>().at(0)->Object(), "Panel/Description"),
              other == Factions::AutomatedAlliance ? "An automated opponent scores 1 point instead." : "");
    Restart();
  }
}

TEST_F(HudButtons, APressThatChoosesNothingIsAnsweredWithAReason) {
  StartDaylight();
  const EntityComponent* hand = Player(Factions::OstrelBryx).GetOne<NamedPilesData>().Find("Hand");
  // Tries a clearing and a card in the player's own hand, neither of which can be chosen at this
  // step.
  for (SceneObject* pressed : {&ViewManager::Get().FindContainer(Tree().Clearings().front()->ID())->Object(),
                               &ViewManager::Get().ViewFor(hand->Children()[0]->ID()).Object()}) {
    TapViewsAbove(pressed);
    RunFor(0.5);
    EXPECT_EQ(Line(), "First choose a button, a card or something else that glows.");
    // The hint is temporary: within three more seconds the line returns to the question.
    RunFor(3);
    EXPECT_EQ(Line(), "Choose an action.");
  }
}

TEST_F(HudButtons, WhereThereIsNothingToChooseTheLineSaysHowToGoOn) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::SkerraDynasties)}));
  PlayUntil([] { return Line() == "No clearing is ready to revolt. Go on."; });
  TapViewsAbove(&ViewManager::Get().FindContainer(Tree().Clearings().front()->ID())->Object());
  RunFor(0.5);
  // The same tap on a clearing gives no hint when nothing glows, because the line already names
  // the only way on.
  EXPECT_EQ(Line(), "No clearing is ready to revolt. Go on.");
}

TEST_F(HudButtons, APressOnTheBoardBesideAPromptRefersToItsQuestion) {
  StartMatch(Settings({Person(Factions::EbblingCompany), Computer(Factions::SkerraDynasties)}));
  PlayUntil([this] { return Question()->Kind() == "EbblingSetPrices"; });
  TapViewsAbove(&ViewManager::Get().FindContainer(Tree().Clearings().front()->ID())->Object());
  RunFor(0.5);
  EXPECT_EQ(Line(), "Answer the question first.");
}

TEST_F(HudButtons, TheSecondClickOfTwoIsAnsweredByWhatTheFirstHasLedTo) {
  StartDaylight();
  Press(ButtonOf("BuildAbility"));
  ASSERT_TRUE(Settle());
  // Keeps the id and not the view, which is looked up again for each tap.
  const EntityID clearing = Question()->As<IEntityListSelection>()->AvailableSelections().front();
  for (int clicks = 0; clicks < 2; ++clicks) {
    TapViewsAbove(&ViewManager::Get().FindContainer(clearing)->Object());
    RunFor(0.2);
  }
  // The first tap chooses the clearing and leads to the next question. The second, 0.2 seconds
  // later, must leave that question's text standing and not replace it with a hint.
  EXPECT_EQ(Line(), "Choose what to build.");
}

TEST_F(HudButtons, WithoutActionsLeftTheTurnEndsAtOnce) {
  StartDaylight();
  Tell(Player(Factions::OstrelBryx), KavonAttributes::RemainingActions, 0);
  // With 0 actions the counter is empty instead of showing a zero, and as nothing is left unused,
  // the phase button doesn't ask.
  EXPECT_EQ(ActionsLeft(), "");
  RunFor(0.6);
  const auto asked = Question()->Share();
  Press(Hud("PhaseButton"));
  EXPECT_TRUE(asked->Root().ResponseSent());
}

TEST_F(HudButtons, WhileAnotherSeatPlaysTheLineSaysSoAndNoButtonIsLive) {
  StartDaylight();
  // Sets the text meant for times without a question while one is open. The question has to keep
  // the line.
  Tell(*Tree().Playmat(), KavonAttributes::NonSelectionPromptText,
       std::make_shared<LocalizableTextVariables>("hud.undo"));
  RunFor(0.5);
  EXPECT_EQ(Line(), "Choose an action.");

  const auto opponentIsNamed = [] { return Line().find("Skerra") != std::string::npos; };
  for (int passed = 0; passed < 5 && !opponentIsNamed(); ++passed) {
    Pass();
    RunFor(0.1);
    // The result can be ignored because the loop's condition looks again. The wait also ends on a
    // question of the player's own, which the next round passes.
    RunUntil([&] { return Question() || opponentIsNamed(); }, 30);
  }
  ASSERT_TRUE(opponentIsNamed()) << Line();
  EXPECT_TRUE(FindChild(SeatOf(Factions::SkerraDynasties), "Turn")->ActiveSelf());
  EXPECT_FALSE(FindChild(SeatOf(Factions::OstrelBryx), "Turn")->ActiveSelf());
  for (SceneObject* control : {&Hud("PhaseButton"), &Hud("Undo"), &ButtonOf("MarchAbility")})
    EXPECT_FALSE(IsLive(*control)) << control->Name();
}

TEST_F(HudButtons, EveryAbilityThatCanGetAButtonHasItsNamePictureAndTooltip) {
  using enum Factions;
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance), Computer(Wendrik),
                       Computer(VessaCult), Computer(EbblingCompany)}));
  std::set<std::string> names;
  for (const auto& [id, entity] : Tree().All()) {
    const auto* owned = entity->TryGetOne<AbilityData>();
    // Abilities are collected from player entities and from character cards, as other entities may
    // own abilities that get no button.
    if (owned && (Is(*entity, KavonEntityFlags::Player) || EntityValues().Fill(*entity, "{CardKind}") == "Character"))
      for (const EntityComponent* ability : owned->Abilities()) names.insert(ability->EntityName());
  }
  // Guards the loop below, which would pass without checking anything if the set were empty or too
  // small.
  EXPECT_GT(names.size(), 34u);
  for (const std::string& name : names) {
    EXPECT_TRUE(L::Has("hud.ability." + name) && L::Has("tooltip.ability." + name)) << name;
    // ClaimDominanceAbility is the one exception that may lack a text for its closed state.
    EXPECT_TRUE(L::Has("tooltip.ability." + name + ".off") || name == "ClaimDominanceAbility") << name;
    EXPECT_TRUE(Content::Main().Find<Picture>("art/abilities/" + name)) << name;
  }
}

TEST_F(HudButtons, TextsInQuickSuccessionAreEachSeen) {
  StartDaylight();
  auto& line = *Hud("PromptLine").Find<SelectionPromptRenderer>();
  // The four texts are set without any time in between, so the line has to queue them. The
  // repeated first one must not be seen as a text of its own.
  for (const char* key : {"hud.undo", "hud.undo", "hud.phase.evening", "hud.undo"})
    line.SetSelectionPromptText(LocalizableText(key));
  line.ResetSelectionPromptText();

  std::vector<std::string> seen{Line()};
  // Notes a text only when it differs from the last one noted, and stops once the line is empty,
  // which is the effect of the reset after the queue has run out.
  RunUntil([&] {
    if (seen.back() != Line()) seen.push_back(Line());
    return Line().empty();
  });
  EXPECT_EQ(seen, (std::vector<std::string>{"Choose an action.", "Undo", "Evening", "Undo", ""}));
}

}  // namespace
}  // namespace client::match
