/*
 * Plays a real match from a test, which is both its host and the persons at the table. Start and
 * Reload go through host, which connects the callbacks and starts the match. Then settle runs the
 * loop until a person is asked or the match is over, and does so again after each answer. What
 * reads or answers a question relies on that open question and throws without one. After the board
 * has been arranged by hand, AskAgain makes the match ask anew, since the old question still goes
 * by the old board.
 */
#include "game/played_match_test.h"

#include <algorithm>
#include <stdexcept>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/sequence_messages.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/factions/ebbling/prices.h"
#include "game/match/prompts.h"
#include "game/match/saved_game.h"
#include "game/register.h"
#include "game/setup/game_options.h"
#include "game/turn/match_action.h"
#include "runtime/entropy.h"

namespace game {
namespace {

// Ends a test that can't go on.
void require(bool condition, const std::string& otherwise) {
  // Throws because an ASSERT of GoogleTest can only be used in functions that return void, and
  // would leave just the innermost one.
  if (!condition) throw std::logic_error(otherwise);
}

using TargetSteps = std::vector<std::shared_ptr<TargetInformation>>;

// What is offered in the first step in which the player has to choose, and how many targets an answer needs.
struct Choice {
  std::vector<EntityID> targets;
  int needed = 0;
  bool forced = false;
};
// Passes over steps in which the player selects nothing. Without a step to choose in, it returns
// nothing, and callers then count no targets and none needed.
std::optional<Choice> firstChoice(const TargetSteps& steps) {
  const auto step = std::ranges::find(steps, true, &TargetInformation::selected);
  if (step == steps.end()) return {};
  if (const auto* list = dynamic_cast<const EntityListTargetInformation*>(step->get())) {
    // A minimum goes before the full number: a minimum of 1 with a number of 3 needs 1 target, and
    // a minimum of 0 needs 3.
    return Choice{list->validTargets, list->minimumToSelect > 0 ? list->minimumToSelect : list->numberToSelect,
                  list->forced};
  }
  // These are the two kinds of steps known here; another would throw std::bad_cast.
  const auto& weighted = dynamic_cast<const KnapsackEntityListTargetInformation&>(**step);
  Choice choice{.forced = weighted.forced};
  int weight = 0;
  for (const auto& [target, weighs] : weighted.validTargets) {
    choice.targets.push_back(target);
    // Counts how many targets fit if they are taken in order. Weights of 2, 1 and 2 with a limit
    // of 3 add up to 2, 3 and 5, so 2 are needed.
    if ((weight += weighs) <= weighted.targetWeight) ++choice.needed;
  }
  return choice;
}

// A question for entities has a single key, which nobody chooses, and offers the entities as its one step.
bool offersEntities(const SelectionWithTargetsRequired& question) {
  return question.ignoreFirst && question.targetMap.size() == 1;
}

// Gives -1 if there is no such button, and for questions whose buttons have no attributes.
int undoButton(const SelectionMessage& question) {
  const auto* choice = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question);
  for (int index = 0; choice && index < std::ssize(choice->buttons); ++index) {
    if (choice->buttons[index]->HasAttribute(TCAttributes::UndoAbility)) return index;
  }
  return -1;
}

void expectReadable(const SelectionMessage& question, const KavonPlaymat& playmat) {
  // Prompts are optional, so a missing one passes.
  const auto expect = [](const std::shared_ptr<LocalizableText>& text) {
    if (text) ExpectReadable(*text);
  };
  expect(question.prompt);
  expect(playmat.GetAttributeValue(KavonAttributes::NonSelectionPromptText));
  if (const auto* choice = dynamic_cast<const CustomChoiceRequired*>(&question)) {
    std::ranges::for_each(choice->buttons, expect);
  } else if (const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    for (const auto& [offered, steps] : targets->targetMap) {
      for (const auto& step : steps) expect(step->targetPrompt);
    }
  }
}

// The phase in which a turn comes to that location.
Phases phaseAt(int checkpoint) {
  // Has to be asked first, because the comparisons below have no lower bound.
  if (checkpoint == Checkpoints::TurnStart) return Phases::Evening;
  if (checkpoint <= Checkpoints::BirdsongDone) return Phases::Birdsong;
  return checkpoint <= Checkpoints::DaylightDone ? Phases::Daylight : Phases::Evening;
}

}  // namespace

// ---- The match

PlayedMatchTest::PlayedMatchTest() {
  // Fixing the entropy before a match is made lets a test play out the same way each time.
  RegisterGame();
  entropy::Fix(1);
}

// While it is destroyed, the match may still call its host, which is this fixture.
PlayedMatchTest::~PlayedMatchTest() { match.reset(); }

std::shared_ptr<KavonMatchInitData> PlayedMatchTest::Settings(const std::vector<Factions>& factions) {
  const auto settings = KavonMatchTest::Settings(factions);
  settings->options[KavonGameOptions::RandomSuits] = "false";
  return settings;
}

void PlayedMatchTest::Start(std::shared_ptr<KavonMatchInitData> settings) {
  // Kept for Reload, since the settings themselves are moved into the match below.
  scenario = settings;
  // Otherwise Reload could go on with a file of the match before.
  savedFile.reset();
  host(std::move(settings));
}

void PlayedMatchTest::Reload() {
  require(savedFile.has_value(), "The match has written no file");
  // The record goes through JSON, so the new match gets only what a file can hold. It also gets a
  // copy of the settings, which leaves the scenario for another Reload.
  host(GetSavedGameMatchInitData(JSON::Parse<std::shared_ptr<SaveData>>(JSON::ToJSON(*savedFile)),
                                 scenario->KavonClone()));
}

void PlayedMatchTest::host(std::shared_ptr<KavonMatchInitData> settings) {
  match = std::make_unique<KavonMatch>();
  results = nullptr;
  onlooker.question = nullptr;
  // The mirror is optional. If a test uses it, the tree of the old match has to go.
  if (mirror) mirror.emplace();
  // Settings with a state resume a match. Until "GameResumed", its messages go to the list and the
  // mirror but aren't noted as news.
  isReplaying = settings->gameState != nullptr;

  match->host.messageDispatcher = [this](const AccountID& account, const MessagePtr& message) {
    messages.push_back({account, message});
    if (mirror) mirror->See(message);
    if (isReplaying) return;
    onlooker.See(*match, account, message);
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    // The cast gives null for other messages, so an earlier result stays.
    if (auto over = std::dynamic_pointer_cast<GameResults>(sequence ? sequence->msg : nullptr)) results = over;
    afterMessage(message);
  };
  match->host.writeSaveData = [this](const SaveData& record, bool writeToDisk) {
    // Only a record meant for the disk is what Reload would find, while afterSave gets each
    // record.
    if (writeToDisk) savedFile = record;
    afterSave(record);
  };
  // Registered before the match starts, so that the event can't be missed.
  match->eventReactor.When("GameResumed", Make<AnonymousAction>([this](Context) { isReplaying = false; }, *match));
  // Listeners belong to one match, so the new one needs them again.
  for (const std::string& event : watched) listenTo(event);

  match->Configure(std::move(settings));
  // The match has its settings here but hasn't begun to play.
  beforeStart();
  match->Start();
  settle();
}

void PlayedMatchTest::settle() {
  // Without computerPlaysOn, the loop isn't run and the match stays where the last call has left
  // it.
  if (computerPlaysOn) {
    const auto personsTurn = [this] { return IsOver() || personIsAsked(); };
    require(loop.RunUntil(personsTurn), "The match is stuck: " + match->GetThread(MatchThread::Main).DebugInfo());
  }
  // Each question that a person comes to is checked here, so tests needn't ask for it.
  if (personIsAsked()) expectReadable(*onlooker.question, *match->playmat);
}

// ---- The open question

bool PlayedMatchTest::personIsAsked() const {
  // The onlooker keeps a question after it has been answered. It is open only while the match
  // still waits for its counter.
  return onlooker.question && match->HasPendingResponse(onlooker.question->counter);
}

const SelectionMessage& PlayedMatchTest::openQuestion() const {
  require(personIsAsked(), IsOver() ? "The match is over" : "No person is being asked");
  return *onlooker.question;
}

Factions PlayedMatchTest::Asked() const {
  // Called for its check: the account asked last is still set when nobody is being asked.
  openQuestion();
  return match->GetPlayerEntity(onlooker.asked)->faction;
}

std::string PlayedMatchTest::Prompt() const { return Question().prompt ? Question().prompt->id : ""; }
std::string PlayedMatchTest::PromptText() const { return Question().prompt ? PlainText(*Question().prompt) : ""; }

std::vector<Entity*> PlayedMatchTest::Offered() const {
  const std::vector<Entity*> offering = Offering();
  // In a question for entities, the single key isn't a choice, so its targets are what is offered.
  return offersEntities(Question<SelectionWithTargetsRequired>()) ? TargetsOf(*offering.at(0)) : offering;
}

std::vector<Entity*> PlayedMatchTest::TargetsOf(const Entity& offered) const {
  const TargetSteps* steps = Question<SelectionWithTargetsRequired>().targetMap.Find(offered.entityID);
  require(steps, offered.name + " isn't offered at " + Prompt());
  std::vector<Entity*> targets = AsEntities(firstChoice(*steps).value_or(Choice()).targets, *match);
  // Undo may stand among the targets. It is left out here and in Offering, so that tests see only
  // moves of the game; CanUndo looks for it.
  std::erase(targets, match->playmat->undo);
  return targets;
}

std::vector<int> PlayedMatchTest::Clearings(const std::vector<Entity*>& entities) {
  std::vector<int> indices;
  for (const Entity* entity : entities) {
    const auto* node = dynamic_cast<const KavonBoardNode*>(entity);
    // A piece counts for the node it stands on. What is neither a node nor directly on one gets
    // -1, so the result has one entry for each entity.
    if (!node) node = dynamic_cast<const KavonBoardNode*>(entity->Parent());
    indices.push_back(node ? node->Index() : -1);
  }
  return indices;
}

Entity* PlayedMatchTest::OfferedAbility(const AbilityID& id) const {
  for (Entity* offered : Offered()) {
    const auto* ability = dynamic_cast<AbilityDefinition*>(offered);
    if (ability && ability->GetAbilityID() == id) return offered;
  }
  return nullptr;
}

Entity* PlayedMatchTest::OfferedAbility(const Entity& card) const {
  for (Entity* offered : Offered()) {
    // The ability lies two levels beneath its card.
    if (dynamic_cast<AbilityDefinition*>(offered) && offered->Parent()->Parent() == &card) return offered;
  }
  return nullptr;
}

int PlayedMatchTest::ButtonCount() const {
  if (const auto* choice = dynamic_cast<const CustomChoiceRequired*>(&Question())) {
    return static_cast<int>(choice->buttons.size());
  }
  return static_cast<int>(Question<ArchetypeCustomChoiceRequired>().buttons.size());
}

bool PlayedMatchTest::CanUndo() const {
  const auto* question = dynamic_cast<const SelectionWithTargetsRequired*>(&Question());
  if (const auto* prices = dynamic_cast<const EbblingPricesRequired*>(&Question())) {
    // For prices, undo is the empty answer, so it can be chosen where the question accepts empty
    // prices.
    return AreValidPrices({}, prices->attributes.get());
  }
  if (!question) return undoButton(Question()) >= 0;
  const EntityID undo = match->playmat->undo->entityID;
  // Among entities, undo is either a key of its own or one of the targets of the single list.
  if (question->targetMap.contains(undo)) return true;
  return offersEntities(*question) &&
         std::ranges::count(firstChoice(question->targetMap.begin()->second).value_or(Choice()).targets, undo) > 0;
}

// ---- Answers

void PlayedMatchTest::Answer(const Value& answer) {
  // Writing and reading the answer leaves only what JSON can carry, as if it came from a client.
  match->Write(JSON::Parse<Value>(JSON::ToJSON(answer)));
  settle();
}

void PlayedMatchTest::answerWith(const EntityID& offered, const std::vector<Entity*>& targets) {
  const auto& question = Question<SelectionWithTargetsRequired>();
  TargetResponses responses;
  // If there is nothing to choose, the responses stay empty and the targets aren't looked at.
  if (const std::optional<Choice> choice = firstChoice(question.targetMap.at(offered))) {
    const auto list = Make<EntityListTargetResponse>();
    for (const Entity* target : targets) {
      // Stops at the call that chose wrongly, before anything is written to the match.
      require(std::ranges::count(choice->targets, target->entityID), target->name + " isn't offered at " + Prompt());
      list->entityList.push_back(target->entityID);
    }
    responses.push_back(list);
  }
  Answer(Value(Make<SelectionWithTargets>(question, offered, std::move(responses))));
}

void PlayedMatchTest::Choose(const Entity& entity) {
  // Find looks the entity up by its id in the current match and gives the mutable one that a list
  // needs.
  if (offersEntities(Question<SelectionWithTargetsRequired>())) return ChooseAll({&Find(entity.entityID)});
  Choose(entity, {});
}

void PlayedMatchTest::ChooseAll(const std::vector<Entity*>& entities) {
  const auto& question = Question<SelectionWithTargetsRequired>();
  // For other questions, the first key would be an arbitrary one of those offered.
  require(offersEntities(question), "There is no list to choose from at " + Prompt());
  answerWith(question.targetMap.begin()->first, entities);
}

void PlayedMatchTest::Choose(const Entity& offered, const std::vector<Entity*>& targets) {
  require(Question<SelectionWithTargetsRequired>().targetMap.contains(offered.entityID),
          offered.name + " isn't offered at " + Prompt());
  answerWith(offered.entityID, targets);
}

void PlayedMatchTest::Use(const AbilityID& ability, const std::vector<Entity*>& targets) {
  require(OfferedAbility(ability), "The ability isn't offered at " + Prompt());
  Choose(*OfferedAbility(ability), targets);
}

void PlayedMatchTest::Use(const Entity& card, const std::vector<Entity*>& targets) {
  require(OfferedAbility(card), "No ability of " + card.ToString() + " is offered at " + Prompt());
  Choose(*OfferedAbility(card), targets);
}

void PlayedMatchTest::ChooseButton(int index) {
  require(!dynamic_cast<const SelectionWithTargetsRequired*>(&Question()), "There are no buttons at " + Prompt());
  // The index isn't checked against the buttons, because Decline passes -1 for none of them.
  Answer(Value(Make<GameCustomChoice>(match->gameID, index, Question().counter)));
}

void PlayedMatchTest::Decline() {
  if (!dynamic_cast<const SelectionWithTargetsRequired*>(&Question())) return ChooseButton(-1);
  // An empty id in place of an offered entity declines.
  Answer(Value(Make<SelectionWithTargets>(Question(), EntityID(), TargetResponses())));
}

// Goes through the same four forms of undo as CanUndo: empty prices, a button, a key and a target
// in the list.
void PlayedMatchTest::Undo() {
  require(CanUndo(), "No step can be taken back at " + Prompt());
  if (dynamic_cast<const EbblingPricesRequired*>(&Question())) {
    return Answer(Value(Make<ChosenEbblingPrices>(match->gameID, EbblingPrices(), Question().counter)));
  }
  if (const int button = undoButton(Question()); button >= 0) return ChooseButton(button);
  Entity* undo = match->playmat->undo;
  if (Question<SelectionWithTargetsRequired>().targetMap.contains(undo->entityID)) return Choose(*undo, {});
  ChooseAll({undo});
}

// ---- Getting on

void PlayedMatchTest::AnswerByDefault() {
  // Prices, services and numbers have answers of their own, so they are tested before the general
  // rules below could take them.
  if (const auto* prices = dynamic_cast<const EbblingPricesRequired*>(&Question())) return Answer(KeepPrices(*prices));
  if (IsAt(Prompts::BuyServices)) return Decline();
  if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&Question())) return ChooseNumber(number->amount);
  if (!dynamic_cast<const SelectionWithTargetsRequired*>(&Question())) return ChooseButton(EnabledButtons().at(0));
  // Declines wherever it may, so that play by default gets on with as few moves as possible.
  if (MayDecline() || Offered().empty()) return Decline();
  const Entity& first = *Offering().front();
  std::vector<Entity*> targets = TargetsOf(first);
  // There are at least as many targets as TargetsNeeded says, so this only shortens the list and
  // adds no null pointers.
  targets.resize(TargetsNeeded(first));
  Choose(first, targets);
}

bool PlayedMatchTest::MayDecline() const {
  const auto& question = Question<SelectionWithTargetsRequired>();
  const bool listIsForced =
      offersEntities(question) && firstChoice(question.targetMap.begin()->second).value_or(Choice()).forced;
  // The question and its single list can each be forced, and either is enough to rule out
  // declining.
  return !question.forced && !listIsForced;
}

int PlayedMatchTest::TargetsNeeded(const Entity& offering) const {
  const TargetSteps& steps = Question<SelectionWithTargetsRequired>().targetMap.at(offering.entityID);
  // Undo has been taken out of the targets, so fewer may be left than the step asks for.
  return std::min(firstChoice(steps).value_or(Choice()).needed, static_cast<int>(TargetsOf(offering).size()));
}

std::vector<Entity*> PlayedMatchTest::Offering() const {
  const auto* question = dynamic_cast<const SelectionWithTargetsRequired*>(&Question());
  require(question, "No entities are offered at " + Prompt());
  std::vector<Entity*> offering;
  // Throws if the match doesn't know an entity that it offers.
  for (const auto& [key, steps] : question->targetMap) offering.push_back(match->entities.at(key));
  std::erase(offering, match->playmat->undo);
  return offering;
}

std::vector<int> PlayedMatchTest::EnabledButtons() const {
  const auto* described = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&Question());
  std::vector<int> enabled;
  for (int index = 0; index < ButtonCount(); ++index) {
    const bool isDisabled = described && described->buttons[index]->GetAttributeValue(KavonAttributes::Disabled, false);
    // Without the undo button, play by default can't go round in circles by taking back its own
    // steps.
    if (!isDisabled && index != undoButton(Question())) enabled.push_back(index);
  }
  return enabled;
}

void PlayedMatchTest::PlayUntil(const std::function<bool()>& isThere) {
  // Looks before it answers, so nothing is played if the match is there already. The limit of 500
  // answers ends a test whose goal is not reached.
  for (int answers = 0; !isThere(); ++answers) {
    require(answers < 500, "The match doesn't get there; it stands at " + Prompt());
    AnswerByDefault();
  }
}

void PlayedMatchTest::PlayUntil(std::string_view prompt) {
  PlayUntil([&] { return IsAt(prompt); });
}

void PlayedMatchTest::PlayUntil(Factions asked, std::string_view prompt) {
  PlayUntil([&] { return Asked() == asked && IsAt(prompt); });
}

void PlayedMatchTest::FinishSetup() {
  PlayUntil([this] {
    return match->playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation) >= SetupCheckpoints::Complete;
  });
}

void PlayedMatchTest::PlayToTurnOf(Factions faction) {
  const bool isSettingUp = match->playmat->GetAttributeValue(KavonAttributes::Phase) == Phases::Setup;
  // Has to be read before the set-up is finished. On turn 3, only turn 4 or later will do, even if
  // the faction is on turn now. During the set-up, -1 lets the first turn count.
  const int over = isSettingUp ? -1 : match->playmat->OnTurn();
  FinishSetup();
  PlayUntil([&] { return match->playmat->OnTurn() > over && match->CurrentPlayer()->faction == faction; });
}

// ---- Arranging

void PlayedMatchTest::PutWarriors(Factions faction, int count, Entity& place) {
  const std::vector<Entity*>& supply = Player(faction).warriorArea->Children();
  require(count <= std::ssize(supply), "The supply has too few warriors");
  // The list is the supply itself and shrinks with each move, so its front is the next warrior.
  for (; count > 0; --count) supply.front()->MoveTo(place);
}

Entity& PlayedMatchTest::PutBuilding(Factions faction, BuildingTypes type, KavonBoardNode& node) {
  Entity* building = Player(faction).GetBuildingForBoardNode(type, node);
  require(building, "The supply has no such building");
  building->MoveTo(node);
  return *building;
}

Entity& PlayedMatchTest::PutToken(Factions faction, TokenTypes type, KavonBoardNode& node) {
  const std::vector<Entity*>& supply = Player(faction).tokensArea->Children();
  const auto found = std::ranges::find(supply, type, [](const Entity* token) { return TokenType(*token); });
  require(found != supply.end(), "The supply has no such token");
  // Taken before the move, which changes the list that the iterator points into.
  Entity& token = **found;
  token.MoveTo(node);
  return token;
}

void PlayedMatchTest::Clear(KavonBoardNode& node) {
  // Goes through a copy, because each move changes the children of the node.
  for (Entity* piece : std::vector(node.Children())) {
    KavonPlayerEntity* owner = match->GetPlayerForFaction(Faction(*piece));
    // A piece whose faction has no player in the match stays where it is.
    if (owner) piece->MoveTo(owner->GetRemoveDestination(*piece, *owner));
  }
}

Entity& PlayedMatchTest::PutCard(const ArchetypeID& card, Entity& pile) {
  return match->playmat->CreateCard(card, pile);
}

// The old hand goes to the box first, so that only the given cards are left. The result is a copy
// and doesn't follow later changes.
std::vector<Entity*> PlayedMatchTest::SetHand(Factions faction, const std::vector<ArchetypeID>& cards) {
  Entity& hand = *Player(faction).hand;
  while (!hand.Children().empty()) hand.Children().front()->MoveTo(match->playmat->box);
  for (const ArchetypeID& card : cards) PutCard(card, hand);
  return hand.Children();
}

// Tries the seeds from 1 to 9,999 until the first two draws are the wanted ones. Only the next two
// draws of the match are settled by this, so nothing else may draw before the dice.
void PlayedMatchTest::LoadDice(int first, int second) {
  for (int seed = 1;; ++seed) {
    require(seed < 10'000, "No die shows that");
    VarneRandom dice(seed);
    if (dice.Next(4) != first || dice.Next(4) != second) continue;
    // The generator tried above has already made its two draws, so the match gets a new one with
    // the same seed.
    match->random = VarneRandom(seed);
    return;
  }
}

void PlayedMatchTest::AskAgain() {
  // Drops what the match was waiting for, which the new question replaces.
  match->GetThread(MatchThread::Main).Clear();
  onlooker.question = nullptr;
  results = nullptr;
  isReplaying = true;
  // Pieces may have been moved by hand, so the rulers have to be right before the state is taken.
  Run(Make<AssignNodeRulingFactions>(*match));
  if (mirror) mirror.emplace();
  const auto state = match->WholeState()->GetState();
  // Makes the arranged board the start of the turn, from which the resumed match goes on.
  match->SavePlayerTurn({.nextPlayer = match->activeAccountID,
                         .gameState = state,
                         .turn = match->playmat->OnTurn(),
                         .startOfTurn = true,
                         .clearAllPlayersDisplayActionsOnReset = true});
  Run(Make<MatchAction>(/*isResume=*/true, *match));
  settle();
}

void PlayedMatchTest::JumpTo(Factions faction, int checkpoint) {
  KavonPlaymat& playmat = *match->playmat;
  require(playmat.GetAttributeValue(KavonAttributes::PlayerTurnLocation) >= SetupCheckpoints::Complete,
          "The set-up isn't finished");
  for (KavonPlayerEntity* player : match->players) {
    // Everybody else is put at the start of a turn, so only this faction stands in the middle of
    // one.
    player->SetAttribute(KavonAttributes::PlayerTurnLocation,
                         player->faction == faction ? checkpoint : Checkpoints::TurnStart);
  }
  // The match and the playmat each hold who is on turn, and the two have to agree before AskAgain
  // saves the turn.
  match->activeAccountID = Player(faction).accountID;
  playmat.SetAttribute(KavonAttributes::CurrentTurnPlayer, match->activeAccountID);
  playmat.SetAttribute(KavonAttributes::Phase, phaseAt(checkpoint));
  while (UndoNode* step = GetLatestUndoNode(*match)) step->MoveTo(playmat.box);
  Told();
  Events();
  AskAgain();
}

// ---- What has happened

std::vector<Entity*> PlayedMatchTest::Pieces(Factions faction, PieceTypes type, const Entity& place) {
  std::vector<Entity*> pieces = place.Children();
  std::erase_if(pieces, [&](const Entity* piece) { return Faction(*piece) != faction || PieceType(*piece) != type; });
  return pieces;
}

int PlayedMatchTest::Warriors(Factions faction, const Entity& place) {
  return static_cast<int>(Pieces(faction, PieceTypes::Warrior, place).size());
}

std::vector<std::shared_ptr<LocalizableText>> PlayedMatchTest::logLines() const {
  OrderedMap<int, std::shared_ptr<LocalizableText>> standing;
  for (const SerializedGameLog& entry : match->playmat->logHolder->GetAttributeValue(TCAttributes::GameLogs, {})) {
    if (const auto takenBack = entry.attributes->GetAttributeValue(TCAttributes::ActionLogUndoIndex)) {
      standing.erase(*takenBack);
    } else {
      standing[entry.attributes->GetAttributeValue(TCAttributes::LogIndex, 0)] =
          entry.attributes->GetAttributeValue(TCAttributes::LogText);
    }
  }
  std::vector<std::shared_ptr<LocalizableText>> lines;
  for (const auto& [index, line] : standing) lines.push_back(line);
  return lines;
}

std::vector<std::string> PlayedMatchTest::Log() const {
  std::vector<std::string> lines;
  for (const auto& line : logLines()) lines.push_back(PlainText(*line));
  return lines;
}

std::vector<std::string> PlayedMatchTest::LogKeys() const {
  std::vector<std::string> keys;
  for (const auto& line : logLines()) keys.push_back(line->id);
  return keys;
}

void PlayedMatchTest::Watch(std::vector<std::string> names) {
  for (std::string& event : names) {
    // A running match has to listen at once. The name is also kept for the matches that host makes
    // later, and is moved only after its last use here.
    if (match) listenTo(event);
    watched.push_back(std::move(event));
  }
}

void PlayedMatchTest::listenTo(const std::string& event) {
  // The name is captured by copy, because the action outlives this call.
  match->eventReactor.When(event, Make<AnonymousAction>([this, event](Context) { events.push_back(event); }, *match));
}

}  // namespace game
