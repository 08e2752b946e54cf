/*
 * Checks how pickers read an answer and hand on what was chosen. Two tests pass typed answers, raw
 * maps and unfit values straight to ParseResponse, where an empty result means that the answer is
 * refused. The third plays a whole selection, from the question to the action that receives the
 * entities.
 */
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "game/kavon_match_test.h"
#include "game/pickers/game_pickers.h"

namespace game {
namespace {

using EbblingService::HandCard;
using EbblingService::Mercenaries;
using EbblingService::Riverboats;

class Pickers : public KavonMatchTest {
 protected:
  Pickers() { Begin({Factions::OstrelBryx, Factions::EbblingCompany}); }

  // Notes down the sizes of the lists that it is aimed at.
  ActionPtr CountEntities() {
    // The target is the whole list, so a run adds one number, however many entities were chosen.
    return Make<AnonymousAction>(
        [this](Context context) { counts.push_back(context.GetTarget<std::vector<Entity*>>().size()); }, *match);
  }

  std::vector<std::size_t> counts;
};

TEST_F(Pickers, ReadNumbers) {
  IntTarget pick(3, *match);
  // Builds the raw form of an answer, in which the number lies two maps deep.
  const auto message = [](Value selection) {
    return Value(Value::Map{{"value", Value::Map{{"selection", std::move(selection)}}}});
  };
  // The 2 is the choice, and the 1 is the question's counter.
  EXPECT_THAT(pick.ParseResponse(Value(Make<GameCustomChoice>(match->gameID, 2, 1))), ElementsAre(2));
  EXPECT_THAT(pick.ParseResponse(message(2)), ElementsAre(2));
  // A number written as text isn't converted.
  EXPECT_THAT(pick.ParseResponse(message("2")), IsEmpty());
  EXPECT_THAT(pick.ParseResponse(Value()), IsEmpty());
}

TEST_F(Pickers, ReadPrices) {
  const EbblingPrices all = {{HandCard, 1}, {Riverboats, 2}, {Mercenaries, 3}};
  const auto chosen = [&](EbblingPrices prices) { return Value(Make<ChosenEbblingPrices>(match->gameID, prices, 1)); };
  struct Case {
    Value answer;
    std::vector<EbblingPrices> prices;
    std::vector<EbblingPrices> pricesWithUndo;
  };
  // A full answer prices all three services. The prices 1, 2 and 3 pass here, while 0 and 5 are
  // refused. In a map, the unknown name Foo is passed over and "mercenaries" doesn't stand for
  // "Mercenaries". Foo alone isn't the same as an empty map, which can mean undo.
  const Case cases[] = {
      {chosen(all), {all}, {all}},
      {chosen({{HandCard, 1}}), {}, {}},
      {chosen({{HandCard, 0}, {Riverboats, 2}, {Mercenaries, 3}}), {}, {}},
      {chosen({{HandCard, 1}, {Riverboats, 2}, {Mercenaries, 5}}), {}, {}},
      {chosen({}), {}, {{}}},
      {Value(Value::Map{{"HandCard", 1}, {"Foo", 4}, {"Riverboats", 2}, {"Mercenaries", 3}}), {all}, {all}},
      {Value(Value::Map{{"HandCard", 1}, {"Riverboats", 2}, {"mercenaries", 3}}), {}, {}},
      {Value(Value::Map{{"Foo", 4}}), {}, {}},
      {Value(Value::Map{}), {}, {{}}},
      {Value(3), {}, {}},
  };
  EbblingPricesPicker pick({}, *match);
  EbblingPricesPicker undoable({}, *match);
  // With an undo ability, empty prices are an answer too: they take back the last step.
  undoable.Has(TCAttributes::UndoAbility, match->playmat->undo->entityID);
  for (const Case& row : cases) {
    EXPECT_EQ(pick.ParseResponse(row.answer), row.prices) << JSON::ToJSON(row.answer);
    EXPECT_EQ(undoable.ParseResponse(row.answer), row.pricesWithUndo) << JSON::ToJSON(row.answer);
  }
}

TEST_F(Pickers, HandOnAllEntitiesAtOnce) {
  const std::vector<Entity*> nodes = {&Node(1), &Node(2), &Node(3)};
  match->host.messageDispatcher = [](const AccountID&, const MessagePtr& message) {
    // The cast to a reference throws for a message of another kind, so each one has to be a
    // SequenceMessage.
    EXPECT_FALSE(std::dynamic_pointer_cast<SelectionFinished>(dynamic_cast<SequenceMessage&>(*message).msg));
  };
  // Choosing nobody is an answer as well: the action must still run, with an empty list.
  for (std::size_t count : {2, 0}) {
    auto select = Make<SelectedFrom>(nodes, *match);
    select->max = 2;
    select->Ask(Player(Factions::OstrelBryx), "");
    auto pick = Make<AsEntityTargetList<Entity*>>(select);
    Run(Targeting(CountEntities(), pick));
    auto list = Make<EntityListTargetResponse>();
    for (std::size_t at = 0; at < count; ++at) list->entityList.push_back(nodes[at]->entityID);
    const SelectionPtr question = match->lastSelectionMessage;
    match->Write(Value(Make<SelectionWithTargets>(*question, Node(1).entityID, TargetResponses{list})));
    EXPECT_TRUE(pick->succeeded);
  }
  // Two runs in all, and not one for each entity.
  EXPECT_THAT(counts, ElementsAre(2, 0));
}

}  // namespace
}  // namespace game
