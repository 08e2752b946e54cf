/*
 * Keeps which features of the game are open. A full list from the server replaces the whole state
 * and marks the data as loaded, and later messages change one feature at a time. These updates
 * name a platform and count only if it is this device's, whereas the full list is taken as it is.
 */
#include "framework/online/service/switchboard.h"

#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::online {

void FeatureSwitchboard::listenTo(SessionProvider& hub) {
  listening = {hub.AddListener<AllFeatureStatuses_v2>([this](const AllFeatureStatuses_v2& message) {
                 // Features that the new list no longer mentions must not keep their old state.
                 features.clear();
                 for (const Feature& feature : message.open) set(feature, true);
                 // Runs after the open ones, so a feature in both lists ends up closed.
                 for (const Feature& feature : message.closed) set(feature, false);
                 arrived();
               }),
               hub.AddListener<FeatureIsOpen>(
                   [this](const FeatureIsOpen& message) { setHere(message.feature, message.platform, true); }),
               hub.AddListener<FeatureIsClosed>(
                   [this](const FeatureIsClosed& message) { setHere(message.feature, message.platform, false); })};
}

bool FeatureSwitchboard::GetStatus(std::string_view feature) const {
  // An unknown feature counts as closed, also before the first list has arrived. The name is
  // looked up as given, while set() stores names in lower case.
  const bool* const open = features.Find(feature);
  return open && *open;
}

void FeatureSwitchboard::set(const Feature& feature, bool open) {
  const std::string name = LowerCase(feature.featureName);
  // Once the map is full, at 10,000 features by default, known ones can still change but new names
  // are ignored.
  if (HasRoomFor(features, name)) features[name] = open;
  markDirty();
}

void FeatureSwitchboard::setHere(const Feature& feature, std::string_view platform, bool open) {
  // The platform has to match the name of the enum value exactly. Updates for other platforms
  // change nothing.
  if (platform == EnumUtil::ToString(Device::Main().facts.platform)) set(feature, open);
}

DESCRIBE_RECORD(Feature, void, MEMBER(featureName, "featureName"), MEMBER(downMsg, "downMsg"),
                MEMBER(treatment, "treatment"))
DESCRIBE(AllFeatureStatuses_v2, NetworkMessageEvent, MEMBER(service, "service"), MEMBER(open, "open"),
         MEMBER(closed, "closed"))
DESCRIBE(FeatureIsOpen, NetworkMessageEvent, MEMBER(feature, "feature"), MEMBER(platform, "platform"))
DESCRIBE(FeatureIsClosed, NetworkMessageEvent, MEMBER(feature, "feature"), MEMBER(reason, "reason"),
         MEMBER(platform, "platform"))
namespace outgoing {
DESCRIBE(GetFeatureStatuses_v2, NetworkMessageEvent)
}
DESCRIBE_RECORD(FeatureSwitchboard, void)

}  // namespace framework::online
