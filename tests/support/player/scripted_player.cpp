#include "support/player/scripted_player.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "client/match/data/playmat_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/input/draggable_card.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/selection/responder.h"
#include "client/shell/chat/chat_view.h"
#include "client/shell/prompts/prompter.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "platform/app.h"
#include "runtime/clock.h"
#include "support/client/board_differences.h"
#include "support/inspection/flaws.h"
#include "support/inspection/hidden_letters.h"
#include "support/player/audit.h"

namespace client::match {
namespace {

// `glance` is in seconds of game time. `hurry` is how many times faster the game runs with advice.
constexpr double glance = 0.3;
constexpr double hurry = 6;

bool isPrompting(KavonModalScope scope) { return KavonGenericPrompter::For(scope)->IsPrompting(); }

bool promptsStandStill() {
  return std::ranges::all_of(OpenPrompts(), [](const IPrompt* each) { return each->TheySeenMe && !each->Resolved(); });
}

bool isPassingTheDevice() {
  return std::ranges::any_of(OpenPrompts(), [](const IPrompt* each) {
    return std::ranges::count(each->TemplateLookupTags, "PassAndPlay") > 0 && !each->Resolved();
  });
}

// Returns a name for the step that is only used in faults and pictures.
std::string nameOf(const SelectionNode& step) {
  const auto faction = MatchEntities().GetActiveLocalPlayer()->GetAttributeValue(KavonAttributes::Faction);
  const auto prompt = step.Prompt() ? step.Prompt() : step.Root().Prompt();
  std::string name = std::string(EnumUtil::ToString(faction.value_or(Factions::Invalid))) + "-" + step.Kind();
  if (!prompt) return name;
  const std::size_t last = prompt->id.rfind('.');
  const std::size_t before = last == std::string::npos || last == 0 ? last : prompt->id.rfind('.', last - 1);
  return name + "-" + prompt->id.substr(before + 1);
}

bool isFreeToChoose() {
  const SelectionFiltersData* filters = MatchSelectionFilters();
  return !filters || !(filters->FiltersActive() || filters->AutoSelectActive());
}

InputScript& script() { return Platform::Main().Script(); }

}  // namespace

ScriptedPlayer::End ScriptedPlayer::Play(int questions) {
  pump = &Finder::FindOrThrow<KavonMatchMessageConsumer>();
  responder = &KavonSelectionResponder::Get();
  questionHasEnded = false;
  advice.reset();
  timesAdvised.clear();
  copiesBefore = PromptCopies();
  const Subscription listening[] = {
      pump->SequencePlayed.Listen([this](const SequenceElement&) { ++sequences; }),
      Selection::Get().SelectionBegan.Listen([this](RootSelection&) {
        copiesBefore = PromptCopies();
        advice.reset();
      }),
      Selection::Get().SelectionEnded.Listen([this](RootSelection&) {
        ++answered;
        questionHasEnded = true;
        copiesMade = PromptCopies();
        std::erase_if(copiesMade, [&](EntityID id) { return std::ranges::count(copiesBefore, id) > 0; });
      })};

  // The first key only shows where the focus is.
  if (hands != Hands::Pointer) script().Stroke(Key::Up);
  // A player who takes advice doesn't need time to watch, so the game runs faster.
  Clock::Main().SetTimeScale(takesAdvice ? hurry : 1);
  for (const int last = answered + questions;;) {
    if (!waitForMyTurn()) return End::Stuck;
    if (isOver()) break;
    if (pauseWhen && pauseWhen()) return End::Paused;
    if (answered >= last && Selection::Get().CurrentChoice()->IsRoot()) return End::Paused;
    if (!takeStep()) return End::Stuck;
  }
  Clock::Main().SetTimeScale(1);
  wait(5);
  show("results");
  return End::MatchOver;
}

// To show the results, the client leaves the scene of the match, and the pump is destroyed with that scene.
bool ScriptedPlayer::isOver() const {
  return !pump || (pump->Idle() && !responder->HasSelection() &&
                   Finder::FindOrThrow<KavonGameMessageQueue>().GameCompletedRcvd());
}

// Runs until the player is asked, the match is over, or `pauseWhen` returns true. Meanwhile dismisses what waits for a
// click, such as a revealed hand or the curtain between two players. Returns false if nothing moves any more.
bool ScriptedPlayer::waitForMyTurn() {
  for (double still = 0; still < patience; still += glance) {
    const std::uint64_t seen = sequences;
    const std::uint64_t asked = responder ? responder->Version() : 0;
    wait(glance);
    if (isOver() || (pauseWhen && pauseWhen())) return true;
    if (!responder->TakesInput() && followLesson()) {
      if (sequences != seen) still = 0;
      continue;
    }
    if (responder->HasSelection() && responder->Version() == asked && (responder->TakesInput() || still > 5) &&
        promptsStandStill())
      return true;
    if (sequences != seen) still = 0;
    if (still <= 2 || responder->HasSelection() || OpenPrompts().empty() || !promptsStandStill()) continue;
    if (isPassingTheDevice()) tryEscape("the curtain between two seats");
    act();
  }
  report({"Nothing moves any more:\n" + CommandExecutor::GetExecutingCommands()});
  return false;
}

bool ScriptedPlayer::takeStep() {
  const std::uint64_t step = responder->Version();
  const auto isOpen = [&] { return responder && responder->Version() == step; };
  inspect();
  if (strays && isOpen() && !isFreeToChoose() && chance.Next(2) == 0) {
    stray();
    return true;
  }
  if (takesAdvice && isOpen() && isFreeToChoose() && !followLesson() && isOpen()) {
    followAdvice();
    Loop::Main().RunUntil([&] { return watch(), !isOpen(); }, glance);
  }
  // With random presses, it can take hundreds to select all of four items, or to stop turning pages.
  constexpr int tries = 2000;
  for (int tried = 0, blind = 0; isOpen() && tried < tries && blind < 3; ++tried) blind = act() ? 0 : blind + 1;
  if (!isOpen()) return true;

  report({"Nothing on the screen gets the question on"});
  return false;
}

void ScriptedPlayer::inspect() {
  const SelectionNode& step = *Selection::Get().CurrentChoice();
  situation = nameOf(step);
  // The pointer goes where it covers nothing, and what it had opened gets time to close.
  if (hands == Hands::Pointer) script().Move({2, 2});
  wait(glance);
  if (&step != Selection::Get().CurrentChoice()) return;
  Loop::Main().RunUntil([this] { return watch(), DialogsAreAtRest(); }, 2);
  show(situation);
  report(OffersWithoutAWay(step, ChoosableOnScreen()));
  if (hands != Hands::Pointer) report(FocusFlaws(ChoosableOnScreen()));
  // The board shows the results of a battle only after it.
  if (!MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle()) report(BoardDifferences());
  if (isFreeToChoose() && DialogsOnScreen().empty() && escaped.insert(situation).second) tryEscape("a question");
}

// Presses Escape, and reports a fault if that answers a question or opens a curtain. It may go back to an earlier step,
// or press a button that reads "Cancel" or closes something. If it opens the settings, Escape is pressed again.
void ScriptedPlayer::tryEscape(const std::string& where) {
  const int before = answered;
  const bool cancels = std::ranges::any_of(
      ChoosableOnScreen(), [](const Sighted& thing) { return thing.Says("cancel") || thing.Says("close"); });
  const bool isCurtain = isPassingTheDevice();
  do {
    script().Stroke(Key::Escape);
    wait(glance);
    Loop::Main().RunUntil([this] { return watch(), promptsStandStill(); }, 2);
  } while (isPrompting(KavonModalScope::Settings));
  Loop::Main().RunUntil([this] { return watch(), !DialogIsOpen(); }, 2);
  if ((answered != before && !cancels) || isPassingTheDevice() != isCurtain)
    report({"Escape is an answer to " + where});
}

// Does what a lesson says. Returns whether that made the player press something.
bool ScriptedPlayer::followLesson() {
  if (DialogsOnScreen().empty() && MarksOnScreen().empty()) return false;
  wait(glance);
  Loop::Main().RunUntil([this] { return watch(), DialogsAreAtRest() && promptsStandStill(); }, 2);
  if (!responder) return false;
  const std::vector<SightedDialog> dialogs = DialogsOnScreen();
  const std::vector<SightedMark> marks = MarksOnScreen();

  std::optional<vec2> aim;
  std::string seen;
  for (const SightedDialog& dialog : dialogs) {
    if (std::ranges::count(read, dialog.key) == 0) read.push_back(dialog.key);
    if (dialog.button) aim = dialog.button;
    seen += "-" + dialog.key;
  }
  for (const SightedMark& mark : marks) {
    if (!mark.points || aim) continue;
    aim = mark.point;
    seen += "-at-" + mark.name;
  }
  if (!aim && !responder->TakesInput()) return false;
  if (std::exchange(lessonSeen, seen) != seen) show("lesson" + seen);
  report(LessonFlaws());
  if (!aim) return false;

  if (strays && chance.Next(2) == 0) {
    stray();
    return true;
  }
  press(*aim, seen);
  // The pointer stays there for a moment, in case the lesson wants something magnified.
  if (responder && !responder->HasSelection() && std::ranges::any_of(MarksOnScreen(), &SightedMark::points)) wait(1.2);
  return true;
}

void ScriptedPlayer::followAdvice() {
  constexpr int looks = 12;
  if (!advice) advice = Advice::Ask();
  const std::uint64_t step = responder->Version();
  const std::vector<Advice::Aim> aims = advice->AimsIn(*Selection::Get().CurrentChoice());
  // The computer doesn't know what a lesson wants. If the lesson undoes the advised choice, the computer gives the same
  // advice again and again. So the player ignores it after a few times.
  const int turn = MatchEntities().Playmat()->GetAttributeValue(TCAttributes::OnTurn, 0);
  if (aims.empty() || ++timesAdvised[{turn, situation + aims.front().name}] > 8) return;
  for (const Advice::Aim& aim : aims) {
    for (int look = 1;; ++look) {
      if (!responder || responder->Version() != step) return;
      const std::vector<Sighted> sighted = ChoosableOnScreen();
      const auto best = std::ranges::max_element(sighted, {}, aim.fit);
      if (best != sighted.end() && aim.fit(*best) > 0) {
        press(best->point, aim.name);
        break;
      }
      if (look == looks && aim.mayBeMissing) return;
      if (look == looks) return report({aim.name + " is advised, but not in sight"});
      // The thing may still be moving, or be on another page of the prompt.
      const auto turn = std::ranges::find_if(sighted, [](const Sighted& thing) { return thing.Says("next"); });
      turn == sighted.end() ? wait(glance) : press(turn->point, "The next page");
    }
  }
}

// Presses Escape, some button or some place of the screen, and closes what that has opened.
void ScriptedPlayer::stray() {
  const std::vector<IPrompt*> prompts = OpenPrompts();
  std::vector<Sighted> buttons = ChoosableOnScreen();
  std::erase_if(buttons, [](const Sighted& thing) { return thing.glows || thing.Says("showlog"); });
  const ivec2 window = Window::Main().Size();
  if (const int lot = chance.Next(4); lot == 0) {
    script().Stroke(Key::Escape);
  } else if (lot == 1 || buttons.empty()) {
    script().Click(vec2(chance.Next(window.x), chance.Next(window.y)));
  } else {
    script().Click(buttons[chance.Next(static_cast<int>(buttons.size()))].point);
  }
  wait(1);
  const auto isNewPage = [&](IPrompt* each) {
    const auto* asking = dynamic_cast<SelectionPrompt*>(each);
    return !std::ranges::count(prompts, each) && (!asking || !asking->Step);
  };
  if (responder && std::ranges::any_of(OpenPrompts(), isNewPage)) closePage();
}

void ScriptedPlayer::press(vec2 point, const std::string& name) {
  if (!Press(hands, point, chance, [this] { wait(0); })) report({"No row of keys leads to " + name});
  ++clicks;
  script().Wait(2);
  wait(0);
  Loop::Main().RunUntil([this] { return watch(), promptsStandStill(); }, 2);
}

// Takes one random action. Returns whether there was anything to do.
bool ScriptedPlayer::act() {
  // Random presses in the settings might resign or quit the match, so they are closed at once.
  if (isPrompting(KavonModalScope::Settings)) {
    script().Stroke(Key::Escape);
    wait(glance);
    return true;
  }
  const std::uint64_t step = responder->Version();
  if (followLesson() || !responder || responder->Version() != step) return true;
  std::vector<Sighted> sighted = ChoosableOnScreen();
  if (!responder->HasSelection())
    std::erase_if(sighted, [](const Sighted& thing) { return !thing.object->FindAbove<KavonGenericPrompter>(); });
  double total = 0;
  for (const Sighted& thing : sighted) total += appeal(thing);
  double lot = total * chance.Next(1'000'000) / 1'000'000;
  for (const Sighted& thing : sighted) {
    if ((lot -= appeal(thing)) >= 0) continue;
    use(thing);
    return true;
  }
  wait(1);
  return false;
}

double ScriptedPlayer::appeal(const Sighted& thing) const {
  if (thing.glows) return 1;
  if (thing.Says("resign") || thing.Says("quit")) return 0;
  // The log and the chat would stay open and cover clearings.
  if (thing.Says("showlog") || thing.object->FindAbove<ChatView>()) return 0;
  if (thing.Says("undo") || thing.Says("cancel")) return 0.1;
  // In a prompt, the player should be as likely to go on as to try another choice.
  if (thing.object->FindAbove<KavonGenericPrompter>()) return thing.Says("aside") ? 0.1 : 2;
  if (!isCurious && !thing.Says("phasebutton")) return 0.005;
  const auto idle = idlePresses.find(thing.wording);
  return idle == idlePresses.end() ? 0.5 : std::max(0.5 / std::pow(4, idle->second), 0.005);
}

void ScriptedPlayer::use(const Sighted& thing) {
  const std::uint64_t before = responder->ChoiceVersion();
  const std::vector<IPrompt*> prompts = OpenPrompts();
  script().Move(thing.point);
  if (chance.Next(20) == 0) {
    wait(1);
    show("hover-" + (thing.object ? thing.object->Name() : ""));
  }

  const auto* card = thing.glows && thing.object ? thing.object->FindBelow<DraggableCard>() : nullptr;
  if (card && (!card->AllowSelectOnClick({}) || chance.Next(3) == 0)) {
    drag(thing);
  } else {
    script().Click(thing.point);
  }
  ++clicks;
  script().Wait(2);
  wait(0);
  Loop::Main().RunUntil([this] { return watch(), promptsStandStill(); }, 2);
  script().Wait(2);
  wait(0);
  if (!responder || thing.glows) return;
  if (responder->ChoiceVersion() != before) {
    idlePresses.erase(thing.wording);
    return;
  }
  ++idlePresses[thing.wording];
  // A page that the press has opened is closed again, but a question has to be answered.
  const auto isNew = [&](IPrompt* each) { return !std::ranges::count(prompts, each); };
  if (responder->HasSelection() && std::ranges::any_of(OpenPrompts(), isNew) &&
      !isPrompting(KavonModalScope::MenusModals))
    closePage();
}

// Closes the page by its button if it has one. Escape would go to the prompt in front, which may be that of the
// question.
void ScriptedPlayer::closePage() {
  const std::vector<Sighted> sighted = ChoosableOnScreen();
  const auto close = std::ranges::find_if(sighted, [](const Sighted& thing) { return thing.Says("close"); });
  if (close == sighted.end()) {
    script().Stroke(Key::Escape);
  } else {
    script().Click(close->point);
  }
  wait(glance);
}

// Drags the card out of the hand, and onto something else that glows then, if there is anything.
void ScriptedPlayer::drag(const Sighted& card) {
  const auto hold = [](bool down) {
    script().Do([down](InputState& input) {
      down ? input.mouseButtons.Press(InputState::MouseButton::Left)
           : input.mouseButtons.Release(InputState::MouseButton::Left);
    });
  };
  const vec2 middle = vec2(Window::Main().Size()) / 2.f;
  hold(true);
  script().Move((card.point + middle) / 2.f).Move(middle);
  wait(glance);
  std::vector<Sighted> targets = ChoosableOnScreen();
  std::erase_if(targets, [](const Sighted& each) { return !each.glows || each.object->FindBelow<DraggableCard>(); });
  if (!targets.empty()) script().Move(targets[chance.Next(static_cast<int>(targets.size()))].point);
  hold(false);
}

// Runs until the input script has been played, and then for this many seconds.
void ScriptedPlayer::wait(double seconds) {
  Loop::Main().RunUntil([this] { return watch(), script().Ended(); }, patience);
  if (seconds > 0) Loop::Main().RunUntil([this] { return watch(), false; }, seconds);
}

// Called between any two frames.
void ScriptedPlayer::watch() {
  if (!responder) return;
  turnTimes.Watch();
  if (questionHasEnded && !responder->HasSelection()) report(Leftovers(copiesMade));
  questionHasEnded = false;
  std::vector<IPrompt*> standing = OpenPrompts();
  std::erase_if(standing, [](const IPrompt* prompt) { return !prompt->TheySeenMe || prompt->Resolved(); });
  for (const IPrompt* prompt : standing) {
    if (promptsSeen.insert(NameOf(*prompt)).second) {
      show("prompt-" + NameOf(*prompt));
    } else if (std::ranges::count(promptsStanding, prompt) == 0) {
      report(SecretsOnScreen());
    }
  }
  promptsStanding = std::move(standing);
}

void ScriptedPlayer::show(const std::string& name) {
  report(inspection::FlawsOnScreen());
  report(inspection::HiddenLettersOnScreen());
  if (responder) report(SecretsOnScreen());
  if (onScreen) onScreen(name);
}

void ScriptedPlayer::report(const std::vector<std::string>& found) {
  const std::size_t before = faults.size();
  for (const std::string& fault : found)
    if (known.insert(fault).second)
      faults.push_back(fmt::format("{} (question {}, {})", fault, answered + 1, situation));
  if (onScreen && faults.size() > before) onScreen(fmt::format("fault-{}", before + 1));
}

}  // namespace client::match
