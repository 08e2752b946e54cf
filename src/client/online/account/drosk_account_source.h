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

// The same, by the key alone.
struct AccountPropertyRemoved2 : NetworkMessageEvent {
  AccountID accountID;
  int attribute = 0;

  DESCRIBED(AccountPropertyRemoved2);
};

// Keeps the AccountProvider in step with the session of the hub: it signs in and out with it, and takes over what the
// server says has changed. It stands behind both on their object.
class DroskAccountSource final : public Component {
 public:
  RECORD(DroskAccountSource);

 private:
  void onAwake() override;

  std::vector<Subscription> listening;
};

}  // namespace client::online
