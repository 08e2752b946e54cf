/*
 * Runs an automated wanderer whose items serve as its fighting strength. Items lie in the satchel
 * or on the battle track, and the number of undamaged ones decides how many belong on the track.
 * The track in turn gives the strength and the extra hit in battle. Damage lowers the number of
 * undamaged items, so GetDamageActions() adjusts the track afterwards.
 */
#include "game/factions/tickwell/wendbot_player.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/equipment.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/player_init_data.h"
#include "game/setup/standard_decks.h"

namespace game {
namespace {

// How many undamaged items are needed for each slot of the battle track.
constexpr std::size_t battleTrackThresholds[] = {6, 9, 12};
// The strength in battle, by the number of items on the battle track.
constexpr int strengths[] = {1, 2, 3, 3};

}  // namespace

// VornboticPlayer has to remain the first base class: the second one receives a reference to its
// KavonPlayerEntity part, which must be constructed by then.
WendbotPlayer::WendbotPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings,
                             std::string entityName)
    : VornboticPlayer(match, std::move(settings), std::move(entityName)),
      IWendrikPlayerProperties(static_cast<KavonPlayerEntity&>(*this)) {}

WendbotPlayer::WendbotPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : VornboticPlayer(match, stored, parent), IWendrikPlayerProperties(static_cast<KavonPlayerEntity&>(*this)) {}

void WendbotPlayer::Initialize() {
  satchel = CreateArea<KavonItemArea>(*this, EntityNames::Satchel);
  battleTrack = CreateArea<KavonItemArea>(*this, EntityNames::BattleTrack);
  activeCardArea = CreateArea(*this, EntityNames::ActiveCardArea);
  activeQuestArea = CreateArea(*this, EntityNames::ActiveQuestArea);
  questDiscard = CreateArea(*this, EntityNames::QuestDiscard);
  commonWendrikInitialize(StandardDecks::WendbotsDeck);
  // Comes after the deck has been set up and `activeCardArea` created, because it moves a card
  // from one to the other.
  takeCharacter();
  commonVornbotInitialize();
}

void WendbotPlayer::takeCharacter() {
  const std::vector<Entity*>& cards = deck->Children();
  const auto chosen = std::ranges::find(cards, tpMatchInitData->tickwellConfig->character,
                                        [](const Entity* card) { return ArchID(*card); });
  // The deck must not be empty, since its first card is the fallback. The card is held by
  // reference because `cards` is the deck's own list, and moving the card out of it can invalidate
  // `chosen`.
  Entity& card = chosen == cards.end() ? *cards.front() : **chosen;
  card.MoveTo(*activeCardArea);
  const std::vector<std::string> looks = {card.GetAttributeValue(KavonAttributes::CardImage, "")};
  Wendrik()->SetAttribute(KavonAttributes::VFXTags, looks);
  SetAttribute(KavonAttributes::VFXTags, looks);
  SetAttribute(KavonAttributes::WendrikCharacter, WendrikCharacter(card));
}

// ---- Items

std::vector<Entity*> WendbotPlayer::AllItems() const {
  std::vector<Entity*> items = satchel->Children();
  std::ranges::copy(battleTrack->Children(), std::back_inserter(items));
  return items;
}

std::vector<Entity*> WendbotPlayer::ExhaustableItems() const {
  std::vector<Entity*> items = satchel->Children();
  std::erase_if(items, [](const Entity* item) { return !IsFresh(*item); });
  return items;
}

// An item that isn't on the track belongs to the satchel, wherever it is now.
KavonItemArea& WendbotPlayer::GetItemHome(const Entity& item) const {
  return item.Parent() == battleTrack ? *battleTrack : *satchel;
}

ActionPtr WendbotPlayer::GetHUDItemVFXAction(const Entity&, std::string_view) { return Make<NoopAction>(match); }

Steps<ActionPtr> WendbotPlayer::CheckForBattleTrackAddition() {
  const std::size_t undamaged = DamageableItems().size();
  // With 10 undamaged items, the thresholds 6 and 9 are reached but 12 isn't, so 2 items belong on
  // the track.
  const auto slots =
      std::ranges::count_if(battleTrackThresholds, [&](std::size_t items) { return undamaged >= items; });
  // Both loops read the track again after each step, so they end only if each move is carried out
  // before the coroutine resumes.
  while (std::ssize(battleTrack->Children()) > slots) {
    co_yield Make<Move>(*battleTrack->Children().back(), *satchel, match);
  }
  while (std::ssize(battleTrack->Children()) < slots) {
    // Exhausted items go to the track first, which leaves fresh ones in the satchel, where
    // ExhaustableItems() finds them.
    const auto exhausted = std::ranges::find_if(satchel->Children(), [](Entity* item) { return IsExhausted(*item); });
    Entity* item = exhausted == satchel->Children().end() ? satchel->Children().front() : *exhausted;
    co_yield Make<Move>(*item, *battleTrack, match);
    co_yield AddGameLog(KavonGameLog("log.battletrack"), match);
  }
}

// ---- Battle

int WendbotPlayer::BattleWarriorCount(const Entity&, Factions) {
  const std::size_t items = battleTrack->Children().size();
  // No items give strength 1, one gives 2, and two or three give 3. The third item adds no
  // strength, but brings the extra hit for an attacker in GetExtraHits(). The check keeps the
  // index inside the table.
  return strengths[items < std::size(strengths) ? items : 0];
}

ExtraHits WendbotPlayer::GetExtraHits(bool isAttacker, int /*warriorsInCombat*/) {
  // There is one threshold for each slot, so the size of that table is also the capacity of the
  // track.
  const bool isFull = battleTrack->Children().size() >= std::size(battleTrackThresholds);
  return isAttacker && isFull ? ExtraHits{1, "BattleTrack"} : ExtraHits();
}

Steps<ActionPtr> WendbotPlayer::GetDamageActions(int damageAmt, Entity* /*source*/, Entity* /*nodeWhereBattleWas*/) {
  std::vector<Entity*> items = DamageableItems();
  if (damageAmt < 1 || items.empty()) co_return;
  // Exhausted satchel items move to the front, and the rest keep the order of DamageableItems().
  std::ranges::stable_partition(items, [&](Entity* item) { return item->Parent() == satchel && IsExhausted(*item); });
  // Hits beyond the number of items have no effect: 3 hits on 2 items damage 2.
  items.resize(std::min<std::size_t>(damageAmt, items.size()));
  co_yield Each(DamageItems(this, items));
  // Must follow the damage, so that the new number counts. If 9 undamaged items with 2 on the
  // track become 8, only the threshold 6 is still reached, and one item returns to the satchel.
  co_yield Each(CheckForBattleTrackAddition());
  co_yield LogDamagedItems(*this, items);
}

Steps<ActionPtr> WendbotPlayer::DamageThreeItems(KavonPlayerEntity* source, bool isRevolt) {
  return TakeThreeHits(this, source, isRevolt);
}

// A removed piece goes to the box, whatever it is and whoever caused it.
Entity& WendbotPlayer::GetRemoveDestination(Entity&, KavonPlayerEntity&) { return *match.playmat->box; }

}  // namespace game
