/*
 * Lets the player set a price for each service with rows of toggles. Each change is written
 * straight into the prompt's Prices, and showRequired() then updates the confirm button and the
 * lesson's pointer. NextRequired() drives both, and also guards Resolve().
 */
#include "client/match/factions/ebbling/prices_prompt.h"

#include "client/core/scene/or_throw.h"
#include "client/match/selection/surroundings.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/toggle.h"
#include "runtime/object_path.h"

namespace client::match {

// Goes in the order of RequiredPrices. Each service in it must also be in Prices.
std::optional<EbblingService> EbblingSetPricesPrompt::NextRequired() const {
  for (const auto& [service, price] : RequiredPrices)
    if (Prices.at(service) != price) return service;
  return std::nullopt;
}

void EbblingSetPricesPrompt::Resolve() {
  if (!NextRequired() && !ComesAsSurprise) markResolved();
}

std::vector<Toggle*> EbblingSetPricesPromptBehaviour::togglesOf(EbblingService service) const {
  return OrThrow(FindChild(*rows, EnumUtil::ToString(service))).FindAllBelow<Toggle>();
}

void EbblingSetPricesPromptBehaviour::initialize() {
  for (const auto& [service, current] : Prompt()->Prices) {
    // A toggle's price is its position in the row: with a current price of 3, the third toggle is
    // switched on.
    int price = 0;
    for (Toggle* toggle : togglesOf(service)) {
      toggle->SetOnQuietly(++price == current);
      changes.push_back(toggle->OnChanged.Listen([this, service, price](bool on) {
        // A toggle that goes off writes nothing, so it can't overwrite the price of the one that
        // goes on.
        if (on) Prompt()->Prices[service] = price;
        showRequired();
      }));
    }
  }
  showRequired();
}

void EbblingSetPricesPromptBehaviour::showRequired() {
  const std::optional<EbblingService> next = Prompt()->NextRequired();
  confirmButton->SetInteractable(!next);
  auto* lessons = Finder::TryFind<ISelectionLessons>();
  if (!lessons || Prompt()->RequiredPrices.empty()) return;
  // Prices start at 1 and indexes at 0, so price 3 is the toggle at index 2. A required price
  // without a toggle makes at() throw.
  pointer = lessons->PointAt(next ? togglesOf(*next).at(Prompt()->RequiredPrices.at(*next) - 1)->Object()
                                  : confirmButton->Object());
}

DESCRIBE_RECORD(EbblingSetPricesPromptBehaviour, void, MEMBER(rows, "rows"), MEMBER(confirmButton, "confirmButton"),
                OPERATION(Event_Resolve, "Event_Resolve"))

}  // namespace client::match
