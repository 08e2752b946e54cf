/*
 * Draws one slot of a track by comparing its index with the number of pieces that have left. Slots
 * empty from index 0 upwards.
 */
#include "client/match/renderers/track_slot.h"

#include <string>

#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {

void UnitTrackSlot::versionChanged() {
  const int slot = slotNumber >= 0 ? slotNumber : static_cast<int>(Object().SiblingIndex());
  // With a MaxCount of 10 and a CurrentCount of 7, slots 0 to 2 are empty. Slot 3 is then bright,
  // or slot 2 if `scoresEachTurn` is true.
  const int emptied = Model()->MaxCount() - Model()->CurrentCount();
  const TrackPositionInfo info = Model()->GetTrackInfoForSlot(slot);
  if (inPlayMarker) inPlayMarker->SetActive(slot < emptied);
  if (piece) piece->SetActive(slot >= emptied);
  if (bright) bright->SetActive(slot == (scoresEachTurn ? emptied - 1 : emptied));
  if (cardDraw) cardDraw->SetActive(info.drawRate > 0);
  if (vpText) vpText->SetText(info.victoryPoints > 0 ? "+" + std::to_string(info.victoryPoints) : "");
  // A cost of 0 is written out, and only a negative one leaves the text empty.
  if (costText) costText->SetText(info.cost >= 0 ? std::to_string(info.cost) : "");
}

DESCRIBE_RECORD(UnitTrackSlot, void, MEMBER(slotNumber, "slotNumber"), MEMBER(inPlayMarker, "inPlayMarker"),
                MEMBER(piece, "piece"), MEMBER(bright, "bright"), MEMBER(scoresEachTurn, "scoresEachTurn"),
                MEMBER(cardDraw, "cardDraw"), MEMBER(vpText, "vpText"), MEMBER(costText, "costText"))

}  // namespace client::match
