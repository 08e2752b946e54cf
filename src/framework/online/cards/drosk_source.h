#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/online/session/session_provider.h"
#include "framework/online/online.h"

namespace framework::online {

// What the server keeps for whoever is signed in. It is asked for once somebody wants it, kept true by what the server
// tells of changes, and forgotten when the session ends; the next session asks again.
class DroskSource : public IAsyncData, public VersionedModel {
 public:
  bool Initialized() const final { return initialized; }
  // Asks now, or as soon as there is a session.
  void Request() final;

 protected:
  // The hub outlives this.
  explicit DroskSource(SessionProvider& hub);

  // Writes the question.
  virtual void ask() = 0;
  virtual void forget() = 0;
  void setInitialized();

  template <Described T>
  void listen(std::function<void(const T&)> take) {
    listening.push_back(hub.AddListener<T>([take = std::move(take)](const T& message) { take(message); }));
  }
  // The full answer. One that comes again is passed over.
  template <Described T>
  void awaitAll(std::function<void(const T&)> take) {
    listen<T>([this, take = std::move(take)](const T& message) {
      if (initialized) return;
      take(message);
      setInitialized();
    });
  }
  // What has changed since then.
  template <Described T>
  void follow(std::function<void(const T&)> take) {
    listen<T>([this, take = std::move(take)](const T& message) {
      if (!initialized) return;
      markDirty();
      take(message);
    });
  }

  SessionProvider& hub;

 private:
  void load();

  bool requested = false, loading = false, initialized = false;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
