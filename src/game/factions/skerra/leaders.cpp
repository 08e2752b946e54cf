/*
 * Asks the player for a new leader and then sends the viziers to the columns in that leader's
 * DecreeList. The player's answer is an index, which SelectLeader turns back into a card for
 * `appoint` to move and log. AssignViziers has to come last, because it reads the columns from
 * whoever is the current leader by then.
 */
#include "game/factions/skerra/leaders.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/content/kavon_archetypes.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/rules/kavon_game_log.h"

namespace game {

Steps<ActionPtr> SelectLeader::execute() {
  if (player.deck->Children().empty()) co_yield ShuffleBackToPile(*player.discard, *player.deck);

  // The buttons are built in this order, so the picked index also fits this list: an answer of 1
  // appoints leaders[1].
  const std::vector<Entity*> leaders = player.deck->Children();
  ArchetypeCustomChoice::Buttons buttons;
  for (const Entity* leader : leaders) {
    buttons.push_back(KavonArchetypes::Instance().Get(ArchID(*leader)).SerializeAttributes());
  }
  auto pick = Make<ArchetypeCustomChoice>(std::move(buttons), match);
  pick->Ask(player, SkerraPrompts::ChooseLeader);
  pick->kind = "SkerraLeaderSelection";

  co_yield FireEvent("LeaderSelection", match);
  co_yield pick;
  if (pick->succeeded && pick->targets.front() >= 0) {
    co_yield Each(appoint(leaders[pick->targets.front()]));
  }
  co_yield FireEvent("PostLeaderSelected", match);
  co_yield Make<AssignViziers>(player);
}

Steps<ActionPtr> SelectLeader::appoint(Entity* leader) {
  co_yield AsSequence(Make<Move>(*leader, *player.activeLeader, match), "SkerraLeaderSelected");

  std::vector<DecreeTypes> columns = leader->GetAttributeValue(KavonAttributes::DecreeList, {});
  // The log line reads two columns, so a shorter list is replaced by two Invalid entries, even if
  // it named one valid column.
  if (columns.size() < 2) columns.assign(2, DecreeTypes::Invalid);
  KavonGameLog line(inTurmoil ? "Log.Turmoil.New.Leader" : "Log.Skerra.Selects.Character");
  line.WithName(*leader).WithDecreeName("[area1]", columns[0]).WithDecreeName("[area2]", columns[1]);
  co_yield AddGameLog(line, match);
}

Steps<ActionPtr> AssignViziers::execute() {
  const Entity* leader = player.CurrentLeader();
  if (!leader) co_return;
  // Viziers are matched by position: for Recruit and Move, vizierOne goes to Recruit and vizierTwo
  // to Move. The switch also happens if the first column has no pile.
  Entity* vizier = player.vizierOne;
  for (DecreeTypes column : leader->GetAttributeValue(KavonAttributes::DecreeList, {})) {
    KavonPlayArea* pile = player.DecreePileForDecreeType(column);
    if (vizier && pile) co_yield Make<Move>(*vizier, *pile, match);
    vizier = player.vizierTwo;
  }
}

}  // namespace game
