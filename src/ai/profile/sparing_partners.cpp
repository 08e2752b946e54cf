#include "ai/profile/sparing_partners.h"

#include <algorithm>

#include "ai/profile/questions.h"
#include "game/abilities/kavon_ability.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

using namespace abilities;

// These abilities can harm the owner of their target. If the target is a clearing, they harm everybody with pieces
// there. Crafting only harms others if the target is a favor card: everybody with pieces in the clearings of its suit.
constexpr AbilityID harmfulAbilities[] = {
    BattleAbility,    WendrikBattleAbility, EbblingBattleAbility, CultCrusadeBattleAbility,
    DawnfightAbility, CultConvertAbility,   CultSanctifyAbility,  WendrikStrikeAbility,
    StealAbility,     PursesnatchAbility,   InstigateAbility,     ScorchedEarthAbility,
    CraftAbility,     CardCraftAbility,     EbblingCraftAbility};

// Returns whether the answer to a question with this prompt harms its target. An answer that is an ability is judged by
// the ability instead.
bool isHarmful(std::string_view prompt) {
  static const std::string decreeBattle = SkerraPrompts::Resolve(DecreeTypes::Battle);
  const std::string_view harmful[] = {decreeBattle, FenlowPrompts::Revolt, VessaPrompts::Crusade,
                                      WendrikPrompts::Defender, WendrikPrompts::DamageWithAllies};
  return std::ranges::count(harmful, prompt) > 0;
}

// These abilities harm the other side in a battle.
constexpr AbilityID extraHits[] = {HardstrikeAbility, BackblowAbility};

class Partners {
 public:
  explicit Partners(const KavonPlayerEntity& player) : player(player), match(player.match) {}

  bool Exist() const {
    return std::ranges::any_of(match.players, [&](const auto* other) { return Spares(player, *other); });
  }

  bool SufferFrom(const Entity& target) const {
    if (const auto* clearing = dynamic_cast<const KavonBoardNode*>(&target)) return wouldBeSweptFrom(*clearing);
    if (CraftingType(target) != CraftingTypes::Favor) return Spares(player, Faction(target));
    return std::ranges::any_of(match.playmat->board->nodes, [&](const KavonBoardNode* clearing) {
      return Suit(*clearing) == Suit(target) && wouldBeSweptFrom(*clearing);
    });
  }

  bool AreFought() const {
    const auto battle = match.GetCombatDetails();
    const auto isPartner = [&](const KavonPlayerEntity* side) { return side && Spares(player, *side); };
    return battle && (isPartner(battle->GetAttacker(match)) || isPartner(battle->GetDefender(match)));
  }

 private:
  // Returns whether an effect on all pieces in the clearing would harm a partner. Ignores partners in a coalition,
  // because the rules themselves spare them.
  bool wouldBeSweptFrom(const KavonBoardNode& clearing) const {
    return std::ranges::any_of(clearing.Children(), [&](const Entity* piece) {
      const KavonPlayerEntity* owner = match.GetPlayerForFaction(Faction(*piece));
      return owner && Spares(player, *owner) && !player.InCoalitionWith(*owner) &&
             PieceType(*piece) != PieceTypes::Item;
    });
  }

  const KavonPlayerEntity& player;
  KavonMatch& match;
};

// Removes the targets that would harm a partner, but always leaves as many as the player has to choose. Returns whether
// any targets are left.
bool leavesTargets(std::shared_ptr<TargetInformation>& step, const Partners& partners, const Match& match) {
  const auto* list = dynamic_cast<const EntityListTargetInformation*>(step.get());
  if (!list) return true;
  const auto spared = Make<EntityListTargetInformation>(*list);
  std::vector<EntityID>& targets = spared->validTargets;
  const auto harmful = std::ranges::stable_partition(
      targets, [&](const EntityID& target) { return !partners.SufferFrom(*match.entities.at(target)); });
  const int needed = list->minimumToSelect < 0 ? list->numberToSelect : list->minimumToSelect;
  const std::size_t least = list->forced ? needed : 0;
  targets.resize(std::clamp(least, targets.size() - harmful.size(), targets.size()));
  step = spared;
  return !targets.empty();
}

}  // namespace

std::shared_ptr<SelectionMessage> SparePartners(const KavonPlayerEntity& player,
                                                std::shared_ptr<SelectionMessage> question) {
  const Partners partners(player);
  const auto* asked = dynamic_cast<const SelectionWithTargetsRequired*>(question.get());
  if (!asked || asked->targetMap.empty() || !partners.Exist()) return question;
  const std::string_view prompt = PromptOf(*asked);
  if (prompt == Prompts::Ambush) return partners.AreFought() ? nullptr : question;

  const Match& match = player.match;
  const auto isHarmless = [&](const Entity& offered, std::vector<std::shared_ptr<TargetInformation>>& steps) {
    const auto* ability = dynamic_cast<const KavonAbilityDefinition*>(&offered);
    if (!ability) {
      if (!isHarmful(prompt)) return true;
      return asked->ignoreFirst ? leavesTargets(steps.front(), partners, match) : !partners.SufferFrom(offered);
    }
    const AbilityID id = ability->GetAbilityID();
    if (std::ranges::count(extraHits, id)) return !partners.AreFought();
    if (!std::ranges::count(harmfulAbilities, id)) return true;
    // A CardCraftAbility has no steps, because it can only craft the card that carries it. So this card is its target.
    return steps.empty() ? !partners.SufferFrom(ability->Carrier()) : leavesTargets(steps.front(), partners, match);
  };
  const auto spared = std::make_shared<SelectionWithTargetsRequired>(*asked);
  auto& left = spared->targetMap;
  left.clear();
  for (auto [id, steps] : asked->targetMap) {
    if (isHarmless(*match.entities.at(id), steps)) left[id] = std::move(steps);
  }
  if (!asked->forced) return left.empty() ? nullptr : spared;

  // If the player can't decline, it may have to choose a piece on the board. Abilities and cards may be offered as
  // well, but using them doesn't replace this choice. So if all pieces on the board were removed from the question,
  // they are offered again.
  const auto isOnBoard = [&](const auto& offered) {
    return dynamic_cast<const KavonBoardNode*>(match.entities.at(offered.first)->Parent()) != nullptr;
  };
  if (std::ranges::none_of(left, isOnBoard)) {
    for (const auto& offered : asked->targetMap) {
      if (isOnBoard(offered)) left[offered.first] = offered.second;
    }
  }
  return left.empty() ? question : spared;
}

}  // namespace ai
