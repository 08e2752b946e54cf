#pragma once

#include <string>

#include "client/shell/shell.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/secret.h"

// The accounts of those who play at this device.
namespace client::shell::AccountUtils {

// Its owner's: the one that is signed in, else that of the first seat.
AccountID GetLocalAccountID();
// That of a seat from 0 to 3, which stays the same from match to match.
AccountID GetPlayerAccountID(int seat);

// Whether somebody is signed in to the online services.
bool IsLoggedIn();
// Theirs, as others have to write it: "Ada+1001".
std::string NameWithFriendCode();
// Remembers them for the next start, which then signs in by itself.
void SaveCredentials(const std::string& username, const Secret& password, const std::string& screenName,
                     const std::string& screenNameID);
void ClearCredentials();
// Signs out of every service. What is remembered stays.
void ClearProviders();

}  // namespace client::shell::AccountUtils
