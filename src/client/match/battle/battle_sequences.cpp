#include "client/match/battle/battle_sequences.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/battle/battle_director.h"
#include "client/match/camera/camera_commands.h"
#include "client/match/data/piece_data.h"
#include "client/match/effects/effect_commands.h"
#include "client/match/log/deed_teller.h"
#include "client/match/moves/battle_form.h"
#include "client/match/pump/command_tables.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/group_command.h"
#include "client/match/sequences/scoring_sequences.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/turn_sequences.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/match/presentation_names.h"
#include "game/records/game_messages.h"

namespace client::match {
namespace {

class KavonBattlePlayFXUnit final : public Command, public IKavonFXCommand {
 public:
  explicit KavonBattlePlayFXUnit(std::shared_ptr<KavonBattlePlayFX> message) : message(std::move(message)) {}

  const std::string& FXName() const { return message->fxName; }
  RoutineHandle Play() const { return BattleDirector::Get().PlayEffect(FXName(), message->player, hits()); }
  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override { co_yield Play(); }

  int hits() const {
    if (!message->attributes) return 0;
    const auto text = message->attributes->GetAttributeValue(KavonAttributes::NonSelectionPromptText);
    return text ? std::atoi(text->textVars.Apply("$amount").c_str()) : 0;
  }

  const std::shared_ptr<KavonBattlePlayFX> message;
};

class BattleStartedSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  // The window of the quick battle leaves room to see the animations of the attack, so it opens before these
  // animations. The battle scene would hide them, so it opens when they are over.
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    const bool isBeside = UseQuickBattle();
    RoutineHandle opening;
    if (isBeside) {
      // The window opens where it doesn't cover the clearing, so the camera must have arrived there. Its command isn't
      // played again below, because it has ended.
      for (const CommandPtr& command : commands)
        if (dynamic_cast<CameraMovedCommand*>(command.get())) co_yield Each(PlayToEnd(command));
      opening = BattleDirector::Get().ShowBattle();
    }
    co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
    if (!isBeside) opening = BattleDirector::Get().ShowBattle();
    co_yield opening;
  }
};

// Returns a command that shows on the board how many warriors `group` moves out of the battle, or null if it moves
// none.
CommandPtr casualtySign(const KavonMirrelGroupCommand& group, const BattleReport& battle) {
  EntityID warrior;
  for (const BattleSide* side : {&battle.attacker, &battle.defender}) {
    for (const Combatant& each : side->combatants) {
      if (!warrior && each.kind == KavonEntityFlags::Warrior && group.IsMoveFor(each.piece)) warrior = each.piece;
    }
  }
  if (!warrior || group.startId != battle.clearing) return nullptr;

  const auto details = std::make_shared<MutableAttributes>();
  const TextVariables count("[X]", static_cast<int>(group.EntityCount()));
  details->SetAttribute(KavonAttributes::NonSelectionPromptText,
                        std::make_shared<LocalizableTextVariables>("battle.losses.sign", count));
  KavonPlayFX effect;
  effect.locationID = warrior;
  effect.fxName = "Casualties";
  effect.attributes = details;
  return std::make_shared<KavonPlayFXUnit>(effect);
}

// Plays the effects of the fight at once, but shows what happens on the board only when the battle is over. The entity
// tree is still changed at once, so that later moves find the pieces where the rules have them.
class DeferringSequence : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 protected:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    // Pieces also take hits where there is no battle.
    if (!BattleDirector::Get().Report()) {
      co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
      co_return;
    }
    for (const CommandPtr& command : commands) {
      if (dynamic_cast<KavonBattlePlayFXUnit*>(command.get()) ||
          dynamic_cast<PlaySequenceAnimationCommand*>(command.get())) {
        co_yield Each(PlayToEnd(command));
      } else {
        holdBack(command);
      }
    }
    handOver(BattleDirector::Get());
    co_yield BattleDirector::Get().UpdateCasualtyStatus();
  }

 private:
  // The rules remove one piece at a time, with other animations in between. Pieces that move between the same two piles
  // are shown moving together, after these animations.
  void holdBack(const CommandPtr& command) {
    if (auto* group = dynamic_cast<KavonMirrelGroupCommand*>(command.get())) {
      group->ApplyMoves();
      const auto sameWay = std::ranges::find_if(later, [&](const CommandPtr& held) {
        const auto* earlier = dynamic_cast<KavonMirrelGroupCommand*>(held.get());
        return earlier && earlier->startId == group->startId && earlier->destId == group->destId;
      });
      if (sameWay != later.end()) {
        group->TakeOver(static_cast<KavonMirrelGroupCommand&>(**sameWay));
        later.erase(sameWay);
      }
    }
    later.push_back(command);
  }

  void handOver(BattleDirector& director) {
    for (const CommandPtr& command : std::exchange(later, {})) {
      const auto* group = dynamic_cast<KavonMirrelGroupCommand*>(command.get());
      const BattleReport* battle = director.Report();  // null if the battle has ended meanwhile
      if (CommandPtr sign = group && battle ? casualtySign(*group, *battle) : nullptr) {
        director.EnqueueDeferredBattleAnimation(std::move(sign));
      }
      director.EnqueueDeferredBattleAnimation(command);
    }
  }

  std::vector<CommandPtr> later;
};
using EnlistWardenSequence = DeferringSequence;

bool isHint(const CommandPtr& child) { return dynamic_cast<OneTimeTutorialActionSequence*>(child.get()); }

std::vector<CommandPtr> withoutHints(std::vector<CommandPtr> children) {
  std::erase_if(children, isHint);
  return children;
}

// Plays the hints about losses only after the losses have been shown, the last hint first.
class BattleDamageSequence final : public DeferringSequence {
 public:
  BattleDamageSequence(SequenceID id, std::string name, const std::vector<CommandPtr>& children)
      : DeferringSequence(id, std::move(name), withoutHints(children)) {
    std::ranges::copy_if(children, std::back_inserter(hints), isHint);
  }

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    co_yield Each(DeferringSequence::runAnimationCommands(std::move(commands)));
    for (; !hints.empty(); hints.pop_back()) co_yield Each(PlayToEnd(hints.back()));
  }

  std::vector<CommandPtr> hints;
};

class MarksmanSequence final : public DeferringSequence {
 public:
  using DeferringSequence::DeferringSequence;

 private:
  Steps<Wait> executeSequence() override {
    const BattleDamageSequence* damage = nullptr;
    for (const CommandPtr& child : sequence)
      if (!damage) damage = dynamic_cast<const BattleDamageSequence*>(child.get());
    const int points = damage && std::ranges::any_of(damage->sequence, ChangesScore);
    const Banner banner("WendbotMarksmanHit", Compose(VictoryPointsData(points)), BattleBannerScope());
    co_yield Each(DeferringSequence::executeSequence());
    co_yield Each(banner.Close());
  }

  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    co_yield BattleDirector::Get().ShowMarksman();
    co_yield Each(DeferringSequence::runAnimationCommands(std::move(commands)));
  }
};

// Shows the ambush card and the card that foils it, if any. The hits come in a sequence of their own.
class PlayAmbushSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    co_yield BattleDirector::Get().ShowAmbush();
    co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
  }
};

class BattleFightSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    std::vector<CommandPtr> beforeDice, afterDice;
    std::vector<std::shared_ptr<KavonBattlePlayFXUnit>> dice;
    for (const CommandPtr& command : commands) {
      const auto effect = std::dynamic_pointer_cast<KavonBattlePlayFXUnit>(command);
      if (effect && effect->FXName() == FXNames::DiceDamage) {
        dice.push_back(effect);
      } else {
        (dice.empty() ? beforeDice : afterDice).push_back(command);
      }
    }

    co_yield BattleDirector::Get().FightBattle();
    co_yield Each(KavonGenericSequence::runAnimationCommands(beforeDice));
    // Both sides strike at once.
    std::vector<RoutineHandle> blows;
    for (const auto& effect : dice) blows.push_back(effect->Play());
    for (const RoutineHandle& blow : blows) co_yield blow;
    co_yield BattleDirector::Get().UpdateCombatDamage();
    co_yield Each(KavonGenericSequence::runAnimationCommands(afterDice));
  }
};

class PlayBattleInterruptSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
    co_yield BattleDirector::Get().UpdateCombatDamage();
  }
};

class BattleAftermathSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override {
    co_yield BattleDirector::Get().ShowCasualties();
    co_yield Each(KavonGenericSequence::executeSequence());
  }
};

class BattleResolvedSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> executeSequence() override {
    co_yield Each(KavonGenericSequence::executeSequence());
    co_yield Each(BattleDirector::Get().ShowClearing());
    if (BattleDirector::Get().HidesBoard()) co_yield BattleDirector::Get().HideBattle();
    co_yield DeedTeller::Get().TellRest();
    co_yield Each(BattleDirector::Get().PlayDeferredBattleAnimations());
    const RoutineHandle closing = BattleDirector::Get().HideBattle();
    // A player who only watches reads the losses while the game continues.
    if (!PlayerOnlyWatches()) co_yield closing;
  }
};

}  // namespace

void RegisterBattleSequences() {
  MessageCommands::Register<KavonBattlePlayFX, KavonBattlePlayFXUnit>();
  SequenceCommands::Register<BattleStartedSequence>(SequenceNames::BattleStarted);
  SequenceCommands::Register<MarksmanSequence>(SequenceNames::WendbotMarksmanHit);
  SequenceCommands::Register<PlayAmbushSequence>(SequenceNames::PlayAmbush);
  SequenceCommands::Register<EnlistWardenSequence>("EnlistWarden");
  SequenceCommands::Register<BattleFightSequence>(SequenceNames::BattleFight);
  SequenceCommands::Register<PlayBattleInterruptSequence>(SequenceNames::PlayBattleInterrupt);
  SequenceCommands::Register<BattleDamageSequence>(SequenceNames::BattleDamage);
  SequenceCommands::Register<BattleAftermathSequence>(SequenceNames::BattleAftermath);
  SequenceCommands::Register<BattleResolvedSequence>(SequenceNames::BattleResolved);
}

}  // namespace client::match
