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

  // Services that know their users by the token.
  ConfigDefinition<std::string> NotificationURL{"NotificationURL"};
  ConfigDefinition<std::string> ChallengeURL{"ChallengeURL"};

  // A client that is set up for test servers keeps apart who plays here, in a namespace.
  ConfigDefinition<std::string> SettingNamespace{"SettingNamespace"};
  const PrefScope namespaced{&SettingNamespace};
  PrefDefinition<bool> RememberAutoLogin{"rememberLogin", false, namespaced};
  PrefDefinition<std::string> RememberedUser{"rememberedUser", "", namespaced};
  // Who has closed the form after a lost sign-in, and would rather play without one.
  PrefDefinition<bool> StaysSignedOut{"staysSignedOut", false, namespaced};
  // Of the account that is signed in.
  PrefDefinition<bool> AcceptedEULA{"AcceptedEULA", false, PerAccount};

  // As older versions have left it. It is moved to the keyring.
  EncryptedStringPrefDefinition RememberedPassword{"rememberedPassword", "", namespaced};
};
LoginPrefsTable& LoginPrefs();

}  // namespace client::online
