#include "client/match/log/deed_teller.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "client/match/battle/battle_director.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/pump/match_hub.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/ui/views/view_manager.h"
#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "game/attributes.h"
#include "game/match/presentation_names.h"
#include "game/records/game_messages.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// In real seconds, because a sentence takes as long to read at any pace of the game.
constexpr double secondsForDeedOnMap = 1.2, secondsForOther = 0.9, secondsForPoints = 0.25, longestBanner = 3;
constexpr double lettersPerSecond = 50;

// These only add something to the entry before them.
constexpr std::string_view asides[] = {"log.wendbot.battle"};

// These name neither a place nor a card nor another player, but are worth telling, too.
constexpr std::string_view deeds[] = {
    "Log.Dominance",
    "Log.Landtithe",
    "Log.Levyman",
    "log.present.score",
    "log.buy.service.mercenaries",
    "log.buy.service.riverboats",
    "Log.Generate.Wood",
    "Log.Overwork",
    "Log.Recruit.multiple",
    "Log.Field.Hospitals",
    "Log.Special.Birdsong.Roost",
    "Log.Mobilize",
    "Log.Outrage",
    "Log.automated.Outrage",
    "Log.Train",
    "Log.Aid.Item",
    "Log.Quest.Point.Reward",
    "Log.Repair",
    "Log.Hideout",
    "Log.Evenings.Rest",
    "Log.Satchel.Discard",
    "log.ebbling.protectionism",
    "log.ebbling.gather",
    "log.ebbling.draw",
    "log.cult.outcast",
    "log.crafting.score",
    "log.nightmare.score",
    "Log.wendbot.aid",
};

// These come just before a battle, which shows where it is.
constexpr std::string_view attacks[] = {"Log.initiate.battle", "log.ebbling.battle", "Log.Dawnfight",
                                        "log.wendrik.tressik.ability"};

// The points for what was removed. The rules send these together with the removal, but they are told after it.
constexpr std::string_view spoils[] = {"Log.Removal.Scoring", "Log.Wrecker.Power"};

bool isInBattle() { return MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle(); }

bool isComputersTurn() {
  const EntityComponent* player = MatchEntities().Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  return player && IsComputer(*player) && !Selection::Get().CurrentOffer() &&
         !KavonMatchHub::Get().Options().IsTutorial();
}

// Returns the entry of the log that the message brings, or nullptr.
const SerializedGameLog* entryIn(const GameMessagePtr& message) {
  const auto* played = dynamic_cast<const EffectPlayed*>(Unwrapped(message).get());
  const auto* effect = played ? dynamic_cast<const GameLogEffect*>(played->effectMessage.get()) : nullptr;
  return effect && effect->log.attributes ? &effect->log : nullptr;
}

int indexOf(const SerializedGameLog& entry) { return entry.attributes->GetAttributeValue(TCAttributes::LogIndex, -1); }

// Returns the clearing or forest that the entry is about, or an empty ID.
EntityID placeOf(const SerializedGameLog& entry) {
  const EntityID area = entry.attributes->GetAttributeValue(KavonAttributes::ZoomArea);
  const EntityComponent* place = PlaceOnMap(MatchEntities().Find(area));
  return place ? place->ID() : EntityID();
}

// Returns whether the key of the entry's text begins with any of `ids`.
bool isAnyOf(const auto& ids, const SerializedGameLog& entry) {
  const auto text = entry.attributes->GetAttributeValue(TCAttributes::LogText);
  return text && std::ranges::any_of(ids, [&](std::string_view id) { return text->id.starts_with(id); });
}

// Returns whether the entry is worth telling. The others are routine, such as drawn cards, or add to the deed before
// them.
bool isDeed(const SerializedGameLog& entry) {
  const auto text = entry.attributes->GetAttributeValue(TCAttributes::LogText);
  if (!text || isAnyOf(asides, entry)) return false;
  const auto& named = text->textVars.stringMap;
  return entry.attributes->GetAttributeValue(KavonAttributes::ZoomArea) || named.Find("[name]") ||
         named.Find("[faction name 2]") || isAnyOf(deeds, entry);
}

double secondsToRead(std::string_view sentence) {
  bool isInTag = false;
  const auto isRead = [&](char letter) {
    isInTag |= letter == '<';
    return !isInTag || (letter == '>' && std::exchange(isInTag, false));
  };
  return static_cast<double>(std::ranges::count_if(sentence, isRead)) / lettersPerSecond;
}

// Returns the entries in `messages` that are worth telling.
std::vector<SerializedGameLog> deedsIn(const std::vector<GameMessagePtr>& messages) {
  std::vector<SerializedGameLog> deeds;
  for (const GameMessagePtr& message : messages)
    if (const SerializedGameLog* entry = entryIn(message); entry && isDeed(*entry)) deeds.push_back(*entry);
  return deeds;
}

bool beginsSequence(const GameMessagePtr& message, std::string_view name) {
  const auto* sequence = dynamic_cast<const StartSequence*>(Unwrapped(message).get());
  return sequence && sequence->name.starts_with(name);
}

bool changes(const GameMessagePtr& message, const auto& attribute) {
  const auto* modified = dynamic_cast<const AttributeModified*>(Unwrapped(message).get());
  return modified && modified->attribute && modified->attribute->Definition().Key() == attribute.Key();
}

// The number of the turn changes before CurrentTurnPlayer does. During the set-up, only CurrentTurnPlayer changes.
bool beginsBattleOrTurn(const GameMessagePtr& message) {
  return beginsSequence(message, "Battle") || changes(message, TCAttributes::OnTurn) ||
         changes(message, KavonAttributes::CurrentTurnPlayer);
}

// Returns whether the entry about a deed can't come after this message if the deed began before it.
bool endsDeed(const GameMessagePtr& message) {
  const SerializedGameLog* entry = entryIn(message);
  return beginsBattleOrTurn(message) || beginsSequence(message, SequenceNames::PostResolveAbility) ||
         (entry && entry->attributes->GetAttributeValue(KavonAttributes::LogHeaderType)) ||
         dynamic_cast<const SelectionMessage*>(Unwrapped(message).get());
}

// What the player will see change.
struct Change {
  bool isSeen = false;
  // The clearing or forest where something changes, or an empty ID.
  EntityID place;
};

Change changeIn(const GameMessagePtr& message) {
  const GameMessagePtr inner = Unwrapped(message);
  const KavonEntities& entities = MatchEntities();
  if (const auto* modified = dynamic_cast<const AttributeModified*>(inner.get())) {
    const EntityComponent* scorer = entities.Find(modified->entityID);
    return {scorer && Is(*scorer, KavonEntityFlags::Player) && modified->attribute &&
            modified->attribute->Definition().Key() == KavonAttributes::VictoryPoints.Key()};
  }
  const auto* moved = dynamic_cast<const EntityMoved*>(inner.get());
  if (!moved) return {};
  const EntityComponent *piece = entities.Find(moved->entityID), *to = entities.Find(moved->destinationID);
  const EntityComponent* from = piece ? piece->Parent() : nullptr;
  if (const EntityComponent* place = PlaceOnMap(to) ? PlaceOnMap(to) : PlaceOnMap(from)) return {true, place->ID()};
  // Cards that are drawn or discarded, and pieces that only change their order, begin no deed.
  const bool isPayment = from && to && from != to && from->OwningPlayerID() && to->OwningPlayerID();
  return {isPayment && ViewManager::Get().FindContainer(to->ID())};
}

Change changeIn(const std::vector<GameMessagePtr>& messages) {
  // A single effect may belong to the last deed, but one in a sequence belongs to what the sequence shows.
  const auto isEffect = [](const GameMessagePtr& message) {
    const auto* played = dynamic_cast<const EffectPlayed*>(Unwrapped(message).get());
    return played && dynamic_cast<const KavonPlayFX*>(played->effectMessage.get());
  };
  Change change{messages.size() > 1 && std::ranges::any_of(messages, isEffect)};
  for (const GameMessagePtr& message : messages) {
    const Change each = changeIn(message);
    change.isSeen |= each.isSeen;
    if (!change.place) change.place = each.place;
  }
  return change;
}

}  // namespace

DeedTeller& DeedTeller::Get() { return Finder::FindOrThrow<DeedTeller>(); }

Steps<Wait> DeedTeller::follow(std::vector<GameMessagePtr> next) {
  if (!TryMatchEntities() || next.empty()) co_return;
  if (std::exchange(isChanging, false)) changed = Clock::Main().AnimationTime();
  if (!isComputersTurn()) co_return;

  const Change change = changeIn(next);
  const bool isBattleOrTurn = beginsBattleOrTurn(next.front());
  std::vector<SerializedGameLog> entries = deedsIn(next);
  if (isInBattle() || (!change.isSeen && !isBattleOrTurn && entries.empty())) co_return keepSpoils(next);
  // A banner covers the prompt line. While it stands, the rules go on, and the entry for this deed may arrive.
  for (double left = longestBanner; left > 0 && Banner::IsUp(); left -= Clock::Main().UnscaledDeltaTime())
    co_yield NextFrame{};
  co_yield Each(tellRest());

  if (entries.empty() && change.isSeen && !isBattleOrTurn)
    if (const auto entry = entryAhead(change.place)) entries.push_back(*entry);
  const bool isNew = !entries.empty() && indexOf(entries.front()) != told;
  // A sequence that isn't told may open a banner, which would cover the last sentence.
  if (isNew || (entries.empty() && (isBattleOrTurn || next.size() > 1))) {
    co_yield Each(untilSeen());
    // The player may still be reading what the last battle has cost.
    co_yield BattleDirector::Get().HideBattle();
  }
  if (isNew) {
    // If the entries are about several places, the others are told later. If not, the last one explains the points, so
    // the others are told before.
    if (!placeOf(entries.back())) {
      untold.assign(entries.begin(), entries.end() - 1);
      entries.erase(entries.begin(), entries.end() - 1);
      co_yield Each(tellRest());
      co_yield standing;
    }
    tell(entries.front(), change.place || !isAnyOf(attacks, entries.front()));
  }
  if (entries.size() > 1) untold.assign(entries.begin() + 1, entries.end());
  keepSpoils(next);
  hasBegun |= change.place && change.place == place;
  isChanging = change.isSeen;
}

std::optional<SerializedGameLog> DeedTeller::entryAhead(EntityID changed) const {
  for (const GameMessagePtr& message : Finder::FindOrThrow<KavonGameMessageQueue>().Waiting()) {
    if (endsDeed(message)) break;
    const SerializedGameLog* entry = entryIn(message);
    if (!entry) continue;
    if (!isDeed(*entry)) {
      // What changes off the map belongs to the next entry, even if that isn't told.
      if (!changed) break;
      continue;
    }
    // Some entries come before their deed. Then the first change at their place belongs to them, and so do the others
    // if the next entry is about another place.
    const EntityID nextPlace = placeOf(*entry);
    const bool isOfLast = changed && changed == place && (!hasBegun || (nextPlace && nextPlace != place));
    if (isOfLast && indexOf(*entry) != told) break;
    return *entry;
  }
  return std::nullopt;
}

void DeedTeller::keepSpoils(const std::vector<GameMessagePtr>& messages) {
  for (const GameMessagePtr& message : messages)
    if (const SerializedGameLog* entry = entryIn(message); entry && isAnyOf(spoils, *entry)) untold.push_back(*entry);
}

void DeedTeller::tell(const SerializedGameLog& deed, bool marksPlace) {
  const std::string text = platform::WithoutColors(TextOf(deed));
  told = std::max(told, indexOf(deed));
  place = marksPlace ? placeOf(deed) : EntityID();
  hasBegun = false;
  const double seconds = std::max(secondsToRead(text), place ? secondsForDeedOnMap : secondsForOther);
  if (marksPlace) standing = Start(mark(place, seconds));
  Finder::FindOrThrow<SelectionPromptRenderer>().Tell(text);
}

Steps<Wait> DeedTeller::mark(EntityID clearing, double seconds) const {
  const Subscription marked = clearing ? KavonHintManager::Get().Hold(clearing, Hints::Meant) : nullptr;
  co_yield Each(TimeToRead(seconds));
}

Steps<Wait> DeedTeller::tellRest() {
  for (const SerializedGameLog& entry : std::exchange(untold, {})) {
    if (!isComputersTurn()) co_return;
    co_yield standing;
    tell(entry, true);
    hasBegun = true;
  }
}

Steps<Wait> DeedTeller::untilSeen() const {
  co_yield standing;
  co_yield Each(TimeToRead(changed + secondsForPoints - Clock::Main().AnimationTime()));
}

DESCRIBE_RECORD(DeedTeller, void)

}  // namespace client::match
