#include "client/match/factions/fenlow/outrage.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/match/moves/battle_form.h"
#include "client/match/pump/command_tables.h"
#include "client/match/selection/prompt_commands.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/match/sequences/group_command.h"
#include "client/match/sequences/reveals.h"
#include "client/match/sequences/watching.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

class AllianceOutrageSelectionCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  bool autoAdvance() override { return takeOnlyChoice(); }

  void enterNode() override {
    offerEntities();
    ask(InBattleScene() ? KavonModalScope::CombatSelections : KavonModalScope::PlaymatSelections,
        {"OutrageSelection", "Hideable"});
  }
};

// If the moves take a card from the hand of the player who holds the device, and no other card in that hand matches the
// clearing, returns the name of the card. Otherwise returns an empty text.
std::string onlyMatchingCardIn(const std::vector<CommandPtr>& moves) {
  const EntityComponent* player = MatchEntities().GetActiveLocalPlayer();
  const EntityComponent* hand = player ? player->GetOne<NamedPilesData>().Find(EntityNames::Hand) : nullptr;
  if (!hand || !IsOwnHand(hand->ID())) return {};
  const EntityComponent* clearing = MatchEntities().Find(player->GetAttributeValue(KavonAttributes::OutrageLocation));
  const Suits wanted = clearing ? clearing->GetAttributeValue(KavonAttributes::Suit, Suits::Bird) : Suits::Bird;
  const EntityComponent* taken = nullptr;
  int matching = 0;
  for (const EntityComponent* card : hand->Children()) {
    const Suits suit = card->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid);
    if (suit == wanted || suit == Suits::Bird) ++matching;
    const bool isTaken = std::ranges::any_of(moves, [&](const CommandPtr& move) {
      const auto* group = dynamic_cast<const KavonMirrelGroupCommand*>(move.get());
      return group && group->IsMoveFor(card->ID());
    });
    if (isTaken) taken = card;
  }
  return taken && matching == 1 ? taken->GetOne<NameLookup>().Name() : "";
}

// Plays when a player pays for an outrage. The rules take the only matching card without a question, so a banner tells
// the player which card that was. Nobody else may learn it.
class OutrageSequence final : public KavonGenericSequence {
 public:
  using KavonGenericSequence::KavonGenericSequence;

 private:
  Steps<Wait> runAnimationCommands(std::vector<CommandPtr> commands) override {
    const std::string card = onlyMatchingCardIn(commands);
    co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
    if (card.empty()) co_return;
    const Banner banner("OutrageCardPrompt", Compose(BasicDescription(L::LT("prompts.outrage.card", {card}))),
                        InBattleScene() ? KavonModalScope::CombatSelections : KavonModalScope::BehindUI);
    co_yield Each(banner.Close());
  }
};

bool insurgentsHoldTheDevice() {
  const EntityComponent* local = MatchEntities().GetActiveLocalPlayer();
  return local && local->GetAttributeValue(KavonAttributes::Faction) == Factions::FenlowAlliance && !IsComputer(*local);
}

}  // namespace

// The player's data stores whether the insurgents have looked at the hand. This component can't store it, because it is
// created again whenever the device is handed to another player.
void OutrageCauseRenderer::DirtyUpdate() {
  icon->SetActive(Data() && Data()->GetOne<OutrageCauseData>().CausedOutrage() &&
                  Data()->GetAttributeValue(KavonAttributes::OutrageHand) && insurgentsHoldTheDevice());
}

void OutrageCauseRenderer::ShowOutragePrompt() {
  if (!Data()) return;
  if (ShowPrompt) ShowPrompt->Close();
  Start(showHand());
}

Steps<Wait> OutrageCauseRenderer::showHand() {
  const auto outrage = Shared(Data()->GetOne<OutrageCauseData>());
  const auto showing = std::make_shared<RevealHandWithAttributeCommand>(
      Data()->ID(), KavonAttributes::OutrageHand, outrage->Prompt, std::vector<std::string>{"RevealHand"});
  ShowPrompt = showing;
  co_yield showing;
  if (showing->WasPutAway()) co_return;
  outrage->SetCausedOutrage(false);
  DirtyUpdate();
}

DESCRIBE_RECORD(OutrageCauseRenderer, void, MEMBER(icon, "icon"), OPERATION(ShowOutragePrompt, "ShowOutragePrompt"))

void RegisterOutrage() {
  components::Register<OutrageCauseRenderer>();
  SelectionCommands::Register<AllianceOutrageSelectionCommand>("OutrageSelection");
  SequenceCommands::Register<OutrageSequence>("Outrage");
}

}  // namespace client::match
