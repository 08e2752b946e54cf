#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/shell/shell.h"
#include "foundation/analytics/analytics.h"
#include "foundation/ids/guid.h"

// The events that the client reports. The collector relies on their keys as they are spelt, and on their order.

namespace client::shell {

// An event with the device's identifier after its values.
class ClientAnalyticsMessage : public BaseAnalyticsMessage {
 public:
  ClientAnalyticsMessage(std::string eventName, Value::Map values);
};

// Once for each start of the program.
class AnalyticsApplicationStart final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationStart();
};

// Each time the window loses the focus: on a phone that may be the last that is heard of the program.
class AnalyticsApplicationEnd final : public BaseAnalyticsMessage {
 public:
  AnalyticsApplicationEnd();
};

// Also for a step from one screen of the menus to another, with their names.
class AnalyticsSceneChangeStart final : public ClientAnalyticsMessage {
 public:
  AnalyticsSceneChangeStart(std::string leaving, std::string entering, Guid id = Guid::New());

  const Guid id;
  const std::int64_t utcMilliseconds;
};

// How a scene did, from before it was loaded until the next one was.
struct ScenePerformance {
  int lowFrameRate = -1, highFrameRate = -1, averageFrameRate = -1;
  // Bytes in use.
  std::uint64_t preLoadMemory = 0, preUnloadMemory = 0, postUnloadMemory = 0, postLoadMemory = 0;
};

class AnalyticsSceneChangePerformance final : public ClientAnalyticsMessage {
 public:
  // `start` may be none.
  AnalyticsSceneChangePerformance(const ScenePerformance& figures, const std::string& leaving,
                                  const std::string& entering, const AnalyticsSceneChangeStart* start);
};

class MemoryWarningAnalyticsEvent final : public ClientAnalyticsMessage {
 public:
  MemoryWarningAnalyticsEvent(std::uint64_t bytesBefore, std::uint64_t bytesAfter);
};

// A tile of the news was shown or clicked.
class AnalyticsMOTDTile final : public ClientAnalyticsMessage {
 public:
  // What is empty is left out.
  struct Tile {
    std::string tileID, tileTitle, linkUrl, tileType, tileState;
    int displayPosition = 0;
  };
  AnalyticsMOTDTile(const std::string& eventType, const Tile& tile, const std::string& gameName);
};

// The event is "FriendAdded", "FriendInvite", "FriendInviteDeclined" or "FriendRemoved".
class AnalyticsFriendUpdate final : public BaseAnalyticsMessage {
 public:
  AnalyticsFriendUpdate(const std::string& eventType, AccountID source, AccountID target);
};

// The offer of the first lesson was turned down.
class AnalyticsSkipTutorial final : public BaseAnalyticsMessage {
 public:
  AnalyticsSkipTutorial();
};

// Its body is escaped as a whole.
class AnalyticsChallengeComplete final : public BaseAnalyticsMessage {
 public:
  struct Rank {
    int level = 0;
    int challengesCompleted = 0;
    int challengesRequired = 0;  // 0 at the last level
  };
  AnalyticsChallengeComplete(int challengeID, const std::string& challengeName, std::optional<Rank> rank);

  std::string Body(const IAnalyticsManager& manager) override;
};

}  // namespace client::shell
