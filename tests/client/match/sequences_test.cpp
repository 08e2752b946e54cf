/*
 * Plays sequences, effects and messages on a match in the client and checks what the player sees
 * and hears: banners, flights, prompts, sounds and the curtain between two seats. Many tests call
 * start() to bring a match to a question, put commands of their own into the match's queue with
 * play() and run frames until they are completed. Others seat their own players, answer questions
 * at random and watch the screen through the condition that they hand to RunUntil. Both work on
 * the client's Tree(), so the match has to be started before a test looks at its entities.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <numeric>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/effects/effect_commands.h"
#include "client/match/effects/effect_looks.h"
#include "client/match/effects/run_effect.h"
#include "client/match/effects/stage_directions.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/host/exit_match.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/effect_units.h"
#include "client/match/online/presence.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/noop_sequence.h"
#include "client/match/sequences/pass_to_player.h"
#include "client/match/sequences/reveals.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/match/shop/shop.h"
#include "client/online/session/session_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/moves/path_animator.h"
#include "client/ui/views/view_manager.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/saved_game.h"
#include "game/records/game_messages.h"
#include "platform/app.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/scene.h"
#include "support/client/board_differences.h"
#include "support/client/client_match_test.h"
#include "support/inspection/flaws.h"

namespace client::match {
namespace {

using enum Factions;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace Attr = KavonAttributes;

// A match that waits for its first answer, on which tests play sequences of their own.
class Presentation : public ClientMatchTest {
 protected:
  void start() {
    ASSERT_TRUE(StartMatch(Settings({Computer(OstrelBryx), Person(SkerraDynasties)})).Succeeded());
    // The way to the first question is of no interest to the tests, so it runs ten times as fast.
    Clock::Main().SetTimeScale(10);
    ASSERT_TRUE(RunToQuestion());
    // Questions can come before the leader lies in its pile, so they are answered until it does.
    // The match then waits at the next question and doesn't interfere with the sequences of a
    // test.
    while (Tree().GetPlayerPile(SkerraDynasties, "ActiveLeader")->Children().empty()) {
      AnswerAtRandom();
      ASSERT_TRUE(RunToQuestion());
    }
    // The tests count in seconds, such as the 0.7 after which a banner must be up, so they need
    // the normal speed.
    Clock::Main().SetTimeScale(1);
    RunFor(1);
  }

  // The sequence is only queued here and plays while frames run, so a test can look at the screen
  // halfway before it calls finish().
  static CommandPtr play(const std::string& name, std::vector<CommandPtr> children = {},
                         const ObjectAttributes& attributes = ObjectAttributes()) {
    const CommandPtr sequence =
        SequenceCommands().Create(SequenceID::New(), name, attributes.SerializeAttributes(), children, true);
    Finder::FindOrThrow<MatchCommandQueue>().Enqueue(sequence);
    return sequence;
  }
  // Gives up after ten seconds and returns false, so a sequence that hangs fails its test. A test
  // that expects to wait longer has to call RunUntil itself.
  bool finish(const CommandPtr& command) {
    return RunUntil([&] { return command->Completed(); }, 10);
  }

  // The effect isn't started here: a test either makes it a child of a sequence or executes it on
  // its own.
  static CommandPtr effect(std::string_view name, const EntityComponent& place,
                           const ObjectAttributes& details = ObjectAttributes()) {
    KavonPlayFX message;
    message.fxName = name;
    message.locationID = place.ID();
    message.attributes = details.SerializeAttributes();
    return std::make_shared<KavonPlayFXUnit>(message);
  }
  // The number is the new total and not the gain: after setScore(7), setScore(4) takes away three
  // points.
  CommandPtr setScore(int points) const {
    const auto attribute = std::make_shared<Attribute<std::optional<int>>>(Attr::VictoryPoints, points, points, 0);
    return std::make_shared<MirrelAttributeModifiedCommand>(decree().ID(), attribute);
  }
  EntityComponent& decree() const { return *Tree().GetPlayerByFaction(SkerraDynasties); }
  int score() const { return decree().GetAttributeValue(Attr::VictoryPoints, 0); }

  static IPrompt* shown(KavonModalScope scope) { return KavonGenericPrompter::For(scope)->CurrentPrompt(); }
  // A prompt may be current before it has been seen, so this waits for TheySeenMe as well. The
  // prompt is looked up anew in each frame because it can be replaced meanwhile.
  bool untilSeen(KavonModalScope scope) {
    return RunUntil([&] { return shown(scope) && shown(scope)->TheySeenMe; }, 60);
  }
  static bool bannerIsUp() { return shown(KavonModalScope::BehindUI); }
  static SceneObject& banners() { return KavonGenericPrompter::For(KavonModalScope::BehindUI)->Object(); }
  static SceneObject& flights() { return *ViewManager::Get().flightLayer; }
  // Both kinds have to be checked, since an effect may show a unit or just something that moves
  // along a path.
  static bool anythingFlies() { return flights().FindBelow<UnitView>() || flights().FindBelow<PathAnimator>(); }
  // Judges by the first card, so the hand must not be empty. A card whose view shows no text
  // counts as unseen, which is how a card that lies face down is told from an open one.
  bool seesHandOf(Factions faction) const {
    const EntityView* card = ViewManager::Get().Find(Tree().GetPlayerPile(faction, "Hand")->Children()[0]->ID());
    return card && !textsBelow(card->Object()).empty();
  }
  // The bar after each text marks where a label ends, so "|-1|" is found only if -1 is the whole
  // text of a label that follows another one.
  static std::string textsBelow(const SceneObject& object) {
    std::string texts;
    for (const Label* label : object.FindAllBelow<Label>()) texts += label->Text() + "|";
    return texts;
  }
};

TEST_F(Presentation, EachBannerSaysWhatHasHappenedAndGoesByItself) {
  start();
  const ObjectAttributes none;
  // A score that a sequence announces comes with its attributes, while setScore among the children
  // is what changes it.
  const auto points = [](int number) { return ObjectAttributes().Has(Attr::VictoryPoints, number); };
  const struct {
    const char* sequence;
    ObjectAttributes attributes;
    std::vector<CommandPtr> children;
    const char* says;  // none: there is no banner
  } cases[] = {
      {"PlayerTurn", none, {}, "Your turn|"},
      {"SkerraEveningScore", points(4).Has(Attr::BuildableSpots, 3), {setScore(4)}, "Roosts on the map: 3|+4|"},
      {"SkerraEveningScore", points(4), {}, nullptr},
      {"EbblingScoreDividends", points(2), {setScore(2)}, "Dividends|+2|"},
      {"EbblingScoreDividends", points(2), {}, nullptr},
      {"MechanicalOstrelEveningScore", points(3), {}, "Buildings score|+3|"},
      {"WarTax", none, {}, "|-1|"},
      {"Relentless", none, {}, "Pursuit|"},
      {"EscalatedDaylight", none, {}, "Escalated daylight|"},
      {"Revolt", none, {}, "Revolt!|"},
      {"WendbotMarksmanHit", none, {}, "Sharpshot|"},
      {"Turmoil", none, {}, "recruit for its <sprite name=\"ClearingBird\">"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.sequence);
    const CommandPtr sequence = play(each.sequence, each.children, each.attributes);
    // By now a banner must have appeared, and it must not have gone yet. finish() then covers the
    // rest of its time.
    RunFor(0.7);
    EXPECT_EQ(bannerIsUp(), each.says != nullptr);
    if (each.says) EXPECT_THAT(textsBelow(banners()), HasSubstr(each.says));
    EXPECT_THAT(inspection::FlawsBelow(banners()), IsEmpty());
    ASSERT_TRUE(finish(sequence));
    EXPECT_FALSE(bannerIsUp());
  }
}

TEST_F(Presentation, TurmoilTakesItsPointsInTheirTurn) {
  start();
  // The score has to stand at 7 first, so that the fall to 4 is a loss of three.
  ASSERT_TRUE(finish(play("Any", {setScore(7)})));
  const CommandPtr turmoil =
      play("Turmoil", {effect("RevoltClearing", *Tree().Clearings()[0]), setScore(4)},
           ObjectAttributes().Has(Attr::DecreeType, DecreeTypes::Move).Has(Attr::Suit, Suits::Fox));
  // The banner announces -3 from the start, but the score is changed by the second child, after
  // the effect on the clearing. So 7 still stands at this moment.
  RunFor(0.3);
  EXPECT_EQ(score(), 7);
  EXPECT_THAT(textsBelow(banners()), HasSubstr("move for its <sprite name=\"ClearingFox\"> card.|-3|"));
  ASSERT_TRUE(finish(turmoil));
  EXPECT_EQ(score(), 4);
}

TEST_F(Presentation, TurmoilSaysOnceThatPointsAreLost) {
  start();
  ASSERT_TRUE(finish(play("Any", {setScore(7)})));
  std::vector<CommandPtr> children;
  // Each of the three lost points brings an effect of its own, so the words could appear three
  // times over.
  for (const int left : {6, 5, 4}) {
    children.push_back(setScore(left));
    children.push_back(effect("TurmoilVP", decree()));
  }
  const CommandPtr turmoil = play("Turmoil", children);
  std::ptrdiff_t most = 0;
  ASSERT_TRUE(RunUntil(
      [&] {
        // The condition runs while the sequence plays and keeps the highest number of such labels
        // seen at one time. One is expected: zero would mean that the loss was never told.
        most = std::max(most, std::ranges::count_if(Scenes::Main().FindAll<Label>(),
                                                    [](const Label* label) { return label->Text() == "Points lost"; }));
        return turmoil->Completed();
      },
      10));
  EXPECT_EQ(most, 1);
  EXPECT_EQ(score(), 4);
}

TEST_F(Presentation, EveryTurnIsSeenToBeginWithBirdsong) {
  ASSERT_TRUE(
      StartMatch(Settings({Computer(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance)})).Succeeded());
  // The phase is noted in the very frame in which the client shows another player's turn. If the
  // phase were updated later than the player, the old one would be caught here.
  std::vector<Phases> beginnings;
  AccountID turn;
  ASSERT_TRUE(RunUntil([&] {
    const EntityComponent& playmat = *Tree().Playmat();
    const Phases phase = playmat.GetOne<TurnPhaseData>().Phase().value_or(Phases::Setup);
    const AccountID now = playmat.GetOne<ActivePlayerData>().CurrentTurnPlayerID();
    // exchange stores the current player and returns the former one, so a phase is added once for
    // each change of player.
    if (std::exchange(turn, now) != now) beginnings.push_back(phase);
    return beginnings.size() > 8;
  }));
  // Changes of player during the setup come before the first real turn and don't count.
  std::erase(beginnings, Phases::Setup);
  EXPECT_THAT(beginnings, testing::Each(Phases::Birdsong));
}

TEST_F(Presentation, ThatSomebodyHasLeftIsToldWhenNoDialogHidesIt) {
  start();
  const EntityComponent& player = *Tree().GetPlayerByFaction(OstrelBryx);
  const auto setComputer = [&](bool isComputer) {
    const auto attribute =
        std::make_shared<Attribute<std::optional<bool>>>(TCAttributes::IsAIPlayer, isComputer, isComputer, false);
    return finish(play("Any", {std::make_shared<MirrelAttributeModifiedCommand>(player.ID(), attribute)}));
  };
  // The player starts as a computer. It is made a person before the notice is created, so that the
  // later change back is a departure that the notice can observe.
  ASSERT_TRUE(setComputer(false));
  banners().CreateChild("Notice").Add<TakeoverNotice>();
  RunFor(0.5);
  const auto dialog = std::make_shared<FlavoredDismissablePrompt>("match.save.failure");
  // The dialog is in another scope than the banner, so both could be shown together. Three seconds
  // without a banner prove that the notice is held back, and its appearance after Dismiss proves
  // that it isn't lost.
  Execute(DisplayKavonPrompt(KavonModalScope::Settings, dialog));
  ASSERT_TRUE(setComputer(true));
  RunFor(3);
  EXPECT_FALSE(bannerIsUp());
  dialog->Dismiss();
  ASSERT_TRUE(untilSeen(KavonModalScope::BehindUI));
  EXPECT_THAT(textsBelow(banners()), HasSubstr("has left"));
}

TEST_F(Presentation, ARevoltEmptiesItsClearingWhileTheBannerSaysSo) {
  start();
  const EntityComponent& supply = *Tree().GetPlayerPile(OstrelBryx, "WarriorArea");
  std::vector<CommandPtr> children = {effect("RevoltClearing", *Tree().Clearings()[0]), setScore(4)};
  // The views are remembered before the sequence moves their pieces, because afterwards the tree
  // no longer tells which ones stood in the clearings.
  std::vector<Ref<UnitView>> leaving;
  for (const EntityComponent* clearing : Tree().Clearings()) {
    for (const EntityComponent* piece : clearing->Children()) {
      // Buildings, tokens and the warriors of other factions stay where they are.
      if (!Is(*piece, KavonEntityFlags::Warrior) || piece->GetAttributeValue(Attr::Faction) != OstrelBryx) continue;
      children.push_back(std::make_shared<MirrelEntityMovedCommand>(piece->ID(), supply.ID(), 0));
      leaving.emplace_back(dynamic_cast<UnitView*>(ViewManager::Get().Find(piece->ID())));
    }
  }
  // Counts the views that still hang on a node of the board. A view that is gone or has no holder
  // counts as having left.
  const auto stillThere = [&] {
    return std::ranges::count_if(leaving, [](const Ref<UnitView>& view) {
      return view && view->Holder() && Is(*view->Holder()->Data(), KavonEntityFlags::BoardNode);
    });
  };
  // With a few warriors at least, it can be told whether they leave together or one by one.
  ASSERT_GT(leaving.size(), 3u);

  const CommandPtr revolt = play("Revolt", children);
  ASSERT_TRUE(RunUntil(bannerIsUp, 10));
  // The change of score is among the first children, yet it has to wait until the banner explains
  // it.
  EXPECT_EQ(score(), 0) << "nobody could tell why it rises";
  ASSERT_TRUE(untilSeen(KavonModalScope::BehindUI));
  EXPECT_EQ(stillThere(), std::ssize(leaving));
  // Waits for the first warrior to leave. The others have 0.15 seconds to follow, so a departure
  // one after another would fail.
  ASSERT_TRUE(RunUntil([&] { return stillThere() < std::ssize(leaving); }, 5));
  EXPECT_TRUE(bannerIsUp());
  RunFor(0.15);
  EXPECT_EQ(stillThere(), 0) << "they leave together";
  ASSERT_TRUE(finish(revolt));
  EXPECT_EQ(score(), 4);
  RunFor(1);
  // After the flights the views must again agree with the entities of the tree.
  EXPECT_THAT(BoardDifferences(), IsEmpty());
}

TEST_F(Presentation, ARevoltTellsOfTheNextOfficerOnceItHasToldOfMoreCards) {
  start();
  const CommandPtr revolt = play("Revolt", {effect("IncreaseCardDraw", decree()), effect("IncreaseOfficer", decree())});
  std::vector<std::string> told;
  ASSERT_TRUE(RunUntil(
      [&] {
        const std::string now = textsBelow(flights());
        // Frames with an empty layer are skipped and a text that stays is noted once, so the list
        // holds the texts in the order in which they appeared.
        if (!now.empty() && (told.empty() || told.back() != now)) told.push_back(now);
        // An effect can outlive its command, so the end of the sequence alone might cut off the
        // last text.
        return revolt->Completed() && !anythingFlies();
      },
      10));
  EXPECT_THAT(told, ElementsAre("Draws more|", "+1|"));
}

TEST_F(Presentation, TheInnerSequencesOfAParallelOnePlayAtTheSameTime) {
  start();
  // Plays three inner sequences with one effect each inside the named one and returns how long
  // that took.
  const auto secondsOf = [&](const std::string& name) {
    std::vector<CommandPtr> inner;
    for (int clearing : {0, 1, 2})
      inner.push_back(SequenceCommands().Create(SequenceID::New(), "Any", nullptr,
                                                {effect("RevoltClearing", *Tree().Clearings()[clearing])}, false));
    const double began = Clock::Main().Time();
    EXPECT_TRUE(finish(play(name, inner)));
    return Clock::Main().Time() - began;
  };
  // One after another, three equal effects take three times as long as one. Side by side they take
  // about a third of that, so half is a limit with room on both sides.
  EXPECT_LT(secondsOf("RunParallel"), 0.5 * secondsOf("Any"));
}

TEST_F(Presentation, NoMessageHoldsTheMatchUpForLong) {
  start();
  const auto secondsOf = [&](float delay) {
    const auto message = std::make_shared<AIDelayEffect>();
    message->delayMagnitude = delay;
    const double began = Clock::Main().Time();
    const CommandPtr sequence = play("Any", {MessageCommands().Create(message)});
    // finish() would give up after ten seconds, but the longest allowed delay may end a little
    // later than that.
    EXPECT_TRUE(RunUntil([&] { return sequence->Completed(); }, 60));
    return Clock::Main().Time() - began;
  };
  EXPECT_NEAR(secondsOf(2), 2, 0.2);
  // An absurd delay is cut down instead of obeyed: a billion seconds must be over in less than
  // eleven.
  EXPECT_LT(secondsOf(1e9f), 11);
}

TEST_F(Presentation, TheRulesSwitchPartsOfTheScreenByTheirNames) {
  start();
  const auto& buttons = Listed<SetObjectActiveRenderer>::All();
  // The switch is found by its key, and its object is the part of the screen that the message
  // turns on and off.
  const SceneObject& shop = (*std::ranges::find(buttons, "Shop", &SetObjectActiveRenderer::key))->Object();
  const auto message = std::make_shared<SetObjectActive>();
  // Off comes first, because a part that is already on would pass the check without any effect of
  // the message.
  for (const bool on : {false, true}) {
    message->id = "Shop";
    message->active = on;
    ASSERT_TRUE(finish(play("Any", {MessageCommands().Create(message)})));
    EXPECT_EQ(shop.ActiveSelf(), on);
  }
  // A name that no part of the screen has must not stop the match: the sequence completes and a
  // complaint is left.
  message->id = "Cellar";
  ASSERT_TRUE(finish(play("Any", {MessageCommands().Create(message)})));
  EXPECT_THAT(TakeComplaints(), ElementsAre("Set Active Object Controller Missing Key: Cellar"));
}

TEST_F(Presentation, AHostsNotesOnItsComputersTakeTheRoomOfOneFile) {
  start();
  const auto message = std::make_shared<AIDetailLoggingMessage>();
  for (const char* note : {"<first/>", "<second/>"}) {
    message->message = note;
    ASSERT_TRUE(finish(play("Any", {MessageCommands().Create(message)})));
    // The condition is never true, so this simply lets 1.1 seconds pass between the notes.
    RunUntil([] { return false; }, 1.1);
  }
  std::vector<std::string> notes;
  // The whole folder is read, so a file left over from the first note would show up as a second
  // element.
  for (const auto& file : std::filesystem::directory_iterator(Device::Main().persistentFolder / "ai_detail_logs"))
    notes.push_back(files::Read(file));
  EXPECT_THAT(notes, ElementsAre("<second/>"));
}

TEST_F(Presentation, ABlockingPopupStaysAndTheMatchGoesOnAnotherIsWaitedFor) {
  start();
  const auto says = std::make_shared<LocalizableText>("prompts.passtoplayer.ready");
  const auto popup = [&](const std::shared_ptr<LocalizableText>& text, bool blocking) {
    return play(
        "Any",
        {MessageCommands().Create(std::make_shared<ShowPopup>(text, nullptr, nullptr, PopupID(), blocking, false))});
  };
  EXPECT_TRUE(finish(popup(says, true)));
  ASSERT_TRUE(untilSeen(KavonModalScope::PlaymatSelections));
  // A popup that doesn't hold up the match has no end of its own. A message without a text takes
  // it away.
  EXPECT_TRUE(finish(popup(nullptr, true)));
  EXPECT_TRUE(RunUntil([] { return !shown(KavonModalScope::PlaymatSelections); }, 5));

  // Here the last but one argument is false, and the sequence stays incomplete until the player
  // dismisses the popup.
  const CommandPtr waiting = popup(says, false);
  ASSERT_TRUE(untilSeen(KavonModalScope::PlaymatSelections));
  EXPECT_FALSE(waiting->Completed());
  shown(KavonModalScope::PlaymatSelections)->Dismiss();
  EXPECT_TRUE(finish(waiting));
}

TEST_F(Presentation, ABannerThatNobodyShowsHoldsNothingUp) {
  // Without its prompter a banner can't be shown. Closing it must still end within a second, or a
  // sequence that waits for it would stand still.
  banners().Destroy();
  const Banner banner("AllianceRevoltPrompt");
  const RoutineHandle closing = Execute(banner.Close());
  EXPECT_TRUE(RunUntil([&] { return closing.Ended(); }, 1));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("No such prompter")));
}

TEST_F(Presentation, AFirstTimeHintPlaysOnce) {
  start();
  std::string played;
  // The two long names begin alike, so a search for WendrikAlly in the stored text would also find
  // WendrikAllyAttack.
  for (const std::string key :
       {"WendrikAllyAttack", "WendrikAlly", "WendrikAllyAttack", "", "WendrikAlly", "", "other"}) {
    const CommandPtr hint = std::make_shared<AtomicAction>([&] { played += key + ","; });
    ASSERT_TRUE(
        finish(play("OneTimeTutorialAction", {hint}, ObjectAttributes().Has(CoreAttributes::TutorialScriptType, key))));
  }
  // The third and the fifth hint are repetitions and are skipped. An empty key plays both times,
  // as there is nothing to remember it by.
  EXPECT_EQ(played, "WendrikAllyAttack,WendrikAlly,,,other,");
  // Bars on both sides keep the names apart, so that one can't be taken for the beginning of the
  // other. Neither the empty key nor "other" is stored.
  EXPECT_EQ(KavonPrefs().SeenTutorialEvents.Get(), "|WendrikAllyAttack||WendrikAlly|");
}

TEST_F(Presentation, WhatNobodyIsToSeeStillHappens) {
  start();
  const EntityComponent& from = *Tree().Clearings()[0];
  const EntityComponent& to = *Tree().Clearings()[1];
  const EntityComponent& piece = *from.Children()[0];
  const CommandPtr move = std::make_shared<MirrelEntityMovedCommand>(piece.ID(), to.ID(), 0);
  // The change of score lies one level deeper, which shows that the inner sequence is carried out
  // as well.
  const CommandPtr inner = SequenceCommands().Create(SequenceID::New(), "Any", nullptr, {setScore(9)}, false);
  const CommandPtr unseen =
      std::make_shared<NoopSequence>(SequenceID::New(), "Any", std::vector{move, inner, effect("RevoltClearing", to)});
  // The move and the score must arrive in the tree although nothing is shown, because later
  // messages build on them. The effect has no lasting result and is dropped.
  Finder::FindOrThrow<MatchCommandQueue>().Enqueue(unseen);
  ASSERT_TRUE(finish(unseen));
  EXPECT_FALSE(anythingFlies());
  EXPECT_EQ(piece.Parent(), &to);
  EXPECT_EQ(score(), 9);
  RunFor(0.1);
  EXPECT_THAT(BoardDifferences(), IsEmpty());
}

TEST_F(Presentation, EachEffectIsSeenAndHeardAsItsRowSaysAndLeavesNothing) {
  start();
  std::string heard;
  // The subscription has to be kept in a variable: the listener belongs to it.
  const Subscription ears =
      Finder::FindOrThrow<TableSounds>().Sounded.Listen([&](std::string_view sound) { heard += sound; });
  const EntityComponent& card = *Tree().GetPlayerPile(SkerraDynasties, "Hand")->Children()[0];

  for (const EffectLook& look : EffectLooks()) {
    SCOPED_TRACE(look.name);
    heard.clear();
    // Effects of the flavor Present hold up a card, so they need one from the hand. The others
    // take place in a clearing.
    const EntityComponent& place = look.flavor == "Present" ? card : *Tree().Clearings()[5];
    const auto details = ObjectAttributes().Has(Attr::VFXTags, {"Riverboats"});
    const CommandPtr sequence = play("Any", {effect(look.name, place, details)});
    // A look without a flavor shows nothing, so a moment is enough to hear its sound. The others
    // get time to appear on the flight layer.
    RunFor(look.flavor.empty() ? 0.05 : 0.3);
    EXPECT_EQ(anythingFlies(), !look.flavor.empty());
    EXPECT_THAT(inspection::FlawsBelow(flights()), IsEmpty());
    EXPECT_EQ(heard, look.sound);
    ASSERT_TRUE(finish(sequence));
    // A new effect must not start while remains of the last one are on the layer, or they would be
    // taken for its own.
    ASSERT_TRUE(RunUntil([] { return !anythingFlies(); }, 2));
  }
  EXPECT_EQ(dynamic_cast<UnitView&>(ViewManager::Get().ViewFor(card.ID())).Positions().size(), 2u);

  heard.clear();
  // The second Dice comes in the same frame as the first and isn't played again, so that equal
  // sounds don't add up.
  for (const char* sound : {"Dice", "Hit", "Dice"}) PlayTableSound(sound);
  EXPECT_EQ(heard, "DiceHit");
}

TEST_F(Presentation, AnEffectOutlivesItsCommandButNotItsMatch) {
  start();
  const auto points =
      ObjectAttributes().Has(Attr::NonSelectionPromptText, std::make_shared<LocalizableTextVariables>("+2"));
  // The command is completed while its text still flies, so the match goes on without waiting for
  // it.
  const CommandPtr showing = effect("VPOnBoard", *Tree().Clearings()[5], points);
  Execute(showing);
  ASSERT_TRUE(finish(showing));
  EXPECT_EQ(textsBelow(flights()), "+2|");
  ASSERT_TRUE(RunUntil([] { return !anythingFlies(); }, 2));

  // If the player leaves meanwhile, the place from which the points would fly is gone.
  const EntityComponent& place = *Tree().Clearings()[5];
  const CommandPtr scoring = effect("VPOnBoard", place, ObjectAttributes().Has(Attr::Faction, OstrelBryx));
  Execute(scoring);
  // The view is removed after the effect has begun, so the effect loses its place halfway and must
  // still come to an end.
  ViewManager::Get().RemoveView(place.ID());
  ASSERT_TRUE(finish(scoring));
  ASSERT_TRUE(RunUntil([] { return !anythingFlies(); }, 2));

  // Starts an effect of the flavor Sign that has no end of its own: it blocks until it is told to
  // stop.
  const auto begin = [&] {
    const auto context = std::make_shared<KavonMoveContext>();
    context->WithFlavor("Sign");
    context->FXAnchorView = ViewManager::Get().Find(decree().ID());
    const auto running = std::make_shared<RunVFXFendril>(context);
    Execute(running);
    EXPECT_TRUE(running->Blocking());
    return running;
  };
  // Both ways to end it are called through a pointer to the member function, each on a new effect.
  // Either must complete it and clear the layer within 0.05 seconds.
  for (const auto end : {&RunVFXFendril::TriggerOutro, &RunVFXFendril::Interrupt}) {
    const auto running = begin();
    (*running.*end)();
    RunFor(0.05);
    EXPECT_TRUE(running->Completed());
    EXPECT_FALSE(anythingFlies());
  }

  // Nobody ends this one. Leaving the match has to complete it, or whatever waits for it would
  // wait on.
  const auto left = begin();
  Execute(ReturnToLanding());
  EXPECT_TRUE(RunUntil([&] { return left->Completed(); }, 0.5));
}

TEST_F(Presentation, ACardOfAnOpponentIsHeldUpFaceUp) {
  start();
  const EntityComponent& card = *Tree().GetPlayerPile(OstrelBryx, "Hand")->Children()[0];
  const CommandPtr sequence = play("Any", {effect("PresentEntity", card)});
  RunFor(0.5);
  // The hand of an opponent is hidden, so the name can be read only if the card is turned over for
  // the presentation.
  EXPECT_THAT(textsBelow(flights()), HasSubstr(card.GetOne<NameLookup>().Name()));
  ASSERT_TRUE(finish(sequence));
  RunFor(0.1);
  EXPECT_FALSE(anythingFlies());
}

TEST_F(Presentation, ClearingsGetTheirWoodSideBySideAndEachInItsOrder) {
  start();
  const EntityComponent &one = *Tree().Clearings()[4], &other = *Tree().Clearings()[5];
  // Two effects belong to the same clearing and one to another. Those of one clearing keep their
  // order, while the other clearing needn't wait.
  const CommandPtr first = effect("Overwork", one), second = effect("Overwork", one);
  const CommandPtr beside = effect("Overwork", other);
  const CommandPtr lumber = play("BirdsongLumber", {first, second, beside});
  // Long enough for effects to begin side by side, but too short for the first one to make room
  // for the second.
  RunFor(0.15);
  EXPECT_TRUE(first->Started() && beside->Started());
  EXPECT_FALSE(second->Started());
  ASSERT_TRUE(finish(lumber));
  EXPECT_TRUE(second->Completed());
}

TEST_F(Presentation, AMoveSoundsLikeWhatItDoes) {
  start();
  const auto pile = [&](const char* name) { return Tree().GetPlayerPile(SkerraDynasties, name); };
  const EntityComponent *hand = pile("Hand"), *supply = pile("WarriorArea"), *deck = Tree().GetPlaymatPile("Deck");
  const EntityComponent *card = hand->Children()[0], *warrior = supply->Children()[0];
  const EntityComponent *here = Tree().Clearings()[0], *there = Tree().Clearings()[1];
  // The sound depends on where the piece comes from and goes to. The same move of a warrior from a
  // clearing to the supply sounds like Remove, but like Undo within UndoTrain, so the sequence
  // goes before the places. A piece without a starting place makes no sound.
  const struct {
    const char* sequence;
    const EntityComponent *entity, *start, *dest;
    const char* sound;
  } cases[] = {
      {"", card, deck, hand, "CardDraw"},    {"", card, hand, deck, "CardPlay"},
      {"", warrior, supply, here, "Piece"},  {"", warrior, here, there, "Move"},
      {"", warrior, here, supply, "Remove"}, {"UndoTrain", warrior, here, supply, "Undo"},
      {"", warrior, nullptr, supply, ""},
  };
  for (const auto& each : cases)
    EXPECT_EQ(SoundOfMove(each.sequence, *each.entity, each.start, *each.dest), each.sound);
}

TEST_F(Presentation, ARevealedHandHoldsItsSequenceAndAnOutrageIsNoted) {
  start();
  const EntityComponent& opponent = *Tree().GetPlayerByFaction(OstrelBryx);
  const auto reveal = std::make_shared<RevealHand>();
  const auto outrage = std::make_shared<MarkForOutrage>();
  reveal->player = outrage->player = opponent.OwningPlayerID();
  // The order matters: the outrage comes second, so it can show whether the revealed hand holds
  // back what follows it.
  const CommandPtr sequence = play("Any", {MessageCommands().Create(reveal), MessageCommands().Create(outrage)});
  RunFor(2);

  // The cast gives null both for another kind of prompt and for none, so the test stops before it
  // uses the prompt.
  auto* prompt = dynamic_cast<SelectCardPrompt*>(shown(KavonModalScope::PlaymatReveals));
  ASSERT_TRUE(prompt);
  EXPECT_THAT(prompt->Choices, testing::ElementsAreArray(Tree().GetPlayerPile(OstrelBryx, "Hand")->Children()));
  // While the hand is on view, the second message must not have been carried out yet.
  EXPECT_FALSE(opponent.GetOne<OutrageCauseData>().CausedOutrage());
  prompt->Dismiss();
  ASSERT_TRUE(finish(sequence));
  EXPECT_TRUE(opponent.GetOne<OutrageCauseData>().CausedOutrage());
}

TEST_F(Presentation, OnlyWhoGivesUpACardUnaskedReadsWhichItWas) {
  ASSERT_TRUE(
      StartMatch(Settings({Person(SkerraDynasties), Person(OstrelBryx), Computer(FenlowAlliance)})).Succeeded());
  ASSERT_TRUE(RunToQuestion());
  const KavonBoardNode& clearing = *Rules().playmat->board->GetEntityWithIndex(0);
  // Any suit will do for the other cards as long as it differs from that of the clearing.
  const Suits wanted = Suit(clearing), other = wanted == Suits::Fox ? Suits::Mouse : Suits::Fox;
  const auto run = [&](const ActionPtr& action) { Rules().Run(MatchThread::Cheats, action); };
  // Gives the first cards of the hand the suit of the clearing and the rest another suit, so that
  // exactly as many match as the test wants. With one match the rules take the card by themselves,
  // with two the player has a choice.
  const auto prepare = [&](Factions faction, int matching) -> KavonPlayerEntity& {
    KavonPlayerEntity& cause = *Rules().GetPlayerForFaction(faction);
    // The loop walks over a copy of the list, so it doesn't depend on what the actions do to the
    // hand.
    for (Entity* card : std::vector(cause.hand->Children()))
      run(ChangeAttribute(*card, Attr::Suit, matching-- > 0 ? wanted : other));
    run(ChangeAttribute(cause, Attr::OutrageLocation, clearing.entityID));
    return cause;
  };
  // Waits up to five seconds for a banner with a text and then until it has gone, so that the next
  // call doesn't read the same one. Without a banner the result is empty.
  const auto told = [&] {
    std::string text;
    RunUntil([&] { return bannerIsUp() && !(text = textsBelow(banners())).empty(); }, 5);
    RunUntil([] { return !bannerIsUp(); }, 5);
    return text;
  };

  // Two persons share the device, but the banner is meant for the one who holds it now.
  const Factions holder = *Tree().GetActiveLocalPlayer()->GetAttributeValue(Attr::Faction);
  for (const Factions faction : {SkerraDynasties, OstrelBryx}) {
    KavonPlayerEntity& cause = prepare(faction, 1);
    // After prepare(faction, 1) the first card is the matching one, hence the one that has to be
    // given up.
    const Entity& card = *cause.hand->Children().front();
    run(AsAction([&] { return cause.CheckOutrage(/*isResume=*/false); }, Rules()));
    const std::string name = card.GetAttributeValue(TCAttributes::Name)->DisplayText();
    EXPECT_EQ(told(), faction == holder ? "Outrage!|You gave up your only matching card: " + name + "|" : "");
    // The card changes its pile whether or not somebody is told about it.
    EXPECT_EQ(Tree()[card.entityID].Parent()->EntityName(), "Supporters");
  }

  // A player with two matching cards has chosen one of them.
  const Entity& card = *prepare(holder, 2).hand->Children().front();
  const EntityID supporters = Tree().GetPlayerPile(FenlowAlliance, "Supporters")->ID();
  RunFor(1);
  // The sequence is played by hand and has the same move that the rules would send. The holder
  // chose the card, so no banner tells about it.
  play("Outrage", {std::make_shared<MirrelEntityMovedCommand>(card.entityID, supporters, 0)});
  EXPECT_EQ(told(), "");
  EXPECT_EQ(Tree()[card.entityID].Parent()->ID(), supporters);
}

TEST_F(Presentation, TheNextSeatStaysHiddenUntilTheCurtainIsDismissed) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Person(SkerraDynasties)})).Succeeded());
  // Other dialogs use the same scope, so the tag is needed to recognise the curtain.
  const auto curtainIsUp = [] {
    const IPrompt* prompt = shown(KavonModalScope::MenusModals);
    return prompt && prompt->TheySeenMe && std::ranges::count(prompt->TemplateLookupTags, "PassAndPlay");
  };
  // Nothing is dealt before the first seat has the device to itself.
  ASSERT_TRUE(RunUntil(curtainIsUp, 60));
  EXPECT_THAT(Tree().GetPlayerPile(OstrelBryx, "Hand")->Children(), IsEmpty());
  std::string events;
  const Subscription begins = KavonMatchHub::Get().PassTurnBegin.Listen([&] { events += "begin "; });
  const Subscription ends = KavonMatchHub::Get().PassTurnEnd.Listen([&] { events += "end"; });
  shown(KavonModalScope::MenusModals)->Dismiss();
  // Nobody has touched the device before the first curtain, so its dismissal counts at once.
  EXPECT_TRUE(RunUntil([&] { return events == "begin end"; }, 0.5)) << "whoever is ready goes on at once";
  RunUntil([&] { return !curtainIsUp(); }, 60);

  // Ends when the curtain is seen or when nothing happens for 60 seconds. The check after the loop
  // tells the two apart.
  while (RunUntil([&] { return Question() || curtainIsUp(); }, 60) && !curtainIsUp()) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  ASSERT_TRUE(curtainIsUp());

  events.clear();
  const auto stroke = [&](Key key) {
    Platform::Main().Script().Stroke(key);
    Platform::Main().RunScript();
    RunFor(0.4);
  };
  // With 0.4 seconds after each stroke this lasts two seconds, and no stroke may lift the curtain.
  // The strokes go through the platform's script, as a player's keys would.
  for (int taps = 0; taps < 5; ++taps) stroke(Key::Return);
  EXPECT_EQ(events, "") << "whoever hands it on may still be tapping";
  // A pause without strokes has to come before the curtain listens to Return.
  RunFor(3);
  const SceneObject& curtain = KavonGenericPrompter::For(KavonModalScope::MenusModals)->Object();
  EXPECT_THAT(textsBelow(curtain), HasSubstr("Pass the device to Player 2"));
  EXPECT_THAT(inspection::FlawsBelow(curtain), IsEmpty());
  EXPECT_FALSE(seesHandOf(SkerraDynasties));
  EXPECT_EQ(events, "");

  stroke(Key::Escape);
  EXPECT_EQ(events, "") << "Only its button or Return lifts it";
  stroke(Key::Return);
  EXPECT_EQ(events, "begin end");
  // The seat changes with the curtain: now the second player's hand can be read and the first
  // one's can't.
  EXPECT_EQ(Tree().GetActiveLocalPlayer(), &decree());
  EXPECT_TRUE(seesHandOf(SkerraDynasties));
  EXPECT_FALSE(seesHandOf(OstrelBryx));

  while (RunUntil([&] { return Question() || curtainIsUp(); }, 60) && !curtainIsUp()) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  events.clear();
  // The last stroke lies far back, so the curtain needs less patience here: 1.6 seconds are
  // enough, although the tapping above was ignored for longer.
  RunFor(1.6);
  stroke(Key::Return);
  EXPECT_EQ(events, "begin end") << "whoever has kept still is heard at once";
}

TEST_F(Presentation, WhatOneSeatWasLookingAtIsPutAwayForTheNext) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Person(SkerraDynasties)})).Succeeded());
  // Checks no tag, so another seen dialog in this scope would be taken for the curtain, too.
  const auto curtain = [] {
    const IPrompt* prompt = shown(KavonModalScope::MenusModals);
    return prompt && prompt->TheySeenMe;
  };
  // Answers questions until the curtain is up, waits out the time in which it ignores the player,
  // lifts it and lets the next seat appear.
  const auto passOn = [&] {
    while (RunUntil([&] { return Question() || curtain(); }, 60) && !curtain()) {
      AnswerAtRandom();
      RunFor(0.1);
    }
    RunFor(3);
    shown(KavonModalScope::MenusModals)->Dismiss();
    RunFor(2);
  };
  const EntityComponent& opponent = *Tree().GetPlayerByFaction(SkerraDynasties);
  while (Tree().GetActiveLocalPlayer() != &opponent) passOn();
  while (Tree().GetActiveLocalPlayer() == &opponent) passOn();
  // The player at the device looks at the hand of the opponent, who is the next to take the
  // device. Left open, it would greet the owner of the cards as a reveal.
  Execute(std::make_shared<RevealCardPileCommand>(SkerraDynasties, "Hand", std::vector<std::string>{"RevealHand"}));
  while (Tree().GetActiveLocalPlayer() != &opponent) passOn();

  EXPECT_FALSE(shown(KavonModalScope::PlaymatReveals));
  const auto& hand = Tree().GetPlayerPile(SkerraDynasties, "Hand")->Children();
  EXPECT_FALSE(hand.empty());
  // The revealed cards have to be back in the hand with views of their own, and not lost with the
  // closed prompt.
  for (const EntityComponent* card : hand) EXPECT_TRUE(dynamic_cast<UnitView*>(ViewManager::Get().Find(card->ID())));

  // The list of discards is closed for the next player, too, even if it opens just before the curtain appears.
  const auto isPassing = [] {
    // The cast gives null unless the command that is playing now is the one that passes the device
    // on.
    return dynamic_cast<PassToPlayerSequence*>(Finder::FindOrThrow<MatchCommandQueue>().CurrentCommand().get());
  };
  while (!isPassing()) {
    if (Question()) AnswerAtRandom();
    RunFor(0.1);
  }
  // The list opens in the same scope as the curtain and shortly before it, which is the worst
  // moment: it could cover the curtain or come back once that is lifted.
  Execute(RunViewDiscardFlow());
  RunUntil([] { return std::ranges::count(shown(KavonModalScope::MenusModals)->TemplateLookupTags, "PassAndPlay"); });
  passOn();
  // Neither the curtain nor the list from underneath may be left in this scope.
  EXPECT_FALSE(shown(KavonModalScope::MenusModals));
}

TEST_F(Presentation, WhoTakesTheDeviceIsToldWhyAndWhoMayWinSoon) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Person(EbblingCompany), Computer(Wendrik)})).Succeeded());
  const auto curtain = [] {
    const IPrompt* prompt = shown(KavonModalScope::MenusModals);
    return prompt && prompt->TheySeenMe;
  };
  ASSERT_TRUE(RunUntil(curtain, 60));
  shown(KavonModalScope::MenusModals)->Dismiss();
  ASSERT_TRUE(RunUntil([&] { return Question() && !curtain(); }, 60));
  // Changes the attribute in the client's tree, not in the rules. The temporary MutableAttributes
  // turns the key and its value into the attribute object that ModifyAttribute takes.
  const auto tell = [&](Factions faction, const auto& key, auto value) {
    MutableAttributes changed;
    changed.SetAttribute(key, value);
    Tree().GetPlayerByFaction(faction)->ModifyAttribute(changed.GetAttribute(key));
  };
  // Two players go for dominance, but the one in a coalition no longer wins by it, so only Ostrel
  // Bryx is worth a warning.
  tell(OstrelBryx, Attr::ActivatedDominance, Suits::Fox);
  tell(Wendrik, Attr::ActivatedDominance, Suits::Bird);
  tell(Wendrik, Attr::CoalitionWith, EbblingCompany);
  // The reason for the handover concerns the next seat: the company has lost a trade post and has
  // to respond.
  tell(EbblingCompany, Attr::EbblingLostTradePosts, std::vector{Tree().Clearings()[0]->ID()});
  while (RunUntil([&] { return Question() || curtain(); }, 60) && !curtain()) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  const SceneObject& told = KavonGenericPrompter::For(KavonModalScope::MenusModals)->Object();
  const std::string texts = textsBelow(told);
  EXPECT_THAT(inspection::FlawsBelow(told), IsEmpty());
  EXPECT_THAT(texts, HasSubstr("has lost a trade post: pass the device"));
  EXPECT_THAT(texts, HasSubstr("Ostrel Bryx goes for dominance, and wins if it rules three <sprite"));
  EXPECT_THAT(texts, Not(HasSubstr("Wendrik goes for dominance"))) << "It has formed a coalition";
}

TEST_F(Presentation, ASharedMatchThatIsContinuedShowsNoHandBeforeItsCurtain) {
  const auto settings = Settings({Person(OstrelBryx), Person(SkerraDynasties), Computer(FenlowAlliance)});
  ASSERT_TRUE(StartMatch(settings).Succeeded());
  // Returns the prompt itself, so that the same function serves as a condition and gives access to
  // Dismiss.
  const auto curtain = [] {
    IPrompt* prompt = shown(KavonModalScope::MenusModals);
    return prompt && prompt->TheySeenMe ? prompt : nullptr;
  };
  // The match is to be left at a special moment: a computer has the turn, yet a curtain is up
  // because a person has to decide something.
  const auto isTurnOfComputer = [&] {
    const EntityComponent* player = Tree().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
    return curtain() && player && IsComputer(*player);
  };
  while (RunUntil([&] { return Question() || curtain(); }, 60) && !isTurnOfComputer()) {
    if (curtain())
      curtain()->Dismiss();
    else
      AnswerAtRandom();
    RunFor(0.1);
  }
  ASSERT_TRUE(isTurnOfComputer());
  // Without resigning, the match stays among the saved games and can be continued below.
  const RoutineHandle leaving = Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_TRUE(RunUntil([&] { return leaving.Ended(); }));

  Restart();
  auto& saves = Finder::FindOrThrow<SaveMetaDataProvider>();
  // The client has been restarted, so the match is found again by its identifier, which the
  // settings have kept.
  const auto entry = saves.GetSaveForGame(settings->gameID);
  ASSERT_TRUE(entry);
  ASSERT_TRUE(StartMatch(GetSavedGameMatchInitData(saves.LoadDataFromMeta(*entry))).Succeeded());
  bool seen = false;
  // Looks at both hands each time RunUntil asks, until the curtain is up. So a hand that flashes
  // up for a single frame is noticed as well.
  const auto look = [&] {
    for (Factions faction : {OstrelBryx, SkerraDynasties}) seen |= seesHandOf(faction);
    return curtain() != nullptr;
  };
  ASSERT_TRUE(RunUntil(look, 60));
  EXPECT_FALSE(seen);
}

TEST_F(Presentation, CardsThatComeOneByOneAreReadOneAfterTheOther) {
  start();
  const double before = Clock::Main().Time();
  for (int card = 0; card < 3; ++card) {
    // The three requests come within a second. Each has to add its time to what is still left, for
    // if it merely started the time anew, the reading would end too early.
    TurnPace::Get().GiveTimeToRead(1);
    RunFor(0.3);
  }
  ASSERT_TRUE(RunUntil([] { return TurnPace::Get().Reading().Ended(); }, 20));
  // More than six seconds for three cards means over two seconds for each.
  EXPECT_GT(Clock::Main().Time() - before, 6);
}

TEST_F(Presentation, WhatWasDrawnCanBeReadBeforeTheDeviceChangesHands) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Person(SkerraDynasties)})).Succeeded());
  std::size_t cards = 0;
  double drawn = 0;
  // True only if the hand grew during the latest step, that is, right before the curtain or
  // question that ended it.
  bool justDrawn = false;
  std::set<std::string> lines;
  // Collects the sentences of the prompt line and notes when the hand last grew. RunUntil calls it
  // as its condition, so no change between two questions is missed.
  const auto goesOn = [&] {
    lines.insert(Finder::FindOrThrow<SelectionPromptRenderer>().promptText->Text());
    const EntityComponent& holder = *Tree().GetActiveLocalPlayer();
    const std::size_t now = holder.GetOne<NamedPilesData>().Find("Hand")->Children().size();
    if (now > cards) drawn = Clock::Main().Time(), justDrawn = true;
    cards = now;
    return Question() || shown(KavonModalScope::MenusModals);
  };
  for (int step = 0; step < 200 && RunUntil(goesOn, 60); ++step) {
    if (IPrompt* curtain = shown(KavonModalScope::MenusModals)) {
      // This is the case that the test is after: cards drawn in a real turn, followed by the
      // curtain without a question in between. The cards dealt in the setup don't count.
      if (justDrawn && Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) > 0) break;
      RunUntil([&] { return curtain->TheySeenMe; }, 5);
      curtain->Dismiss();
      RunUntil([] { return !shown(KavonModalScope::MenusModals); }, 5);
      // No hand is that large, so its first count isn't taken for a draw. From then on the real
      // number is stored.
      cards = 100;  // the next hand is that of another seat
    } else {
      AnswerAtRandom();
      RunFor(0.1);
    }
    justDrawn = false;
  }
  ASSERT_TRUE(justDrawn);
  EXPECT_GT(Clock::Main().Time() - drawn, 3);
  EXPECT_THAT(lines, testing::Contains("Look at your new cards. Your hand is about to be hidden."));
}

TEST_F(Presentation, TheSentenceAndTheMarkOfAComputersDeedComeWithItsMovement) {
  // The fixed seed gives the computer the same course of play each time, so that all three deeds
  // occur within the turns below.
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}, /*seed=*/3)).Succeeded());
  const Label& line = *Finder::FindOrThrow<SelectionPromptRenderer>().promptText;
  const auto isMarked = [](const KavonHinter* place) { return place->IsOn(Hints::Meant); };
  const auto piecesIn = [](const EntityComponent& clearing, KavonEntityFlags kind) {
    return std::ranges::count_if(clearing.Children(), [&](const EntityComponent* piece) {
      return Is(*piece, kind) && piece->GetAttributeValue(Attr::Faction) == SkerraDynasties;
    });
  };

  std::vector<std::ptrdiff_t> warriors, roosts;
  std::string deed;
  // Counts down the frames until the check. Set to 2, it reaches the check in the third frame from
  // then. Below zero it just runs on and checks nothing.
  int framesLeft = -1;
  std::set<std::string> seen;
  const auto watch = [&] {
    if (framesLeft-- == 0) {
      // The sentence and the mark are looked up shortly after the piece has moved in the tree, so
      // one that came much later would fail.
      EXPECT_THAT(line.Text(), HasSubstr(deed));
      EXPECT_TRUE(std::ranges::any_of(Scenes::Main().FindAll<KavonHinter>(), isMarked)) << deed;
      seen.insert(deed);
    }
    std::vector<std::ptrdiff_t> warriorsNow, roostsNow;
    for (const EntityComponent* clearing : Tree().Clearings()) {
      warriorsNow.push_back(piecesIn(*clearing, KavonEntityFlags::Warrior));
      roostsNow.push_back(piecesIn(*clearing, KavonEntityFlags::Building));
    }
    const auto sum = [](const auto& counts) { return std::reduce(counts.begin(), counts.end()); };
    // The total has to be compared before the next lines overwrite the old counts.
    const auto change = sum(warriorsNow) - sum(warriors);
    // Compares clearing by clearing: if (3, 0) becomes (2, 1), the total stays at 3 but the lists
    // differ, so somebody has moved.
    const bool hasMoved = std::exchange(warriors, warriorsNow) != warriorsNow;
    const bool hasBuilt = sum(roostsNow) > sum(std::exchange(roosts, roostsNow));
    // A falling number of warriors is a loss and no deed of this player. The setup, before the
    // first turn, is left out.
    if (Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) > 0 && (hasBuilt || (hasMoved && change >= 0))) {
      // A new building goes first, then a higher number of warriors. The same number in other
      // clearings is a move.
      deed = hasBuilt ? "builds a roost" : change > 0 ? "recruits" : "moves";
      framesLeft = 2;
    }
    return Question() != nullptr;
  };
  while (Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) < 7 && RunUntil(watch, 60)) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  // A set is sorted, so the order here is that of the alphabet and not that of play.
  EXPECT_THAT(seen, ElementsAre("builds a roost", "moves", "recruits"));
}

TEST_F(Presentation, WheneverAComputerScoresTheLineOrABannerSaysWhy) {
  const std::vector<Seat> seats = {Person(OstrelBryx), Computer(Wendrik), Computer(FenlowAlliance),
                                   Computer(EbblingCompany)};
  ASSERT_TRUE(StartMatch(Settings(seats)).Succeeded());
  const Label& line = *Finder::FindOrThrow<SelectionPromptRenderer>().promptText;
  std::vector<int> points(seats.size());
  int framesLeft = -1;
  std::set<std::string> reasons;
  const auto watch = [&] {
    // Set to 3 below, the countdown ends in the fourth frame after the score has risen. By then
    // the line or a banner must give the reason.
    if (framesLeft-- == 0) {
      const auto says = [&](const char* text) { return line.Text().find(text) != std::string::npos; };
      EXPECT_TRUE(bannerIsUp() || says("scores +") || says("revolts")) << line.Text();
      reasons.insert(bannerIsUp() ? "banner" : line.Text());
    }
    // Begins with the second seat, because the first one is the person's.
    for (std::size_t seat = 1; seat < seats.size(); ++seat) {
      const int now = Tree().GetPlayerByFaction(seats[seat].faction)->GetAttributeValue(Attr::VictoryPoints, 0);
      const bool isInBattle = Tree().Playmat()->GetOne<CombatInfoData>().InBattle();
      // Points won in a battle are left out. The exchange comes first in the condition, so the new
      // score is stored even then and isn't reported later.
      if (std::exchange(points[seat], now) < now && !isInBattle) framesLeft = 3;
    }
    return Question() != nullptr;
  };
  while (Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) < 12 && RunUntil(watch, 120)) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  // All banners count as one reason, so at least four different sentences have to be seen besides.
  // This keeps the test from passing when hardly anything is scored.
  EXPECT_THAT(reasons, testing::SizeIs(testing::Ge(5)));
}

TEST_F(Presentation, WhatAComputerDoesCanBeReadHoweverFastTheGameRuns) {
  const std::vector<Seat> seats = {Computer(OstrelBryx), Computer(EbblingCompany), Person(FenlowAlliance)};
  ASSERT_TRUE(StartMatch(Settings(seats)).Succeeded());
  const Label& line = *Finder::FindOrThrow<SelectionPromptRenderer>().promptText;
  // Adds up for how long each sentence stood on the line, in real seconds: the unscaled time
  // doesn't shrink when the game runs faster.
  std::map<std::string, double> seconds;
  ASSERT_TRUE(RunUntil([&] {
    if (line.Text().find("places") != std::string::npos) seconds[line.Text()] += Clock::Main().UnscaledDeltaTime();
    return Question() != nullptr;
  }));
  // Each() is also true for an empty map, so at least one sentence must have been seen.
  EXPECT_THAT(seconds, testing::SizeIs(testing::Ge(1)));
  EXPECT_THAT(seconds, testing::Each(testing::Pair(testing::_, testing::Ge(1))));
}

TEST_F(Presentation, ASentenceThatComesTwiceIsSeenToBeNew) {
  ASSERT_TRUE(StartMatch(Settings({Computer(OstrelBryx), Person(SkerraDynasties)})).Succeeded());
  auto& line = Finder::FindOrThrow<SelectionPromptRenderer>();
  ASSERT_TRUE(RunUntil([&] { return Tree().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer(); }));
  // From here on no messages of the match reach the line, so the two sentences of the test are the
  // only ones that change it.
  Finder::FindOrThrow<KavonMatchMessageConsumer>().Suspend();
  RunFor(5);
  std::vector<std::string> shown;
  for (int times = 0; times < 2; ++times) {
    line.Tell("Ostrel Bryx recruits.");
    RunUntil(
        [&] {
          // Notes a text only when it differs from the last one. Two equal sentences in a row
          // would look like one, unless the line is empty for a moment in between.
          if (shown.empty() || shown.back() != line.promptText->Text()) shown.push_back(line.promptText->Text());
          return false;
        },
        1);
  }
  // The first element is whatever stood there before the test spoke.
  EXPECT_THAT(shown, ElementsAre(testing::_, "Ostrel Bryx recruits.", "", "Ostrel Bryx recruits."));
  EXPECT_TRUE(line.lastDeeds->Object().ActiveInHierarchy());
  EXPECT_EQ(line.lastDeeds->Text(), "Ostrel Bryx recruits.") << "there is time to read both";
  Finder::FindOrThrow<KavonMatchMessageConsumer>().Resume();
  ASSERT_TRUE(RunToQuestion());
  RunFor(1);
  // When it is the player's own turn to choose, the earlier deeds are put away.
  EXPECT_FALSE(line.lastDeeds->Object().ActiveInHierarchy());
}

TEST_F(Presentation, EachTurnOfAComputerIsAnnounced) {
  const std::vector<Seat> seats = {Person(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance)};
  ASSERT_TRUE(StartMatch(Settings(seats)).Succeeded());
  std::vector<std::string> banners;
  const auto watch = [&] {
    // Looks for banners in each frame, because they come and go while the computers play. One that
    // stays up is noted once.
    for (const BannerBehaviour* banner : Scenes::Main().FindAll<BannerBehaviour>()) {
      const std::string text = banner->title->Text() + ". " + banner->message->Text();
      if (banners.empty() || banners.back() != text) banners.push_back(text);
    }
    return Question() != nullptr;
  };
  while (Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) < 3 && RunUntil(watch, 60)) {
    AnswerAtRandom();
    RunFor(0.1);
  }
  using testing::StartsWith;
  // Other banners may come in between, so only these three have to be among them.
  EXPECT_THAT(banners, testing::IsSupersetOf({StartsWith("Skerra Dynasties to play. Your turn is over."),
                                              StartsWith("Roosts score"), StartsWith("Fenlow Alliance to play. ")}));
}

TEST_F(Presentation, EverybodyAtASharedDeviceSeesTheBoardAfterAComputersTurn) {
  ASSERT_TRUE(StartMatch(Settings({Person(OstrelBryx), Computer(Wendbot), Person(SkerraDynasties)})).Succeeded());
  const auto curtain = [] {
    IPrompt* prompt = shown(KavonModalScope::MenusModals);
    return prompt && prompt->TheySeenMe ? prompt : nullptr;
  };
  // While a computer plays and no curtain is up, the computer counts as the active seat of the
  // device.
  const auto everybodyWatches = [&] { return !curtain() && IsComputer(*Tree().GetActiveLocalPlayer()); };
  // The condition is asked again after RunUntil, because that returns true for a question or a
  // curtain as well.
  while (RunUntil([&] { return Question() || curtain() || everybodyWatches(); }, 60) && !everybodyWatches()) {
    curtain() ? curtain()->Dismiss() : AnswerAtRandom();
    RunFor(0.1);
  }
  ASSERT_TRUE(everybodyWatches());

  const int turn = Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0);
  const auto isOver = [&] { return Tree().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0) != turn; };
  while (RunUntil([&] { return Question() || curtain() || isOver(); }, 60) && !isOver()) {
    curtain() ? curtain()->Dismiss() : AnswerAtRandom();
    RunFor(0.1);
  }
  ASSERT_TRUE(isOver());
  const double before = Clock::Main().UnscaledTime();
  ASSERT_TRUE(RunUntil(curtain, 10));
  // The curtain has to come, but not in the first two seconds, so that everybody can see what the
  // computer has left on the board. The real time counts, whatever the speed of the game.
  EXPECT_GT(Clock::Main().UnscaledTime() - before, 2);
}

// The rules run far ahead of the screen when only computers play, so the test hears whole matches without showing them.
TEST_F(Presentation, TheClientKnowsEverySequenceAndEffectThatTheRulesSend) {
  std::set<std::string> sequences, effects;
  const std::vector<Seat> tables[] = {
      {Computer(OstrelBryx), Computer(SkerraDynasties), Computer(FenlowAlliance), Computer(Wendrik)},
      {Computer(VessaCult), Computer(EbblingCompany), Computer(Wendrik), Computer(SecondWendrik)},
      {Computer(MechanicalOstrel), Computer(ElectricSkerra), Computer(AutomatedAlliance), Computer(Wendbot)},
      // These are played only if no match has had a turmoil yet.
      {Computer(SkerraDynasties), Computer(OstrelBryx)},
      {Computer(SkerraDynasties), Computer(FenlowAlliance)},
      {Computer(SkerraDynasties), Computer(VessaCult), Computer(OstrelBryx)},
      {Computer(SkerraDynasties), Computer(EbblingCompany), Computer(FenlowAlliance)},
  };
  for (const std::vector<Seat>& seats : tables) {
    // The big tables come first. A smaller one is played just when none of the matches before it
    // had a turmoil, which saves time.
    if (seats.size() < 4 && sequences.contains("Turmoil")) break;
    Restart();
    // The subscription lives for one round of the loop, since Restart() ends the session that it
    // listens to.
    const Subscription hearing = SessionProvider::Find().AddListener<SequenceMessage>([&](const SequenceMessage& sent) {
      if (const auto* begun = dynamic_cast<const StartSequence*>(sent.msg.get())) sequences.insert(begun->name);
      const auto* played = dynamic_cast<const EffectPlayed*>(sent.msg.get());
      // An effect arrives wrapped in another message. Both casts give null for a message of
      // another kind, which is then passed over.
      const auto* shown = played ? dynamic_cast<const KavonPlayFX*>(played->effectMessage.get()) : nullptr;
      if (shown) effects.insert(shown->fxName);
    });
    const auto settings = Settings(seats);
    // A low score ends the match sooner.
    settings->scoreToWin = 20;
    ASSERT_TRUE(StartMatch(settings).Succeeded());
    // Nothing is shown from now on, but the messages still arrive, so the listener hears them and
    // the queue learns that the game is over.
    Finder::FindOrThrow<KavonMatchMessageConsumer>().Suspend();
    ASSERT_TRUE(RunUntil([] { return Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd(); }));
  }

  // If the rules spelled one of these names differently, its banner would be lost without an error.
  EXPECT_THAT(sequences, testing::IsSupersetOf({"PlayerTurn", "SetupWarriors", "BirdsongLumber", "Turmoil", "Revolt",
                                                "SkerraEveningScore", "EscalatedDaylight", "MechanicalOstrelBuild",
                                                "MechanicalOstrelEveningScore"}));
  // Makes sure that the matches were rich enough, for an empty set would pass the next check
  // without proving anything.
  EXPECT_GT(effects.size(), 30u);
  // Drops the names that have a look, so those that remain are the ones the client doesn't know.
  std::erase_if(effects, FindEffectLook);
  EXPECT_THAT(effects, IsEmpty()) << "They need a row in effect_looks.cpp";

  // These need no command of their own, because their moves and effects show everything.
  const std::set<std::string> generic = {"Aid",
                                         "BattleExtraHits",
                                         "ClaimDominance",
                                         "CompleteQuest",
                                         "CraftCard",
                                         "CraftExhaust",
                                         "Dawnfight",
                                         "DayLabor",
                                         "DiscardOrderCard",
                                         "DrawOrderCard",
                                         "Dusktrek",
                                         "EstablishTradePost",
                                         "Explore",
                                         "Favor",
                                         "FearTheFaithful",
                                         "FieldHospital",
                                         "FormCoalition",
                                         "GeneralEvent",
                                         "Handpeek",
                                         "Hideout",
                                         "Landtithe",
                                         "Mobilize",
                                         "MovePieces",
                                         "Organize",
                                         "OutrageHandUpdate",
                                         "PlayDominance",
                                         "PostResolveAbility",
                                         "ProduceLumber",
                                         "Pursesnatch",
                                         "Recruit",
                                         "RefillDeckFromDiscard",
                                         "Repair",
                                         "Sacrifice",
                                         "ScorchedEarth",
                                         "SetOutcast",
                                         "Setup",
                                         "SkerraLeaderSelected",
                                         "SpendBirdForAction",
                                         "SpreadSympathy",
                                         "Steal",
                                         "Train",
                                         "Twindraw",
                                         "WendrikDamage"};
  std::erase_if(sequences, [&](const std::string& name) {
    // A name without a command of its own gives a KavonGenericSequence. Such a name passes only if
    // it is listed above, so a new sequence of the rules or a misspelt one remains and fails the
    // test.
    const auto command = SequenceCommands().Create({}, name, nullptr, {}, false);
    // With a reference to the object, typeid gives the class that was really created and not the
    // declared one.
    const SequenceCommand& looks = *command;
    return typeid(looks) != typeid(KavonGenericSequence) || generic.contains(name);
  });
  EXPECT_THAT(sequences, IsEmpty());
}

}  // namespace
}  // namespace client::match
