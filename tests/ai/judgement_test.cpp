/*
 * Puts made-up questions to a computer player and captures its answers, without playing a game.
 * Table seats the players at a match that stores outgoing messages in answers instead of sending
 * them, so it has to run before anything that touches the board or a player. Among and OneOf build
 * questions, Decide passes one to the first seat and returns the message it wrote, and Number,
 * Source and Targets unpack that message.
 */
#include "ai/judgement_test.h"

#include "engine/match/match_thread.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

class RecordingMatch : public KavonMatch {
 public:
  explicit RecordingMatch(std::vector<Value>& answers) : answers(answers) {}
  // The recipient is ignored, so messages to all accounts land in one list, and Decide can tell
  // whether exactly one was written.
  void Write(Value message, const AccountID&) override { answers.push_back(std::move(message)); }

 private:
  std::vector<Value>& answers;
};

}  // namespace

JudgementTest::JudgementTest() {
  IAIProfile::make = [](KavonPlayerEntity& player) { return std::make_unique<AIProfile>(player); };
}

JudgementTest::~JudgementTest() { IAIProfile::make = nullptr; }

void JudgementTest::Table(const std::vector<Factions>& factions, int level) {
  match = std::make_unique<RecordingMatch>(answers);
  match->Configure(Settings(factions));
  match->SetupMatch();
  match->activeAccountID = match->players.front()->accountID;
  for (KavonPlayerEntity* player : match->players) player->SetAttribute(KavonAttributes::AILevel, level);
  // Makes the match expect a response from the first seat, as if it had asked the question itself.
  match->GetThread(MatchThread::Main).AddPendingResponse(match->players.front(), 0);
}

Entity& JudgementTest::Add(Factions faction, int warriors, int node) {
  for (; warriors > 0; --warriors) Place(faction, PieceTypes::Warrior, Node(node));
  // The node caches its counts for each faction. A count from before would otherwise hide the new
  // warriors from the profile.
  Node(node).InvalidateCachedFactionCounts();
  // Returns the node's last child. With zero warriors that is whatever piece was there already, or
  // the node itself if it is empty.
  return Node(node).Children().empty() ? Node(node) : *Node(node).Children().back();
}

Entity& JudgementTest::Add(Factions faction, BuildingTypes type, int node) {
  Entity& building = Place(faction, PieceTypes::Building, Node(node));
  building.SetAttribute(KavonAttributes::BuildingType, type);
  Node(node).InvalidateCachedFactionCounts();
  return building;
}

Entity& JudgementTest::Add(Factions faction, TokenTypes type, int node) {
  Entity& token = Place(faction, PieceTypes::Token, Node(node));
  token.SetAttribute(KavonAttributes::TokenType, type);
  return token;
}

// The player stands in as the only entity on offer, and ignoreFirst marks that choice as
// meaningless. There must be at least one target, because OneOf otherwise adds no step whose
// number could be set.
JudgementTest::TargetQuestion JudgementTest::Among(std::string_view prompt, const std::vector<Entity*>& targets,
                                                   int count) {
  const TargetQuestion question = OneOf(prompt, {match->players.front()}, targets);
  question->ignoreFirst = true;
  dynamic_cast<EntityListTargetInformation&>(*question->targetMap.begin()->second.front()).numberToSelect = count;
  return question;
}

JudgementTest::TargetQuestion JudgementTest::OneOf(std::string_view prompt, const std::vector<Entity*>& offered,
                                                   const std::vector<Entity*>& targets) {
  const auto step = Make<EntityListTargetInformation>();
  step->numberToSelect = 1;
  for (const Entity* target : targets) step->validTargets.push_back(target->entityID);
  const auto question = Asking<SelectionWithTargetsRequired>(prompt);
  for (const Entity* entity : offered) {
    // The lookup creates the entry, so an entity is on offer even without targets. All entities
    // share one step object, and a change to it affects each of them.
    auto& steps = question->targetMap[entity->entityID];
    if (!targets.empty()) steps.push_back(step);
  }
  return question;
}

Value JudgementTest::Decide(const std::shared_ptr<SelectionMessage>& question) {
  answers.clear();
  Me().MakeChoice(question);
  EXPECT_EQ(answers.size(), 1);
  // If nothing was written, at(0) throws and ends the test, since the expectation above only
  // records the failure.
  return answers.at(0);
}

int JudgementTest::Number(const std::shared_ptr<SelectionMessage>& question) {
  return Decide(question).AsObject<GameCustomChoice>()->selection;
}

Entity* JudgementTest::Source(const TargetQuestion& question) {
  const auto chosen = Decide(question).AsObject<SelectionWithTargets>()->selection;
  return chosen ? FindEntity(*match, chosen->entityID) : nullptr;
}

std::vector<Entity*> JudgementTest::Targets(const TargetQuestion& question) {
  const auto chosen = Decide(question).AsObject<SelectionWithTargets>()->selection;
  // Passing and choosing without targets both give an empty list. Otherwise only the first step's
  // targets are read.
  if (!chosen || chosen->targetResponses.empty()) return {};
  return AsEntities(dynamic_cast<EntityListTargetResponse&>(*chosen->targetResponses.front()).entityList, *match);
}

}  // namespace ai
