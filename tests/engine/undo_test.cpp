/*
 * Takes back steps of a card match and checks what that does to the cards, the log and the nodes
 * that record the steps. A draw writes an UndoNode with an id and a card number; undoing the node
 * hands that id back to UndoMatch, which yields the reversing move. UndoTest owns the match
 * through its base and drives it in two stages: a selection is asked, then an answer naming the
 * undo ability is written. Nodes wait under the undo stack and end up in the box once they are
 * taken back.
 */
#include "engine/actions/cost_action.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/run_choice.h"
#include "engine/entities/game_log.h"
#include "engine/match/match_init_data.h"
#include "engine/pickers/selected_ability.h"
#include "engine/rules_test.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "engine/undo/undo_node.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_answers.h"

namespace card_game {
namespace {

// Links the two halves of an undoable draw: Draw stores this id on its node, and
// GetUndoActionsForActionID compares against it to find the reversing move.
const foundation::ActionUndoID DrawUndo("0b0c52b9-3d24-4a5f-9c43-2e4f9f5c8e11");

// The card game with a log, and with steps that can be taken back.
class UndoMatch : public CardGameMatch, public IHasUndoableActions, public IHasGameLogs {
 public:
  // The base must run first, because the players and the playmat are used right after it. In a
  // resumed match the playmat can already hold the areas and the ability, so each is looked up by
  // name before a new one is made; a second set would leave the restored steps behind in the
  // first.
  void Configure(std::shared_ptr<MatchInitData> initData) override {
    CardGameMatch::Configure(std::move(initData));
    activeAccountID = players[0]->accountID;
    undoStack = area("UndoStack");
    box = area("Box");
    logHolder = area("LogHolder");
    // The cast gives null both when there is no such child and when it has another class, and in
    // either case a new ability is made below.
    undo = dynamic_cast<UndoAbility*>(playmat->GetChild("UndoAbility"));
    if (undo) return;
    undo = &engine::Create<UndoAbility>(*this);
    undo->MoveTo(playmat);
  }
  // Stored entities come back by name. The two undo classes have to be built as themselves here,
  // since Configure finds the ability again with a dynamic_cast.
  Entity& CreateEntity(const SerializedEntity& stored, Entity* parent) override {
    if (stored.entityName == "UndoNode") return Create<UndoNode>(*this, stored, parent);
    if (stored.entityName == "UndoAbility") return Create<UndoAbility>(*this, stored, parent);
    return CardGameMatch::CreateEntity(stored, parent);
  }

  Match& self() override { return *this; }
  Entity* GetUndoEntity() override { return undoStack; }
  Entity* GetRedoEntity() override { return box; }
  bool GameSpecificUndoIsAvailable(PlayerEntity*) override { return undoAllowed; }
  Steps<ActionPtr> GameSpecificUndoBehavior(PlayerEntity*, UndoNode* node) override { return UndoGameLogs(this, node); }
  // An id other than DrawUndo yields no steps. A drawn card returns to index 0, the end that Draw
  // takes from, so undoing from the newest step on restores the old order of the deck.
  Steps<ActionPtr> GetUndoActionsForActionID(foundation::ActionUndoID id, UndoNode* node) override {
    if (id == DrawUndo) co_yield Make<Move>(*entities.at(drawnCard(*node)), *deck, *this, 0);
  }
  // Returned as a reference to the pointer, so that a caller can put in a holder when there is
  // none yet.
  Entity*& LogHolder() override { return logHolder; }
  std::string GetLogHolderName() const override { return "LogHolder"; }

  // The node keeps the number of the card and not a pointer, which is why it still works after the
  // match has been written to JSON and read back.
  static EntityID drawnCard(const UndoNode& node) { return node.GetAttributeValue(CoreAttributes::EntityIDAttribute); }

  Entity* undoStack = nullptr;
  Entity* box = nullptr;
  Entity* logHolder = nullptr;
  UndoAbility* undo = nullptr;
  // Tests switch this off to withdraw the undo while steps are still on the stack.
  bool undoAllowed = true;

 private:
  // Finds the area on the playmat or makes it there. The name is moved from only after the lookup
  // has failed, when it isn't needed for searching any more.
  Entity* area(std::string name) {
    if (Entity* found = playmat->GetChild(name)) return found;
    Entity& created = Create<Entity>(*this, std::move(name));
    created.MoveTo(playmat);
    return &created;
  }
};

class UndoTest : public RulesTest {
 protected:
  UndoTest() { Open(Settings(2, 1)); }

  // Replacing the match drops the previous one, so game and player are set anew here and entity
  // pointers from before the call must not be used after it. A test that reopens a match keeps
  // entity ids instead.
  void Open(std::shared_ptr<MatchInitData> settings) {
    auto opened = std::make_unique<UndoMatch>();
    opened->Configure(std::move(settings));
    game = opened.get();
    match = std::move(opened);
    player = match->players[0];
  }

  // The first player draws a card, which can be taken back.
  ActionPtr Draw() {
    // The card is picked when the rule runs, not when Draw is called, so two draws within one
    // action take two different cards.
    return Rule([this](Context) -> Steps<ActionPtr> {
      Entity& card = *game->deck->Children().front();
      UndoNode& undo = Create<UndoNode>(*game, player);
      co_yield undo.Add();
      co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, DrawUndo);
      co_yield undo.ChangeAttribute(CoreAttributes::EntityIDAttribute, card.entityID);
      co_yield Make<Move>(card, *player->hand, *match);
      // Passing the node ties the log entry to the step, so that undoing the step can name the
      // entry that it reverses.
      co_yield AddGameLog(GameLog("Log.Draw"), *game, &undo);
    });
  }
  // The first player is offered to take back a step, and does.
  void TakeBack() {
    // Asks first and answers second: Run has to leave a selection message behind, because the
    // answer is built from lastSelectionMessage. A failed assertion leaves only this helper, and
    // the test goes on.
    std::vector<AbilityDefinition*> abilities;
    game->undo->AddUndoToSelection(abilities, player);
    ASSERT_EQ(abilities.size(), 1u);
    auto pick = Make<SelectedAbility>(abilities, *match);
    pick->Ask(*player, "undo?");
    Run(Targeting(Make<RunAbility>(true, *match), pick));
    match->Write(Make<SelectionWithTargets>(*match->lastSelectionMessage, game->undo->entityID, TargetResponses()));
  }

  // Returns for each entry of the log its number, and the number of the entry that it undoes or -1.
  std::vector<std::pair<int, int>> Log() const {
    // A pair (2, 1) means that entry 2 undoes entry 1. Undoing adds an entry and leaves the old
    // one in place.
    std::vector<std::pair<int, int>> log;
    for (const SerializedGameLog& entry : game->logHolder->GetAttributeValue(TCAttributes::GameLogs, {})) {
      log.emplace_back(entry.attributes->GetAttributeValue(TCAttributes::LogIndex, -1),
                       entry.attributes->GetAttributeValue(TCAttributes::ActionLogUndoIndex, -1));
    }
    return log;
  }

  UndoMatch* game = nullptr;
  CardPlayer* player = nullptr;
};

TEST_F(UndoTest, StepsAreTakenBackFromTheNewestOnAlsoInAResumedMatch) {
  // Ids are kept because the entities themselves are replaced when the match is opened again
  // below.
  const EntityID first = game->deck->Children()[0]->entityID;
  const EntityID second = game->deck->Children()[1]->entityID;
  Run(AsAction({Draw(), Draw()}, *match));
  const EntityID newest = GetLatestUndoNode(*game)->entityID;
  Run(When(Rule([this](Context fired) { notes.push_back(*fired.parameters.at("Target").As<std::string>()); }),
           "UndoAbilityPlayed"));

  TakeBack();
  // The second card went back on top, while the first one is still in the hand.
  EXPECT_EQ(game->deck->Children()[0]->entityID, second);
  EXPECT_EQ(game->box->Children().back()->entityID, newest);
  EXPECT_THAT(Log(), ElementsAre(std::pair(0, -1), std::pair(1, -1), std::pair(2, 1)));
  EXPECT_THAT(notes, ElementsAre(player->entityID.ToString()));

  // The state has to be read before Open replaces the match. Going through JSON text makes sure
  // that the new match shares no objects with the old one.
  auto settings = match->matchInitData->Clone();
  settings->gameState = JSON::Parse<std::shared_ptr<SerializedGameState>>(JSON::ToJSON(match->State()));
  Open(settings);
  TakeBack();
  EXPECT_EQ(game->deck->Children()[0]->entityID, first);
  EXPECT_EQ(game->box->Children().size(), 2u);
  // Numbering goes on after the resume: the new entry is 3, and it undoes entry 0.
  EXPECT_THAT(Log(), ElementsAre(std::pair(0, -1), std::pair(1, -1), std::pair(2, 1), std::pair(3, 0)));
  EXPECT_EQ(game->undo->GetUndoForSelection(player), nullptr);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(UndoTest, AFinalStepMakesThoseBeforeItFinal) {
  Run(AsAction({Draw(), Draw()}, *match));
  Run(ClearUndoStack(*game));
  EXPECT_EQ(GetLatestUndoNode(*game), nullptr);
}

// Undoes its own step together with the child nodes of that step.
class Trick : public AbilityDefinition, public IAbilityDefinitionWithUndo {
 public:
  explicit Trick(Match& match) : AbilityDefinition(match, "Trick", nullptr) {}

  foundation::AbilityID GetAbilityID() const override { return {}; }
  Steps<ActionPtr> Action(Context) override { co_return; }
  std::shared_ptr<CostAction> Cost(const Context&) override { return Make<NoCostAction>(match); }
  // The event lets a test see that this method ran. The loop goes over a copy of the children,
  // since the yielded steps may change the list of the node while the loop is suspended.
  Steps<ActionPtr> Undo(UndoNode* undoNode, Context) override {
    co_yield FireEvent("TrickUndone", match);
    for (Entity* child : std::vector(undoNode->Children())) {
      co_yield Each(dynamic_cast<UndoNode*>(child)->ActionNodeUndoActs());
    }
  }
};

TEST_F(UndoTest, AnAbilityTakesBackItsOwnStepAndWhatFollowedFromIt) {
  Run(When(Rule([this](Context) { notes.push_back("undone"); }), "TrickUndone"));
  // Created with the ability, so undoing this node runs Trick::Undo.
  UndoNode& node = Create<UndoNode>(*game, player, &Create<Trick>(*match));
  Run(node.Add());
  for (const std::string name : {"older", "newer"}) {
    UndoNode& child = Create<UndoNode>(*game, player);
    child.SetAttribute(TCAttributes::ActionUndoID, DrawUndo);
    child.SetAttribute(CoreAttributes::EntityIDAttribute, Place(name, *player->hand).entityID);
    // The child is added below the node and not on the stack itself, so TakeBack finds a single
    // step to offer.
    Run(child.Add(&node));
  }
  TakeBack();
  EXPECT_THAT(notes, ElementsAre("undone"));
  // Each card returns to index 0, so "older" above "newer" shows that the newer step was undone
  // first.
  EXPECT_EQ(game->deck->Children()[0]->name, "older");
  EXPECT_EQ(game->deck->Children()[1]->name, "newer");
  EXPECT_EQ(node.Parent(), game->box);
}

TEST_F(UndoTest, OnlyAPersonWhoMayUndoIsOfferedItAndOnlyOnce) {
  // Fills three kinds of selection twice each, without emptying them in between. A result of 1
  // therefore also shows that the second round added no duplicate.
  const auto offeredTo = [&](PlayerEntity* seat) {
    TargetMap targets;
    std::vector<Entity*> entities;
    std::vector<std::shared_ptr<ReadOnlyAttributes>> buttons;
    MutableAttributes extra;
    extra.SetAttribute(TCAttributes::Points, 5);
    for (int times = 0; times < 2; ++times) {
      game->undo->AddUndoToSelection(targets, seat);
      game->undo->AddUndoToSelection(entities, seat);
      game->undo->AddUndoToSelection(buttons, seat, extra);
    }
    EXPECT_EQ(targets.size(), entities.size());
    EXPECT_EQ(targets.size(), buttons.size());
    if (!buttons.empty()) EXPECT_EQ(buttons[0]->GetAttributeValue(TCAttributes::Points), 5);
    return entities.size();
  };
  EXPECT_EQ(offeredTo(player), 0u) << "There is no step yet";
  Run(Draw());
  EXPECT_EQ(offeredTo(player), 1u);
  EXPECT_EQ(offeredTo(match->players[1]), 0u) << "The computer never takes back a step";
  // The cost follows the same condition as the offer, so the ability can't be paid for once
  // undoing is switched off.
  EXPECT_TRUE(game->undo->Cost(Context(*player))->CanBePaid(Context(*player)));
  game->undoAllowed = false;
  EXPECT_EQ(offeredTo(player), 0u);
  EXPECT_FALSE(game->undo->Cost(Context(*player))->CanBePaid(Context(*player)));
}

TEST_F(UndoTest, AMatchWithoutUndoNotesNothing) {
  // Both are cleared after Configure, so the ability still exists but has no stack to look at.
  game->undoStack = nullptr;
  game->logHolder = nullptr;
  Run(Draw());
  EXPECT_EQ(player->hand->Children().size(), 1u);
  EXPECT_THAT(match->Sent<EntityAdded>(), testing::SizeIs(1)) << "Only the holder of the log";
  EXPECT_THAT(match->Sent<AttributeModified>(), IsEmpty());
  EXPECT_EQ(game->undo->GetUndoForSelection(player), nullptr);
  // Running the ability directly with nothing to undo has no effect: the drawn card stays in the
  // hand.
  Run(AsAction([this] { return game->undo->Action(Context(*player)); }, *match));
  EXPECT_EQ(player->hand->Children().size(), 1u);
}

TEST_F(UndoTest, TheLogKeepsItsNewestEntries) {
  for (int entry = 0; entry < 250; ++entry) Run(AddGameLog(GameLog("Log.Draw", {"[count]", entry}), *game));
  // Entries 0 to 249 are written and the newest 201 stay, so the oldest one left is 249 - 200 =
  // 49. Trimming doesn't renumber them.
  ASSERT_EQ(Log().size(), 201u);
  EXPECT_EQ(Log().front().first, 49);
  EXPECT_EQ(Log().back().first, 249);
  const auto shown = std::dynamic_pointer_cast<GameLogEffect>(match->Sent<EffectPlayed>().front()->effectMessage);
  EXPECT_EQ(shown->log.attributes->GetAttributeValue(TCAttributes::LogIndex), 0);
  // Read back through the base class, so equal text shows that the derived effect and its log
  // survive.
  EXPECT_EQ(JSON::ToJSON(JSON::Parse<std::shared_ptr<EffectMessage>>(JSON::ToJSON(shown))), JSON::ToJSON(shown));
}

}  // namespace
}  // namespace card_game
