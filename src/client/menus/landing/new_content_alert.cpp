/*
 * Compares the version that the player has seen with the content's current one, to decide whether
 * the mark is shown, and stores the current one when the content is used.
 */
#include "client/menus/landing/new_content_alert.h"

#include "client/core/settings/pref_definition.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

PrefDefinition<int>& versionUnder(const std::string& key) { return PrefsManager::GetConfig<PrefDefinition<int>>(key); }

}  // namespace

void NewContentAlertBehaviour::onStart() {
  // Equal versions leave the mark off: with contentVersion 3, a stored 2 sets the trigger and a
  // stored 3 doesn't.
  if (versionUnder(contentVersionPrefName).Get() < contentVersion && animator) animator->SetTrigger("Enable");
}

void NewContentAlertBehaviour::Event_OnContentInteracted() { versionUnder(contentVersionPrefName).Set(contentVersion); }

void RegisterContentVersions() { static const PrefDefinition<int> lessons("lessonsContentVersion"); }

DESCRIBE_RECORD(NewContentAlertBehaviour, void, MEMBER(contentVersionPrefName, "contentVersionPrefName"),
                MEMBER(contentVersion, "contentVersion"), MEMBER(animator, "animator"),
                OPERATION(Event_OnContentInteracted, "Event_OnContentInteracted"))

}  // namespace client::menus
