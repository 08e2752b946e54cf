/*
 * Checks that the client's entity tree follows that of the rules throughout a match. The rules run
 * ahead of what the client has played, so hear() queues a snapshot of their tree whenever a
 * message or an outermost sequence is complete. When the client has played that element, the
 * oldest snapshot is compared with the client's tree and dropped. This works as long as snapshots
 * and played elements match one to one. The comparison walks down the tree, and differ() collects
 * the results.
 */
#include "support/client/tree_watcher.h"

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "client/match/host/local_host.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/message_consumer.h"
#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace client::match {
namespace {

bool isAnyOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, name) > 0;
}

// Returns whether the rules write or remove the attribute without a message, so that the client's value may differ.
bool isNeverTold(std::string_view attribute) {
  return isAnyOf(attribute, {"GameLogs", "SelectionCounter", "ItemSource", "PendingFavorClearings", "PlayerTurnTimer"});
}

// Returns whether the rules change the attribute's record in place. Then the change also appears in earlier copies of
// the tree.
bool changesInPlace(std::string_view attribute) {
  return isAnyOf(attribute, {"CombatDetails", "MoveInformation", "AidInformation", "QuestInformation",
                             "EbblingServiceInformation"});
}

// Returns whether the client doesn't know the order of the pile. These are the shuffled piles, and those of the steps
// that can be undone.
bool hasSecretOrder(std::string_view pile) { return isAnyOf(pile, {"Deck", "QuestsDeck", "UndoStack", "UndoNode"}); }

std::string valueText(const IAttribute* attribute) {
  // A missing attribute and one without a value give the same text, so they don't count as
  // different.
  return attribute && attribute->HasValue() ? JSON::ToJSON(std::shared_ptr<IAttribute>(attribute->Clone())) : "nothing";
}

}  // namespace

TreeWatcher::TreeWatcher()
    : hearing(SessionProvider::Find().AddListener<SequenceMessage>(
          [this](const SequenceMessage& message) { hear(*message.msg); })) {}

std::vector<std::string> TreeWatcher::DifferencesFrom(KavonMatch& rules) {
  return DifferencesFrom(rules.playmat->Serialize());
}

std::vector<std::string> TreeWatcher::DifferencesFrom(const SerializedEntity& playmat) {
  // A fresh watcher has no snapshots waiting, so the exceptions for changes still to come don't
  // apply, and no earlier comparison lets it skip an entity.
  TreeWatcher once;
  once.sequenceName = "all";
  once.compare(playmat);
  return once.differences;
}

void TreeWatcher::hear(const IGameMessage& message) {
  // The client never plays messages that come before the first state of the match.
  if (!watching && !dynamic_cast<const SerializedGameState*>(&message)) return;
  if (dynamic_cast<const StartSequence*>(&message)) ++depth;
  if (dynamic_cast<const StopSequence*>(&message)) --depth;
  // Sequences can be nested, and only the end of the outermost one brings the depth back to 0.
  // Start, message, start, stop, stop gives depths 1, 1, 2, 1, 0 and thus one snapshot. A message
  // outside a sequence gets its own.
  if (depth == 0) told.push_back(Finder::FindOrThrow<KavonVarneMatch>().Rules().playmat->Serialize());
  // The first state of the match gets this far once and sets up the listener; later messages stop
  // here.
  if (watching) return;
  watching =
      Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([this](const SequenceElement& played) {
        sequenceName = played.IsSequence() ? played.AsSequence().name : TextOf(*played.AsMessage()).substr(0, 60);
        compare(told.front());
        // Removed after the comparison, because compare() takes a size above 1 to mean that newer
        // snapshots are waiting behind this one.
        told.pop_front();
        ++compared;
      });
}

void TreeWatcher::compare(const SerializedEntity& rules) {
  const EntityComponent* client = MatchEntities().Find(rules.entityID);
  // A missing or renamed entity ends the walk here, so that its whole subtree isn't reported as
  // well.
  if (!client) return differ(rules, "is missing");
  if (!client->Introduced() && told.size() > 1) return;  // the next message introduces it
  if (client->EntityName() != rules.entityName) return differ(rules, "has another name");
  compareChildren(rules, *client);
  compareAttributes(rules, *client);
  for (const SerializedEntity& child : rules.children) compare(child);
}

void TreeWatcher::compareChildren(const SerializedEntity& rules, const EntityComponent& client) {
  const auto& children = client.Children().Items();
  // Compares the IDs in order first. If that fails, a permutation tells a mere change of order
  // from children that were added or lost.
  if (std::ranges::equal(rules.children, children, {}, &SerializedEntity::entityID, &EntityComponent::ID)) return;
  if (!std::ranges::is_permutation(rules.children, children, {}, &SerializedEntity::entityID, &EntityComponent::ID)) {
    differ(rules, "has other children", fmt::format("{}, not {}", children.size(), rules.children.size()));
  } else if (!hasSecretOrder(rules.entityName)) {
    differ(rules, "has its children in another order");
  }
}

void TreeWatcher::compareAttributes(const SerializedEntity& rules, const EntityComponent& client) {
  std::uint64_t version = 0;
  // The sum stands for the state of all the client's attributes. If versions 2, 5 and 1 become 2,
  // 6 and 1, it goes from 8 to 9, and the entity is compared again.
  for (const IAttribute& attribute : client.Attributes()) version += attribute.Version();
  Compared& last = known[rules.entityID];
  // Most of the tree stays the same between two sequences, so this saves turning unchanged values
  // into JSON. On the side of the rules it compares which object holds the attributes, not their
  // contents.
  if (last.rules == rules.attributes && last.clientVersion == version) return;
  last = {rules.attributes, version};

  const auto compareOne = [&](const IAttribute& either) {
    const std::string_view name = either.Definition().Name();
    // With newer snapshots waiting, a record that is changed in place may already show a later
    // state here, so it is compared only against the newest one.
    if (isNeverTold(name) || (changesInPlace(name) && told.size() > 1)) return;
    const std::string real = valueText(rules.attributes->FindAttribute(either.Name()));
    const std::string shown = valueText(client.FindAttribute(either.Name()));
    if (real != shown) {
      differ(rules, fmt::format("has another {}", name), fmt::format("{:.120}, not {:.120}", shown, real));
    }
  };
  for (const IAttribute& attribute : *rules.attributes) compareOne(attribute);
  for (const IAttribute& attribute : client.Attributes()) {
    // Attributes that both sides have were compared in the loop above. This adds those that only
    // the client still has.
    if (!rules.attributes->FindAttribute(attribute.Name())) compareOne(attribute);
  }
}

void TreeWatcher::differ(const SerializedEntity& entity, const std::string& how, const std::string& details) {
  // Cuts the name at the first underscore, so that Warrior_7 and Warrior_8 with the same trouble
  // are one kind and are reported once, for the first sequence that shows it. A name without an
  // underscore is kept whole.
  const std::string kind = fmt::format("{} {}", entity.entityName.substr(0, entity.entityName.find('_')), how);
  if (kinds.insert(kind).second) differences.push_back(fmt::format("{} after {}: {}", kind, sequenceName, details));
}

}  // namespace client::match
