/*
 * Checks what happens around a question to a player: what the others read meanwhile, how long the
 * answer may take, how a lesson steers the choice, and how the turn passes to the next player. The
 * fixture turns the messages of the match into short lines in told, so that a test can compare
 * their order. Answers are written back into the match as a client would send them, and they name
 * their question by its counter.
 */
#include "engine/actions/message_action.h"
#include "engine/entities/selection_filter.h"
#include "engine/messages/messages.h"
#include "engine/undo/undo_node.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/kavon_match_test.h"
#include "game/match/player_selection_filter_action.h"
#include "game/pickers/game_pickers.h"

namespace game {
namespace {

using enum Factions;

class MatchQuestions : public KavonMatchTest {
 protected:
  void Begin(std::string matchType) {
    auto settings = Settings({OstrelBryx, SkerraDynasties, FenlowAlliance});
    settings->options["matchType"] = std::move(matchType);
    settings->kavonPlayers[2]->isHuman = false;
    KavonMatchTest::Begin(settings);
    // Each Begin() makes a new match with a new host, so the callback is set again. It comes after
    // the setup, whose messages are therefore not in told.
    match->host.messageDispatcher = [this](const AccountID&, const MessagePtr& message) { note(*message); };
  }
  void Ask(Factions faction, std::string text) {
    auto question = Make<IntChoiceRequired>();
    question->prompt = Make<LocalizableTextVariables>(text);
    Run(SendTo(question, Player(faction), false));
  }
  // The identifier of the text for those who aren't asked, or an empty string if there is none.
  std::string WaitingText() {
    const auto text = match->playmat->GetAttributeValue(KavonAttributes::NonSelectionPromptText);
    return text ? text->id : "";
  }

  std::vector<std::string> told;

 private:
  void note(const NetworkMessageEvent& message) {
    const auto* sequence = dynamic_cast<const SequenceMessage*>(&message);
    // A message outside a sequence leaves inner null. All casts below then give null too, and
    // nothing is noted.
    const auto inner = sequence ? sequence->msg : nullptr;
    if (const auto start = std::dynamic_pointer_cast<StartSequence>(inner)) told.push_back(start->name);
    if (const auto stop = std::dynamic_pointer_cast<StopSequence>(inner)) told.push_back("end");
    if (const auto pass = std::dynamic_pointer_cast<PassToPlayer>(inner)) told.push_back("pass to " + pass->username);
    if (std::dynamic_pointer_cast<SerializedGameState>(inner)) told.push_back("whole state");
    const auto change = std::dynamic_pointer_cast<AttributeModified>(inner);
    // An attribute is noted by name and new value, such as "ForceDone true".
    if (change)
      told.push_back(fmt::format("{} {}", change->attribute->Definition().Name(), change->attribute->ValueAsString()));
  }
};

TEST_F(MatchQuestions, TellTheOthersWhoIsAskedForWhat) {
  Begin("Casual");
  Ask(OstrelBryx, "how.many");
  // The text for the others is derived from the prompt: "how.many" becomes "how.many.opponent",
  // with the faction of the asked player as a variable.
  EXPECT_EQ(WaitingText(), "how.many.opponent");
  const auto text = match->playmat->GetAttributeValue(KavonAttributes::NonSelectionPromptText);
  EXPECT_EQ(text->textVars.stringMap.at("[player]"), "factionnames.ostrelbryx");
  // Kept now, because the second question replaces lastSelectionMessage, and the answer has to
  // name the first one.
  const int counter = match->lastSelectionMessage->counter;

  // If several questions are open, the others read about the first one.
  Ask(SkerraDynasties, "how.few");
  EXPECT_EQ(WaitingText(), "how.many.opponent");
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::CurrentSelectionPlayer), Player(OstrelBryx).accountID);

  match->Write(Value(Make<GameCustomChoice>(match->gameID, 0, counter)));
  // The answer to the first question takes the text away, although the second question is still
  // open.
  EXPECT_EQ(WaitingText(), "");

  // A rule may set a text of its own, which everybody reads but the player who is asked.
  Run(match->playmat->SetNonPromptText("own.words", {}));
  Ask(SkerraDynasties, "how.few");
  // The rule's own text wins over "how.few.opponent".
  EXPECT_EQ(WaitingText(), "own.words");
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::CurrentSelectionPlayer),
            Player(SkerraDynasties).accountID);
}

TEST_F(MatchQuestions, KeepTheTextOfARuleWhenTheirTimerStarts) {
  Begin("Live");
  Run(match->playmat->SetNonPromptText("own.words", {}));
  auto question = Make<IntChoiceRequired>();
  question->prompt = Make<LocalizableTextVariables>("how.many");
  Run(SendTo(question, Player(OstrelBryx)));
  EXPECT_TRUE(match->useTimers);
  EXPECT_EQ(WaitingText(), "own.words");

  // Sending has given the question its counter, which the answer repeats.
  match->Write(Value(Make<GameCustomChoice>(match->gameID, 0, question->counter)));
  // The answer removes the rule's own text as well, not just a derived one.
  EXPECT_EQ(WaitingText(), "");
}

TEST_F(MatchQuestions, LimitTheTimeByTheSettings) {
  auto settings = Settings({OstrelBryx});
  settings->options["Timers"] = "90";
  KavonMatchTest::Begin(settings);
  const IntChoiceRequired question;
  // Replaces the 90 that the setup gave this seat. The seat's own value goes first, and without it
  // the limit comes from the settings of the match.
  Player(OstrelBryx).SetAttribute(CoreAttributes::PlayerTurnTimer, 12);
  EXPECT_EQ(match->GetTimerForSelection(Player(OstrelBryx), question), 12);
  Player(OstrelBryx).RemoveAttribute(CoreAttributes::PlayerTurnTimer);
  EXPECT_EQ(match->GetTimerForSelection(Player(OstrelBryx), question), 90);
}

// ---- Lessons

// Steers all questions but "free" by the same attributes.
class FixedFilter : public SelectionFilter {
 public:
  explicit FixedFilter(MutableAttributes choice) : choice(std::move(choice)) {}
  // Lets one question through unsteered, to show that an earlier choice doesn't stick.
  bool IsValid(const SelectionMessage& question) const override { return question.prompt->id != "free"; }
  MutableAttributes GetAttributes(const SelectionMessage&) const override { return choice; }

 private:
  MutableAttributes choice;
};

TEST_F(MatchQuestions, AreSteeredByALesson) {
  Begin("Tutorial");
  using Filtering = PlayerSelectionFiltering;
  // Persons and computers have separate filters and separate entities for the result, so 2 and 3
  // can't be mixed up.
  match->playerSelectionFilter->filters = {Make<FixedFilter>(Filtering::ForceIntChoice(2))};
  match->playerSelectionFilter->aiFilters = {Make<FixedFilter>(Filtering::ForceIntChoice(3))};
  const auto forced = [](const Entity* entity) {
    // Here -1 means that no choice is forced.
    return entity->GetAttributeValue(CoreAttributes::ForceIntChoice, -1);
  };

  Ask(OstrelBryx, "how.many");
  EXPECT_EQ(forced(match->playmat->selectionAttrsEnt), 2);
  Ask(FenlowAlliance, "how.many");
  EXPECT_EQ(forced(match->playmat->aiSelectionAttrsEnt), 3);
  Ask(OstrelBryx, "free");
  // The filter doesn't apply to "free", so the 2 of the question before has to be gone.
  EXPECT_EQ(forced(match->playmat->selectionAttrsEnt), -1);
}

TEST_F(MatchQuestions, ForgetTheFilterBefore) {
  Begin("Tutorial");
  Entity& entity = *match->playmat->selectionAttrsEnt;
  // These two stand for an earlier filter. The new one has neither, so both must be reset and not
  // just left alone.
  entity.SetAttribute(CoreAttributes::FilterSelectionStepTwo, Node(2).entityID);
  entity.SetAttribute(CoreAttributes::ForceIntChoice, 2);
  MutableAttributes filter;
  filter.SetAttribute(CoreAttributes::ForceDone, true);
  filter.SetAttribute(CoreAttributes::DialogType, "texts are of no use");
  Run(Make<PlayerSelectionFilterAction>(filter, entity, *match));
  const std::string empty = " " + EntityID::Empty.ToString();
  // First the old attributes go back to their empty values, then the new one is set, all within
  // one named sequence. DialogType is not sent at all.
  EXPECT_THAT(told, ElementsAre("SelectionFiltering", "FilterSelectionStepTwo" + empty, "ForceIntChoice -1",
                                "ForceDone true", "end"));
}

// ---- The next player

TEST_F(MatchQuestions, HandTheDeviceOver) {
  Begin("PassAndPlay");
  // Hands the turn to a faction and tells whether the step before can still be undone.
  const auto pass = [&](Factions faction) {
    // Gives the pass something to lose. The messages of this step are cleared before the pass, so
    // told[0] is the first message of the pass itself.
    Run(match->CreateNewUndoEntry(Player(OstrelBryx)).add);
    told.clear();
    Run(match->PassToPlayerAction(Player(faction)));
    // Read before the stack is cleared, which keeps one pass from leaving entries to the next.
    const bool canUndo = GetLatestUndoNode(*match);
    Run(ClearUndoStack(*match));
    return canUndo;
  };
  EXPECT_TRUE(pass(OstrelBryx)) << "Nobody had it before";
  EXPECT_EQ(told[0], "KavonPassToPlayer");
  EXPECT_EQ(told[1], "pass to OstrelBryx");
  EXPECT_EQ(told[2], "whole state");
  EXPECT_EQ(told[3], "end");
  EXPECT_TRUE(pass(OstrelBryx));
  // Another player must not take back what the one before has done, so the undo entry is gone.
  EXPECT_FALSE(pass(SkerraDynasties));
  EXPECT_FALSE(pass(FenlowAlliance));
  EXPECT_NE(told[0], "KavonPassToPlayer") << "The computer needs no device";

  Begin("Casual");
  std::vector<AccountID> notified;
  // Belongs to the new match, whose players sit at devices of their own and get a notification
  // instead of a request to pass.
  match->host.notifier = [&](const std::string&, const AccountID& account) { notified.push_back(account); };
  EXPECT_TRUE(pass(OstrelBryx));
  EXPECT_FALSE(pass(SkerraDynasties));
  EXPECT_TRUE(pass(SkerraDynasties));
  EXPECT_EQ(std::ranges::count(told, "KavonPassToPlayer"), 0);
  // Notifications go out with the next frame of the loop, not during the pass.
  loop.RunFrame();
  // Three passes but two notifications: the last one went to the player who already had the turn.
  EXPECT_THAT(notified, ElementsAre(Player(OstrelBryx).accountID, Player(SkerraDynasties).accountID));
}

}  // namespace
}  // namespace game
