/*
 * Holds the commands that let a player choose funds, a hand card or prices for the Ebbling
 * faction. RegisterEbblingCommands() ties them to the kinds of request they answer. The fund and
 * card commands build their prompt in enterNode() and leave the rest to their base classes. The
 * price command runs its whole dialogue in idle(), and passes the answer to the request only after
 * the prompt has been resolved.
 */
#include "client/match/factions/ebbling/ebbling_commands.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/factions/ebbling/prices_prompt.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_roots.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/prompt_commands.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"

namespace client::match {
namespace {

// Asks which funds to pay with, or which funds to give up after a trade post was destroyed.
class EbblingFundSelectionCommand final : public PickManyCommand {
 public:
  using PickManyCommand::PickManyCommand;

 private:
  void enterNode() override {
    // The root may be of another type, and its source may be missing or not a card. `card` is then
    // nullptr, so no card is marked and the description names none.
    const auto* root = Node().Root().As<SelectionWithTargetsNode>();
    const EntityComponent* source = root ? entities.Find(root->SourceID()) : nullptr;
    const EntityComponent* card = source && Is(*source, KavonEntityFlags::Card) ? source : nullptr;
    if (card)
      for (const std::string_view mark : {Hints::Strong, Hints::Discard}) hint(card->ID(), mark);

    std::vector<EntityID> funds = list().AvailableSelections();
    // Groups the funds by faction. The sort is stable, so funds of one faction keep the order in
    // which the request lists them. A fund without the attribute counts as Factions::Invalid.
    std::ranges::stable_sort(funds, {}, [this](EntityID fund) {
      return entities[fund].GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
    });
    // Offered in sorted order, before ask() sets up the prompt.
    for (const EntityID& fund : funds) offerEntity(fund);
    MultiEntitySelectPrompt& question =
        ask(KavonModalScope::PlaymatSelections, {"EbblingFundSelection", Node().Kind()});
    // For one fund there is no counter and the text is "prompts.funds.one". For three, the counter
    // is shown and "prompts.funds.many" gets "3".
    question.ShowCounter = question.MinToSelect > 1;
    const std::string howMany = L::LT(question.ShowCounter ? "prompts.funds.many" : "prompts.funds.one",
                                      {std::to_string(question.MinToSelect)});
    question.PromptData->Add<BasicDescription>(
        card ? L::LT("prompts.funds.card", {card->GetOne<NameLookup>().Name(), howMany}) : howMany);
  }
};

class EbblingChooseHandCardCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  bool autoAdvance() override { return takeOnlyChoice(); }

  void enterNode() override {
    offerEntities();
    ask(KavonModalScope::PlaymatReveals, {"EbblingHandChoice"});
  }
};

// Asks for the prices. The prompt has no "Cancel" button, because going back from here means undoing, which has a
// button of its own.
class SetEbblingPricesCommand final : public KavonSelectionCommand {
 public:
  using KavonSelectionCommand::KavonSelectionCommand;

 private:
  // The player changes the prices in the prompt, not in the request. If the prompt is dismissed,
  // the request's prices therefore remain as they were.
  Steps<Wait> idle() override {
    auto& request = nodeAs<EbblingPricesRequiredNode>();
    const auto prompt = std::make_shared<EbblingSetPricesPrompt>();
    prompt->PromptData = Compose(BasicName(promptText()), BasicDescription(L::LT("prompts.prices.description")));
    prompt->TemplateLookupTags = {"EbblingSetPrices"};
    prompt->Prices = request.CurrentPrices();
    // Without active filters RequiredPrices stays empty, and the prompt then accepts whatever
    // prices are set.
    if (const SelectionFiltersData* filters = ActiveSelectionFilters())
      prompt->RequiredPrices = OrEmpty(filters->FilteredPrices());
    display(KavonModalScope::PlaymatSelections, prompt);
    co_yield Each(untilNoticed());
    co_yield Each(runLesson(2));
    co_yield Each(untilResolved());
    // Must come before Select(), because a dismissed prompt also ends the wait but holds no
    // answer.
    if (prompt->Dismissed()) co_return decline();
    // The prices have to be in the request before it advances.
    request.Select(prompt->Prices);
    request.Advance();
  }
};

}  // namespace

void RegisterEbblingCommands() {
  using SelectionCommands::Register;
  // Paying with funds and giving them up share one command, which passes the node's kind on to the
  // prompt.
  Register<EbblingFundSelectionCommand>("EbblingSelectFund");
  Register<EbblingFundSelectionCommand>("EbblingDiscardFund");
  Register<EbblingChooseHandCardCommand>("ChooseEbblingHandCard");
  Register<SetEbblingPricesCommand>("EbblingSetPrices");
}

}  // namespace client::match
