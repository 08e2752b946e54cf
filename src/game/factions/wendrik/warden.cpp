#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/content/archetype_ids.h"
#include "game/factions/seat_action.h"
#include "game/factions/wendrik/wendrik_achievements.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

// The special ability of the warden, which acts in the battles of other players.
namespace game {
namespace {

// Asks the defender of a battle whether to enlist the warden. If the defender agrees, the warden scores a point, and
// the highest number of hits that the defender can roll rises by the number of the warden's undamaged swords. The
// warden takes no hits.
class EnlistWendrikWarden : public SeatAction<WendrikPlayer> {
 public:
  EnlistWendrikWarden(WendrikPlayer& warden, KavonPlayerEntity& defender) : SeatAction(warden), defender(defender) {}

 private:
  static constexpr int yes = 1;
  static constexpr const char* flavor = "WardenProtector";

  Steps<ActionPtr> execute() override {
    co_yield match.PassToPlayerAction(defender);
    const auto pick = Make<SelectedCustomChoice>(
        SelectedCustomChoice::Buttons{Make<LocalizableText>("button.no"), Make<LocalizableText>("button.yes")}, match);
    pick->Ask(defender, Prompts::EnlistWarden, {"[X]", player.UndamagedSwords()});
    pick->kind = "EnlistWarden";
    pick->Has(KavonAttributes::CardImage, "Warden");
    pick->Has(KavonAttributes::WendrikCharacter, WendrikCharacters::Warden);
    co_yield pick;
    if (pick->succeeded && pick->targets.front() == yes) {
      co_yield Each(join());
    }
    co_yield match.PassToPlayerAction(*match.CurrentPlayer());
  }

  Steps<ActionPtr> join() {
    const auto battle = match.GetCombatDetails();
    const int swords = player.UndamagedSwords();
    co_yield AsSequence(GainVP(player, points, "protector", {.reportLog = false, .boardSource = player.Wendrik()}),
                        "EnlistWarden");
    battle->alliedDefender = player.accountID;
    battle->maxDefenderHits += swords;
    battle->defenderDamageMods.push_back({flavor});
    co_yield WriteBattle(match);

    KavonGameLog line(points == 0 ? "log.wendrik.warden.ability.NoPoints" : "log.wendrik.warden.ability");
    co_yield AddGameLog(line.WithFaction(defender).WithAmt(swords).WithAmt2(points), match);
    co_yield PlayBattleFXAt(flavor, defender, battle->defenderRoll);
    co_yield GeneralAchievementEvent(player.accountID, {WendrikAchievements::WardenEnlisted}, match);
  }

  KavonPlayerEntity& defender;
  const int points = PointsToScore(player, 1);
};

}  // namespace

// Asks the defender whether to enlist the warden. Returns null if the wanderer isn't the warden, or if the warden has
// joined the battle already, as in a match that was resumed just after that.
ActionPtr WendrikPlayer::OfferProtection(KavonPlayerEntity& defender) {
  if (WendrikArchetype() != archetypes::WardenArchetype || match.GetCombatDetails()->alliedDefender) return nullptr;
  return Make<EnlistWendrikWarden>(*this, defender);
}

}  // namespace game
