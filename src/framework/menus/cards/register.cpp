/*
 * Registers the components of the cards dialog with the scene system, in groups that belong
 * together: the dialog with its table, the parts of a card, the draft line and the feature
 * components.
 */
#include "framework/menus/cards/card_face.h"
#include "framework/menus/cards/card_handle.h"
#include "framework/menus/cards/cards_dialog.h"
#include "framework/menus/cards/deck_table.h"
#include "framework/menus/cards/draft_line.h"
#include "framework/menus/cards/feature_behaviours.h"
#include "platform/scene/components.h"

namespace framework::menus {

void RegisterCardsDialog() {
  components::Register<CardFactory, CardsDialog, DeckRow, DeckTable, DraggedCard>();
  components::Register<CardFace, CopiesLabel, LegibleCardModule, CardHandle>();
  components::Register<DraftLine>();
  // FeatureBehaviour, the base of these five, isn't registered itself.
  components::Register<DisableFeatureButton, DisableFeatureValidator, DisabledFeatureTooltipChange,
                       EventsForFeatureState, FeatureSceneObject>();
}

}  // namespace framework::menus
