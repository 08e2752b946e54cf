#pragma once

#include "client/match/data/piece_data.h"
#include "client/ui/views/observer.h"

namespace platform {
class Label;
}

namespace client::match {

// One slot of a track, below a view of that pile. All its parts are optional.
class UnitTrackSlot final : public VersionedDataComponentObserver<TrackInfoData> {
 public:
  // From 0 on; without one, its place among its siblings.
  int slotNumber = -1;
  // Active while the slot's piece has left the track, and while it is still there.
  Ref<SceneObject> inPlayMarker, piece;
  // Active at the slot whose points count now: that of the next piece, which scores as it leaves; or, where the open
  // slots score each turn, the last of these.
  Ref<SceneObject> bright;
  bool scoresEachTurn = false;
  // Active where the slot adds a card to the evening's draw.
  Ref<SceneObject> cardDraw;
  // The first shows "+2", and nothing for no points.
  Ref<Label> vpText, costText;

  RECORD(UnitTrackSlot);

 private:
  void versionChanged() override;
};

}  // namespace client::match
