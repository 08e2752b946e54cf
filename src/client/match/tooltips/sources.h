#pragma once

#include <string>

#include "client/match/match.h"
#include "client/match/tooltips/tooltip_source.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// Tooltips with a fixed text, and for ruins. An EntityTooltip (renderers/value_renderers.h) shows an entity's values.

namespace client::match {

// A tooltip with a fixed text. Its object needn't show an entity.
class KavonTooltip final : public Component, public IKavonTooltipSource {
 public:
  std::string localizationKey;

  std::string GetLocalizedTooltip() override;

  RECORD(KavonTooltip);
};

// The tooltip of a ruin. Must be on the ruin's view, or on an object inside it. The tooltip lists the items only for a
// wanderer who has looked into the ruin.
class RuinsTooltipSource final : public Component, public IKavonTooltipSource {
 public:
  std::string GetLocalizedTooltip() override;

  RECORD(RuinsTooltipSource);
};

}  // namespace client::match
