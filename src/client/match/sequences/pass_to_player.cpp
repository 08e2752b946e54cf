#include "client/match/sequences/pass_to_player.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/battle/battle_director.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/template_lookup.h"
#include "client/match/hud/player_pages.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/match/views/local_player_views.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/navigation/input_context.h"
#include "engine/messages/messages.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/rules/kavon_game_log.h"
#include "platform/ui/rich_text.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

constexpr double secondsToLookAtBoard = 2;

// Returns the last message of this class that the children carry, or null.
template <class Message>
const Message* carried(const std::vector<CommandPtr>& children) {
  const Message* last = nullptr;
  for (const CommandPtr& child : children) {
    const auto* container = dynamic_cast<const KavonGameMessageContainer*>(child.get());
    if (const auto* found = container ? dynamic_cast<const Message*>(container->Message.get()) : nullptr) last = found;
  }
  return last;
}

// Gives people time to look at the match before the curtain hides it. After a computer's turn, everybody can see what
// has changed on the board. After a person's turn, that person can read the cards that have come into their hand.
Steps<Wait> lookBeforeCurtain() {
  if (IsComputer(OrThrow(MatchEntities().GetActiveLocalPlayer()))) {
    if (!MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle())
      co_yield Each(TimeToRead(secondsToLookAtBoard));
    co_return;
  }
  if (TurnPace::Get().Reading().Ended()) co_return;
  co_yield NextFrame{};  // the question that has just ended still clears the prompt line
  const Ref<SelectionPromptRenderer> line = Finder::TryFind<SelectionPromptRenderer>();
  if (line) line->SetSelectionPromptText(LocalizableText("prompts.passtoplayer.newcards"));
  co_yield TurnPace::Get().Reading();
  if (line) line->ResetSelectionPromptText();
}

// Shows the curtain, a prompt that covers everything in the match except the settings. If the player uses the settings
// to leave the match, the curtain stays.
Steps<Wait> untilCurtainIsDismissed(DataCompositionPtr data) {
  const Subscription normalPace = TurnPace::Get().HoldNormalPace();
  const auto curtain = std::make_shared<FlavoredDismissablePrompt>(data, std::vector<std::string>{"PassAndPlay"});
  const RoutineHandle display = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, curtain));
  while (!curtain->TheySeenMe && !display.Ended()) co_yield NextFrame{};
  // The next player mustn't see the pages that the last player has left open. Besides, these would keep some views that
  // the next player's own cards need.
  PutPagesAway();
  // The last player may still be tapping, and would open the next player's hand.
  const auto hasGone = [=] { return curtain->Resolved() || display.Ended(); };
  co_yield BlockAccidentalTaps() | WithInterruptOnAction(hasGone);
  co_yield Until{hasGone};
}

// Returns a warning for each other player who may win by dominance when their next turn begins.
std::vector<std::string> dominancesAgainst(const EntityComponent& player) {
  std::vector<std::string> warnings;
  for (const EntityComponent* other : MatchEntities().AllPlayers()) {
    const Suits suit = other->GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
    // A player who has used a dominance card for a coalition wins with the partner, and needn't rule any clearing.
    const bool isInCoalition =
        other->GetAttributeValue(KavonAttributes::CoalitionWith, Factions::Invalid) != Factions::Invalid;
    if (other == &player || suit == Suits::Invalid || isInCoalition) continue;
    const std::string key = "prompts.passtoplayer.dominance";
    warnings.push_back(
        L::LT(suit == Suits::Bird ? key + ".corners" : key,
              {L::LT(EntityValues().Fill(*other, "factionnames.{Faction}")), LogBuilder::GetSuitString(suit)}));
  }
  return warnings;
}

DataCompositionPtr wordsFor(const EntityComponent& player, const std::string& name) {
  const FactionData& faction = player.GetOne<FactionData>();
  if (IsComputer(player))
    return Compose(BasicName(L::LT("ai.turn")), BasicDescription(L::LT("prompts.passtoplayer.watch")), faction);
  const auto& combat = MatchEntities().Playmat()->GetOne<CombatInfoData>();
  const bool isAttacked = combat.InBattle() && combat.Defender() == &player;
  const bool hasLostTradePost = !player.GetAttributeValue(KavonAttributes::EbblingLostTradePosts, {}).empty();
  // After the dice, the defender may have to choose again, but isn't attacked again.
  const bool isAfterDice = combat.InBattle() && combat.Record().serverPhase > ServerPhases::DiceRoll;
  const char* const reason = isAttacked && isAfterDice ? "prompts.passtoplayer.battle"
                             : isAttacked              ? "prompts.passtoplayer.attacked"
                             : hasLostTradePost        ? "prompts.passtoplayer.tradepost"
                                                       : "prompts.passtoplayer.text";
  // During a battle, the story of an earlier one would seem to be about this one, so it waits for the next curtain.
  std::vector<std::string> news;
  if (!combat.InBattle()) news = BattleDirector::Get().TakeNewsFor(player.ID());
  std::ranges::move(dominancesAgainst(player), std::back_inserter(news));
  std::string message = L::LT("prompts.passtoplayer.secret");
  if (!news.empty()) message += "<br>";
  for (const std::string& each : news) message += "<br>" + each;
  return Compose(BasicName(L::LT(reason, {AsPlainText(name)})), BasicDescription(message), faction);
}

// Returns true at the first call in each pass-and-play match. At that time, everybody is still looking at the screen,
// so the match must be hidden before the first turn, too.
bool isFirstHandOver() {
  static Ref<KavonMatchHub> handedOver;
  KavonMatchHub& hub = KavonMatchHub::Get();
  return hub.Options().IsPassAndPlay() && std::exchange(handedOver, &hub).Get() != &hub;
}

// Clears the views that depend on who holds the device, and returns them.
std::vector<Ref<MirrelView>> clearSeat() {
  std::vector<Ref<MirrelView>> views;
  for (const auto& scene : Scenes::Main().Loaded()) {
    for (const auto& object : scene->Objects()) {
      for (MirrelView* view : object->FindAllBelow<MirrelView>()) {
        if (dynamic_cast<ILocalPlayerView*>(view)) views.emplace_back(view);
      }
    }
  }
  for (const Ref<MirrelView>& view : views) {
    if (view) dynamic_cast<ILocalPlayerView&>(*view).Clear();
  }
  return views;
}

Steps<Wait> showSeatOf(AccountID account) {
  const std::vector<Ref<MirrelView>> views = clearSeat();
  co_yield NextFrame{};

  MatchEntities().SetActiveLocalPlayer(account);
  for (const Ref<MirrelView>& view : views) {
    if (view) view->InitFromContext({MatchEntities()});
  }
}

}  // namespace

void HideSeat() { clearSeat(); }

Steps<Wait> PassToPlayerSequence::executeSequence() {
  const PassToPlayer* pass = carried<PassToPlayer>(sequence);
  const EntityComponent* player = pass ? MatchEntities().GetPlayerByAccount(pass->accountID) : nullptr;
  if (!player) co_return;
  const bool toComputer = IsComputer(*player);
  const bool holdsIt = pass->accountID == MatchEntities().GetActiveLocalPlayerID();
  const bool isFirst = isFirstHandOver();
  if (holdsIt ? !isFirst : !toComputer && !carried<SerializedGameState>(sequence)) co_return;

  if (!isFirst) co_yield Each(lookBeforeCurtain());
  const EntityComponent& next = OrThrow(MatchEntities().GetPlayerByAccount(pass->accountID));
  const DataCompositionPtr words = wordsFor(next, pass->username);
  if (next.GetAttributeValue(KavonAttributes::WendrikCharacter)) words->Add<WendrikCharacterData>(next);
  co_yield Each(untilCurtainIsDismissed(words));

  KavonMatchHub::Get().PassTurnBegin.Raise();
  co_yield Each(showSeatOf(pass->accountID));
  if (toComputer) co_return;
  KavonMatchHub::Get().PassTurnEnd.Raise();
  if (holdsIt) co_return;
  for (const CommandPtr& child : sequence) co_yield Each(PlayToEnd(child));
}

}  // namespace client::match
