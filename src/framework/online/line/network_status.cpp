/*
 * Looks up the source anew for each query, so it keeps no pointer that could outlive the source.
 */
#include "framework/online/line/network_status.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene_object.h"

namespace framework::online {

const INetworkStatusSource& NetworkStatusProvider::source() const {
  return OrThrow(Object().Find<INetworkStatusSource>());
}

DESCRIBE_RECORD(NetworkStatusProvider, void)

}  // namespace framework::online
