#pragma once

#include "client/match/model/entity_kinds.h"

namespace client::match {

class KavonEntities;

// Gives a newly introduced entity the data components of its kind.
void AddDataComponents(EntityComponent& entity, KavonEntityFlags kind, const KavonEntities& entities);

}  // namespace client::match
