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

// Of what a screen has a row for each, or looks through in each frame.
inline constexpr std::size_t MostShown = 500;

// Whether this entry is still taken in. A server may have the client keep no more of a kind, however often it tells.
template <class Kept, class Key>
bool HasRoomFor(const Kept& kept, const Key& key, std::size_t most = 10'000) {
  return kept.size() < most || kept.Find(key);
}

// Data that the game server keeps for whoever is signed in there, and sends when it is asked. It stands beside the hub
// of the game server's messages, and forgets everything when the session ends; the next one is asked again.
class DroskSource : public DataProvider, public IAsyncData {
 public:
  // Asks as soon as there is a session. Does nothing while that is under way, or once the data has come.
  void Request() final { requested = true; }
  bool Initialized() const final { return DataProvider::Initialized(); }

 protected:
  // What asks for the data.
  virtual ObjectPtr question() = 0;
  // Adds to `listening`.
  virtual void listenTo(SessionProvider& hub) = 0;
  virtual void forget() {}

  // The answer has been taken in.
  void arrived();
  // The server has none; the next request asks again.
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
