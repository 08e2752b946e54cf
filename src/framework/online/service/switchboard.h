#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/localization/localizable_text.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/service/drosk_source.h"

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
class FeatureSwitchboard final : public DroskSource {
 public:
  // The name is in lower case.
  bool GetStatus(std::string_view feature) const;

  RECORD(FeatureSwitchboard);

 private:
  ObjectPtr question() override { return std::make_shared<outgoing::GetFeatureStatuses_v2>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { features.clear(); }
  void set(const Feature& feature, bool open);
  // Passes over what other platforms are told.
  void setHere(const Feature& feature, std::string_view platform, bool open);

  OrderedMap<std::string, bool> features;
};

}  // namespace framework::online
