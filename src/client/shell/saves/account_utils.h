#pragma once

#include "client/shell/shell.h"
#include "foundation/ids/typed_id.h"

// The accounts of those who play at this device.
namespace client::shell::AccountUtils {

// Its owner's: the one that is signed in, else that of the first seat.
AccountID GetLocalAccountID();
// That of a seat from 0 to 3, which stays the same from match to match.
AccountID GetPlayerAccountID(int seat);

}  // namespace client::shell::AccountUtils
