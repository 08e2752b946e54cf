/*
 * Ties each of four automated factions to its player class and its setup, birdsong, daylight and
 * evening actions. One template serves all four, because they differ only in these types.
 * RegisterTurnScripts() stores makeScript() in ITurnScript::make, through which a bot's faction
 * then selects its script.
 */
#include "ai/automated/scripts.h"

#include "ai/automated/automated_alliance.h"
#include "ai/automated/electric_skerra.h"
#include "ai/automated/mechanical_ostrel.h"
#include "ai/automated/wendbot.h"
#include "game/factions/tickwell/turn_script.h"

namespace ai {
namespace {

template <class Bot, class SetupAction, class BirdsongAction, class DaylightAction, class EveningAction>
class Script final : public ITurnScript {
 public:
  // The cast throws std::bad_cast if the bot's class doesn't fit its faction, so a wrong pairing
  // fails when the script is created. The script keeps only a reference, so the bot must outlive
  // it.
  explicit Script(VornboticPlayer& bot) : bot(dynamic_cast<Bot&>(bot)) {}

  std::shared_ptr<PlayerSetupAction> Setup() const override { return Make<SetupAction>(bot); }
  ActionPtr Birdsong() const override { return Make<BirdsongAction>(bot); }
  ActionPtr Daylight() const override { return Make<DaylightAction>(bot); }
  ActionPtr Evening() const override { return Make<EveningAction>(bot); }

 private:
  Bot& bot;
};

std::unique_ptr<ITurnScript> makeScript(VornboticPlayer& bot) {
  switch (bot.faction) {
    case Factions::MechanicalOstrel:
      return std::make_unique<Script<MechanicalOstrelPlayer, MechanicalOstrelSetup, MechanicalOstrelBirdsongAction,
                                     MechanicalOstrelDaylightAction, MechanicalOstrelEveningAction>>(bot);
    case Factions::ElectricSkerra:
      return std::make_unique<Script<ElectricSkerraPlayer, ElectricSkerraSetup, ElectricSkerraBirdsongAction,
                                     ElectricSkerraDaylightAction, ElectricSkerraEveningAction>>(bot);
    case Factions::AutomatedAlliance:
      return std::make_unique<Script<AutomatedAlliancePlayer, AutomatedAllianceSetup, AutomatedAllianceBirdsongAction,
                                     AutomatedAllianceDaylightAction, AutomatedAllianceEveningAction>>(bot);
    case Factions::Wendbot:
      return std::make_unique<
          Script<WendbotPlayer, WendbotSetup, WendbotBirdsongAction, WendbotDaylightAction, WendbotEveningAction>>(bot);
    // A faction without a case gets null instead of a script.
    default:
      return nullptr;
  }
}

}  // namespace

void RegisterTurnScripts() { ITurnScript::make = makeScript; }

}  // namespace ai
