/*
 * Plays the sequences for turns, setup, faction phases and hints, mostly by adding something
 * around the inherited playback or by regrouping the commands. Overrides of executeSequence wrap
 * the whole sequence, while overrides of runAnimationCommands decide which animations run together
 * and which wait. Whoever regroups moves calls applyMoves() first, so that the entity tree changes
 * in the order of the commands, whatever the animations do. asGroup() and asEffect() sort the
 * commands by kind. Turmoil and revolt exchange their score changes for animated ones in the
 * constructor, before anything is played.
 */
#include "client/match/sequences/turn_sequences.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "client/match/camera/camera_locations.h"
#include "client/match/data/basic_image.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/effects/effect_commands.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/group_command.h"
#include "client/match/sequences/noop_sequence.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/shell/settings/prefs.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/execute_serial.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/rules/first_time_hints.h"
#include "platform/ui/rich_text.h"

namespace client::match {
namespace {

using Commands = std::vector<CommandPtr>;

// Returns null for other kinds of command, which also lets it serve as the predicate of a
// partition. The pointer is borrowed from `command`, so it must not outlive it.
KavonMirrelGroupCommand* asGroup(const CommandPtr& command) {
  return dynamic_cast<KavonMirrelGroupCommand*>(command.get());
}

const KavonPlayFXUnit* asEffect(const CommandPtr& command) { return dynamic_cast<KavonPlayFXUnit*>(command.get()); }

// Applies all moves in `commands` to the entity tree, in their original order. Call this before the commands are played
// at the same time or in a different order.
void applyMoves(const Commands& commands) {
  for (const CommandPtr& command : commands) {
    if (KavonMirrelGroupCommand* group = asGroup(command)) group->ApplyMoves();
  }
}

// Returns the entity at which an animation takes place, or an empty ID.
EntityID placeOf(const CommandPtr& command) {
  // A group is placed by its destination, not by where its pieces come from.
  if (const KavonMirrelGroupCommand* group = asGroup(command)) return group->destId;
  const KavonPlayFXUnit* effect = asEffect(command);
  return effect ? effect->Location : EntityID();
}

// Accepts null, so that callers can pass the result of a lookup without a check.
bool isBoardNode(const EntityComponent* pile) { return pile && Is(*pile, KavonEntityFlags::BoardNode); }

// Replaces each change of victory points with an animated one for the same entity and attribute.
// Other commands stay as they are, and the order is kept.
Commands withAnimatedPoints(Commands children) {
  for (CommandPtr& child : children) {
    const auto* change = dynamic_cast<const MirrelAttributeModifiedCommand*>(child.get());
    if (change && change->attribute && change->attribute->Definition().Key() == KavonAttributes::VictoryPoints.Key()) {
      child = std::make_shared<AnimatedModifyAttribute>(change->entityID, change->attribute);
    }
  }
  return children;
}

// Returns by how much these commands will change a player's score.
int pointsGained(const Commands& children) {
  // Needs commands that have been through withAnimatedPoints(), because it looks for
  // AnimatedModifyAttribute. It must also run before they are played, because it compares them
  // with the score that is still in the entity tree.
  int points = 0;
  for (const CommandPtr& child : children) {
    const auto* change = dynamic_cast<const AnimatedModifyAttribute*>(child.get());
    const EntityComponent* player = change ? MatchEntities().Find(change->entityID) : nullptr;
    if (!player) continue;
    const int after = dynamic_cast<const Attribute<std::optional<int>>&>(*change->attribute).ValueOr(0);
    // Each command carries the new total, not a step, so the last one replaces the earlier results
    // instead of being added. For a player with 10 points, changes to 9, 8 and 7 give -1, -2 and
    // finally -3.
    points = after - player->GetAttributeValue(KavonAttributes::VictoryPoints, 0);
  }
  return points;
}

// Picks a picture in three steps. Without a pile for the leader, it is the ElectricSkerra badge.
// With a first card that has an image, it is that card. If the pile is empty or its card has no
// image, it is the SkerraDynasties badge.
std::string fallenLeaderPicture() {
  const EntityComponent* leaders = MatchEntities().GetPlayerPile(Factions::SkerraDynasties, EntityNames::ActiveLeader);
  if (!leaders) return "art/badges/ElectricSkerra";
  const auto* card = leaders->Children().empty() ? nullptr : leaders->Children()[0]->TryGetOne<ImageLookup>();
  return card && !card->ImageName().empty() ? "art/cards/" + card->ImageName() : "art/badges/SkerraDynasties";
}

}  // namespace

Steps<Wait> PlayerTurnSequence::executeSequence() {
  MatchEntities().Playmat()->GetOne<TurnPhaseData>().BeginTurn();
  // This and `lastPlayer` must be read before the inherited playback, which may pass the turn on.
  // Afterwards, there would be nothing left to compare the new player with.
  const bool wasOwnTurn = IsOwnTurn();
  const AccountID lastPlayer = MatchEntities().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayerID();
  co_yield Each(KavonGenericSequence::executeSequence());
  const EntityComponent* player = MatchEntities().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  if (!player) co_return;
  // Goes through all players, not just the new one, so that the mark of the previous player is
  // taken away as well.
  for (const EntityComponent* each : MatchEntities().AllPlayers()) {
    KavonHintManager::Get().SetHint(each->ID(), Hints::IsTurn, each == player);
  }

  if (IsOwnTurn()) PlayTableSound("YourTurn");
  const std::string title = IsOwnTurn() ? L::LT("prompts.playerturn.yourturn")
                                        : L::LT("prompts.playerturn.nameformat", {AsPlainText(NameOf(*player))});
  // After an action that can't be undone, a turn may end without a press. So this banner also says that it is over.
  const bool endsOwnTurn = wasOwnTurn && !IsOwnTurn();
  // From the own turn to another player's, the banner is TurnOverPrompt. From one opponent to the
  // next, or into the own turn, it is PlayerTurnPrompt.
  const Banner banner(endsOwnTurn ? "TurnOverPrompt" : "PlayerTurnPrompt",
                      Compose(BasicName(title), FactionData(player->GetOne<FactionData>())));
  // The banner is already open here, and is closed only after the camera step.
  co_yield CameraLocationManager::Get().GoToPlayerChangedLocation(lastPlayer, player->OwningPlayerID());
  co_yield Each(banner.Close());
}

Steps<Wait> StartTurnSequence::executeSequence() {
  // The prompt line may not exist, and then there is nothing to reset. The reset comes first, so
  // that the old text doesn't stand beside the new animations.
  if (auto* line = Finder::TryFind<SelectionPromptRenderer>()) line->ResetSelectionPromptText();
  co_yield Each(KavonGenericSequence::executeSequence());
}

Steps<Wait> RunParallelSequence::runAnimationCommands(Commands commands) {
  applyMoves(commands);
  const auto isSequence = [](const CommandPtr& each) {
    return dynamic_cast<const PlaySequenceAnimationCommand*>(each.get()) != nullptr;
  };
  // Moves the inner sequences to the front and keeps the order within both parts. With effects x
  // and y and sequences A and B, the list x, A, y, B becomes A, B, x, y. The rest is then copied
  // out and put back as one serial command, so three things start together: A, B, and x followed
  // by y.
  const auto firstOfRest = std::stable_partition(commands.begin(), commands.end(), isSequence);
  const Commands rest(firstOfRest, commands.end());
  commands.erase(firstOfRest, commands.end());
  if (!rest.empty()) commands.push_back(std::make_shared<ExecuteSerial>(rest));
  co_yield Each(PlayTogether(commands));
}

Steps<Wait> SetupWarriorsSequence::runAnimationCommands(Commands commands) {
  applyMoves(commands);
  co_yield Each(PlayTogether(commands));
}

Steps<Wait> BirdsongLumberSequence::runAnimationCommands(Commands commands) {
  applyMoves(commands);
  OrderedMap<EntityID, Commands> subSequences;
  Commands otherSequences;
  for (const CommandPtr& command : commands) {
    // Commands without a place can't be assigned to a clearing. They are played first, and the
    // clearings start when they have ended.
    const EntityID place = placeOf(command);
    (place ? subSequences[place] : otherSequences).push_back(command);
  }
  co_yield Each(KavonGenericSequence::runAnimationCommands(otherSequences));

  Commands places;
  // One serial command per place keeps the order there. Two animations in one clearing and one in
  // another become two entries, which then start at the same time.
  for (const auto& [place, inOrder] : subSequences) places.push_back(std::make_shared<ExecuteSerial>(inOrder));
  co_yield Each(PlayTogether(places));
}

Steps<Wait> EscalatedDaylightSequence::executeSequence() {
  // The banner is open while the animations play, and the sequence ends only after it has been
  // closed.
  const Banner banner("MechOstrelEscalatedDaylight");
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(banner.Close());
}

// The exchange happens before the base class gets the commands, so pointsGained() finds the
// animated changes in `sequence` later.
TurmoilSequence::TurmoilSequence(SequenceID id, std::string name, Commands sequence)
    : KavonGenericSequence(id, std::move(name), withAnimatedPoints(std::move(sequence))) {}

Steps<Wait> TurmoilSequence::executeSequence() {
  const DecreeTypes column = GetAttributeValue(KavonAttributes::DecreeType, DecreeTypes::Recruit);
  const Suits suit = GetAttributeValue(KavonAttributes::Suit, Suits::Bird);
  const std::string reason = L::LT("prompts.turmoil.faileddecree." + EnumUtil::ToString(column),
                                   {"Clearing" + EnumUtil::ToString(suit == Suits::Invalid ? Suits::Bird : suit)});
  // The points are worked out before the inherited playback, while the entity tree still has the
  // old score.
  const Banner banner("SkerraTurmoilPrompt", Compose(VictoryPointsData(pointsGained(sequence)),
                                                     BasicDescription(reason), BasicImage(fallenLeaderPicture())));
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(banner.Close());
}

// Turmoil takes the points one by one, and the rules send an effect for each. Only the first effect is shown.
Steps<Wait> TurmoilSequence::runAnimationCommands(Commands commands) {
  // The first TurmoilVP effect gets the old value false and stays. Later ones get true and are
  // erased. The flag is captured by reference, because the algorithm may copy the lambda, and it
  // changes only for effects with this name.
  bool isSaid = false;
  std::erase_if(commands, [&](const CommandPtr& command) {
    const KavonPlayFXUnit* effect = asEffect(command);
    return effect && effect->FXName == "TurmoilVP" && std::exchange(isSaid, true);
  });
  co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
}

// The points are for the pieces that are removed, so they aren't counted before the banner.
RevoltSequence::RevoltSequence(SequenceID id, std::string name, Commands sequence)
    : KavonGenericSequence(id, std::move(name), withAnimatedPoints(std::move(sequence))) {}

Steps<Wait> RevoltSequence::runAnimationCommands(Commands commands) {
  applyMoves(commands);
  // The buffers fill in this order, and `currentBuffer` never goes back. The effect RevoltClearing
  // ends the first phase, and the first group from the BuildingsArea starts the last one. In
  // between, groups that leave the board go to `removal`, and everything else to `preRemoval`. If
  // that effect is missing, all commands stay in `preStinger` and play in their order before the
  // banner.
  Commands preStinger, preRemoval, removal, postRemoval;
  Commands* currentBuffer = &preStinger;
  for (const CommandPtr& command : commands) {
    const KavonMirrelGroupCommand* group = currentBuffer == &preRemoval ? asGroup(command) : nullptr;
    const EntityComponent* start = group ? group->StartingPile() : nullptr;
    // A start that isn't null implies a group, so `group` can be used here. Moves from one
    // clearing to another don't count as removal.
    if (isBoardNode(start) && !isBoardNode(group->DestinationPile())) {
      removal.push_back(command);
      continue;
    }
    // The switch comes before the command is stored, so the group from the BuildingsArea is itself
    // the first in `postRemoval`. For the effect below it is the other way round: it is stored
    // first, and so still plays before the banner.
    if (start && start->EntityName() == EntityNames::BuildingsArea) currentBuffer = &postRemoval;
    currentBuffer->push_back(command);
    const KavonPlayFXUnit* effect = currentBuffer == &preStinger ? asEffect(command) : nullptr;
    if (effect && effect->FXName == "RevoltClearing") currentBuffer = &preRemoval;
  }

  co_yield Each(KavonGenericSequence::runAnimationCommands(preStinger));
  const Banner banner("AllianceRevoltPrompt");
  co_yield Each(banner.UntilSeen());
  // The pieces leave the clearing while the banner still says so.
  co_yield Each(KavonGenericSequence::runAnimationCommands(preRemoval));
  co_yield Each(PlayTogether(removal));
  co_yield Each(banner.Close());
  // The base, its warriors and the officer arrive together. Then the effects show what that changes.
  const auto effects = std::ranges::stable_partition(postRemoval, asGroup);
  // `effects` begins where the groups end, so this range holds the groups alone. The rest, whether
  // effects or other commands, follows in its order.
  co_yield Each(PlayTogether({postRemoval.begin(), effects.begin()}));
  co_yield Each(KavonGenericSequence::runAnimationCommands({effects.begin(), effects.end()}));
}

Steps<Wait> OneTimeTutorialActionSequence::executeSequence() {
  auto& seen = KavonPrefs().SeenTutorialEvents;
  const std::string key = GetAttributeValue(CoreAttributes::TutorialScriptType, "");
  // The bars on both sides keep a key from being found inside a longer one: "|move|" isn't part of
  // "|moveAll|".
  const std::string entry = "|" + key + "|";
  // An empty key is never treated as seen, so such a sequence plays every time.
  if (!key.empty() && seen.Get().find(entry) != std::string::npos) {
    co_yield std::make_shared<NoopSequence>(id, name, sequence);
    co_return;
  }
  // Held until this coroutine ends, so that the game doesn't speed up while the hint is on the
  // screen.
  const Subscription normalPace = TurnPace::Get().HoldNormalPace();
  co_yield Each(KavonGenericSequence::executeSequence());
  // The hint is marked as seen only when all of it has been shown, so a player who leaves earlier will see the rest.
  // The host could send any name, and a name several times, so only known names are stored, and each only once.
  if (std::ranges::count(FirstTimeHintKeys, key) > 0)
    TutorialEffects::Get().AfterRecordedSteps([&seen, entry] {
      // Looks again, because the entry may have been stored since the check at the start. The
      // lambda has its own copy of `entry`, as it may run after the coroutine has ended.
      if (seen.Get().find(entry) == std::string::npos) seen.Set(seen.Get() + entry);
    });
}

}  // namespace client::match
