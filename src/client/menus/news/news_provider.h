#pragma once

#include <memory>
#include <vector>

#include "client/menus/menus.h"
#include "client/online/publications/feed.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::menus {

// Fetches the news when the menus open, and knows which tiles are new on this device. Without "OlvyBytesURL", it only
// takes news that a service pushes.
class OlvyBytesProvider : public Component {
 public:
  // Fetches the feed and then its pictures, unless this is already running.
  void Request();
  // Returns the routine that fetches the news. It ends even if that fails.
  RoutineHandle Loading() const { return loading; }
  // Returns the routine that fetches the pictures. Slow ones may arrive after Loading() has ended.
  RoutineHandle Pictures() const { return pictures; }

  // Returns whether a feed has arrived, and the wait for its pictures is over.
  bool Initialized() const { return initialized; }
  // Returns all tiles. If there is an alert, it comes first.
  const std::vector<NewsTile>& OlvyBytesData() const { return tiles; }

  bool HaveUnseenAlerts() const;
  bool HaveUnseenTiles() const;
  bool IsUnseen(const NewsTile& tile) const;
  // Call this when the user can see all tiles.
  void MarkSeen();
  // Call this when the user can see all tiles except the alert.
  void MarkTilesSeen() { storeSeen(/*alerts=*/false); }
  // Returns whether the user has seen the news since the menus opened, and nothing new has arrived after that.
  bool WereSeen() const { return wereSeen; }

  RECORD(OlvyBytesProvider);

 protected:
  void onStart() override;
  void onDestroy() override { pushed = nullptr; }
  // Returns whether a tile that advertises something in the shop is shown. This game has no shop.
  virtual bool EvaluatePredicateForData(const NewsTile&) const { return false; }
  void Take(std::shared_ptr<const OlvyBytesFound> feed);

 private:
  void onAwake() override { Request(); }
  Steps<Wait> load();
  Steps<Wait> takeArrived();
  void storeSeen(bool alerts);

  std::shared_ptr<const OlvyBytesFound> arrived;  // the newest feed, until takeArrived() reads it
  std::vector<NewsTile> tiles;
  RoutineHandle loading, pictures;
  bool initialized = false;
  bool wereSeen = false;
  Subscription pushed;
};

}  // namespace client::menus
