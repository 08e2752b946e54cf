#include "client/match/battle/battle_director.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/core/screen/resolution.h"
#include "client/match/battle/battle_companions.h"
#include "client/match/battle/battle_stage.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/input/hotkeys.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/group_command.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/views/update_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/battle/battle_phases.h"
#include "game/match/presentation_names.h"
#include "game/setup/faction_utils.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// Durations in seconds. They are multiplied by BattleStage::pace, so a higher pace makes the battle slower.
constexpr double glance = 0.6;
constexpr double sentence = 1.1;
constexpr double surprise = 3.4;  // for a sentence that tells why an ambush fails, and that is told only once
constexpr double tumble = 0.6;
constexpr double charge = 0.4;

// In real seconds. What has just appeared stays at least this long, however often the player presses.
constexpr double secondsToSee = 0.25;

// How fast a player reads who also looks at the battle. Independent of the pace.
constexpr double lettersPerSecond = 30;

const CombatInfoData& combatInfo() { return MatchEntities().Playmat()->GetOne<CombatInfoData>(); }

Steps<Wait> waitFor(Wait wait) { co_yield std::move(wait); }

// Returns whether a press was a click or a tap. A finger that rests longer reads a tooltip, and a press that moves
// drags the map or a list.
bool isClick(const Press& press) {
  constexpr double longest = 0.5;
  constexpr float slopInches = 0.3f;
  return press.Button.value_or(MouseButton::Left) == MouseButton::Left &&
         press.Current.UnscaledTime - press.Down.UnscaledTime < longest &&
         !press.IsSloppy(slopInches * ScreenResolution::DPI());
}

}  // namespace

BattleDirector& BattleDirector::Get() { return Finder::FindOrThrow<BattleDirector>(); }

// ---- The stage

RoutineHandle BattleDirector::onStage(Steps<Wait> step) {
  if (!report) return {};
  std::erase_if(telling, [](const RoutineHandle& each) { return each.Ended(); });
  return telling.emplace_back(Start(afterOpening(std::move(step))));
}

Steps<Wait> BattleDirector::afterOpening(Steps<Wait> step) {
  if (BattleStage* wanted = (UseQuickBattle() ? quick : scene).Get(); wanted != stage) {
    if (stage) stage->Close();
    stage = wanted;
    HideHandDuringBattleIntro::HideTheHand(stage == scene.Get());
    stage->Open(*report);
  }
  co_yield Each(stage->Fade(true));
  co_yield Each(std::move(step));
}

// Closes the battle scene or window. Steps such as rollDice() may still be running, because a host may begin or end a
// battle in the middle of another one. They need the stage, so they are stopped first.
void BattleDirector::leaveStage() {
  for (const RoutineHandle& each : std::exchange(telling, {})) each.Stop();
  pauses.clear();
  if (stage) std::exchange(stage, nullptr)->Close();
}

// Closes the battle scene or the window of the quick battle, whichever is open.
RoutineHandle BattleDirector::HideBattle() {
  if (stage && closing.Ended()) closing = Start(closeStage());
  return closing;
}

Steps<Wait> BattleDirector::closeStage() {
  co_yield reading;
  co_yield Each(stage->Fade(false));
  place = normalPace = nullptr;
  HideHandDuringBattleIntro::HideTheHand(false);
  leaveStage();
  report.reset();
}

void BattleDirector::onStart() {
  presses = AddListener<PressEndedEvent>(InputManager::Find(), [this](PressEndedEvent& event) {
    if (isClick(*event.press) && HotkeysReachTable()) hurry();
  });
}

void BattleDirector::onUpdate() {
  if (HotkeyWasPressed("Submit")) hurry();
  // A player who enters the match in the middle of a battle is asked a question before any sequence has shown the
  // battle. So the battle is shown here.
  if (!report && opening.Ended() && Selection::Get().CurrentOffer() && combatInfo().InBattle() &&
      std::exchange(resumed, combatInfo().Version()) != combatInfo().Version())
    ShowBattle();
  // A player who puts a question aside wants to see the board, so the stage fades out until the question is back.
  const bool aside = stage && SelectionPromptBehaviour::QuestionIsAside();
  if (std::exchange(putAside, aside) == aside || !stage) return;
  if (stage == scene.Get()) HideHandDuringBattleIntro::HideTheHand(!aside);
  Start(stage->Fade(!aside));
}

RoutineHandle BattleDirector::pause(Wait wait) {
  pausedAt = Clock::Main().UnscaledTime();
  return pauses.emplace_back(Start(waitFor(std::move(wait))));
}

void BattleDirector::hurry() {
  if (!(stage || WasJustHurried()) || Selection::Get().CurrentOffer()) return;
  // While a dialog of a lesson or a hint has a button, the press is meant for that.
  const auto* dialog = Scenes::Main().Find<TutorialPromptBehaviour>();
  if (dialog && dialog->buttons->ActiveSelf()) return;
  hurriedAt = Clock::Main().UnscaledTime();
  if (hurriedAt < pausedAt + secondsToSee) return;
  for (const RoutineHandle& each : std::exchange(pauses, {})) each.Stop();
}

bool BattleDirector::WasJustHurried() {
  const auto* battle = Finder::TryFind<BattleDirector>();
  return battle && Clock::Main().UnscaledTime() < battle->hurriedAt + 1;
}

Seconds BattleDirector::beat(double seconds) const { return {seconds * stage->pace}; }

double BattleDirector::secondsToRead() const { return static_cast<double>(report->caption.size()) / lettersPerSecond; }

Seconds BattleDirector::tell(std::string caption, double seconds) {
  report->caption = std::move(caption);
  stage->Show(*report);
  return untilRead(seconds);
}

Seconds BattleDirector::tellFighters(std::string caption, double seconds) {
  return tell(normalPace ? std::move(caption) : report->caption, seconds);
}

Seconds BattleDirector::untilRead(double seconds) const {
  return {std::max(beat(seconds).duration, normalPace && stage->HidesBoard() ? secondsToRead() : 0)};
}

// ---- Before the dice

RoutineHandle BattleDirector::ShowBattle() { return opening = Start(begin()); }

Steps<Wait> BattleDirector::begin() {
  // A player who only watches may still be reading the losses of the last battle.
  co_yield closing;
  const CombatInfoData& combat = combatInfo();
  leaveStage();
  report.emplace(combat);
  reasonsTold = 0;
  normalPace = FightsHere() ? TurnPace::Get().HoldNormalPace() : nullptr;
  report->MaybeAddWarden(combat);
  if (auto* hints = Finder::TryFind<KavonHintManager>()) place = hints->Hold(report->clearing, Hints::Meant);
  if (combat.Record().serverPhase >= ServerPhases::AmbushDamage) {
    report->defender.ambushCard = combat.Record().defenderAmbushCard;
    report->attacker.ambushCard = combat.Record().attackerAmbushCard;
  }
  report->caption = report->Opening();
  if (combat.Record().serverPhase > ServerPhases::DiceRoll) {
    takeDice();
    for (const HitReason& reason : HitReasons(combat.Record())) count(reason);
    report->caption += " " + report->Dice();
  }
  report->UpdateCasualtyStatus([](EntityID) { return false; });
  publishTotals();
  co_yield onStage(introduce());
}

Steps<Wait> BattleDirector::introduce() {
  PlayTableSound("Battle");
  co_yield pause(untilRead(sentence));
}

RoutineHandle BattleDirector::ShowAmbush() { return onStage(ambush()); }

Steps<Wait> BattleDirector::ambush() {
  const CombatInfo battle = combatInfo().Record();
  report->defender.ambushCard = battle.defenderAmbushCard;
  PlayTableSound("Ambush");
  co_yield pause(tell(L::LT("battle.ambush", {report->defender.Name()}), sentence));
  if (!battle.attackerAmbushCard) co_return;
  report->attacker.ambushCard = battle.attackerAmbushCard;
  PlayTableSound("CardPlay");
  co_yield pause(tell(L::LT("battle.ambush.foiled", {report->attacker.Name()}), normalPace ? surprise : sentence));
}

RoutineHandle BattleDirector::ShowMarksman() { return onStage(marksman()); }

Steps<Wait> BattleDirector::marksman() {
  co_yield pause(tell(L::LT("battle.marksman", {report->attacker.Name()}), sentence));
}

Steps<Wait> BattleDirector::admitWarden() {
  if (!report->MaybeAddWarden(combatInfo())) co_return;
  PlayTableSound("Piece");
  co_yield pause(tell(L::LT("battle.warden", {report->defender.Name()}), sentence));
}

// ---- The hits

RoutineHandle BattleDirector::FightBattle() { return onStage(rollDice()); }

Steps<Wait> BattleDirector::rollDice() {
  co_yield Each(admitWarden());
  const bool defenderTakesHigh = combatInfo().HasDieAdvantage() == combatInfo().Defender();
  const Seconds told = tellFighters(L::LT(defenderTakesHigh ? "battle.dice.defender" : "battle.dice.attacker",
                                          {report->Side(!defenderTakesHigh).Name()}),
                                    tumble + glance);
  const Seconds rolling = beat(tumble);
  PlayTableSound("Dice");
  for (const bool isAttacker : {true, false}) stage->Side(isAttacker).TumbleDie(rolling.duration);
  co_yield rolling;
  co_yield NextFrame{};  // by then the dice have stopped

  takeDice();
  publishTotals();
  stage->Show(*report);
  co_yield pause(Seconds{told.duration - rolling.duration});
  co_yield Each(readOut(/*onlyLimits=*/true));
}

void BattleDirector::takeDice() {
  const BattleDice dice = DiceOf(combatInfo().Record());
  report->attacker.die = dice.attacker;
  report->defender.die = dice.defender;
}

RoutineHandle BattleDirector::UpdateCombatDamage() { return onStage(readOut(/*onlyLimits=*/false)); }

Steps<Wait> BattleDirector::readOut(bool onlyLimits) {
  const std::vector<HitReason> reasons = HitReasons(combatInfo().Record());
  while (reasonsTold < reasons.size() && (!onlyLimits || reasons[reasonsTold].flavor == CappedRoll)) {
    const HitReason reason = reasons[reasonsTold];
    count(reason);
    // The extra hit against a defender who can roll no hits is explained with a sentence that says so, too.
    if (reason.flavor == CappedRoll && !reason.ofAttacker && combatInfo().Record().maxDefenderHits == 0) continue;
    const bool isLast = reasonsTold == reasons.size() || (onlyLimits && reasons[reasonsTold].flavor != CappedRoll);
    // If nobody at this device fights in the battle, all reasons for changed hits are shown at once, with the last one.
    if (!normalPace && !isLast) continue;
    publishTotals();
    PlayTableSound("Select");
    stage->Side(reason.ofAttacker).StressHits(beat(charge).duration);
    co_yield pause(tellFighters(explain(reason), sentence));
  }
}

void BattleDirector::count(const HitReason& reason) {
  report->Side(reason.ofAttacker).reasons.push_back(reason);
  ++reasonsTold;
}

std::string BattleDirector::explain(const HitReason& reason) {
  const BattleSide& side = report->Side(reason.ofAttacker);
  std::string key = "battle.reason." + reason.flavor + ".text";
  // The text says what limits the roll. This is different for a wanderer, and with mercenaries.
  if (reason.flavor == CappedRoll && FactionUtils::KindOf(side.faction) == Factions::Wendrik) {
    key += side.faction == Factions::Wendbot ? ".track" : ".swords";
  } else if (reason.flavor == CappedRoll && side.ally != Factions::Invalid) {
    key += ".allied";
  }
  return L::LT(key, {side.Name(), report->Side(!reason.ofAttacker).Name()});
}

void BattleDirector::publishTotals() {
  for (const BattleSide* side : {&report->attacker, &report->defender}) {
    EntityComponent& player = MatchEntities()[side->player];
    auto& pending = player.GetOne<PendingBattleDamageData>();
    pending.SetTotalDamage(side->Hits());
    pending.SetHasDieAdvantage(combatInfo().HasDieAdvantage() == &player);
    UpdateManager::Get().Add(&player);
  }
}

RoutineHandle BattleDirector::PlayEffect(std::string fxName, EntityID player, int hits) {
  return onStage(effect(std::move(fxName), player, hits));
}

Steps<Wait> BattleDirector::effect(std::string fxName, EntityID player, int hits) {
  if (fxName == "WardenProtector") {
    co_yield Each(admitWarden());
  } else if (fxName == FXNames::AmbushPrevented) {
    // Unless several people share the device, this effect only happens if the defender holds an ambush card. Nobody
    // else may learn that, so the text is only shown if the defender is looking at the screen.
    const bool defenderLooks = MatchEntities().GetActiveLocalPlayer()->ID() == player;
    if (defenderLooks) co_yield pause(tell(L::LT("battle.ambush.prevented", {report->attacker.Name()}), surprise));
  } else if (hits > 0) {
    const bool hitsAttacker = player == report->attacker.player;
    stage->Side(!hitsAttacker).Charge(beat(charge).duration);
    co_yield pause(beat(charge / 3));
    PlayTableSound("Hit");
    stage->Side(hitsAttacker).TakeBlow(fmt::format("-{}", hits), beat(sentence).duration);
    co_yield pause(beat(charge));
  }
}

// ---- The losses

RoutineHandle BattleDirector::UpdateCasualtyStatus() { return onStage(letFall()); }

Steps<Wait> BattleDirector::letFall() {
  if (!report->UpdateCasualtyStatus([this](EntityID piece) { return HasMoveFor(piece); })) co_return;
  if (combatInfo().Record().serverPhase >= ServerPhases::AttackerDamage) report->MarkInjured();
  PlayTableSound("Remove");
  stage->Show(*report);
  co_yield pause(beat(charge));
}

RoutineHandle BattleDirector::ShowCasualties() { return onStage(sumUp()); }

Steps<Wait> BattleDirector::sumUp() {
  co_yield Each(letFall());
  tellLater();
  if (!report->attacker.die) co_yield pause(tell(L::LT("battle.nofight"), sentence));
  const Seconds shown = tell(report->Losses(), sentence + (normalPace ? glance : glance / 2));
  // Players who only watch get half the time, because the next deed of a computer waits until it is over.
  reading = pause(TimeToRead(std::max(shown.duration, secondsToRead() * (normalPace ? 1 : 0.5))));
  // If the board can be seen, the game goes on there while the player reads.
  if (stage->HidesBoard()) co_yield reading;
}

void BattleDirector::tellLater() {
  const EntityComponent& holder = *MatchEntities().GetActiveLocalPlayer();
  if (IsComputer(holder)) return;  // everybody may watch a computer's turn, so nobody has to be told later
  for (const BattleSide* side : {&report->attacker, &report->defender}) {
    if (side->player != holder.ID() && IsPlayedHere(MatchEntities()[side->player].OwningPlayerID()))
      untold[side->player].push_back(report->Story());
  }
}

std::vector<std::string> BattleDirector::TakeNewsFor(EntityID player) { return std::exchange(untold[player], {}); }

bool BattleDirector::HasMoveFor(EntityID entity) const {
  return std::ranges::any_of(deferred, [&](const CommandPtr& animation) {
    const auto* group = dynamic_cast<KavonMirrelGroupCommand*>(animation.get());
    return group && group->IsMoveFor(entity);
  });
}

Steps<Wait> BattleDirector::ShowClearing() {
  if (!normalPace || deferred.empty()) co_return;
  const EntityID clearing = report->clearing;
  co_yield Each(PlayToEnd(CameraLocationManager::Get().GoToLocationCommand(clearing, "Default", true)));
  if (stage) stage->LeaveFree(clearing);
}

Steps<Wait> BattleDirector::PlayDeferredBattleAnimations() {
  const std::vector<CommandPtr> animations = std::exchange(deferred, {});
  for (const CommandPtr& animation : animations) {
    if (auto* group = dynamic_cast<KavonMirrelGroupCommand*>(animation.get())) group->DropWhatHasMovedOn();
    co_yield Each(PlayToEnd(animation));
  }
}

DESCRIBE_RECORD(BattleDirector, void, MEMBER(scene, "scene"), MEMBER(quick, "quick"))

}  // namespace client::match
