/*
 * Writes the localized prefix, a space and the client's version into the object's label once, at
 * the start. Without a label, OrThrow() throws.
 */
#include "client/menus/updates/version_label.h"

#include "client/core/scene/or_throw.h"
#include "client/online/web/client_version.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "platform/ui/label.h"

namespace client::menus {

void VersionNumberText::onStart() {
  OrThrow(Object().Find<Label>()).SetText(L::LT("login.versionPrefix") + ' ' + ClientVersion::Main().Version);
}

DESCRIBE_RECORD(VersionNumberText, void)

}  // namespace client::menus
