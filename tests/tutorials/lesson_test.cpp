/*
 * Drives a lesson without a client by answering each question as the learner would, while checking
 * each step that arrives. Messages come in through afterMessage, which remembers the latest
 * question and passes tutorial steps to see, where they are checked and stored in shown. Follow
 * answers one question: obeyFilter does what the lesson's attributes demand, and if they demand
 * nothing, ChooseFreely lets the computer decide. The longer runs all repeat Follow through
 * FollowUntil. A lesson has to be started before anything else is called, and starting one empties
 * shown.
 */
#include "tutorials/lesson_test.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "ai/register.h"
#include "engine/actions/message_action.h"
#include "engine/entities/ability.h"
#include "engine/entities/game_log.h"
#include "engine/match/game_options.h"
#include "engine/messages/messages.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/strict_reading.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/text.h"
#include "game/english_texts.h"
#include "game/entities/entity_names.h"
#include "game/records/objective.h"
#include "game/records/playmat_records.h"
#include "runtime/entropy.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/register.h"

namespace tutorials {
namespace {

constexpr int bestLevel = 2;
// The limit holds for each call of FollowUntil and not for a whole lesson. It turns a lesson that
// goes in circles into a failure.
constexpr int mostAnswers = 1500;

bool isTranscribed() { return std::getenv("VORN_TRANSCRIPT") != nullptr; }
void transcribe(const std::string& line) {
  if (isTranscribed()) fmt::print("{}\n", line);
}

// Describes an entity for the transcript. It prefers the key of the name attribute, falls back on
// the entity's own name, and adds the place only if the entity stands directly on a board node.
std::string whereIs(const Entity& entity) {
  const auto name = ArchID(entity) ? entity.GetAttributeValue(CoreAttributes::Name) : nullptr;
  const bool isOnBoard = dynamic_cast<const KavonBoardNode*>(entity.Parent()) != nullptr;
  return (name ? name->id : entity.name) + (isOnBoard ? " in " + entity.Parent()->name : "");
}

// Returns whether the screen hides an ability that the rules offer, because the lesson hasn't named it.
bool isKeptBack(const Entity& offered, const KavonPlayerEntity& learner) {
  // Anything but an ability is visible, and so is each ability while the list of named ones is
  // empty. Once the list has entries, an ability missing from it is hidden if it belongs to the
  // learner directly or to a card in the active card area. Abilities found elsewhere stay visible.
  // The ability must have a parent.
  const auto* ability = dynamic_cast<const AbilityDefinition*>(&offered);
  const auto named = learner.GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {});
  if (!ability || named.empty() || std::ranges::count(named, ability->GetAbilityID())) return false;
  const Entity* card = offered.Parent()->Parent();
  const bool isOfCharacter = card && card->Parent() && card->Parent()->name == EntityNames::ActiveCardArea;
  return offered.Parent() == learner.abilities || isOfCharacter;
}

// Returns the value of `filter` or, if that is unset, of `force`. For a test, the only choice that is left is the same
// as one that is forced.
template <class V>
ContentOf<V> steered(const Entity& steering, const AttributeDefinition<V>& filter, const AttributeDefinition<V>& force,
                     const ContentOf<V>& unset) {
  // A filter that is set to the unset value counts as unset, so the forced value applies then.
  // With -1 as unset, for instance, a filter of -1 and a force of 2 give 2.
  const ContentOf<V> value = steering.GetAttributeValue(filter, unset);
  return value == unset ? steering.GetAttributeValue(force, unset) : value;
}

}  // namespace

// Google Test builds a new fixture for each test, so both registrations run again before each one.
LessonTest::LessonTest() {
  ai::RegisterAI();
  RegisterTutorials();
}

std::shared_ptr<KavonMatchInitData> LessonTest::Preset(const std::string& scenario) {
  const std::string text = ContentText("presets/KavonTutorialMatches.json");
  // Nothing refers to this object again. It matters by being alive while the presets are parsed
  // below.
  const StrictReading strict;
  // All presets are parsed before one is picked, so an unreadable one fails the tests of every
  // lesson.
  for (const auto& preset : JSON::Parse<std::vector<std::shared_ptr<KavonMatchInitData>>>(text)) {
    if (preset->scenarioName != scenario) continue;
    preset->options[TCGameOptions::MatchType] = preset->gameType;
    preset->options[TCGameOptions::Scenario] = scenario;
    // Each seat needs an account ID of its own, because PlayToTheEnd recognizes the winner by it.
    for (const auto& seat : preset->kavonPlayers) seat->accountID = AccountID::New();
    return preset;
  }
  throw std::logic_error("There is no preset for " + scenario);
}

void LessonTest::StartLesson(const std::string& scenario, int seed) {
  entropy::Fix(seed);
  auto preset = Preset(scenario);
  // Seeds again, because reading the presets draws more random numbers with each preset that is added.
  entropy::Fix(~seed);
  // The match starts from the complement of the seed, for example -2 for seed 1.
  StartLesson(std::move(preset));
}

// Fixes no seed, unlike the overload above. The steps are cleared before the start, because the
// first ones arrive during it and would be lost otherwise.
void LessonTest::StartLesson(std::shared_ptr<KavonMatchInitData> preset) {
  shown.clear();
  Start(std::move(preset));
}

// ---- Playing

void LessonTest::Follow() {
  // The arguments are evaluated even if nothing is printed. Goals() therefore checks the text of
  // each current goal at every question.
  transcribe(fmt::format("? turn {}, goals [{}]: {}", match->playmat->OnTurn(), JoinString(Goals(), ", "), Prompt()));
  // Afterwards the list holds only what this answer has led to.
  messages.clear();
  if (obeyFilter()) return;
  transcribe("  chooses freely");
  ChooseFreely();
}

void LessonTest::ChooseFreely() {
  KavonPlayerEntity& learner = *match->GetHumanPlayer();
  // This runs at the first free choice of a match and is skipped while the level stands.
  if (learner.GetAttributeValue(KavonAttributes::AILevel) != bestLevel) {
    learner.SetAttribute(KavonAttributes::AILevel, bestLevel);
    learner.SetAIProfile();
  }
  // Kept because afterMessage replaces question as soon as the next one arrives, and the wait
  // below compares the two.
  const SelectionPtr asked = question;
  // The entries are removed from a copy, so that the question itself still offers all that the
  // rules allow.
  const SelectionPtr onScreen = CopyOf(asked);
  if (auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(onScreen.get())) {
    // Without this, the computer could choose an ability that a learner wouldn't see at this point
    // of the lesson.
    erase_if(targets->targetMap, [&](const auto& offered) { return isKeptBack(Find(offered.first), learner); });
  }
  learner.StartAnswering(onScreen);
  // The second condition ends the wait when the answer has been taken but no further question
  // follows, as at the end of a match.
  loop.RunUntil([&] { return question != asked || !match->HasPendingResponse(asked->counter); });
  settle();
}

// Returns false without having answered if the lesson leaves the choice free. The kind of question
// decides which attributes count: prices, a number, or a pass and targets.
bool LessonTest::obeyFilter() {
  using namespace CoreAttributes;
  const Entity* steering = match->playmat->selectionAttrsEnt;
  if (!steering) return false;

  // Prices have to be tested first, because the branches below would look for a number or for
  // targets instead.
  if (const auto* asked = dynamic_cast<const EbblingPricesRequired*>(&Question())) {
    const auto wanted = steered(*steering, KavonAttributes::FilterPricesChoice, KavonAttributes::ForcePricesChoice, {});
    if (wanted.empty()) return false;
    // The lesson may demand the price of a single service. The others keep their current prices,
    // since the answer holds all of them.
    EbblingPrices prices = asked->currentPrices;
    for (const auto& [service, price] : wanted) prices[service] = price;
    Answer(Value(Make<ChosenEbblingPrices>(match->gameID, prices, asked->counter)));
  } else if (!dynamic_cast<const SelectionWithTargetsRequired*>(&Question())) {
    // Here -1 means that no number is demanded.
    const int number = steered(*steering, FilterIntChoice, ForceIntChoice, -1);
    if (number == -1) return false;
    transcribe(fmt::format("  must choose {}", number));
    if (const auto* range = dynamic_cast<const IntChoiceRequired*>(&Question())) {
      // Both ends of the range are allowed. A number outside it is reported, and the answer is
      // still sent.
      EXPECT_TRUE(number >= range->min && number <= range->amount) << number << " can't be chosen at " << Prompt();
    }
    ChooseNumber(number);
  } else if (steered(*steering, FilterDone, ForceDone, false)) {
    // A demanded pass comes before demanded targets, so these aren't looked at if both are set.
    transcribe("  must pass");
    EXPECT_TRUE(MayDecline()) << "The learner can't pass at " << Prompt();
    Decline();
  } else {
    // Step one is what the learner picks, and step two is the target for it. Either may be
    // missing, but if both are, the choice is free.
    const EntityID first = steered(*steering, FilterSelectionStepOne, ForceSelectionStepOne, EntityID::Empty);
    const EntityID second = steered(*steering, FilterSelectionStepTwo, ForceSelectionStepTwo, EntityID::Empty);
    if (!first && !second) return false;
    obeyChoiceOfTargets(first, second);
  }
  return true;
}

// Where the filter leaves something open, takes the first choice that fits.
void LessonTest::obeyChoiceOfTargets(const EntityID& first, const EntityID& second) {
  const std::vector<Entity*> offering = Offering();
  // Without a first step, the pick is the first offered entity that has the demanded target.
  const auto chosen = std::ranges::find_if(offering, [&](const Entity* each) {
    return first ? each->entityID == first : std::ranges::count(TargetsOf(*each), &Find(second)) > 0;
  });
  if (chosen == offering.end()) throw std::logic_error("The filter asks for what isn't offered at " + Prompt());
  // A lesson that demands an ability which the screen still hides would leave a real learner
  // stuck.
  EXPECT_FALSE(isKeptBack(**chosen, *match->GetHumanPlayer())) << "The lesson hasn't offered " << (*chosen)->name;

  std::vector<Entity*> targets = TargetsOf(**chosen);
  // Moves the demanded target to the front, so that the cut below keeps it. The others stay in
  // their order, which keeps the choice repeatable.
  std::ranges::stable_partition(targets, [&](const Entity* target) { return target->entityID == second; });
  // A demanded target is passed on even where none is needed. If two of five are needed, the
  // demanded one and the first of the others remain.
  targets.resize(std::max(TargetsNeeded(**chosen), second ? 1 : 0));
  transcribe(fmt::format("  must choose {}, {}", whereIs(**chosen), second ? whereIs(Find(second)) : "any target"));
  Choose(**chosen, targets);
}

void LessonTest::FollowUntil(const std::function<bool()>& isThere) {
  // The condition is tested before each answer, the first included. If it already holds, nothing
  // is answered.
  for (int answers = 0; !isThere(); ++answers) {
    if (answers == mostAnswers) throw std::logic_error("The lesson doesn't get there; it stands at " + Prompt());
    Follow();
  }
}

// With turn 0, this stops at the first question of turn 1 or later. It also stops if the match
// ends before that.
void LessonTest::PlayThroughTurn(int turn) {
  FollowUntil([&] { return IsOver() || match->playmat->OnTurn() > turn; });
}

// If the match is already over, this answers nothing and just reports who won.
bool LessonTest::PlayToTheEnd() {
  FollowUntil([&] { return IsOver(); });
  return match->playmat->GetAttributeValue(KavonAttributes::Winner) == match->GetHumanPlayer()->accountID;
}

void LessonTest::ExpectLeavingMakesNoDifference(const std::string& scenario, int throughTurn) {
  StartLesson(scenario);
  PlayThroughTurn(throughTurn);
  // Both have to be read before the second start, which replaces the match. Both runs use the
  // default seed, so that leaving is the only difference between them.
  const std::set<int> ran = Ran();
  const std::vector<std::string> restricted = restrictions();

  // A match continues from its last save, which may be some questions back. So the learner only leaves when the log has
  // grown since the last time. Otherwise the lesson might never end.
  StartLesson(scenario);
  std::size_t furthest = 0;
  FollowUntil([&] {
    // If the learner leaves at 4 log lines and the save goes back to 2, the next leave waits until
    // there are more than 4.
    if (!IsOver() && Log().size() > furthest) {
      furthest = Log().size();
      transcribe("== leaves and comes back");
      Reload();
    }
    return IsOver() || match->playmat->OnTurn() > throughTurn;
  });
  EXPECT_EQ(Ran(), ran);
  EXPECT_EQ(restrictions(), restricted);
}

// ---- What has happened

void LessonTest::afterMessage(const MessagePtr& message) {
  const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
  if (!sequence) return;
  // This is where Follow and ChooseFreely get the current question from. Messages of other kinds
  // leave it as it is.
  if (const auto asked = std::dynamic_pointer_cast<SelectionMessage>(sequence->msg)) question = asked;
  if (const auto* event = dynamic_cast<const TutorialEvent*>(sequence->msg.get())) {
    for (const auto& record : event->tutorialActions) see(KavonTutorialAction::From(*record).value());
  }
  // Log lines are only printed for the transcript and not stored here.
  const auto* played = dynamic_cast<const EffectPlayed*>(sequence->msg.get());
  if (const auto* line = played ? dynamic_cast<const GameLogEffect*>(played->effectMessage.get()) : nullptr) {
    transcribe("      " + PlainText(*line->log.attributes->GetAttributeValue(TCAttributes::LogText)));
  }
}

// Stores the step before checking it. The checks don't stop the lesson, so one run can report
// several faulty steps.
void LessonTest::see(const KavonTutorialAction& step) {
  shown.push_back(step);
  if (step.text) ExpectReadable(*step.text);
  if (step.description) ExpectReadable(*step.description);
  const Entity* subject = FindEntity(*match, step.entity);
  // A hint must belong to an entity that exists in the match at this moment.
  if (step.kind == TutorialStepKind::ShowHint) EXPECT_TRUE(subject) << "Hint " << TextOf(step.id) << " has no place";
  // A highlight in a battle needs no subject, because there is only one battle.
  if (step.kind == TutorialStepKind::VisualHighlight && !match->GetCombatDetails()) {
    // Outside a battle, a highlight may point at an entity, an index or a name. One of them is
    // enough.
    EXPECT_TRUE(subject || step.index || !step.targetEntityName.empty()) << step.name << " points at nothing";
  }
  transcribe(fmt::format("> {} {} {}{}{}", EnumUtil::GetName(step.kind), TextOf(step.id), step.name,
                         step.text ? PlainText(*step.text) : "", subject ? " on " + whereIs(*subject) : ""));
}

std::set<int> LessonTest::Ran() const {
  // The numbers are kept on the playmat and thus belong to the match, whereas shown belongs to the
  // test.
  const std::vector<int> numbers = match->playmat->GetAttributeValue(CoreAttributes::TutorialEventTriggers, {});
  return {numbers.begin(), numbers.end()};
}

// Writes the script of the current scenario again to get the numbers of its cues, and then takes
// away those that ran. Cues of the kind Always are left out, so they are never reported as
// missing.
std::set<int> LessonTest::NeverRan() const {
  std::set<int> numbers;
  for (const auto& [scenario, write] : Lessons) {
    if (scenario != match->matchInitData->scenarioName) continue;
    for (const Cue& cue : write().cues) {
      if (cue.kind != Cue::Kind::Always) numbers.insert(cue.number);
    }
  }
  for (int number : Ran()) numbers.erase(number);
  return numbers;
}

std::vector<std::string> LessonTest::Said() const {
  std::vector<std::string> keys;
  for (const KavonTutorialAction& step : shown) {
    // Any step with a text counts, whatever its kind. A text that was sent twice appears twice.
    if (step.text) keys.push_back(step.text->id);
  }
  return keys;
}

// Replays the steps in their order. If 90 and 100 are shown and 90 is hidden later, only 100 is
// left. A dialog that the learner clicks away doesn't count, because no step has to hide it.
std::set<int> LessonTest::Standing() const {
  using enum TutorialStepKind;
  std::set<int> ids;
  for (const KavonTutorialAction& step : shown) {
    const bool staysAsDialog = step.kind == Dialog && step.dialogType != TutorialDialogType::ClickToContinue;
    if (staysAsDialog || step.kind == VisualHighlight || step.kind == ShowHint) ids.insert(step.id.value());
    if (step.kind == HideTutorialAction) ids.erase(step.id.value());
  }
  return ids;
}

std::vector<std::string> LessonTest::Goals() const {
  const std::vector<int> completed = match->playmat->GetAttributeValue(KavonAttributes::CompletedObjectives, {});
  std::vector<std::string> goals;
  for (const Objective& goal : match->playmat->GetAttributeValue(KavonAttributes::Objectives, {})) {
    // Reading the goals also checks that their texts are readable.
    ExpectReadable(LocalizableText(goal.locStr));
    const char* state = std::ranges::count(completed, goal.id) ? " done" : "";
    goals.push_back(fmt::format("{} {}/{}{}", goal.id, goal.current, goal.max, state));
  }
  return goals;
}

// Gives one line for each player and one for the playmat. Hidden and disabled things are listed by
// name, in the order in which they are stored, and abilities by their number.
std::vector<std::string> LessonTest::restrictions() const {
  std::vector<const Entity*> holders(match->players.begin(), match->players.end());
  holders.push_back(match->playmat);
  std::vector<std::string> lines;
  for (const Entity* holder : holders) {
    lines.push_back(
        fmt::format("{}: hidden {}; disabled {}; {} abilities", holder->name,
                    JoinString(holder->GetAttributeValue(KavonAttributes::HiddenVisualElements, {}), " "),
                    JoinString(holder->GetAttributeValue(KavonAttributes::TutorialDisabledActions, {}), " "),
                    holder->GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {}).size()));
  }
  return lines;
}

}  // namespace tutorials
