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

// The warden's special, which acts in the battles of others.
namespace game {
namespace {

// The defender may enlist the warden. That scores the warden a point, and the defender may roll as many more hits as
// the warden has undamaged swords. The warden takes no hits.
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

// A battle may be resumed just after the warden has joined it.
ActionPtr WendrikPlayer::OfferProtection(KavonPlayerEntity& defender) {
  if (WendrikArchetype() != archetypes::WardenArchetype || match.GetCombatDetails()->alliedDefender) return nullptr;
  return Make<EnlistWendrikWarden>(*this, defender);
}

}  // namespace game
