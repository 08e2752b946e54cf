/*
 * Checks what combined costs take and when they can be paid, with coins whose affordability is
 * fixed. Paid() asks the cost first, runs it if it can be paid, and returns the names that the
 * coins left in `notes`. The last test covers an action that has a price.
 */
#include "engine/actions/cost_action.h"

#include "engine/rules_test.h"

namespace card_game {
namespace {

class CostActionTest : public RulesTest {
 protected:
  // Notes down that it was paid.
  class Coin : public CostAction {
   public:
    Coin(std::string name, bool affordable, std::vector<std::string>& notes, Match& match)
        : CostAction(match), name(std::move(name)), affordable(affordable), notes(notes) {}

    bool CanBePaid(const Context&) const override { return affordable; }

   private:
    Steps<ActionPtr> execute() override {
      notes.push_back(name);
      co_return;
    }

    std::string name;
    bool affordable;
    std::vector<std::string>& notes;
  };

  // Pays a cost, and returns the names of the coins that it took, or "-" if it can't be paid.
  std::vector<std::string> Paid(const CostPtr& cost) {
    notes.clear();
    // An empty list is a different result from "-": it means that the cost can be paid and takes
    // nothing.
    if (!cost->CanBePaid(Context(*match->playmat))) return {"-"};
    Run(cost);
    return notes;
  }

  CostPtr a = Make<Coin>("a", true, notes, *match);
  CostPtr b = Make<Coin>("b", true, notes, *match);
  CostPtr dear = Make<Coin>("dear", false, notes, *match);
};

// Then() needs both parts, so a->Then(dear) doesn't even take a. Or() takes the first part that
// can be paid.
TEST_F(CostActionTest, CostsCombine) {
  const CostPtr onTheTable =
      Make<CheckPredicate>([](const Context& context) { return context.Target().name == "Table"; }, *match);
  EXPECT_THAT(Paid(a->Then(b)), ElementsAre("a", "b"));
  EXPECT_THAT(Paid(a->Then(dear)), ElementsAre("-"));
  EXPECT_THAT(Paid(a->Or(b)), ElementsAre("a"));
  EXPECT_THAT(Paid(dear->Or(b)), ElementsAre("b"));
  EXPECT_THAT(Paid(dear->Or(dear)), ElementsAre("-"));
  EXPECT_THAT(Paid(onTheTable->Then(dear->Or(a))->Then(b)), ElementsAre("a", "b"));
  EXPECT_THAT(Paid(Make<NoCostAction>(*match)), IsEmpty());
  EXPECT_THAT(Paid(Make<BoolAction>(false, *match)), ElementsAre("-"));
  EXPECT_THAT(Paid(Make<CompositeCostAction>(std::vector<CostPtr>(), *match)), IsEmpty());
  EXPECT_THAT(Paid(Make<AnyCostAction>(std::vector<CostPtr>(), *match)), ElementsAre("-"));
}

TEST_F(CostActionTest, AnActionIsPaidAfterItHasSucceeded) {
  const ActionPtr act = Note("act");
  // An action whose cost can't be paid isn't run at all.
  Run(Make<CostedAction>(act, dear, *match));
  EXPECT_THAT(notes, IsEmpty());
  Run(Make<CostedAction>(act, a, *match));
  EXPECT_THAT(notes, ElementsAre("act@Table", "a"));
  // The action runs again but counts as failed, so no second "a" is noted.
  act->succeeded = false;
  Run(Make<CostedAction>(act, a, *match));
  EXPECT_THAT(notes, ElementsAre("act@Table", "a", "act@Table"));
}

}  // namespace
}  // namespace card_game
