#pragma once

#include <memory>
#include <vector>

#include "client/online/online.h"
#include "foundation/attributes/attributes.h"
#include "foundation/messages/message.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::online {

// The attributes that have changed, with their new values.
struct AccountPropertiesUpdated : NetworkMessageEvent {
  AccountID accountID;
  SerializableAttributes attributes;

  DESCRIBED(AccountPropertiesUpdated);
};

struct AccountPropertyRemoved : NetworkMessageEvent {
  AccountID accountID;
  std::shared_ptr<IAttribute> attribute;

  DESCRIBED(AccountPropertyRemoved);
};

// Like AccountPropertyRemoved, but with only the key of the attribute.
struct AccountPropertyRemoved2 : NetworkMessageEvent {
  AccountID accountID;
  int attribute = 0;

  DESCRIBED(AccountPropertyRemoved2);
};

// Sets the account of the AccountProvider when the SessionProvider on the same object begins a session, and clears it
// when the session ends. Also applies the changes to the account that the server reports. The SessionProvider must
// exist when this component awakes.
class DroskAccountSource final : public Component {
 public:
  RECORD(DroskAccountSource);

 private:
  void onAwake() override;

  std::vector<Subscription> listening;
};

}  // namespace client::online
