#pragma once

#include <string>

#include "client/match/match.h"
#include "client/match/tooltips/tooltip_source.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

// The tooltips for which an EntityTooltip (renderers/value_renderers.h) won't do.

namespace client::match {

// Always the same text. It needs no view.
class KavonTooltip final : public Component, public IKavonTooltipSource {
 public:
  std::string localizationKey;

  std::string GetLocalizedTooltip() override;

  RECORD(KavonTooltip);
};

// In a view of a ruin. Only to a wanderer who has looked into it does it list the items.
class RuinsTooltipSource final : public Component, public IKavonTooltipSource {
 public:
  std::string GetLocalizedTooltip() override;

  RECORD(RuinsTooltipSource);
};

}  // namespace client::match
