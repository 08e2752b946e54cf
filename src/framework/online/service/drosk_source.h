#pragma once

#include <cstddef>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/core/data/data_provider.h"
#include "foundation/json/class_info.h"
#include "framework/online/online.h"
#include "runtime/event.h"

namespace client::online {
class SessionProvider;
}

namespace framework::online {

// The maximum number of entries for data that is searched in each frame, or that a screen shows with a row for each
// entry.
inline constexpr std::size_t MostShown = 500;

// Returns whether `kept` may take an entry with this key: it has the key already, or fewer than `most` entries.
// Otherwise a server could fill the memory.
template <class Kept, class Key>
bool HasRoomFor(const Kept& kept, const Key& key, std::size_t most = 10'000) {
  return kept.size() < most || kept.Find(key);
}

// Data that the game server sends on request during a session, such as the user's decks or the message of the day. The
// source has to be on the same object as the server's SessionProvider. When the session ends, it calls forget(). In the
// next one, it asks again.
class DroskSource : public DataProvider, public IAsyncData {
 public:
  // Requests the data as soon as there is a session. Does nothing if it was already requested or has arrived.
  void Request() final { requested = true; }
  bool Initialized() const final { return DataProvider::Initialized(); }

 protected:
  // Returns the message that requests the data.
  virtual ObjectPtr question() = 0;
  // Adds the listeners for the server's messages to `listening`.
  virtual void listenTo(SessionProvider& hub) = 0;
  virtual void forget() {}

  // Marks the data as loaded. To be called when the answer has been stored.
  void arrived();
  // To be called when the server refuses to answer. Only the next Request() asks again.
  void refused() { requested = loading = false; }

  std::vector<Subscription> listening;

 private:
  void onAwake() final;
  void onUpdate() final;
  void onDestroy() final { listening.clear(); }

  Ref<SessionProvider> hub;
  bool requested = false;
  bool loading = false;
};

}  // namespace framework::online
