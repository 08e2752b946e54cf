#pragma once

#include <memory>
#include <vector>

#include "client/menus/menus.h"
#include "client/online/publications/feed.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::menus {

// The service of the menus that fetches the news when they begin, and knows which of them are new on this device.
// Without "OlvyBytesURL" it only takes those that a service pushes.
class OlvyBytesProvider : public Component {
 public:
  // Fetches the feed and then its pictures, unless that is under way.
  void Request();
  // Ends when that has, however it went.
  RoutineHandle Loading() const { return loading; }
  // Ends when no more pictures come. Slow ones come later than the news.
  RoutineHandle Pictures() const { return pictures; }

  // Whether a feed has come.
  bool Initialized() const { return initialized; }
  // The alert first, if there is one.
  const std::vector<NewsTile>& OlvyBytesData() const { return tiles; }

  bool HaveUnseenAlerts() const;
  bool HaveUnseenTiles() const;
  bool IsUnseen(const NewsTile& tile) const;
  // The user has all of them before their eyes.
  void MarkSeen();
  // Whether that has happened since the menus began.
  bool WereSeen() const { return wereSeen; }

  RECORD(OlvyBytesProvider);

 protected:
  void onStart() override;
  void onDestroy() override { pushed = nullptr; }
  // Whether a tile of the shop is shown. This game has none.
  virtual bool EvaluatePredicateForData(const NewsTile&) const { return false; }
  void Take(std::shared_ptr<const OlvyBytesFound> feed);

 private:
  void onAwake() override { Request(); }
  Steps<Wait> load();
  Steps<Wait> takeArrived();

  std::shared_ptr<const OlvyBytesFound> arrived;  // and not taken yet
  std::vector<NewsTile> tiles;
  RoutineHandle loading, pictures;
  bool initialized = false;
  bool wereSeen = false;
  Subscription pushed;
};

}  // namespace client::menus
