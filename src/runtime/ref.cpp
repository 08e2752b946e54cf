/*
 * Numbers each object and creates the flag that its Refs share.
 */
#include "runtime/ref.h"

namespace runtime {

Destroyable::Destroyable() : alive(std::make_shared<bool>(true)) {
  static std::int32_t lastId = 0;
  instanceId = ++lastId;
}

Destroyable::~Destroyable() { markDestroyed(); }

}  // namespace runtime
