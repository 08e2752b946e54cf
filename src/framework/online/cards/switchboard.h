#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/async_data.h"
#include "client/core/data/data_provider.h"
#include "client/online/session/session_provider.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"

namespace framework::online {

// A service that the server can open and close while programs run.
struct Feature {
  std::string featureName;
  std::string downMsg;
  std::string treatment;

  RECORD(Feature);
};

struct AllFeatureStatuses_v2 final : NetworkMessageEvent {
  std::string service;
  std::vector<Feature> open, closed;

  DESCRIBED(AllFeatureStatuses_v2);
};
// Both are meant for the programs of one platform.
struct FeatureIsOpen final : NetworkMessageEvent {
  Feature feature;
  std::string platform;

  DESCRIBED(FeatureIsOpen);
};
struct FeatureIsClosed final : NetworkMessageEvent {
  Feature feature;
  std::shared_ptr<LocalizableText> reason;
  std::string platform;

  DESCRIBED(FeatureIsClosed);
};

namespace outgoing {
struct GetFeatureStatuses_v2 final : NetworkMessageEvent {
  DESCRIBED(GetFeatureStatuses_v2);
};
}  // namespace outgoing

// Knows which features are open. What it hasn't heard of is closed, and so is everything without a server.
class FeatureSwitchboard final : public DataProvider, public IAsyncData {
 public:
  // The name is in lower case.
  bool GetStatus(std::string_view feature) const;
  bool Initialized() const override { return DataProvider::Initialized(); }
  void Request() override;

  RECORD(FeatureSwitchboard);

 private:
  void onStart() override;
  void requestIfNeeded();
  void set(const Feature& feature, bool open);
  void setHere(const Feature& feature, std::string_view platform, bool open);

  SessionProvider* hub = nullptr;
  OrderedMap<std::string, bool> features;
  bool requested = false, loading = false;
  std::vector<Subscription> listening;
};

}  // namespace framework::online
