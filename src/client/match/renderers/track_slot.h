#pragma once

#include "client/match/data/piece_data.h"
#include "client/ui/views/observer.h"

namespace platform {
class Label;
}

namespace client::match {

// Shows one slot of a track. Must be inside a view of the track's pile. Each Ref may be empty.
class UnitTrackSlot final : public VersionedDataComponentObserver<TrackInfoData> {
 public:
  // Counted from 0. If it is negative, the slot's place among its siblings is used instead.
  int slotNumber = -1;
  // `inPlayMarker` is active once the slot's piece has left the track, `piece` while it is still there.
  Ref<SceneObject> inPlayMarker, piece;
  // Active at the slot whose points the player gets next. This is the first slot that still has its piece, because the
  // player scores when that piece leaves. If `scoresEachTurn` is true, it is the last empty slot instead.
  Ref<SceneObject> bright;
  bool scoresEachTurn = false;
  // Active if the player draws more cards each evening once this slot is empty.
  Ref<SceneObject> cardDraw;
  // `vpText` reads "+2", for example, and is empty without points.
  Ref<Label> vpText, costText;

  RECORD(UnitTrackSlot);

 private:
  void versionChanged() override;
};

}  // namespace client::match
