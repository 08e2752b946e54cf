/*
 * Ties the members of this game's messages and records to their JSON keys, and writes the two
 * price messages as text. Both ToString methods go through textOf, so a question and its answer
 * show prices in the same form. A key needn't match its member: locationID goes out as "location",
 * fxName as "fx" and suppressForPlayer as "initiatingPlayer". A member can thus be renamed while
 * its key stays, but a changed key no longer matches what clients and stored data use.
 */
#include "game/records/game_messages.h"

#include <fmt/format.h>

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"

namespace game {

// clang-format off
DESCRIBE(EbblingPricesRequired, SelectionMessage,
         MEMBER(currentPrices, "currentPrices"),
         MEMBER(kind, "kind"),
         MEMBER(forced, "forced"))
DESCRIBE(ChosenEbblingPrices, GameMessage,
         MEMBER(selection, "selection"),
         MEMBER(counter, "counter"))

DESCRIBE_RECORD(GameResultsEntry, void,
                MEMBER(accountID, "accountid"),
                MEMBER(playerName, "playerName"),
                MEMBER(didWin, "didWin"),
                MEMBER(score, "score"),
                MEMBER(progress, "progress"),
                MEMBER(faction, "faction"),
                MEMBER(additionalLookupTags, "additionalLookupTags"),
                MEMBER(asSpecific, "asSpecific"),
                MEMBER(wasDominanceWin, "wasDominanceWin"),
                MEMBER(showScores, "showScores"),
                MEMBER(dominanceSuit, "dominanceSuit"),
                MEMBER(coalitionFaction, "coalitionFaction"),
                MEMBER(causedOutrages, "causedOutrages"),
                MEMBER(playedFavorCards, "playedFavorCards"),
                MEMBER(crossbowStrikesTaken, "crossbowStrikesTaken"),
                MEMBER(pointSources, "pointSources"),
                MEMBER(finalItems, "finalItems"),
                MEMBER(extraReports, "extraReports"))
DESCRIBE(GameResults, GameMessage,
         MEMBER(results, "results"),
         MEMBER(actionLog, "actionLog"))

DESCRIBE(CameraMoved, EffectMessage,
         MEMBER(locationID, "location"),
         MEMBER(flavor, "flavor"),
         MEMBER(recordPosition, "recordPosition"),
         MEMBER(suppressForPlayer, "initiatingPlayer"))
DESCRIBE(KavonPlayFX, EffectMessage,
         MEMBER(locationID, "location"),
         MEMBER(fxName, "fx"),
         MEMBER(attributes, "attributes"))
DESCRIBE(KavonBattlePlayFX, EffectMessage,
         MEMBER(player, "player"),
         MEMBER(fxName, "fx"),
         MEMBER(attributes, "attributes"),
         MEMBER(battleArea, "battleArea"))
DESCRIBE(RevealHand, EffectMessage,
         MEMBER(player, "player"),
         MEMBER(prompt, "prompt"))
DESCRIBE(MarkForOutrage, EffectMessage,
         MEMBER(player, "player"),
         MEMBER(prompt, "prompt"))
DESCRIBE(DecreeAssignedTo, EffectMessage)
// clang-format on

namespace {

// Lists the prices in the order of the map. Two services X and Y with prices 2 and 3 give "X: 2,
// Y: 3".
std::string textOf(const EbblingPrices& prices) {
  std::string text;
  for (const auto& [service, price] : prices) {
    // The text is empty only before the first entry, since each entry adds at least a colon, so
    // just the later ones get a comma in front.
    text += fmt::format("{}{}: {}", text.empty() ? "" : ", ", EnumUtil::ToString(service), price);
  }
  // An empty map gives an empty string, so an answer that asks for an undo prints nothing after
  // "Selection".
  return text;
}

}  // namespace

std::string EbblingPricesRequired::ToString() const {
  // The counter isn't declared in this struct but inherited through SelectionMessage.
  return fmt::format("[EbblingPricesRequired], Counter {}, Kind {}, currentPrices [{}], forced {}", counter, kind,
                     textOf(currentPrices), TrueOrFalse(forced));
}

std::string ChosenEbblingPrices::ToString() const {
  return fmt::format("[ChosenEbblingPrices], Counter {}, Selection {}", counter, textOf(selection));
}

}  // namespace game
