/*
 * Hands the component's object to Scenes::Persist() as soon as it awakes.
 */
#include "client/core/app/persist_on_load.h"

#include "runtime/scene.h"

namespace client::core {

void PersistOnLoad::onAwake() { Scenes::Main().Persist(Object()); }

DESCRIBE_RECORD(PersistOnLoad, void)

}  // namespace client::core
