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

// A feature that the server can open and close while clients are running.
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
// FeatureIsOpen and FeatureIsClosed are only meant for clients on `platform`.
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

// Knows which features are open. A feature that the server hasn't mentioned is closed, and without a session all are.
class FeatureSwitchboard final : public DroskSource {
 public:
  // Returns whether a feature is open. Its name has to be in lower case.
  bool GetStatus(std::string_view feature) const;

  RECORD(FeatureSwitchboard);

 private:
  ObjectPtr question() override { return std::make_shared<outgoing::GetFeatureStatuses_v2>(); }
  void listenTo(SessionProvider& hub) override;
  void forget() override { features.clear(); }
  void set(const Feature& feature, bool open);
  // Like set(), but does nothing unless `platform` is the one that this client runs on.
  void setHere(const Feature& feature, std::string_view platform, bool open);

  OrderedMap<std::string, bool> features;
};

}  // namespace framework::online
