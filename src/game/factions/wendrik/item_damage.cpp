/*
 * Turns hits on a wanderer into damaged items or lost allied warriors. GetDamageActions() collects
 * what can be lost and hands it to an action that either settles the loss itself or asks the
 * player, then allocates the hits and saves the game. Items go through DamageItems(), which marks
 * them and lets LeaveTrack() refill the tracks. ThreeHitsForWendriks() and TakeThreeHits() feed
 * three hits into the same path, guarded by the DamageThreeItems attribute, which stays set while
 * the hits are due and must be cleared before the final save.
 */
#include "game/factions/wendrik/item_damage.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_response_queue.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/match/save_game_action.h"
#include "game/pickers/game_pickers.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

constexpr const char* damageSequence = "WendrikDamage";

bool isWarrior(const Entity* piece) { return PieceType(*piece) == PieceTypes::Warrior; }

Steps<ActionPtr> clearThreeHits(KavonPlayerEntity* player) {
  co_yield ChangeAttribute(*player, KavonAttributes::DamageThreeItems, false);
  // Old saved games have this attribute on the playmat instead.
  KavonPlaymat& playmat = *player->match.playmat;
  if (playmat.GetAttributeValue(KavonAttributes::DamageThreeItems, false)) {
    co_yield ChangeAttribute(playmat, KavonAttributes::DamageThreeItems, false);
  }
}

// Deals hits to a wanderer. The player chooses what to lose: items of the wanderer, or warriors of its ally.
class WendrikDamageActionSelections : public KavonAction {
 public:
  // Requires 1 <= hits <= candidates.size(): execute() reads the first candidate and may slice off
  // the first `hits` of them. GetDamageActions() ensures both.
  WendrikDamageActionSelections(WendrikPlayer& player, int hits, std::vector<Entity*> candidates,
                                KavonPlayerEntity& source)
      : KavonAction(player.match), player(player), hits(hits), candidates(std::move(candidates)), source(source) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> ask();
  Steps<ActionPtr> allocate(std::vector<Entity*> chosen);
  std::vector<Entity*> itemsToDamage(const std::vector<Entity*>& chosen) const;

  WendrikPlayer& player;
  int hits;
  std::vector<Entity*> candidates;
  KavonPlayerEntity& source;
};

Steps<ActionPtr> WendrikDamageActionSelections::execute() {
  // Taken before the turn is passed on, because CurrentPlayer() is needed again for the save and
  // for handing the turn back.
  KavonPlayerEntity& current = *match.CurrentPlayer();
  const auto save = Make<SaveGameAction>(player, KavonPlayerEntity::SaveOptions{.nextPlayer = current.accountID});
  // If all candidates have the same type, there is nothing to choose. Warriors count as one type, because ItemType()
  // returns Invalid for each of them.
  const auto isLikeFirst = [&](const Entity* other) { return ItemType(*other) == ItemType(*candidates.front()); };
  if (std::ranges::all_of(candidates, isLikeFirst)) {
    // With four boots and two hits, the first two boots are passed on. Which ones they are doesn't
    // matter, because itemsToDamage() picks the actual items later.
    co_yield Each(allocate({candidates.begin(), candidates.begin() + hits}));
    co_yield save;
    co_return;
  }
  co_yield match.PassToPlayerAction(player);
  co_yield Each(ask());
  co_yield save;
  co_yield match.PassToPlayerAction(current);
}

Steps<ActionPtr> WendrikDamageActionSelections::ask() {
  const bool withAllies = std::ranges::any_of(candidates, isWarrior);
  if (!player.IsAI()) {
    co_yield match.playmat->SetNonPromptText(
        withAllies ? "nonPrompt.wendrikDamageWithAllies" : "nonPrompt.wendrikDamage", {"[X]", hits});
  }
  auto pick = Make<SelectTargetsFrom>(player.BuildTargetsForDamageAllocation(candidates, hits), match);
  pick->Ask(player, withAllies ? WendrikPrompts::DamageWithAllies : WendrikPrompts::Damage);
  pick->ignoreFirst = true;
  co_yield pick;
  // Without an answer no hits are allocated, but execute() still saves and returns the turn.
  if (!pick->succeeded) co_return;
  const auto chosen = TargetResponseQueue(pick->targets.front()->targetResponses).Peek<EntityListTargetResponse>();
  if (!chosen) co_return;
  co_yield Each(allocate(AsEntities(chosen->entityList, match)));
}

Steps<ActionPtr> WendrikDamageActionSelections::allocate(std::vector<Entity*> chosen) {
  std::vector<Entity*> warriors;
  std::vector<Entity*> items;
  for (Entity* entity : chosen) (isWarrior(entity) ? warriors : items).push_back(entity);
  const auto battle = match.GetCombatDetails();
  const bool inBattle = battle && battle->attacker && battle->defender;

  const SequenceHelper sequence(inBattle ? SequenceNames::BattleDamage : damageSequence, match);
  co_yield sequence.Start();
  // An ally becomes hostile if its warriors take more of the hits than the wanderer's items.
  if (warriors.size() > items.size()) {
    co_yield Each(player.BecomeHostile(Faction(*warriors.front()), nullptr));
  }
  co_yield player.RemoveThesePieces(warriors, source, inBattle, false, nullptr);
  // From here on the list holds the items that are really damaged, so the log entry below names
  // these and not the ones that were clicked.
  items = itemsToDamage(items);
  co_yield Each(DamageItems(&player, items));
  co_yield sequence.Stop();
  if (!items.empty()) co_yield LogDamagedItems(player, items);
  // This must happen before the game is saved, or a resumed match would deal the same three hits again.
  if (player.GetAttributeValue(KavonAttributes::DamageThreeItems, false)) {
    co_yield Each(clearThreeHits(&player));
  }
}

// Returns the items to damage. They may differ from the chosen items, because it makes no difference to the player
// which of several equal items is damaged. Two items are equal if they have the same type and are both exhausted or
// both not. An item in the satchel is damaged before an equal one on a track, so that the tracks stay full.
std::vector<Entity*> WendrikDamageActionSelections::itemsToDamage(const std::vector<Entity*>& chosen) const {
  std::vector<Entity*> left = player.DamageableItems();
  // Puts the satchel's items in front and otherwise keeps the order, so the searches below, which
  // take the first match, prefer them. If a fresh boot on a track is chosen and another fresh boot
  // lies in the satchel, the one in the satchel is damaged.
  std::ranges::stable_partition(left, [&](const Entity* item) { return item->Parent() == player.satchel; });
  std::vector<Entity*> damaged;
  for (Entity* wanted : chosen) {
    const auto sameType = [&](const Entity* item) { return ItemType(*item) == ItemType(*wanted); };
    auto found = std::ranges::find_if(
        left, [&](const Entity* item) { return sameType(item) && IsExhausted(*item) == IsExhausted(*wanted); });
    // If no item is equal in both respects, one of the same type will do, and if there is none
    // either, the chosen item itself is damaged.
    if (found == left.end()) found = std::ranges::find_if(left, sameType);
    damaged.push_back(found == left.end() ? wanted : *found);
    // A used item leaves the list, so that two chosen boots can't both be mapped to the same one.
    std::erase(left, damaged.back());
  }
  return damaged;
}

}  // namespace

Steps<ActionPtr> LeaveTrack(IWendrikPlayerProperties* player, Entity* item) {
  // Must be read before the move, which changes the item's parent.
  Entity& track = *item->Parent();
  KavonItemArea& satchel = *player->satchel;
  if (&track == &satchel) co_return;
  co_yield Make<Move>(*item, satchel, satchel.match);
  // The item that has just moved is now among the satchel's children too. It has to have stopped
  // being fresh before this function is called, or it could be found here and go straight back to
  // its track.
  const auto next = std::ranges::find_if(satchel.Children(), [&](const Entity* spare) {
    return IsFresh(*spare) && &player->GetItemHome(*spare) == &track;
  });
  if (next != satchel.Children().end()) co_yield Make<Move>(**next, track, satchel.match);
}

Steps<ActionPtr> DamageItems(IWendrikPlayerProperties* player, std::vector<Entity*> items) {
  for (Entity* item : items) {
    // Extends a copy of the list, so an exhausted item stays exhausted as well as damaged. There
    // is no check for an earlier Damaged entry, so callers should pass items that aren't damaged
    // yet.
    std::vector<Statuses> statuses = item->GetAttributeValue(KavonAttributes::StatusList, {});
    statuses.push_back(Statuses::Damaged);
    co_yield ChangeAttribute(*item, KavonAttributes::StatusList, std::move(statuses));
    co_yield PresentEntity(*item, damageSequence, player->Wendrik());
    // Comes after the status change, because LeaveTrack() relies on the item no longer being
    // fresh.
    co_yield Each(LeaveTrack(player, item));
    co_yield player->GetHUDItemVFXAction(*item, SequenceNames::BattleDamage);
  }
}

ActionPtr LogDamagedItems(KavonPlayerEntity& player, const std::vector<Entity*>& items) {
  KavonGameLog line("Log.Wendrik.item.damage.gen");
  line.WithFaction(player).WithObject("[items]", LogBuilder::GetItems(items));
  return AddGameLog(std::move(line), player.match);
}

Steps<ActionPtr> TakeThreeHits(IWendrikPlayerProperties* wanderer, KavonPlayerEntity* source, bool isRevolt) {
  KavonPlayerEntity& player = wanderer->self();
  KavonMatch& match = player.match;
  // `source` is dereferenced here, so it must not be null. The mark is cleared even though no hits
  // are dealt, or a resumed match would still treat them as due.
  if (source == &player || player.InCoalitionWith(*source) || match.WinnerExists()) {
    co_yield Each(clearThreeHits(&player));
    co_return;
  }

  KavonPlayerEntity& current = *match.CurrentPlayer();
  co_yield match.PassToPlayerAction(player);
  if (isRevolt) co_yield FirstTimeHint(FirstTimeHints::WendrikFirstTimeRevoltDamage, player);
  // Saved while the mark is still set and the wanderer has the turn, so a match that is left
  // during the choice can be resumed with the hits outstanding.
  current.SaveGame({.force = true});
  co_yield Each(player.GetDamageActions(3, source, wanderer->Wendrik()->Parent()));
  co_yield HideFirstTimeHint(FirstTimeHints::WendrikFirstTimeRevoltDamage, player);
  co_yield match.PassToPlayerAction(current);
  // allocate() clears the mark too, but it isn't reached if there is nothing to lose or the choice
  // fails. The save that follows must not contain the mark.
  co_yield Each(clearThreeHits(&player));
  current.SaveGame({.force = true});
}

Steps<ActionPtr> ThreeHitsForWendriks(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool isRevolt) {
  std::vector<KavonPlayerEntity*> wanderers;
  for (const Entity* piece : pieces) {
    auto* owner = dynamic_cast<KavonPlayerEntity*>(piece->owningPlayer);
    if (owner && PieceType(*piece) == PieceTypes::Pawn) wanderers.push_back(owner);
  }
  // With two wanderers, both are marked before the first one chooses. Settling the first clears
  // only its own mark, so a match resumed in between still knows about the second.
  for (KavonPlayerEntity* wanderer : wanderers) {
    co_yield ChangeAttribute(*wanderer, KavonAttributes::DamageThreeItems, true);
  }
  for (KavonPlayerEntity* wanderer : wanderers) co_yield Each(wanderer->DamageThreeItems(source, isRevolt));
}

// ---- How the player takes hits

Steps<ActionPtr> WendrikPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  std::vector<Entity*> candidates = DamageableItems();
  if (const KavonPlayerEntity* ally = GetAlliedPlayer()) {
    std::ranges::copy_if(nodeWhereBattleWas->Children(), std::back_inserter(candidates),
                         [&](const Entity* piece) { return isWarrior(piece) && Faction(*piece) == ally->faction; });
  }
  // Three hits on two candidates become two. With no candidates the function ends here, so the
  // action never gets an empty list.
  const int hits = std::min(damageAmt, static_cast<int>(candidates.size()));
  if (hits < 1) co_return;
  // The source's owner must be a KavonPlayerEntity, because a failed cast to a reference throws.
  co_yield Make<WendrikDamageActionSelections>(*this, hits, std::move(candidates),
                                               dynamic_cast<KavonPlayerEntity&>(*source->owningPlayer));
}

// Asks for exactly `amt` pieces, so `amt` must not exceed the number of pieces offered.
TargetMap WendrikPlayer::BuildTargetsForDamageAllocation(const std::vector<Entity*>& entsToRemove, int amt) const {
  return {{entityID, {ChooseExactly(amt, entsToRemove, "AssignBattleDamageWendrik")}}};
}

Steps<ActionPtr> WendrikPlayer::DamageThreeItems(KavonPlayerEntity* source, bool isRevolt) {
  return TakeThreeHits(this, source, isRevolt);
}

}  // namespace game
