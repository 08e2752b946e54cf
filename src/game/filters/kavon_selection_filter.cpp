/*
 * Decides whether a filter applies to a question, and hands out the attributes that steer the
 * answer.
 */
#include "game/filters/kavon_selection_filter.h"

#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_request.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

namespace game {

bool KavonSelectionFilter::IsValid(const SelectionMessage& question) const {
  if (turn != AnyTurn && turn != match.playmat->OnTurn()) return false;
  // The condition comes last, so it is evaluated only if turn and prompt fit.
  return question.prompt && question.prompt->id == prompt && (!isValid || isValid());
}

MutableAttributes KavonSelectionFilter::GetAttributes(const SelectionMessage& question) const {
  MutableAttributes attributes = attrs(question);
  if (blocksCamera) attributes.SetAttribute(KavonAttributes::ForceBlockCameraMove, true);
  return attributes;
}

// Changes the shared filter itself, not a copy; null is passed through.
FilterPtr WithCameraBlock(FilterPtr filter) {
  if (filter) filter->blocksCamera = true;
  return filter;
}

}  // namespace game
