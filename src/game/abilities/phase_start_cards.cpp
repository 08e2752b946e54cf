#include <algorithm>

#include "engine/pickers/target_picker.h"
#include "game/abilities/card_ability.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"

// The cards that act at the start of a phase of their owner's turn.
namespace game {
namespace {

// At the start of birdsong, the player and another player of their choice draw one card each.
class TwindrawAbility : public ExhaustingCardAbility {
 public:
  explicit TwindrawAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::TwindrawAbility, "TwindrawAbility",
                              {.traits = {CardTrait::BirdsongStart}}) {}
  using ExhaustingCardAbility::ExhaustingCardAbility;

  CostPtr Cost(const Context&) override {
    return NotExhausted(Carrier())->Then(BoolCost(!OtherPlayers().empty(), match));
  }
  TargetInformations Targets(Context&) override { return ChoosePlayer(OtherPlayers()); }

  Steps<ActionPtr> Action(Context context) override {
    auto* other = GetAbilityEntityTarget<KavonPlayerEntity>(context);
    if (!other) co_return;
    KavonPlayerEntity& player = Player();
    co_yield PresentEntity(Carrier(), "Twindraw", &player);
    co_yield ExhaustCardWithRestorer();
    co_yield Make<Draw>(player);
    co_yield Make<Draw>(*other);
    co_yield AddGameLog(KavonGameLog("Log.Twindraw").WithFaction(player).WithFaction2(*other), match);
  }
};

// At the start of daylight, the player can fight a battle at no cost.
class DawnfightAbility : public ExhaustingCardAbility {
 public:
  explicit DawnfightAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::DawnfightAbility, "DawnfightAbility",
                              {.traits = {CardTrait::DaylightStart}}) {}
  using ExhaustingCardAbility::ExhaustingCardAbility;

  CostPtr Cost(const Context&) override {
    return BoolCost(!Player().GetTargetsToBattle().empty(), match)->Then(NotExhausted(Carrier()));
  }
  TargetInformations Targets(Context&) override { return ChoosePiece(Player().GetTargetsToBattle()); }

  Steps<ActionPtr> Action(Context context) override {
    Entity* piece = GetAbilityEntityTarget(context);
    if (!piece) co_return;
    KavonPlayerEntity& player = Player();
    const Entity& clearing = *piece->Parent();
    co_yield PresentEntity(Carrier(), "Dawnfight", &player);
    KavonGameLog line("Log.Dawnfight");
    line.WithFaction(player).WithFaction2(*piece).WithSuit(clearing).WithZoom(clearing).WithCard(Carrier().entityID);
    co_yield AddGameLog(std::move(line), match);
    co_yield ExhaustCardWithRestorer();
    co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/false), *piece);
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.saveGame = true});
  }
};

// At the start of the evening, the player can make one move. A wanderer moves the pawn, and pays one boot less than
// usual.
class DusktrekAbility : public ExhaustingCardAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit DusktrekAbility(KavonMatch& match)
      : ExhaustingCardAbility(match, abilities::DusktrekAbility, "DusktrekAbility",
                              {.traits = {CardTrait::EveningStart}}) {}
  using ExhaustingCardAbility::ExhaustingCardAbility;

  CostPtr Cost(const Context&) override {
    KavonBoardNode* pawnAt = pawnLocation();
    const bool canMove = !Player().GetNodeToMoveFromWarriors().empty() &&
                         (!pawnAt || !Player().GetNodesToMoveTo(*pawnAt, bonusBoots).empty());
    return BoolCost(canMove, match)->Then(NotExhausted(Carrier()));
  }

  TargetInformations Targets(Context&) override {
    return pawnLocation() ? TargetInformations() : ChoosePiece(Player().GetNodeToMoveFromWarriors());
  }

  Steps<ActionPtr> Action(Context context) override {
    KavonPlayerEntity& player = Player();
    Entity* origin = pawnLocation();
    if (const Entity* mover = origin ? nullptr : GetAbilityEntityTarget(context)) origin = mover->Parent();
    if (!origin) co_return;

    const auto move = Make<MovePieces>(*origin, match);
    move->successAction = PresentEntity(Carrier(), "Dusktrek", &player);
    move->bonusBoots = bonusBoots;
    move->returnLogInfo = true;
    co_yield move;
    if (!move->succeeded) co_return;

    co_yield move->NoteStep(this);
    co_yield move->Report();
    // Entering a clearing with hostile pieces costs a boot. But if none of these pieces are warriors, a wanderer
    // without a usable boot can enter, too, and pays nothing.
    const bool costsBoot = pawnMeetsEnemy() && ItemExistsToExhaust(ItemTypes::Boot, match)->CanBePaid(context);
    KavonGameLog line(costsBoot ? "Log.Dusktrek.Hostile" : "Log.Dusktrek");
    co_yield AddGameLog(line.WithFaction(player).WithCard(Carrier().entityID), match, move->step);

    if (costsBoot) {
      co_yield Each(SpendItem(&Player<WendrikPlayer>(), ItemTypes::Boot, move->step));
      if (move->step) co_yield move->step->ChangeAttribute(spentBoot, true);
    }
    co_yield ExhaustCard();
  }

  Steps<ActionPtr> Undo(UndoNode* undoNode, Context) override {
    co_yield Each(TakeBackMove(undoNode));
    co_yield Make<Unexhaust>(Carrier());
    if (undoNode->GetAttributeValue(spentBoot, false)) {
      co_yield Each(RefundItems(&Player<WendrikPlayer>(), ItemTypes::Boot, undoNode));
    }
  }

 private:
  static constexpr int bonusBoots = 1;
  // Set on the undo node of the move if the wanderer had to pay a boot for it. Undoing the move then returns the boot.
  static inline const auto& spentBoot = KavonAttributes::Disabled;

  // Returns the location of a wanderer's pawn; nullptr for all other factions.
  KavonBoardNode* pawnLocation() const {
    KavonPlayerEntity& player = Player();
    if (!FactionUtils::IsWanderer(player.faction)) return nullptr;
    const std::vector<Entity*> pawns = player.GetActivePieces(PieceTypes::Pawn, player.faction);
    return pawns.empty() ? nullptr : dynamic_cast<KavonBoardNode*>(pawns.front()->Parent());
  }

  // Returns whether there is a hostile piece of any kind at the pawn's location.
  bool pawnMeetsEnemy() const {
    const KavonBoardNode* node = pawnLocation();
    return node && std::ranges::any_of(node->Children(),
                                       [this](const Entity* piece) { return Player().IsHostileWith(Faction(*piece)); });
  }
};

}  // namespace

void RegisterPhaseStartCards() {
  RegisterAbility<TwindrawAbility>(abilities::TwindrawAbility);
  RegisterAbility<DawnfightAbility>(abilities::DawnfightAbility);
  RegisterAbility<DusktrekAbility>(abilities::DusktrekAbility);
}

}  // namespace game
