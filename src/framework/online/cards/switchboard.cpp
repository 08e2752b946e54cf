/*
 * Keeps a map from feature names to open or closed, filled by the game server. A full list
 * replaces the map and marks the provider initialized; later messages change single entries. The
 * list is asked for once Request() has been called and a session exists, and a disconnect empties
 * the map, so that everything counts as closed until the next list.
 */
#include "framework/online/cards/switchboard.h"

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "framework/online/line/game_server.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::online {

void FeatureSwitchboard::onStart() {
  hub = &Finder::FindOrThrow<GameServer>();
  listening = {hub->AddListener<AllFeatureStatuses_v2>([this](const AllFeatureStatuses_v2& message) {
                 // The list is complete, so features that it no longer names must not survive from
                 // before.
                 features.clear();
                 for (const Feature& feature : message.open) set(feature, true);
                 // Closed features come second: one that is in both lists ends up closed.
                 for (const Feature& feature : message.closed) set(feature, false);
                 setInitialized(true);
               }),
               hub->AddListener<FeatureIsOpen>(
                   [this](const FeatureIsOpen& message) { setHere(message.feature, message.platform, true); }),
               hub->AddListener<FeatureIsClosed>(
                   [this](const FeatureIsClosed& message) { setHere(message.feature, message.platform, false); }),
               hub->AddListener<SessionProvider::Connected>([this] { requestIfNeeded(); }),
               hub->AddListener<SessionProvider::Disconnected>([this] {
                 features.clear();
                 // An answer to the old session's question won't come. If this stayed true,
                 // requestIfNeeded() would never ask again.
                 loading = false;
                 setInitialized(false);
                 markDirty();
               })};
  // The session may have begun before the listeners existed, and then no Connected event would
  // follow.
  requestIfNeeded();
}

bool FeatureSwitchboard::GetStatus(std::string_view feature) const {
  const bool* const open = features.Find(feature);
  return open && *open;
}

void FeatureSwitchboard::Request() {
  requested = true;
  requestIfNeeded();
}

void FeatureSwitchboard::requestIfNeeded() {
  // Request() may come before onStart(), while hub is still null. It is remembered in `requested`.
  if (Initialized() || !requested || loading || !hub || !hub->Initialized()) return;
  hub->Write(std::make_shared<outgoing::GetFeatureStatuses_v2>());
  loading = true;
}

void FeatureSwitchboard::set(const Feature& feature, bool open) {
  // Names are folded here but not in GetStatus(): "Shop" is stored as "shop" and found only as
  // "shop".
  features[LowerCase(feature.featureName)] = open;
  markDirty();
}

void FeatureSwitchboard::setHere(const Feature& feature, std::string_view platform, bool open) {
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
