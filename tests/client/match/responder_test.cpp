/*
 * Puts questions of its own to the table of a started match and checks what is answered, what
 * glows and which prompts stay open. The fixture installs its commands and an answer writer before
 * the match starts, then withdraws the first question of the match. Questions are put with
 * offer(), which empties the recorded answers first, or with ask(), which also lets time pass.
 * Input comes from scripted mouse, keys and fingers, or goes straight to the responder. Answers
 * arrive as JSON text in one vector, so tests look for entity IDs in them.
 */
#include "client/match/selection/responder.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/match/camera/camera_control.h"
#include "client/match/data/piece_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/hud/reveal_button.h"
#include "client/match/input/draggable_card.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/prompt_commands.h"
#include "client/match/sequences/reveals.h"
#include "client/match/sequences/watching.h"
#include "client/match/shop/shop.h"
#include "client/match/views/local_player_views.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/views/view_manager.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cheat_utils.h"
#include "game/content/ability_ids.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/lessons/tutorial_constants.h"
#include "game/match/kavon_match.h"
#include "game/records/hints.h"
#include "platform/app.h"
#include "platform/scene/camera.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "support/client/client_match_test.h"
#include "support/client/ear.h"
#include "support/player/audit.h"

namespace client::match {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAreArray;
using Ids = std::vector<EntityID>;

// Keeps the answers instead of passing them on, so the match doesn't move on by itself after one
// and the next question is again the test's.
struct Answers : Component, IAnswerWriter {
  void WriteAnswer(Value message) override { sent.push_back(JSON::ToJSON(message)); }
  std::vector<std::string> sent;
};

// What Traced commands went through, in order. It stays empty if a question was answered without
// its command being entered.
std::vector<std::string> stages;
// While this is above 0, a Traced command takes that many seconds to leave. The constructor sets
// it back for each test.
double secondsToLeave = 0;

Steps<Wait> lastFor(double seconds) { co_yield Seconds{seconds}; }

struct Traced final : BasicEntityListSelectionCommand {
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;
  void enterNode() override {
    stages.push_back("enter");
    BasicEntityListSelectionCommand::enterNode();
  }
  CommandPtr exitNode() override {
    stages.push_back("exit");
    // Null means that there is nothing to wait for. Otherwise the next step may be shown only when
    // the returned command has ended.
    return secondsToLeave > 0 ? AsCommand(lastFor(secondsToLeave)) : nullptr;
  }
};

// Picks in a prompt that needs a confirming press, in contrast to kinds such as
// "SelectFromDiscard", where one click on a card answers.
struct PickPieces final : PickManyCommand {
  using PickManyCommand::PickManyCommand;
  void enterNode() override {
    offerEntities();
    ask(KavonModalScope::PlaymatSelections);
  }
};

// Differs from PickPieces only in the names it hands to ask(), with which the prompt counts as one
// that offers something to gain.
struct PickPresent final : PickManyCommand {
  using PickManyCommand::PickManyCommand;
  void enterNode() override {
    offerEntities();
    ask(KavonModalScope::PlaymatSelections, {"WendrikItemSelection", "AidTake"});
  }
};

// The table of a real match, at which the test asks the questions and takes the answers.
class Responder : public ClientMatchTest {
 protected:
  Responder() {
    // These two are globals and would otherwise carry over from the test before.
    stages.clear();
    secondsToLeave = 0;
    SelectionCommands::Register<Traced>("TestTraced");
    SelectionCommands::Register<PickPieces>("TestPieces");
    SelectionCommands::Register<PickPresent>("TestPresent");
    SceneObject& desk = Scenes::Main().Active().Create("Answers");
    // The writer is made before the match starts. It has to outlive the scenes that change then,
    // and carries the tag by which the finder looks for it.
    Scenes::Main().Persist(desk);
    desk.SetTag(Finder::Tag);
    // Points into the component, so it holds as long as the persisted object does.
    answers = &desk.Add<Answers>().sent;
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
    RunToQuestion();
    // Withdraws the match's own question, so that nothing glows or takes input except what a test
    // offers.
    Selection::Get().EndOffer();
    settle();
    // Taken once. A card that gets into the hand later isn't in this list, by which one test tells
    // the new card from the old ones.
    for (const EntityComponent* card : Tree().GetPlayerPile(0, "Hand")->Children()) hand.push_back(card->ID());
    for (const EntityComponent* each : Tree().Clearings()) clearings.push_back(each->ID());
  }

  static KavonSelectionResponder& responder() { return KavonSelectionResponder::Get(); }
  // Enough for a question to appear or an answer to go out in these tests. Those about haste use
  // shorter spans with RunFor() instead, and many that work by keys in a prompt wait a second
  // more.
  void settle() { RunFor(0.6); }

  static std::shared_ptr<EntityListTargetInformation> step(Ids targets, std::string kind, int most = 1,
                                                           int least = -1) {
    const auto made = std::make_shared<EntityListTargetInformation>();
    made->validTargets = std::move(targets);
    made->numberToSelect = most;
    made->minimumToSelect = least;
    // Set whatever the test wants. The way out of a question that may be declined comes from the
    // request around the step, as offer() builds it.
    made->forced = true;
    made->overrideKind = std::move(kind);
    return made;
  }
  void offer(std::shared_ptr<SelectionMessage> request) {
    // Has to come before the question: one that answers itself does so while it is being offered
    // or settled, and that answer must be kept.
    answers->clear();
    Execute(SelectionOffer(std::move(request)));
  }
  void ask(std::shared_ptr<SelectionMessage> request) {
    offer(std::move(request));
    settle();
  }
  // Asks for this step only. Unless it is forced, the rules name a button that leaves it.
  void ask(std::shared_ptr<TargetInformation> only, bool forced) {
    offer(std::move(only), forced);
    settle();
  }
  void offer(std::shared_ptr<TargetInformation> only, bool forced) {
    const auto request = std::make_shared<SelectionWithTargetsRequired>();
    const EntityID source = Tree().Playmat()->ID();
    // The playmat serves as a first choice that is skipped through ignoreFirst, so the step under
    // it is what the player meets at once.
    request->targetMap[source] = {std::move(only)};
    const auto attributes = std::make_shared<MutableAttributes>();
    if (!forced)
      attributes->SetAttribute(KavonAttributes::StepTwoSelectionPhaseButton, {{source, PhaseButtonTypes::Cancel}});
    request->attributes = attributes;
    request->ignoreFirst = true;
    request->forced = forced;
    offer(request);
  }
  // Asks for one of the entities, and then for the steps in `then`, if any.
  void askFirst(const Ids& firsts, TargetSteps then) {
    offerFirst(firsts, std::move(then));
    settle();
  }
  // All the first choices lead to the same steps. With none, the first choice is already the whole
  // answer. The first step is a Traced one, so showing and leaving it is noted in stages.
  void offerFirst(const Ids& firsts, TargetSteps then) {
    const auto request = std::make_shared<SelectionWithTargetsRequired>();
    for (const EntityID& first : firsts) request->targetMap[first] = then;
    request->targetType = "TestTraced";
    offer(request);
  }

  // A card in a prompt is a copy with an ID of its own. RealID() leads back to the card it was
  // made from, so tests can compare with hand wherever the cards are shown.
  static Ids glowing() {
    Ids ids;
    for (const Sighted& seen : ChoosableOnScreen())
      if (seen.glows) ids.push_back(RealID(*seen.entity));
    return ids;
  }
  static vec2 pointOf(const std::function<bool(const Sighted&)>& wanted) {
    for (const Sighted& seen : ChoosableOnScreen())
      if (wanted(seen)) return seen.point;
    // Throwing lets a test state that a button isn't there, with EXPECT_THROW around press().
    throw std::runtime_error("It can't be reached on the screen");
  }
  static vec2 pointOf(EntityID id) {
    return pointOf([&](const Sighted& seen) { return seen.glows && RealID(*seen.entity) == id; });
  }
  // The argument only makes room for a chain of script calls, which is evaluated before the body.
  // What runs is the platform's script, to which these calls have added.
  void play(InputScript&) {
    Platform::Main().RunScript();
    settle();
  }
  void click(EntityID id) { play(Platform::Main().Script().Click(pointOf(id))); }
  void press(const std::string& word) {
    play(Platform::Main().Script().Click(
        pointOf([&](const Sighted& seen) { return seen.Says(word) && seen.object->FindAbove<AnyPromptBehaviour>(); })));
  }
  static auto names(EntityID id) { return HasSubstr(id.ToString()); }
  // Copies the first piece in a pile of seat 1 into the clearing with the given index and returns
  // the copy's ID. Only the client's tree gets the piece. The rules know nothing of it, which is
  // enough for questions that the test asks itself.
  EntityID placeRivals(const char* pile, std::size_t clearing) const {
    const EntityComponent& spare = *Tree().GetPlayerPile(1, pile)->Children()[0];
    EntityComponent& piece =
        Tree().CreateTemporaryEntity(spare.EntityName(), spare.Attributes(), spare.OwningPlayerID());
    Tree()[clearings[clearing]].AddChild(piece);
    return piece.ID();
  }

  std::vector<std::string>* answers;
  Ids hand, clearings;
};

TEST_F(Responder, ADominanceCardIsChosenInTheShopWhichStaysOpenUntilThen) {
  Ids open;
  // A card that goes to the dominance pile leaves the deck, so the first card of the deck is
  // another one in the next round.
  while (open.size() < 2) {
    EntityComponent& card = *Tree().GetPlaymatPile("Deck")->Children()[0];
    Tree().GetPlaymatPile("DominanceArea")->AddChild(card);
    open.push_back(card.ID());
  }
  ask(step(open, "ChooseDominance"), true);
  click(open[0]);
  EXPECT_THAT(*answers, ElementsAre(names(open[0])));
  EXPECT_THAT(OpenPrompts(), IsEmpty());

  ask(step(open, "ChooseDominance"), true);
  // The question is forced, so the shop offers no way to close it, and Escape must leave both
  // cards on offer.
  EXPECT_TRUE(std::ranges::none_of(ChoosableOnScreen(), [](const Sighted& seen) { return seen.Says("close"); }));
  play(Platform::Main().Script().Stroke(platform::Key::Escape));
  EXPECT_THAT(glowing(), UnorderedElementsAreArray(open));
  click(open[1]);
  EXPECT_THAT(*answers, ElementsAre(names(open[1])));
}

TEST_F(Responder, TheShopOffersToClaimACardWhileThatIsPossible) {
  const std::vector<EntityComponent*> abilities = Tree().GetActiveLocalPlayer()->GetOne<AbilityData>().Abilities();
  const EntityID claim = (*std::ranges::find(abilities, "ClaimDominanceAbility", &EntityComponent::EntityName))->ID();
  const auto offersIt = [] {
    return std::ranges::any_of(ChoosableOnScreen(), [](const Sighted& seen) { return seen.Says("claim a card"); });
  };
  // Opens the shop once. It stays open from one question to the next, so the button has to come
  // and go with what the current question offers.
  Scenes::Main().FindAll<ShopButton>().at(0)->Event_Show();
  askFirst({hand[0]}, {});
  EXPECT_FALSE(offersIt());
  askFirst({hand[0], claim}, {});
  EXPECT_TRUE(offersIt());
  press("claim a card");
  EXPECT_THAT(*answers, ElementsAre(names(claim)));
  EXPECT_THAT(OpenPrompts(), IsEmpty());
}

TEST_F(Responder, TheFirstCancelClearsTheChoiceAndTheSecondGoesBack) {
  // The version rises each time a step is left. At each check below, the difference equals the
  // exits so far: 1 for the card, 2 and 3 for the two cancels, 4 for the advance.
  const std::uint64_t start = responder().Version();
  const Ids targets{clearings[0], clearings[1], clearings[2]};
  askFirst({hand[0], hand[1]}, {step(targets, "TestTraced", 2)});
  click(hand[0]);
  click(targets[0]);
  // Two targets are wanted, so after the first the step stays open and the chosen one stops
  // glowing.
  EXPECT_THAT(glowing(), UnorderedElementsAreArray({targets[1], targets[2]}));

  EXPECT_TRUE(responder().AttemptCancel());
  EXPECT_FALSE(responder().AttemptCancel()) << "Its command is over";
  settle();
  EXPECT_EQ(responder().Version() - start, 2u);
  // All three glow again and the card is still chosen: the first cancel has shown the same step
  // afresh instead of going back to the hand.
  EXPECT_THAT(glowing(), UnorderedElementsAreArray(targets));

  EXPECT_TRUE(responder().AttemptCancel());
  settle();
  EXPECT_EQ(responder().Version() - start, 3u);
  EXPECT_THAT(glowing(), UnorderedElementsAreArray({hand[0], hand[1]}));

  // Advancing answers the question, so a card submitted right after it comes too late and must not
  // give a second answer.
  EXPECT_TRUE(responder().AttemptAdvance());
  EXPECT_FALSE(responder().AttemptSubmitSelection(hand[0]));
  settle();
  EXPECT_EQ(responder().Version() - start, 4u);
  EXPECT_THAT(stages, ElementsAre("enter", "exit", "enter", "exit", "enter", "exit", "enter", "exit"));
  EXPECT_EQ(answers->size(), 1u);
  EXPECT_THAT(glowing(), IsEmpty());
}

TEST_F(Responder, OnlyASingleChoiceThatCannotBeDeclinedAnswersItself) {
  const struct {
    Ids offered;
    bool forced, answersItself;
  } cases[] = {{{hand[0]}, true, true},
               {{UndoAbilityID()}, true, true},
               {{hand[0]}, false, false},
               {{hand[0], UndoAbilityID()}, true, false}};
  // A lone choice in a forced question is made for the player, even if it is the undo. A second
  // choice or a way to decline prevents that. Where it happens, the command is never entered and
  // stages stays empty.
  for (const auto& [offered, forced, answersItself] : cases) {
    stages.clear();
    ask(step(offered, "TestTraced"), forced);
    EXPECT_EQ(answers->size(), answersItself ? 1u : 0u);
    EXPECT_EQ(stages.empty(), answersItself);
  }
}

TEST_F(Responder, CardsAreChosenAndPutBackUntilThereAreEnough) {
  ask(step(hand, "", 2), true);
  // Card 2 is chosen and put back, then card 1 is chosen. One of two is not enough for an answer.
  for (const int card : {2, 2, 1}) click(hand[card]);
  EXPECT_THAT(*answers, IsEmpty());
  click(hand[0]);
  // The IDs stand in the order of choosing, card 1 before card 0, and not in that of the hand.
  EXPECT_THAT(*answers, ElementsAre(HasSubstr(hand[1].ToString() + "\",\"" + hand[0].ToString())));

  // The undo needs no further choice, though the rules ask for two.
  ask(step({hand[0], hand[1], hand[2], UndoAbilityID()}, "", 2), true);
  click(hand[2]);
  EXPECT_TRUE(responder().AttemptSubmitSelection(UndoAbilityID()));
  // The undo comes first, and the place after it goes to hand[0], not to hand[2], which had been
  // clicked before.
  EXPECT_THAT(*answers, ElementsAre(HasSubstr(UndoAbilityID().ToString() + "\",\"" + hand[0].ToString())));
}

TEST_F(Responder, ADraggedCardIsPlayedAboveTheGutterOrOnItsTarget) {
  InputScript& script = Platform::Main().Script();
  askFirst({hand[0], hand[1]}, {});
  const Ear ear;
  // The two drops end at heights of 208.8 and 223.2 out of 720. The first counts as laying the
  // card down again, the second as playing it, so the limit lies between 29 and 31 percent.
  play(script.Drag(pointOf(hand[0]), {640, 0.29f * 720}));
  EXPECT_THAT(*answers, IsEmpty());
  EXPECT_THAT(ear.heard, ElementsAre("Select", "Piece")) << "taken up, and laid down";
  play(script.Drag(pointOf(hand[0]), {640, 0.31f * 720}));
  EXPECT_THAT(*answers, ElementsAre(names(hand[0])));

  // Asked only to learn where the clearing is on the screen, since pointOf() finds nothing but
  // what glows.
  ask(step({clearings[0], clearings[1]}, ""), true);
  const vec2 target = pointOf(clearings[1]);
  askFirst({hand[0], hand[1]}, {step({clearings[0], clearings[1]}, "TestTraced")});
  const vec2 place = pointOf(hand[1]);
  stages.clear();
  play(script.Drag(place, {640, 715}, 40));
  // Taking the card up leaves the first step and enters that of the clearings. Dropping it where
  // nothing takes it leaves that one and enters the first again.
  EXPECT_THAT(stages, ElementsAre("exit", "enter", "exit", "enter"));
  EXPECT_EQ(pointOf(hand[1]), place);
  play(script.Drag(place, target, 40));
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), names(clearings[1]))));
  EXPECT_THAT(Leftovers({}), IsEmpty());

  // A card may be dropped a little beside its target. A click has to hit it.
  const SceneObject& clearing = ViewManager::Get().ViewFor(clearings[1]).Object();
  const vec2 beside = Camera::Main()->WorldToScreen(TransformOf(clearing).Position() + vec3(0, 0, -1.1f));
  askFirst({hand[1]}, {step({clearings[0], clearings[1]}, "")});
  // The card comes down 1.1 units beside the middle of the clearing and is still accepted. A click
  // at the very same point, in the question after this one, is not.
  play(script.Drag(place, beside, 40));
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), names(clearings[1]))));
  ask(step({clearings[0], clearings[1]}, ""), true);
  play(script.Click(beside));
  EXPECT_THAT(*answers, IsEmpty());
}

TEST_F(Responder, ACardThatAClickHasChosenCanBeDraggedToItsTargetOrBack) {
  InputScript& script = Platform::Main().Script();
  const Ids targets{clearings[0], clearings[1]};
  askFirst({hand[0], hand[1]}, {step(targets, "TestTraced")});
  const vec2 place = pointOf(hand[1]);
  // The click chooses the card, and the small drag of 30 pixels after it must leave it chosen.
  // Otherwise no clearing would glow and the next pointOf() would throw.
  play(script.Click(place).Wait(5).Drag(place, place + vec2(30, 0)));
  const vec2 target = pointOf(clearings[1]);
  play(script.Drag(place, {640, 715}, 40));
  // Dragged to a place that takes nothing, the chosen card goes back and both cards are on offer
  // again.
  EXPECT_THAT(glowing(), UnorderedElementsAreArray({hand[0], hand[1]}));
  click(hand[1]);
  play(script.Drag(place, target, 40));
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), names(clearings[1]))));
}

TEST_F(Responder, AChoiceClicksOnceHoweverItIsMade) {
  const struct {
    const char* what;
    Ids offered;
    const char* kind;
  } questions[] = {{"a clearing", {clearings[0], clearings[1]}, ""},
                   {"a card of the hand", hand, ""},
                   {"a card in a prompt", hand, "SelectFromDiscard"}};
  InputScript& script = Platform::Main().Script();
  // The mouse goes first, because the key pressed at the start of the second round changes the way
  // of input for all that follows.
  for (const bool byKeys : {false, true}) {
    if (byKeys) play(script.Stroke(Key::Left));
    for (const auto& [what, offered, kind] : questions) {
      SCOPED_TRACE(std::string(what) + (byKeys ? " by Return" : " by the mouse"));
      ask(step(offered, kind), true);
      // Leaves time enough that the press isn't put down to haste and ignored, as happens shortly
      // after a question appears.
      RunFor(1);
      // Made anew when the question is already there, so it hears the sounds of the choice and not
      // those of the question's arrival.
      const Ear ear;
      play(byKeys ? script.Stroke(Key::Return) : script.Click(pointOf(offered[0])));
      EXPECT_EQ(answers->size(), 1u);
      EXPECT_THAT(ear.heard, ElementsAre("Button"));
    }
  }
}

TEST_F(Responder, ADragThatAnotherDeviceEndsPlaysNothing) {
  InputScript& script = Platform::Main().Script();
  // Presses or releases the button by itself. Drag() would do both, but here a key has to come
  // between them.
  const auto hold = [](bool down) {
    return [down](InputState& input) {
      down ? input.mouseButtons.Press(InputState::MouseButton::Left)
           : input.mouseButtons.Release(InputState::MouseButton::Left);
    };
  };
  askFirst({hand[0], hand[1]}, {});
  const vec2 place = pointOf(hand[0]);
  // Ends at a height of 400, well above the limit for playing a card, so a plain release here
  // would have given an answer.
  script.Move(place).Do(hold(true)).Move({640, 300}).Move({640, 400}).Wait(2);
  play(script.Stroke(Key::Tab).Wait(2).Do(hold(false)).Wait(20));
  EXPECT_THAT(*answers, IsEmpty());
  EXPECT_EQ(pointOf(hand[0]), place);
}

TEST_F(Responder, AStepIsShownOnlyOnceTheLastHasEnded) {
  // Longer than the 0.6 seconds that ask() waits. After the second question the first command is
  // still leaving, so the second isn't entered and takes no input. Half a second later, 1.1
  // seconds have passed and it is.
  secondsToLeave = 1;
  ask(step({hand[0], hand[1]}, "TestTraced"), true);
  ask(step({hand[1], hand[2]}, "TestTraced"), true);
  EXPECT_THAT(stages, ElementsAre("enter", "exit"));
  EXPECT_FALSE(responder().AttemptSubmitSelection(hand[1]));
  RunFor(0.5);
  EXPECT_THAT(stages, ElementsAre("enter", "exit", "enter"));
  EXPECT_TRUE(responder().AttemptSubmitSelection(hand[1]));
}

TEST_F(Responder, ThePromptOfABuildingPointsAtItsClearing) {
  const auto request = std::make_shared<ArchetypeCustomChoiceRequired>();
  const auto sawmill = std::make_shared<MutableAttributes>();
  sawmill->SetAttribute(KavonAttributes::BuildingType, BuildingTypes::Sawmill);
  request->kind = "OstrelBuildingSelection";
  request->buttons = {sawmill};
  request->sourceEntity = clearings[4];
  ask(request);
  const auto* mark = Scenes::Main().FindAll<EntityPositionPromptBehaviour>().at(0);
  Transform& clearing = TransformOf(ViewManager::Get().ViewFor(clearings[4]));
  // The camera moves while the prompt is open, so the mark has to follow: within one pixel
  // sideways of the clearing, and more than 30 above it.
  for (const float height : {40.0f, 25.0f}) {
    CameraControlProvider::Get().Place({{0, 0}, height});
    RunFor(0.1);
    const vec2 seen = Camera::Main()->WorldToScreen(clearing.Position());
    EXPECT_NEAR(TransformOf(*mark).Position().x, seen.x, 1);
    EXPECT_GT(TransformOf(*mark).Position().y, seen.y + 30);
  }
}

TEST_F(Responder, KeysBeginAtNoRevoltAgainstAPartner) {
  // A first key stroke switches to control by keys. Only then does a new question put the
  // selection somewhere, which the tests about keys depend on.
  play(Platform::Main().Script().Stroke(Key::Left));
  const EntityID shared = Tree()[placeRivals(EntityNames::WarriorArea, 0)].Parent()->ID();
  const auto begins = [&](const Ids& offered) {
    ask(step(offered, "RevoltSelection"), false);
    const auto* view = EventSystem::Current()->Selected()->FindAbove<EntityView>();
    // Empty when the selection is on something other than an entity, such as the button in the
    // corner.
    return view ? view->EntityId() : EntityID();
  };
  EXPECT_EQ(begins({shared, clearings[5]}), shared);
  // The change is made in the rules. With both clearings on offer, the keys now begin at the other
  // one.
  Rules().Run(MatchThread::Cheats, ChangeAttribute(*Rules().GetPlayerForFaction(Factions::SkerraDynasties),
                                                   KavonAttributes::CoalitionWith, Factions::OstrelBryx));
  EXPECT_EQ(begins({shared, clearings[5]}), clearings[5]);
  // Now the shared clearing is the only one on offer. The keys begin at the button that declines,
  // and Tab still leads to the clearing.
  begins({shared});
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "PhaseButton");
  play(Platform::Main().Script().Stroke(Key::Tab));
  EXPECT_EQ(EventSystem::Current()->Selected()->FindAbove<EntityView>()->EntityId(), shared) << "who means it finds it";
}

TEST_F(Responder, KeysBeginWhereNoOutrageCostsACard) {
  play(Platform::Main().Script().Stroke(Key::Left));
  for (const bool costs : {false, true}) {
    MutableAttributes hint;
    hint.SetAttribute(KavonAttributes::WillCauseOutrage, costs);
    const auto destination = step({clearings[0], clearings[1]}, "");
    // Only the first clearing gets a hint. When it would cost a card, the selection begins at the
    // second one, which is why costs can serve as the index below.
    destination->attributes =
        KavonHintUtils::HintAttributesFrom({{clearings[0], std::make_shared<ReadOnlyAttributes>(hint)}});
    ask(destination, true);
    EXPECT_EQ(EventSystem::Current()->Selected()->FindAbove<EntityView>()->EntityId(), clearings[costs]);
  }
}

TEST_F(Responder, KeysBeginAtAPartnerWhereOneMustBeAttacked) {
  play(Platform::Main().Script().Stroke(Key::Left));
  KavonPlayerEntity& partner = *Rules().GetPlayerForFaction(Factions::SkerraDynasties);
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  for (const int clearing : {0, 3}) {
    // The first warrior has left the area by the second round, so front() gives another one, and
    // two different warriors are offered.
    Entity& warrior = *partner.warriorArea->Children().front();
    KavonBoardNode& place = *Rules().playmat->board->GetEntityWithIndex(clearing);
    Rules().Run(MatchThread::Cheats, Make<Move>(warrior, place, Rules()));
    request->targetMap[warrior.entityID] = {};
  }
  Rules().Run(MatchThread::Cheats, ChangeAttribute(partner, KavonAttributes::CoalitionWith, Factions::OstrelBryx));
  // The moves were made in the rules. The client's tree has to catch up before a question names
  // these warriors.
  RunFor(2);
  request->targetType = "TestTraced";
  request->forced = true;
  request->prompt = std::make_shared<LocalizableTextVariables>(SkerraPrompts::Resolve(DecreeTypes::Battle));
  ask(request);
  // Both warriors belong to the partner and the question is forced, so the keys must begin at a
  // target, though a partner is passed over where there is something else.
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "key_target");
}

TEST_F(Responder, WhoeverOnlyTapsReturnBuysNoService) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  const auto request = std::make_shared<ArchetypeCustomChoiceRequired>();
  request->kind = "BuyEbblingService";
  request->forced = false;
  for (const auto service : {EbblingService::HandCard, EbblingService::Riverboats, EbblingService::Mercenaries}) {
    const auto button = std::make_shared<MutableAttributes>();
    button->SetAttribute(KavonAttributes::EbblingService, service);
    button->SetAttribute(KavonAttributes::Cost, 4);
    // The hand card is shown but can't be bought, so at most the other two services can be chosen.
    button->SetAttribute(KavonAttributes::Disabled, service == EbblingService::HandCard);
    request->buttons.push_back(button);
  }
  // The lesson keeps the prompt open while it explains the services.
  TutorialEffects& lesson = TutorialEffects::Get();
  const auto keeping = Execute(lesson.Play(
      {.kind = TutorialStepKind::DisableClientAction, .id = 1, .name = TutorialConstants::CloseBuyEbblingServices}));
  ask(request);
  const auto telling =
      Execute(lesson.Play({.id = 2, .text = std::make_shared<LocalizableText>("ftt.service.intro.1")}));
  RunFor(1);
  // While the explanation is on, Return may at most have to do with the explanation. It must not
  // reach the service behind it and open a dialog.
  play(keys.Stroke(Key::Return));
  ASSERT_THAT(DialogsOnScreen(), IsEmpty());
  // Ends the step with ID 1, the one that held the prompt open, so from here on it can be left.
  const auto ending = Execute(lesson.Play({.kind = TutorialStepKind::HideTutorialAction, .id = 1}));
  RunFor(1);
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "Cancel") << "a price may be paid for good";
  // It takes a deliberate step away from Cancel before Return gives an answer.
  play(keys.Stroke(Key::Up));
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("1")));
}

TEST_F(Responder, KeysLeadFromTheHandToTheBoardAndIntoPrompts) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(platform::Key::Left));
  askFirst({hand[1]}, {step({clearings[0], clearings[1]}, "")});
  settle();
  // The first Return takes the only card, which leads to the clearings. Right goes on from the
  // first clearing to the second, and the next Return sends both choices.
  play(keys.Stroke(platform::Key::Return));
  play(keys.Stroke(platform::Key::Right));
  play(keys.Stroke(platform::Key::Return));
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), names(clearings[1]))));

  ask(step(hand, "SelectFromDiscard"), false);
  RunFor(1);
  const SceneObject& prompt = Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0)->Object();
  // Return here puts the prompt aside, and the selection has to go along to the button that brings
  // it back. After that, Right leads from the first card to the second.
  EventSystem::Current()->Select(FindChild(prompt, "Panel/PutAside"));
  play(keys.Stroke(platform::Key::Return));
  EXPECT_EQ(EventSystem::Current()->Selected(), FindChild(prompt, "Aside/Return"));
  play(keys.Stroke(platform::Key::Return));
  play(keys.Stroke(platform::Key::Right));
  play(keys.Stroke(platform::Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(hand[1])));
}

TEST_F(Responder, ByKeysWhoeverHasPickedEnoughConfirmsNext) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  ask(step({hand[0], hand[1]}, "TestPieces"), false);
  // The first press picks a card, after which the selection goes to the confirming button. The
  // second comes too soon after it and must not confirm.
  play(keys.Stroke(Key::Return).Wait(20).Stroke(Key::Return));
  EXPECT_THAT(*answers, IsEmpty()) << "the second press of a slow double press";
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(hand[0])));

  // Up to three may be picked, but only one is offered. Once it is picked, the keys have nothing
  // left to pick and go to confirm.
  ask(step({hand[1]}, "TestPieces", 3), false);
  RunFor(1);
  play(keys.Stroke(Key::Return));
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(hand[1]))) << "there are no more";

  ask(step({hand[0], hand[1]}, "TestPresent"), false);
  RunFor(1);
  play(keys.Stroke(Key::Return));
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(hand[0]))) << "to take nothing is a loss";

  MutableAttributes lesson;
  // Lets only hand[1] through. The attribute sits on an entity with a special name under the
  // playmat, which has to be added by ID before it can be introduced with name and attributes.
  lesson.SetAttribute(CoreAttributes::FilterSelectionStepTwo, hand[1]);
  const EntityID steering = Tree().Add(EntityID::New(), {}, Tree().Playmat()->ID()).ID();
  Tree().Introduce(steering, EntityNames::SelectionAttrsEnt, lesson);
  ask(step({hand[0], hand[1]}, "TestPieces"), false);
  RunFor(1);
  play(keys.Stroke(Key::Return));
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(hand[1]))) << "a lesson lets nobody leave";
}

TEST_F(Responder, WhoeverOnlyTapsReturnConfirmsNoLoss) {
  InputScript& keys = Platform::Main().Script();
  const auto press = [&](const std::vector<Key>& strokes) {
    for (const Key key : strokes) play(keys.Stroke(key));
  };
  press({Key::Left});
  // Forced, in contrast to the questions of the test before. Nobody can decline here, so
  // confirming must not follow from tapping alone.
  ask(step({hand[0], hand[1]}, "TestPieces"), true);
  RunFor(1);
  // Five presses pick or unpick, but none of them confirms. That takes a step down to the button.
  press({Key::Return, Key::Return, Key::Return, Key::Return, Key::Return});
  EXPECT_THAT(*answers, IsEmpty());
  press({Key::Down, Key::Return});
  EXPECT_THAT(*answers, ElementsAre(names(hand[0])));

  ask(step({hand[0], hand[1]}, "TestPieces"), true);
  RunFor(1);
  // One move before picking is enough to count as having looked, so the next two presses pick and
  // confirm.
  press({Key::Right, Key::Return, Key::Return});
  EXPECT_THAT(*answers, ElementsAre(names(hand[1]))) << "they have looked around";
}

TEST_F(Responder, KeysWalkTheTableWhileAPromptIsPutAsideAndTabLeadsToTheUndoBesideIt) {
  InputScript& keys = Platform::Main().Script();
  const auto selected = [] { return EventSystem::Current()->Selected()->Name(); };
  // Presses Tab until the named object is selected, 12 times at most, and tells whether that
  // worked. If it is selected already, no key is pressed.
  const auto tabTo = [&](std::string_view name) {
    for (int strokes = 0; strokes < 12 && selected() != name; ++strokes) play(keys.Stroke(Key::Tab));
    return selected() == name;
  };
  play(keys.Stroke(Key::Left));
  // The undo is among the choices, but it is reached as a button beside the prompt and not as a
  // card in it.
  ask(step({UndoAbilityID(), hand[0], hand[1]}, "SelectFromDiscard"), false);
  EXPECT_TRUE(tabTo("PutAside"));
  EXPECT_TRUE(tabTo("Undo"));
  EXPECT_TRUE(tabTo("PutAside"));
  play(keys.Stroke(Key::Return));
  settle();
  EXPECT_EQ(selected(), "Return");
  EXPECT_TRUE(tabTo("Header")) << "the own board";
  EXPECT_TRUE(tabTo("Return"));
  // With the prompt aside, the undo must still be in reach, and using it has to close the prompt
  // as well.
  EXPECT_TRUE(tabTo("Undo"));
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(names(UndoAbilityID())));
  EXPECT_THAT(OpenPrompts(), IsEmpty());
}

TEST_F(Responder, KeysGoOnWhereTheyWereInAPromptThatWasPutAside) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  const auto warriors = std::make_shared<IntChoiceRequired>();
  warriors->kind = "MoveNumber";
  warriors->min = 1;
  warriors->amount = 5;
  ask(warriors);
  RunFor(1);
  // The number begins at 1. Up leads to the plus, two presses make it 3, Down goes to the
  // confirming button and Tab to the one that puts the prompt aside.
  for (const Key key : {Key::Up, Key::Return, Key::Return, Key::Down, Key::Tab}) play(keys.Stroke(key));
  ASSERT_EQ(EventSystem::Current()->Selected()->Name(), "PutAside");
  // The first press puts the prompt aside, the second brings it back, and the third confirms. That
  // works only if the selection is again where it was before Tab, and the number is still 3.
  for (int presses = 0; presses < 3; ++presses) play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":3")));
}

TEST_F(Responder, KeysBringBackWhatTheMouseHasPutAside) {
  InputScript& script = Platform::Main().Script();
  for (const bool beganWithKeys : {false, true}) {
    SCOPED_TRACE(beganWithKeys);
    // In the first round no key has been pressed before, so Return also has to do the switch from
    // mouse to keys.
    if (beganWithKeys) play(script.Stroke(Key::Left));
    askFirst({clearings[0], clearings[1]}, {step(hand, "SelectFromDiscard")});
    RunFor(1);
    play(beganWithKeys ? script.Stroke(Key::Return) : script.Click(pointOf(clearings[0])));
    press("aside");
    for (int presses = 0; presses < 2; ++presses) {
      RunFor(1);
      play(script.Stroke(Key::Return));
    }
    // After both presses the prompt is back and still unanswered. An answer would have closed it.
    EXPECT_EQ(OpenPrompts().size(), 1u);
    EXPECT_FALSE(SelectionPromptBehaviour::Minimized());
  }
}

TEST_F(Responder, KeysConfirmTheNumberThatTheMouseHasSet) {
  InputScript& script = Platform::Main().Script();
  play(script.Stroke(Key::Left));
  const auto warriors = std::make_shared<IntChoiceRequired>();
  warriors->kind = "MoveNumber";
  warriors->min = 1;
  warriors->amount = 5;
  ask(warriors);
  const vec2 plus = pointOf([](const Sighted& seen) { return seen.object->Name() == "Plus"; });
  // Two clicks raise the number from 1 to 3. If the keys then began at the plus, Return would
  // raise it further instead of confirming.
  for (int clicks = 0; clicks < 2; ++clicks) play(script.Click(plus));
  for (int presses = 0; presses < 3; ++presses) play(script.Stroke(Key::Return));
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":3")));
}

TEST_F(Responder, ReturnIsNotMeantForWhatAQuestionJustBeganWith) {
  InputScript& keys = Platform::Main().Script();
  // Waits 0.3 seconds instead of settle()'s 0.6, so the second tap comes soon after the first, as
  // from somebody who taps on.
  const auto tap = [&] {
    keys.Stroke(Key::Return);
    Platform::Main().RunScript();
    RunFor(0.3);
  };
  play(keys.Stroke(Key::Left));
  for (const bool inPrompt : {false, true}) {
    SCOPED_TRACE(inPrompt);
    // Puts enough time between the rounds that the presses of one don't count as haste in the
    // next.
    RunFor(5);
    inPrompt ? offer(step(hand, "PlayAmbush"), false) : offerFirst({clearings[0], clearings[1]}, {});
    // The question is offered without settling, so the test can tap just after it starts to take
    // input. With a prompt, that is when the prompt is open.
    ASSERT_TRUE(RunUntil([&] { return responder().TakesInput() && (!inPrompt || responder().HasOpenPrompt()); }, 5));
    RunFor(0.1);
    tap();
    EXPECT_THAT(*answers, IsEmpty()) << "whoever was busy hasn't looked";
    tap();
    EXPECT_EQ(answers->size(), 1u);
  }
}

TEST_F(Responder, AClickThatWasMeantForTheHandPlaysNoAmbush) {
  const EntityComponent& attacker = *Tree().GetPlayerByFaction(Factions::SkerraDynasties);
  // Changes only what the client believes about whose turn it is. The rules aren't told.
  Tree().Playmat()->ModifyAttribute(*KavonAttributes::CurrentTurnPlayer.Factory(attacker.OwningPlayerID()));
  ASSERT_FALSE(IsOwnTurn());
  // Asked a first time only to learn where the card lies in the prompt, then cancelled.
  ask(step(hand, "PlayAmbush"), false);
  settle();
  const vec2 card = pointOf(hand[0]);
  press("cancel");
  offer(step(hand, "PlayAmbush"), false);
  ASSERT_TRUE(RunUntil([] { return responder().HasOpenPrompt(); }, 5));
  // A click this soon after the prompt has opened was aimed at what lay there before. The same
  // click a little later is taken.
  RunFor(0.2);
  play(Platform::Main().Script().Click(card));
  EXPECT_THAT(*answers, IsEmpty());
  play(Platform::Main().Script().Click(card));
  EXPECT_THAT(*answers, ElementsAre(names(hand[0])));
}

TEST_F(Responder, WhoeverHasLookedRoundInAPromptOfAnothersTurnChoosesAtTheNextPress) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  const EntityComponent& attacker = *Tree().GetPlayerByFaction(Factions::SkerraDynasties);
  Tree().Playmat()->ModifyAttribute(*KavonAttributes::CurrentTurnPlayer.Factory(attacker.OwningPlayerID()));
  RunFor(5);
  offer(step(hand, "PlayAmbush"), false);
  ASSERT_TRUE(RunUntil([] { return responder().HasOpenPrompt(); }, 5));
  RunFor(0.2);
  // Moving the selection shows that the player has seen the prompt. Return then counts at once,
  // although without that move the first press would be ignored here.
  play(keys.Stroke(Key::Right));
  play(keys.Stroke(Key::Return));
  EXPECT_EQ(answers->size(), 1u);
}

TEST_F(Responder, WhoeverGetsImpatientChoosesNothingInWhatComesThen) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  ask(step({clearings[0], clearings[1]}, ""), true);
  RunFor(0.5);
  play(keys.Stroke(Key::Return));
  ASSERT_EQ(answers->size(), 1u);
  RunFor(1);
  // This press meets no question at all. It marks the player as one who taps on, so the press
  // shortly after the prompt opens is ignored, while the one after that is taken.
  keys.Stroke(Key::Return);
  Platform::Main().RunScript();
  RunFor(0.3);
  offer(step(hand, "SelectFromDiscard"), false);
  ASSERT_TRUE(RunUntil([] { return responder().HasOpenPrompt(); }, 5));
  RunFor(0.2);
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, IsEmpty());
  play(keys.Stroke(Key::Return));
  EXPECT_EQ(answers->size(), 1u);
}

TEST_F(Responder, AMouseThatMovesAsItPressesACardInAPromptChoosesItAndAFingerThatWipesOverItDoesNot) {
  ask(step(hand, "SelectFromDiscard"), false);
  const vec2 card = pointOf(hand[1]);
  // The finger travels 80 pixels across the card and the mouse only 16, 8 on either side of the
  // middle. The swipe must not choose and the press must.
  play(Platform::Main().Script().Swipe(card - vec2(40, 0), card + vec2(40, 0), 8));
  EXPECT_THAT(*answers, IsEmpty());
  play(Platform::Main().Script().Drag(card - vec2(8, 0), card + vec2(8, 0)));
  EXPECT_THAT(*answers, ElementsAre(names(hand[1])));
}

TEST_F(Responder, WhatKeysDidInAPromptIsNoChoiceOnTheTable) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  // What the keys had selected on the table. It has to be selected again when the prompt is gone.
  const SceneObject* before = EventSystem::Current()->Selected();
  const auto prompt = std::make_shared<FlavoredDismissablePrompt>("hud.undo");
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, prompt));
  settle();
  // This stroke belongs to the prompt. If it counted as a choice of place on the table, the next
  // question would leave the selection where it is instead of moving it to its clearing.
  play(keys.Stroke(Key::Right));
  prompt->Dismiss();
  settle();
  ASSERT_EQ(EventSystem::Current()->Selected(), before);
  askFirst({clearings[0]}, {});
  EXPECT_EQ(EventSystem::Current()->Selected()->FindAbove<EntityView>()->EntityId(), clearings[0]);
}

TEST_F(Responder, KeysBeginAtTheButtonInTheCornerWhereADominanceCardCouldBeClaimedOrActivatedAtMost) {
  const std::vector<EntityComponent*> abilities = Tree().GetActiveLocalPlayer()->GetOne<AbilityData>().Abilities();
  play(Platform::Main().Script().Stroke(Key::Left));
  askFirst({(*std::ranges::find(abilities, "ClaimDominanceAbility", &EntityComponent::EntityName))->ID()}, {});
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "PhaseButton");

  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ostrel hand dominancefox"));
  settle();
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  // The cheat has put a new card into the hand. It is the one card that isn't in the list taken at
  // the start, and the check after the loop makes sure that there is just one.
  for (const EntityComponent* card : Tree().GetPlayerPile(0, "Hand")->Children())
    if (std::ranges::count(hand, card->ID()) == 0) request->targetMap[card->ID()] = {};
  ASSERT_EQ(request->targetMap.size(), 1u);
  request->targetType = "TestTraced";
  const auto attributes = std::make_shared<MutableAttributes>();
  // The dominance card is the only choice besides the button, and yet the keys begin at the
  // button.
  attributes->SetAttribute(KavonAttributes::CanActivateDominance, true);
  request->attributes = attributes;
  ask(request);
  EXPECT_EQ(EventSystem::Current()->Selected()->Name(), "PhaseButton") << "one press would end the scoring";
}

TEST_F(Responder, ASecondQuestionOfTheSameKindIsSeenToBeNew) {
  const EntityID source = Tree().Playmat()->ID();
  const auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(KavonAttributes::StepTwoSelectionPhaseButton, {{source, PhaseButtonTypes::Skip}});
  // Both requests are alike but for the number in the prompt, so the test shows whether a change
  // of one figure is noticed.
  const auto request = [&](int fallen) {
    const auto made = std::make_shared<SelectionWithTargetsRequired>();
    made->targetMap[source] = {step(hand, "")};
    made->prompt = std::make_shared<LocalizableTextVariables>(OstrelPrompts::FieldHospital,
                                                              TextVariables().WithObject("[count]", fallen));
    made->attributes = attributes;
    made->ignoreFirst = true;
    made->forced = false;
    return made;
  };
  ask(request(2));
  const Label& line = *Scenes::Main().FindAll<SelectionPromptRenderer>().at(0)->promptText;
  EXPECT_THAT(line.Text(), HasSubstr("2 fell"));

  Selection::Get().EndOffer();
  offer(request(1));
  // Shortly after the second question arrives, the line is blank. The new text comes only after
  // that, so it is seen to change even where it reads almost the same.
  RunFor(0.1);
  EXPECT_EQ(line.Text(), "");
  settle();
  EXPECT_THAT(line.Text(), HasSubstr("1 fell"));
}

TEST_F(Responder, KeysBeginAtOwnDeedsBeforeACardInPlay) {
  play(Platform::Main().Script().Stroke(Key::Left));
  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ostrel persistent warriortithe"));
  settle();
  const EntityID inPlay = Tree().GetPlayerPile(0, "PersistentArea")->Children()[0]->ID();
  // Offers the given cards as a first choice and tells which one the keys begin at.
  const auto begin = [&](const Ids& offered) {
    askFirst(offered, {});
    return EventSystem::Current()->Selected()->FindAbove<EntityView>()->EntityId();
  };
  EXPECT_EQ(begin({inPlay, hand[0]}), hand[0]) << "two quick presses would send a warrior home";
  // With nothing else on offer, the card in play is where the keys begin after all.
  EXPECT_EQ(begin({inPlay}), inPlay);
}

TEST_F(Responder, AQuestionThatIsAnsweredInAPromptLeavesTheMapWhereItIs) {
  auto& camera = CameraControlProvider::Get();
  camera.Place({{2, 1}, 22});
  const CameraPose before = camera.Pose();
  ask(step(hand, "OutrageSelection"), true);
  RunFor(1);
  // The cards are chosen in a prompt, so there is nothing on the map to be brought into view. The
  // services after it do move the camera.
  EXPECT_TRUE(camera.Pose().Near(before));
  const auto services = std::make_shared<ArchetypeCustomChoiceRequired>();
  services->kind = "BuyEbblingService";
  ask(services);
  RunFor(1);
  EXPECT_FALSE(camera.Pose().Near(before)) << "Others have played just before.";
}

TEST_F(Responder, ReturnFirstBringsBackWhatTheMapWasMovedAwayFrom) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  ask(step({clearings[0], clearings[1]}, "TestTraced"), true);
  RunFor(1);
  const CameraPose before = CameraControlProvider::Get().Pose();
  // Moves the map away from the clearings on offer, as a player could while the question is open.
  CameraControlProvider::Get().Place({{8, 6}, 22});
  play(keys.Stroke(Key::Return));
  EXPECT_THAT(*answers, IsEmpty());
  // The first press isn't expected to restore the earlier focus. What matters is that it gives no
  // answer and that the second press does.
  EXPECT_NE(CameraControlProvider::Get().Pose().focus, before.focus);
  play(keys.Stroke(Key::Return));
  EXPECT_EQ(answers->size(), 1u);
}

TEST_F(Responder, TheSecondClickOfTwoDoesntTakeBackWhatTheFirstHasChosen) {
  // Two clicks on the same spot, five script waits apart. Taken one by one, the second would undo
  // the first.
  const auto doubleClick = [&](vec2 place) { play(Platform::Main().Script().Click(place).Wait(5).Click(place)); };
  for (const std::string kind : {"", "TestPieces"}) {
    SCOPED_TRACE(kind);
    // Exactly two cards are needed. If the second click had put hand[2] back, the click on hand[1]
    // would leave only one and there would be no answer.
    ask(step(hand, kind, 2, 2), true);
    doubleClick(pointOf(hand[2]));
    click(hand[1]);
    // On the table the second card already answers. In the prompt the choice has to be confirmed.
    if (!kind.empty()) press("confirm");
    EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), names(hand[2]))));
  }

  const Ids columns{clearings[0], clearings[1]};
  askFirst({hand[0], hand[1]}, {step(columns, "SkerraDecreeToAddTo")});
  const vec2 card = pointOf(hand[0]);
  doubleClick(card);
  // The double click has led on to the second step and stayed there.
  EXPECT_THAT(glowing(), UnorderedElementsAreArray(columns));
  play(Platform::Main().Script().Click(card));
  EXPECT_THAT(glowing(), UnorderedElementsAreArray({hand[0], hand[1]})) << "later it goes back";
}

TEST_F(Responder, APressForTheWordBeforeIsNotTakenAndTheNextOneIs) {
  InputScript& mouse = Platform::Main().Script();
  // Offers a question with the given word on the button in the corner and waits only 0.3 seconds,
  // so the next press falls into the time in which it may have been meant for the word before.
  const auto offerBefore = [&](PhaseButtonTypes next, const Ids& offered, const char* prompt = "") {
    const auto request = std::make_shared<SelectionWithTargetsRequired>();
    request->prompt = std::make_shared<LocalizableTextVariables>(prompt);
    for (const EntityID& id : offered) request->targetMap[id] = {};
    const auto attributes = std::make_shared<MutableAttributes>();
    attributes->SetAttribute(KavonAttributes::GeneralPhaseButton, next);
    request->attributes = attributes;
    offer(request);
    RunFor(0.3);
  };
  // Runs what the script holds and gives the number of answers since the last offer. A press that
  // is ignored leaves it at 0.
  const auto answersTo = [&](InputScript&) {
    Platform::Main().RunScript();
    RunFor(0.35);
    return answers->size();
  };
  offerBefore(PhaseButtonTypes::MoveToDaylight, {hand[0]});
  const vec2 button = pointOf([](const Sighted& seen) { return seen.object->Name() == "PhaseButton"; });
  play(mouse.Move(button));
  responder().AttemptSubmitSelection(hand[0]);
  settle();
  offerBefore(PhaseButtonTypes::MoveToEvening, {hand[0]});
  // The mouse has rested on the button since the word was another. The first click is taken as
  // meant for that word, the second as meant for the new one.
  EXPECT_EQ(answersTo(mouse.Click(button)), 0u);
  EXPECT_EQ(answersTo(mouse.Click(button)), 1u);

  offerBefore(PhaseButtonTypes::MoveToDaylight, {hand[0]});
  mouse.Wait(30).Click(button);
  Platform::Main().RunScript();
  // This question follows directly on the click that answered the one before.
  offerBefore(PhaseButtonTypes::MoveToEvening, {UndoAbilityID()});
  // Presses and releases on the same spot with time between, so a click that lasts long is held to
  // the same rule as a quick one.
  EXPECT_EQ(answersTo(mouse.Drag(button, button, 25)), 0u) << "the second press of two, a slow one";
  offerBefore(PhaseButtonTypes::MoveToDaylight, {UndoAbilityID()});
  EXPECT_EQ(answersTo(mouse.Click(button)), 1u) << "there is nothing else to do";
  // Here too only the undo is offered, for which the first click counted just now. The prompt
  // makes the difference: it warns of something that the undo could still avert.
  offerBefore(PhaseButtonTypes::MoveToEvening, {UndoAbilityID()}, SkerraPrompts::Turmoil);
  EXPECT_EQ(answersTo(mouse.Click(button)), 0u) << "a step back may still avert it";
  EXPECT_EQ(answersTo(mouse.Click(button)), 1u);
  offerBefore(PhaseButtonTypes::MoveToEvening, {UndoAbilityID()});
  RunFor(1);
  offerBefore(PhaseButtonTypes::MoveToEvening, {UndoAbilityID()}, SkerraPrompts::Turmoil);
  EXPECT_EQ(answersTo(mouse.Click(button)), 0u) << "also where the word was the same";
  const auto select = [] {
    EventSystem::Current()->Select(FindChild(Scenes::Main().FindAll<PlayerUILoader>().at(0)->Object(), "PhaseButton"));
  };
  offerBefore(PhaseButtonTypes::MoveToEvening, {UndoAbilityID()});
  // Goes over to the keys, for which the rest of the test checks the same rule. The selection is
  // put on the button directly.
  play(mouse.Stroke(Key::Tab));
  select();
  EXPECT_EQ(answersTo(mouse.Stroke(Key::Return)), 1u);
  ask(step({clearings[0], clearings[1]}, ""), true);
  // Answers at a clearing and not at the button. The next Return at the button still counts as the
  // second press of a pair.
  mouse.Stroke(Key::Return);
  Platform::Main().RunScript();
  ASSERT_EQ(answers->size(), 1u);
  offerBefore(PhaseButtonTypes::EndTurn, {UndoAbilityID()});
  select();
  EXPECT_EQ(answersTo(mouse.Stroke(Key::Return)), 0u) << "the second press of two, the first of which was elsewhere";
  EXPECT_EQ(answersTo(mouse.Stroke(Key::Return)), 1u);
}

TEST_F(Responder, KeysReachAllThatGlowsOnTheMapAndThenTheButtonInTheCorner) {
  InputScript& keys = Platform::Main().Script();
  const auto selected = [] { return EventSystem::Current()->Selected(); };
  const auto entity = [&] { return selected()->FindAbove<EntityView>()->EntityId(); };
  play(keys.Stroke(Key::Left));
  // The upper left clearing, one far to the right and a little lower, and one in the lowest row.
  ask(step({clearings[0], clearings[3], clearings[8]}, "TestTraced"), false);
  std::set<EntityID> reached{entity()};
  // Collects what the keys come upon on the way. A stroke may also land on the button, which isn't
  // an entity and is left out.
  for (const Key key : {Key::Right, Key::Down, Key::Left, Key::Up, Key::Right, Key::Down}) {
    play(keys.Stroke(key));
    if (selected()->FindAbove<EntityView>()) reached.insert(entity());
  }
  EXPECT_EQ(reached.size(), 3u);
  // The button has to be in reach by pressing Down, three times at most, wherever the walk has
  // ended.
  for (int strokes = 0; strokes < 3 && selected()->Name() != "PhaseButton"; ++strokes) play(keys.Stroke(Key::Down));
  EXPECT_EQ(selected()->Name(), "PhaseButton");
}

TEST_F(Responder, ANewQuestionLeavesTheSelectionInAPromptOverTheTable) {
  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  const auto doubt = std::make_shared<ConfirmOrDenyPrompt>("hud.undo");
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, doubt));
  settle();
  play(keys.Stroke(Key::Right));
  const SceneObject* chosen = EventSystem::Current()->Selected();
  // The question arrives under an open prompt. It must not draw the selection away, since the next
  // Return is meant for the prompt.
  askFirst({clearings[0]}, {});
  EXPECT_EQ(EventSystem::Current()->Selected(), chosen);
  play(keys.Stroke(Key::Return));
  // Once the prompt is closed, the selection goes to what the waiting question offers.
  EXPECT_EQ(EventSystem::Current()->Selected()->FindAbove<EntityView>()->EntityId(), clearings[0]);
}

TEST_F(Responder, APromptAnswersWithTheOriginalsAndLeavesNothingOnAnyWayOut) {
  const Ids offered{UndoAbilityID(), hand[0], hand[1], hand[2]};
  for (const std::string kind : {"SelectFromDiscard", "TestPieces"}) {
    // Five ways in which a prompt can end, with the answer expected from each. Withdrawing leaves
    // none, and cancelling gives one that doesn't name the first card.
    const struct {
      const char* name;
      std::function<void()> leave;
      testing::Matcher<std::vector<std::string>> answer;
    } ways[] = {
        {"answer",
         [&] {
           // Goes aside and comes back before choosing, so the answer also shows that the copies
           // have survived that.
           press("aside");
           press("return");
           click(hand[1]);
           if (kind == "TestPieces") press("confirm");
         },
         ElementsAre(names(hand[1]))},
        {"cancel", [&] { press("cancel"); }, ElementsAre(Not(names(hand[0])))},
        {"undo", [&] { responder().AttemptSubmitSelection(UndoAbilityID()); }, ElementsAre(names(UndoAbilityID()))},
        {"withdrawn", [&] { Selection::Get().EndOffer(); }, IsEmpty()},
        {"replaced", [&] { ask(step({hand[2]}, ""), true); }, ElementsAre(names(hand[2]))},
    };
    for (const auto& [name, leave, answer] : ways) {
      SCOPED_TRACE(kind + ", " + name);
      ask(step(offered, kind), false);
      const Ids copies = PromptCopies();
      // Four are offered but only the three cards are copied. The undo gets no copy.
      EXPECT_EQ(copies.size(), 3u);
      leave();
      settle();
      EXPECT_THAT(*answers, answer);
      // The copies are noted before the prompt is left, because afterwards there is nothing to ask
      // for them.
      EXPECT_THAT(Leftovers(copies), IsEmpty());
      EXPECT_THAT(OpenPrompts(), IsEmpty());
      EXPECT_THAT(glowing(), IsEmpty());
    }
  }
  ask(step(offered, "TestPieces"), true);
  play(Platform::Main().Script().Stroke(platform::Key::Escape));
  EXPECT_EQ(OpenPrompts().size(), 1u) << "It needs its answer";
  // Leaving the match is a further way out: it closes even a prompt that needs an answer, and
  // gives none.
  Execute(KavonExitMatch(/*resign=*/false));
  ASSERT_TRUE(RunUntil([] { return !TryMatchEntities() && OpenPrompts().empty(); }, 20));
  EXPECT_THAT(*answers, IsEmpty());
}

TEST_F(Responder, EscapePressesCancelButGivesNothingUp) {
  InputScript& keys = Platform::Main().Script();
  ask(step(hand, "PlayAmbush"), false);
  // Cancelling this prompt would mean something, that no card is played, so Escape doesn't do it
  // for the player. Pressing the button itself does.
  play(keys.Stroke(Key::Escape));
  EXPECT_THAT(*answers, IsEmpty()) << "The button says that no card is played";
  play(keys.Stroke(Key::Escape));  // closes the settings, which the first one has opened
  press("cancel");
  EXPECT_EQ(answers->size(), 1u);

  ask(step(hand, "SelectFromDiscard"), false);
  // Here cancelling gives nothing up, so Escape presses it and the question is answered.
  play(keys.Stroke(Key::Escape));
  EXPECT_EQ(answers->size(), 1u);
  ask(step({clearings[0]}, "TestTraced"), false);
  play(keys.Stroke(Key::Escape));
  EXPECT_EQ(answers->size(), 1u) << "The button is that in the corner";

  askFirst({clearings[0]}, {step(hand, "SelectFromDiscard")});
  click(clearings[0]);
  EXPECT_EQ(OpenPrompts().size(), 1u);
  // The prompt belongs to the second step. Escape goes back one step, so the clearing is on offer
  // again and nothing is answered.
  play(keys.Stroke(Key::Escape));
  EXPECT_THAT(OpenPrompts(), IsEmpty());
  EXPECT_THAT(glowing(), ElementsAre(clearings[0]));
  EXPECT_THAT(*answers, IsEmpty());
}

TEST_F(Responder, EscapeLeavesTheStepAndNotTheCardsThatAreAside) {
  Execute(std::make_shared<RevealCardPileCommand>(Factions::OstrelBryx, EntityNames::Hand,
                                                  std::vector<std::string>{"RevealHand"}));
  settle();
  // The revealed cards stay open but out of the way. The one prompt that is left after Escape has
  // to be theirs.
  press("aside");
  askFirst({clearings[0], clearings[1]}, {step({hand[0], hand[1]}, "TestTraced")});
  click(clearings[0]);
  play(Platform::Main().Script().Stroke(Key::Escape));
  EXPECT_THAT(glowing(), UnorderedElementsAreArray({clearings[0], clearings[1]}));
  EXPECT_EQ(OpenPrompts().size(), 1u);
}

TEST_F(Responder, AButtonShowsItsCardsAgainAfterTheyWerePutAside) {
  auto& button = Scenes::Main().Active().Create("Button").Add<RevealCardPileButton>();
  button.playerFaction = Factions::SkerraDynasties;
  button.pileName = EntityNames::Hand;
  button.promptFlavor = "RevealHand";
  // Presses the button and counts the cards that are then shown, with 0 for a prompt that is still
  // aside.
  const auto shown = [&] {
    button.Event_OnReveal();
    settle();
    const auto* prompt = Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0);
    return prompt->panel->ActiveSelf() ? dynamic_cast<EntitiesPrompt&>(*prompt->Prompt()).Choices.size() : 0;
  };
  EXPECT_EQ(shown(), 3u);
  press("aside");
  const KavonPlayerEntity& rival = *Rules().GetPlayerForFaction(Factions::SkerraDynasties);
  // Changes the rival's hand while its cards are aside. Pressing the button again must show the
  // two that are left, not the three of before.
  Rules().Run(MatchThread::Cheats, Make<Move>(*rival.hand->Children().front(), *Rules().playmat->discard, Rules()));
  RunFor(2);
  EXPECT_EQ(shown(), 2u);
  // The second press must not open another prompt beside the one that was put aside.
  EXPECT_EQ(OpenPrompts().size(), 1u);
}

TEST_F(Responder, EscapeClosesTheLogOrTheQuestionWhicheverLiesInFront) {
  InputScript& keys = Platform::Main().Script();
  auto& log = *Scenes::Main().FindAll<KavonActionLog>().at(0);
  const auto open = [&] {
    log.Event_ToggleExpanded();
    settle();
  };
  Execute(std::make_shared<RevealCardPileCommand>(Factions::OstrelBryx, EntityNames::Hand,
                                                  std::vector<std::string>{"RevealHand"}));
  settle();
  press("aside");
  ask(step(hand, "TestPieces"), false);
  open();
  play(keys.Stroke(Key::Escape));
  EXPECT_FALSE(log.panel->ActiveSelf()) << "cards that were put aside don't lie in front of it";
  // The revealed cards that are aside and the question: Escape has closed neither.
  EXPECT_EQ(OpenPrompts().size(), 2u);
  // Clears the table for the second half: the question is declined, then the revealed cards are
  // brought back and closed.
  press("cancel");
  press("return");
  press("ok");

  ask(step(hand, "SelectFromDiscard"), false);
  open();
  Scenes::Main().FindAll<ShopButton>().at(0)->Event_Show();
  settle();
  // Three layers are open: the question, the log over it and the shop on top. Each Escape takes
  // away just the uppermost.
  play(keys.Stroke(Key::Escape));
  EXPECT_TRUE(log.panel->ActiveSelf()) << "the shop lay in front of both";
  play(keys.Stroke(Key::Escape));
  EXPECT_FALSE(log.panel->ActiveSelf());
  // The log is opened last in both rounds, so it lies in front of the question whether that is in
  // place or aside.
  for (const bool isAside : {false, true}) {
    if (isAside) press("aside");
    open();
    play(keys.Stroke(Key::Escape));
    EXPECT_FALSE(log.panel->ActiveSelf());
    EXPECT_EQ(OpenPrompts().size(), 1u);
  }
  open();
  // The question was aside and now comes back over the open log, so this time Escape closes the
  // question and leaves the log.
  press("return");
  play(keys.Stroke(Key::Escape));
  EXPECT_TRUE(log.panel->ActiveSelf());
  EXPECT_THAT(OpenPrompts(), IsEmpty());
}

TEST_F(Responder, ASlowFingerChoosesWhereNothingIsToRead) {
  InputScript& fingers = Platform::Main().Script();
  ask(step({clearings[0], clearings[1]}, ""), true);
  const vec2 place = pointOf(clearings[1]);
  // Rests on one spot for 60 steps. On a clearing, a long touch chooses just as a short one does.
  play(fingers.Swipe(place, place, 60));
  EXPECT_THAT(*answers, ElementsAre(names(clearings[1])));
}

TEST_F(Responder, WhatRestedOnTheMapBeforeAQuestionCameIsNoAnswer) {
  // Hides the fixture's ask() so that the same question can be put again without arguments.
  const auto ask = [this] { this->ask(step({clearings[0], clearings[1]}, ""), true); };
  ask();
  const vec2 place = pointOf(clearings[1]);
  click(clearings[1]);
  constexpr auto left = platform::InputState::MouseButton::Left;
  InputScript& script = Platform::Main().Script();
  for (const bool isFinger : {true, false}) {
    SCOPED_TRACE(isFinger);
    // The press comes before the question and the release after it. Both parts are set in the
    // input state by hand, since a scripted click would do them together.
    play(script.Move(place).Do([=](platform::InputState& state) {
      isFinger ? state.touches.push_back({.position = place}) : state.mouseButtons.Press(left);
    }));
    ask();
    play(script.Do([=](platform::InputState& state) {
      isFinger ? void(state.touches[0].phase = platform::TouchPhase::Ended) : state.mouseButtons.Release(left);
    }));
    EXPECT_THAT(*answers, IsEmpty());
    // A click that begins and ends while the question is open must still be taken.
    click(clearings[1]);
    EXPECT_THAT(*answers, ElementsAre(names(clearings[1])));
  }
}

TEST_F(Responder, AFingerThatIsCalledAwayWhileItDragsACardPlaysNothing) {
  ask(step(hand, ""), true);
  const vec2 place = pointOf(hand[0]);
  InputScript& fingers = Platform::Main().Script();
  fingers.Swipe(place, {640, 400}, 20).Wait();
  // Fifteen frames are fewer than the 20 steps of the swipe, so the card is in the middle of its
  // way when the finger is lost.
  for (int frame = 0; frame < 15; ++frame) RunFor(0.016);
  ASSERT_TRUE(DraggableCard::CurrentlyDraggedCard());
  // Drops what is left of the swipe. Otherwise it would go on and end the touch in the ordinary
  // way.
  Platform::Main().Script() = {};
  // The touch disappears without a phase that ends it. The card must be let go of and not be
  // played, though it may already be above the limit.
  play(fingers.Do([](platform::InputState& state) { state.touches.clear(); }));
  EXPECT_FALSE(DraggableCard::CurrentlyDraggedCard());
  EXPECT_THAT(*answers, IsEmpty());
}

TEST_F(Responder, AFingerThatTapsACardIsToldToDragItAndWhere) {
  const auto& line = *Scenes::Main().FindAll<SelectionPromptRenderer>().at(0);
  ask(step(hand, ""), true);
  play(Platform::Main().Script().Tap(pointOf(hand[1])));
  // The hint depends on what the card is for. Without further steps it only has to leave the hand,
  // while with targets the line tells that they will glow.
  EXPECT_EQ(line.promptText->Text(), "Drag the card out of your hand to choose it.");
  askFirst(hand, {step({clearings[0], clearings[1]}, "")});
  play(Platform::Main().Script().Tap(pointOf(hand[1])));
  EXPECT_EQ(line.promptText->Text(), "Drag the card to where you want it. What can take it glows as you do.");
  // Here, only the copy of the card in the prompt can be chosen.
  const vec2 card = pointOf(hand[1]);
  ask(step(hand, "OutrageSelection"), true);
  press("aside");
  // The point was taken while the card in the hand itself could be chosen. It must now be refused
  // with a word of explanation.
  play(Platform::Main().Script().Tap(card));
  EXPECT_EQ(line.promptText->Text(), "Answer the question first.");
  EXPECT_THAT(*answers, IsEmpty());
}

TEST_F(Responder, AllOfManyCardsCanBeReachedByTurningPages) {
  Ids cards;
  for (int index = 0; index < 9; ++index) cards.push_back(Tree().GetPlaymatPile("Deck")->Children()[index]->ID());
  ask(step(cards, "SelectFromDiscard"), true);
  // A page holds four cards, so nine fill three pages: 0 to 3, 4 to 7, and 8 alone.
  EXPECT_THAT(glowing(), UnorderedElementsAreArray(cards.begin(), cards.begin() + 4));
  press("next");
  press("next");
  EXPECT_THAT(glowing(), ElementsAre(cards[8]));
  // The last page has no button to go on, so press() finds nothing to press.
  EXPECT_THROW(press("next"), std::runtime_error);
  press("previous");
  // One page back from the last are the cards 4 to 7, so this one is on the screen.
  click(cards[5]);
  EXPECT_THAT(*answers, ElementsAre(names(cards[5])));
}

TEST_F(Responder, AWeightedPromptTakesAsMuchAsFits) {
  const auto hits = std::make_shared<KnapsackEntityListTargetInformation>();
  hits->validTargets = {{hand[0], 1}, {hand[1], 2}};
  // The cards weigh 1 and 2. The first leaves room for 1, so the second doesn't fit beside it: 1 +
  // 2 is more than 2.
  hits->targetWeight = 2;
  hits->knapsackSelectionMode = KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan;
  hits->forced = true;
  hits->overrideKind = "TestPieces";
  ask(hits, true);
  click(hand[0]);
  click(hand[1]);  // too heavy beside the first
  // A weight of 1 can't be confirmed, since 2 would also have fitted. The first card has to be put
  // back before the second is taken.
  EXPECT_THROW(press("confirm"), std::runtime_error);
  click(hand[0]);
  click(hand[1]);
  press("confirm");
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(hand[1]), Not(names(hand[0])))));
}

TEST_F(Responder, ANumberIsDialledWithinItsLimits) {
  const auto howMany = [&](int least, int most) {
    const auto request = std::make_shared<IntChoiceRequired>();
    request->kind = "MoveNumber";
    request->min = least;
    request->amount = most;
    ask(request);
  };
  // With only one number possible, the question answers itself.
  howMany(3, 3);
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":3")));
  howMany(0, 2);
  // One press reaches the limit of 2, so between 0 and 2 the number begins at 1. At the limit the
  // button can't be pressed any more.
  press("plus");
  EXPECT_THROW(press("plus"), std::runtime_error);
  press("confirm");
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":2")));
  howMany(1, 2);
  press("cancel");
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":-1"))) << "None is no number that may be chosen";

  howMany(1, 3);
  press("move all");
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":3")));

  InputScript& keys = Platform::Main().Script();
  play(keys.Stroke(Key::Left));
  // Asks for 1 to 3, presses the given keys and returns a copy of the answers, since the next
  // question empties the original.
  const auto answerAfter = [&](const std::vector<Key>& strokes) {
    howMany(1, 3);
    RunFor(1);
    for (const Key key : strokes) play(keys.Stroke(key));
    return *answers;
  };
  // Return alone moves all three. Once the player has set 2 with the plus, either way back has to
  // lead to confirming the 2 and not to moving all.
  EXPECT_THAT(answerAfter({Key::Return}), ElementsAre(HasSubstr("\"selection\":3")));
  for (const Key wayBack : {Key::Down, Key::Tab})
    EXPECT_THAT(answerAfter({Key::Up, Key::Return, wayBack, Key::Return}), ElementsAre(HasSubstr("\"selection\":2")))
        << "a number that was set isn't passed over";

  MutableAttributes steering;
  // The lesson accepts only a 2. Moving all is therefore no choice with a limit of 3, but it is
  // one when the limit is 2.
  steering.SetAttribute(CoreAttributes::FilterIntChoice, 2);
  const EntityID lesson = Tree().Add(EntityID::New(), {}, Tree().Playmat()->ID()).ID();
  Tree().Introduce(lesson, EntityNames::SelectionAttrsEnt, steering);
  howMany(1, 3);
  EXPECT_THROW(press("move all"), std::runtime_error) << "the lesson wants 2 of 3";
  press("plus");
  press("confirm");
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":2")));
  howMany(1, 2);
  press("move all");
  EXPECT_THAT(*answers, ElementsAre(HasSubstr("\"selection\":2")));
}

TEST_F(Responder, ALessonLetsOnlyItsChoiceThroughOrMakesItItself) {
  EntityComponent& filters =
      Tree().Introduce(Tree().Add(EntityID::New(), {}, {}).ID(), EntityNames::SelectionAttrsEnt, {});
  // Writes one attribute on the entity that carries the lesson's filters. A later call with
  // another key leaves the earlier one in place.
  const auto steer = [&](const auto& key, EntityID entity) {
    MutableAttributes attributes;
    attributes.SetAttribute(key, entity);
    filters.ModifyAttribute(attributes.GetAttribute(key));
  };
  steer(CoreAttributes::FilterSelectionStepTwo, hand[1]);
  for (const char* kind : {"TestTraced", "SelectFromDiscard"}) {
    ask(step(hand, kind), false);
    // With a kind that opens no prompt there are no copies, and the cards of the hand are tried
    // themselves.
    for (const EntityID& shown : PromptCopies().empty() ? hand : PromptCopies()) {
      if (RealID(Tree()[shown]) != hand[1]) EXPECT_FALSE(responder().AttemptSubmitSelection(shown));
    }
    // The question isn't forced, but the lesson closes the ways out as well: cancelling, advancing
    // and Escape.
    EXPECT_FALSE(responder().AttemptCancel());
    EXPECT_FALSE(responder().AttemptAdvance());
    play(Platform::Main().Script().Stroke(platform::Key::Escape));
    click(hand[1]);
    EXPECT_THAT(*answers, ElementsAre(names(hand[1])));
  }

  stages.clear();
  // The filter for hand[1] is still set. The forced choice wins over it, is made without the
  // player and doesn't even show the step.
  steer(CoreAttributes::ForceSelectionStepTwo, hand[2]);
  askFirst(hand, {});
  EXPECT_THAT(*answers, ElementsAre(names(hand[2])));
  EXPECT_THAT(stages, IsEmpty());
}

TEST_F(Responder, TapsOnAStackTakeOnePieceAfterTheOther) {
  EntityComponent& clearing = Tree()[clearings[0]];
  Ids warriors;
  for (int index = 0; index < 3; ++index) {
    const EntityComponent& spare = *Tree().GetPlayerPile(0, EntityNames::WarriorArea)->Children()[index];
    EntityComponent& warrior = Tree().CreateTemporaryEntity(spare.EntityName(), spare.Attributes());
    clearing.AddChild(warrior);
    warriors.push_back(warrior.ID());
  }
  ask(step({warriors[1], warriors[2], clearings[1]}, "", 2), true);
  // The warrior that is tapped isn't on offer itself. Each tap on it stands for the next one of
  // its stack that is, so two taps make up the two wanted.
  for (int tap = 0; tap < 2; ++tap) EXPECT_TRUE(responder().AttemptSubmitSelection(warriors[0]));
  settle();
  EXPECT_THAT(*answers, ElementsAre(AllOf(names(warriors[1]), names(warriors[2]))));
}

TEST_F(Responder, AnyPieceOfARivalTellsWhomButNotWhichPieceIsMeant) {
  // Only the warrior is offered later. The roost is of the same rival in the same clearing, and
  // the test submits it in the warrior's place.
  const EntityID warrior = placeRivals(EntityNames::WarriorArea, 0), roost = placeRivals(EntityNames::Roosts, 0);
  for (const auto& [ability, isHeard] :
       {std::pair(game::abilities::BattleAbility, true), std::pair(game::abilities::CultConvertAbility, false),
        std::pair(game::abilities::WendrikStrikeAbility, false)}) {
    MutableAttributes named;
    named.SetAttribute(CoreAttributes::AbilityIDAttribute, ability);
    const EntityID first = Tree().CreateTemporaryEntity("Ability", named).ID();
    askFirst({first, clearings[1]}, {step({warrior, clearings[2]}, "")});
    ASSERT_TRUE(responder().AttemptSubmitSelection(first));
    settle();
    // In a battle it is enough to tell whom to attack, so the roost will do. The other two
    // abilities are about a certain piece, and there it is refused.
    EXPECT_EQ(responder().AttemptSubmitSelection(roost), isHeard) << ability.ToString();
    settle();
    EXPECT_EQ(answers->size(), isHeard ? 1 : 0);
    // Where the roost was refused the question is still open and has to be withdrawn before the
    // next round.
    Selection::Get().EndOffer();
    settle();
  }
}

TEST_F(Responder, InALessonAnyPieceOfTheRivalThatItPointsAtIsHeardAndNoOther) {
  const EntityID here = placeRivals(EntityNames::WarriorArea, 0), there = placeRivals(EntityNames::WarriorArea, 1);
  const EntityID roostHere = placeRivals(EntityNames::Roosts, 0), roostThere = placeRivals(EntityNames::Roosts, 1);
  MutableAttributes steering;
  // The lesson points at the rival's warrior in the first clearing. The roost there is taken for
  // it, while the one in the second clearing isn't, though its warrior is on offer too.
  steering.SetAttribute(CoreAttributes::FilterSelectionStepTwo, here);
  const EntityID lesson = Tree().Add(EntityID::New(), {}, Tree().Playmat()->ID()).ID();
  Tree().Introduce(lesson, "SelectionAttrsEnt", steering);
  ask(step({here, there}, ""), true);
  EXPECT_FALSE(responder().AttemptSubmitSelection(roostThere));
  EXPECT_TRUE(responder().AttemptSubmitSelection(roostHere));
  settle();
  EXPECT_THAT(*answers, ElementsAre(names(here)));
}

TEST_F(Responder, AClearingStandsForTheOwnWarriorsInItIfNothingElseThereIsOffered) {
  const auto place = [&](int seat) {
    const EntityComponent& spare = *Tree().GetPlayerPile(seat, EntityNames::WarriorArea)->Children()[0];
    EntityComponent& warrior =
        Tree().CreateTemporaryEntity(spare.EntityName(), spare.Attributes(), spare.OwningPlayerID());
    Tree()[clearings[0]].AddChild(warrior);
    return warrior.ID();
  };
  // The first three stand in the clearing that will be clicked. The piece in the other clearing is
  // offered in each case, so the choice is never a single one that would answer itself.
  const EntityID own = place(0), second = place(0), rival = place(1);
  const EntityID elsewhere = placeRivals(EntityNames::WarriorArea, 1);
  const struct {
    const char* offered;
    game::AbilityID ability;
    Ids there;
    bool isHeard;
  } cases[] = {{"warriors to move", game::abilities::MarchAbility, {own, second}, true},
               {"warriors to replace", game::abilities::OrganizeAbility, {own, second}, true},
               {"warriors to lose", game::abilities::LevymanAbility, {own, second}, false},
               {"also a rival", game::abilities::MarchAbility, {own, rival}, false},
               {"only a rival", game::abilities::BattleAbility, {rival}, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.offered);
    MutableAttributes named;
    named.SetAttribute(CoreAttributes::AbilityIDAttribute, each.ability);
    const EntityID first = Tree().CreateTemporaryEntity("Ability", named).ID();
    Ids offered = each.there;
    offered.insert(offered.end(), {elsewhere, UndoAbilityID()});
    askFirst({first, clearings[1]}, {step(offered, "")});
    ASSERT_TRUE(responder().AttemptSubmitSelection(first));
    settle();
    // Neither the playmat nor a clearing without any offered piece may stand for something.
    EXPECT_FALSE(responder().AttemptSubmitSelection(Tree().Playmat()->ID()));
    EXPECT_FALSE(responder().AttemptSubmitSelection(clearings[2]));
    // The clearing is taken for its warriors only if all that is offered there are own ones and
    // the ability moves or replaces them. Where they would be lost, or a rival is among them, the
    // player has to pick the piece.
    EXPECT_EQ(responder().AttemptSubmitSelection(clearings[0]), each.isHeard);
    settle();
    EXPECT_EQ(answers->size(), each.isHeard ? 1 : 0);
    Selection::Get().EndOffer();
    settle();
  }
}

TEST_F(Responder, TheSecondClickOnADestinationDoesNotChooseTheWarriorsThere) {
  const EntityComponent& spare = *Tree().GetPlayerPile(0, EntityNames::WarriorArea)->Children()[0];
  EntityComponent& warrior =
      Tree().CreateTemporaryEntity(spare.EntityName(), spare.Attributes(), spare.OwningPlayerID());
  Tree()[clearings[0]].AddChild(warrior);
  ask(step({clearings[0], clearings[1]}, ""), true);
  ASSERT_TRUE(responder().AttemptSubmitSelection(clearings[0]));
  RunFor(0.1);
  // Comes 0.1 seconds after the destination was chosen, and offers the warrior who stands there.
  offer(step({warrior.ID(), placeRivals(EntityNames::WarriorArea, 1)}, ""), true);
  RunFor(0.3);
  // A clearing can stand for the own warriors in it. This soon, though, the click belongs to the
  // destination before, and only after settling does it count.
  EXPECT_FALSE(responder().AttemptSubmitSelection(clearings[0]));
  settle();
  EXPECT_TRUE(responder().AttemptSubmitSelection(clearings[0])) << "a later click is meant";
}

TEST_F(Responder, AnAttackThatMayRemoveSympathyIsMarkedLikeAMoveToIt) {
  const EntityID warrior = placeRivals(EntityNames::WarriorArea, 0),
                 unmarked = placeRivals(EntityNames::WarriorArea, 1);
  // Starts from the attributes of the rival's warrior and alters the kind of piece, so the token
  // keeps what else the two have in common.
  MutableAttributes token(Tree()[warrior].Attributes());
  token.SetAttribute(KavonAttributes::PieceType, PieceTypes::Token);
  token.SetAttribute(KavonAttributes::TokenType, TokenTypes::Sympathy);
  EntityComponent& sympathy = Tree().CreateTemporaryEntity("Sympathy", token, Tree()[warrior].OwningPlayerID());
  Tree()[clearings[0]].AddChild(sympathy);
  // Finds the clearings that bear the warning by looking for its text on the labels below their
  // views.
  const auto marked = [&] {
    Ids ids;
    for (const EntityID& clearing : clearings)
      for (const Label* label : ViewManager::Get().ViewFor(clearing).Object().FindAllBelow<Label>())
        if (label->Text() == "Outrage may cost a card") ids.push_back(clearing);
    return ids;
  };
  const struct {
    game::AbilityID ability;
    std::string prompt;
    EntityID offered;
    bool costs;
  } cases[] = {
      {game::abilities::BattleAbility, "OstrelBryxAbilities.BattleAbility", warrior, true},
      {game::abilities::WendrikStrikeAbility, "WendrikAbilities.WendrikStrikeAbility", warrior, false},
      {game::abilities::WendrikStrikeAbility, "WendrikAbilities.WendrikStrikeAbility", sympathy.ID(), true},
      {game::abilities::CultConvertAbility, "VessaCultAbilities.CultConvertAbility", warrior, false},
  };
  for (const auto& each : cases) {
    // A battle may take the token along, so its clearing is marked although the warrior is on
    // offer. A strike is marked only when it is aimed at the token itself.
    SCOPED_TRACE(each.prompt);
    MutableAttributes named;
    named.SetAttribute(CoreAttributes::AbilityIDAttribute, each.ability);
    const EntityID first = Tree().CreateTemporaryEntity("Ability", named).ID();
    // The second piece stands in a clearing without a token. It must not be marked in any case.
    const auto target = step({each.offered, unmarked}, "");
    target->targetPrompt = std::make_shared<LocalizableTextVariables>("kavon.varne.abilities." + each.prompt);
    askFirst({first, clearings[1]}, {target});
    ASSERT_TRUE(responder().AttemptSubmitSelection(first));
    settle();
    EXPECT_EQ(marked(), each.costs ? Ids{clearings[0]} : Ids());
    Selection::Get().EndOffer();
    settle();
    // The mark belongs to the question and goes with it.
    EXPECT_THAT(marked(), IsEmpty());
  }
}

TEST_F(Responder, FundsToPayWithAndFundsToLoseHaveDifferentSigns) {
  for (const auto& [kind, sign] :
       {std::pair("EbblingSelectFund", "art/markers/Funds"), std::pair("EbblingDiscardFund", "art/signs/discard")}) {
    ask(step({hand[0], hand[1]}, kind), false);
    const SceneObject& prompt = Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0)->Object();
    // Compares the path of the picture shown, since the two kinds of question look alike otherwise
    // and a mix-up would cost funds.
    EXPECT_EQ(FindChild(prompt, "Panel/KeyImage")->Find<Image>()->Shown()->Path(), sign);
  }
}

TEST_F(Responder, ACardThatAnswersAQuestionIsEnlargedBesideItsPanel) {
  ask(step(hand, "PlayAmbush"), false);
  play(Platform::Main().Script().Move(pointOf(hand[0])));
  const SceneObject* enlarged = Scenes::Main().FindAll<ZarqManager>().at(0)->Shown();
  ASSERT_TRUE(enlarged);
  const SceneObject& panel = *Scenes::Main().FindAll<SelectionPromptBehaviour>().at(0)->panel;
  const Rect covered = ScreenAreaOf(*enlarged).Intersection(ScreenAreaOf(panel));
  // The enlarged card and the panel may touch but not overlap: one side of the common area has to
  // be 0 or less.
  EXPECT_FALSE(covered.width > 0 && covered.height > 0);
}

TEST_F(Responder, AStepThatMustBeAnsweredHasNoButtonToLeaveIt) {
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  // The step itself is forced and the request names no button to leave it, in contrast to what
  // ask() builds for a question that may be declined.
  request->targetMap[Tree().Playmat()->ID()] = {step(hand, "SelectFromDiscard")};
  request->ignoreFirst = true;
  ask(request);
  EXPECT_THROW(press("cancel"), std::runtime_error) << "Though the question isn't forced";
  EXPECT_FALSE(responder().AttemptCancel());
  click(hand[0]);
  EXPECT_THAT(*answers, ElementsAre(names(hand[0])));
}

TEST_F(Responder, AStepWithoutACommandMeansThatTheMatchHasLostTrack) {
  const auto request = std::make_shared<CustomChoiceRequired>();
  request->kind = "Unheard";
  ask(request);
  // A kind without a command is reported by name, and a prompt opens, so the player isn't left
  // before a table that takes no input.
  EXPECT_THAT(TakeComplaints(),
              ElementsAre("No matching selection command found for CustomChoiceNode with Kind Unheard"));
  EXPECT_EQ(OpenPrompts().size(), 1u);
}

}  // namespace
}  // namespace client::match
