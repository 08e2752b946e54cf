/*
 * Collects cards from the match and shows them in a prompt or, for an outrage, just records it in
 * the player's data. The commands derived from RevealCommand look up their cards first and then
 * yield to show(), which fills the prompt made in the constructor and waits for it. Close() and
 * WasPutAway() use that same prompt from outside.
 */
#include "client/match/sequences/reveals.h"

#include <utility>

#include "client/match/data/piece_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/hud/player_pages.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/views/update_manager.h"
#include "game/entities/entity_names.h"
#include "game/records/game_messages.h"
#include "platform/ui/rich_text.h"

namespace client::match {
namespace {

// Evaluated once, when the prompt opens, so a battle that begins later doesn't change the scope.
KavonModalScope revealScope() { return InBattleScene() ? KavonModalScope::CombatSelections : ScopeOfPages(); }

// Copies the list but not the cards, so the choices stay the same if the pile changes while the
// prompt is open.
std::vector<EntityComponent*> cardsIn(const EntityComponent& pile) {
  return {pile.Children().begin(), pile.Children().end()};
}

}  // namespace

// The prompt exists from the start, so Close() and WasPutAway() can be called even before the
// command runs.
RevealCommand::RevealCommand(std::vector<std::string> templateTags) : prompt(std::make_shared<SelectCardPrompt>()) {
  prompt->TemplateLookupTags = std::move(templateTags);
}

void RevealCommand::Close() { prompt->Withdraw(); }

bool RevealCommand::WasPutAway() const { return prompt->WasPutAway; }

Steps<Wait> RevealCommand::show(std::vector<EntityComponent*> cards, const EntityComponent* owner, std::string title) {
  prompt->Choices = std::move(cards);
  // Without an owner, the data stays without any parts, and `title` is ignored.
  prompt->PromptData = Compose();
  if (owner) {
    if (title.empty()) title = L::LT("playerhand.title", {AsPlainText(owner->GetOne<NameLookup>().Name())});
    prompt->PromptData = Compose(BasicName(title), FactionData(owner->GetOne<FactionData>()));
  }
  // This needs a name: a temporary would end the hold at once, whereas the local variable keeps it
  // until the prompt has ended.
  const Subscription normalPace = TurnPace::Get().HoldNormalPace();
  co_yield DisplayKavonPrompt(revealScope(), prompt);
}

RevealHandCommand::RevealHandCommand(std::shared_ptr<RevealHand> message)
    : RevealCommand({"RevealHand", "!Hideable"}), message(std::move(message)) {}

Steps<Wait> RevealHandCommand::execute() {
  // On a shared device, the rules also reveal hands to a computer player. These hands aren't shown, because everybody
  // may watch the turn of a computer.
  if (IsComputer(*MatchEntities().GetActiveLocalPlayer())) co_return;
  const EntityComponent* player = MatchEntities().GetPlayerByAccount(message->player);
  const EntityComponent* hand = player ? player->GetOne<NamedPilesData>().Find(EntityNames::Hand) : nullptr;
  // A message without a prompt gives an empty title, which show() replaces with the one made from
  // the player's name.
  if (hand) co_yield Each(show(cardsIn(*hand), player, message->prompt ? message->prompt->DisplayText() : ""));
}

// The command keeps only a reference to `attribute`, so the key must outlive it.
RevealHandWithAttributeCommand::RevealHandWithAttributeCommand(EntityID owningPlayerId,
                                                               const ListKey<EntityID>& attribute, std::string titleKey,
                                                               std::vector<std::string> templateFlavors)
    : RevealCommand(std::move(templateFlavors)),
      owningPlayerId(owningPlayerId),
      attribute(attribute),
      titleKey(std::move(titleKey)) {}

Steps<Wait> RevealHandWithAttributeCommand::execute() {
  const EntityComponent* player = MatchEntities().Find(owningPlayerId);
  if (!player) co_return;
  std::vector<EntityComponent*> cards;
  // Keeps the order of the attribute: of the IDs 4, 9 and 12, with 9 unknown, cards 4 and 12 are
  // shown.
  for (const EntityID id : player->GetAttributeValue(attribute, {})) {
    if (EntityComponent* card = MatchEntities().Find(id)) cards.push_back(card);
  }
  // An empty key isn't looked up but passed on, since show() takes it as the request for its
  // default title.
  co_yield Each(show(cards, player, titleKey.empty() ? titleKey : L::LT(titleKey)));
}

RevealCardPileCommand::RevealCardPileCommand(Factions faction, std::string entityName,
                                             std::vector<std::string> templateTags)
    : RevealCommand(std::move(templateTags)), faction(faction), entityName(std::move(entityName)) {}

Steps<Wait> RevealCardPileCommand::execute() {
  const KavonEntities& entities = MatchEntities();
  const EntityComponent* pile =
      faction == Factions::Invalid ? entities.GetPlaymatPile(entityName) : entities.GetPlayerPile(faction, entityName);
  if (pile) {
    co_yield Each(show(cardsIn(*pile), nullptr, ""));
  }
}

MarkForOutrageCommand::MarkForOutrageCommand(std::shared_ptr<MarkForOutrage> message) : message(std::move(message)) {}

Steps<Wait> MarkForOutrageCommand::execute() {
  EntityComponent* player = MatchEntities().GetPlayerByAccount(message->player);
  if (!player) co_return;
  auto& outrage = player->GetOne<OutrageCauseData>();
  // Assigned even if there is no prompt, so the text of an earlier outrage doesn't remain.
  outrage.Prompt = message->prompt ? message->prompt->DisplayText() : "";
  outrage.SetCausedOutrage(true);
  // Comes last, so that the update finds both the text and the flag in place.
  UpdateManager::Get().Add(player);
}

}  // namespace client::match
