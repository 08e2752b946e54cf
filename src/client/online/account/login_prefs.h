#pragma once

#include <string>

#include "client/core/settings/configuration.h"
#include "client/core/settings/pref_definition.h"
#include "client/core/settings/secrets.h"
#include "client/online/online.h"

namespace client::online {

// Where people sign in, and what this device remembers of it for the next start.
struct LoginPrefsTable {
  // The account service. Without an address nobody can sign in.
  ConfigDefinition<std::string> PlatformAuthURL{"PlatformAuthURL"};

  // Addresses of services that recognize their users by the token.
  ConfigDefinition<std::string> NotificationURL{"NotificationURL"};
  ConfigDefinition<std::string> ChallengeURL{"ChallengeURL"};

  // Clients for test servers set this to store the preferences marked `namespaced` separately.
  ConfigDefinition<std::string> SettingNamespace{"SettingNamespace"};
  const PrefScope namespaced{&SettingNamespace};
  PrefDefinition<bool> RememberAutoLogin{"rememberLogin", false, namespaced};
  PrefDefinition<std::string> RememberedUser{"rememberedUser", "", namespaced};
  // Whether the user has closed the sign-in form without signing in, and so prefers to play signed out. The menus then
  // don't remind them that they are no longer signed in.
  PrefDefinition<bool> StaysSignedOut{"staysSignedOut", false, namespaced};
  // Whether the signed-in account has accepted the license agreement.
  PrefDefinition<bool> AcceptedEULA{"AcceptedEULA", false, PerAccount};

  // The password, where older versions stored it. It is moved to the keyring.
  EncryptedStringPrefDefinition RememberedPassword{"rememberedPassword", "", namespaced};
};
LoginPrefsTable& LoginPrefs();

}  // namespace client::online
