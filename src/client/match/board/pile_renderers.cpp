/*
 * Keeps labels, objects and animators in step with a pile's number of children, and a label in
 * step with an entity's name.
 */
#include "client/match/board/pile_renderers.h"

#include <algorithm>
#include <string>

#include "client/core/data/text_data.h"
#include "foundation/attributes/core_attributes.h"
#include "platform/animation/animator.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {

void PileCountRenderer::versionChanged() {
  Label& label = OrThrow(Object().Find<Label>());
  const std::size_t count = Model()->Children().size();
  // With `minToShow` at 2, a single card gives an empty label and two cards give "2".
  label.SetText(static_cast<int>(count) < minToShow ? "" : std::to_string(count));
  // The count itself is the index, so the first color is for an empty pile. With three colors,
  // five cards use index 2.
  if (!colors.empty()) label.SetTint(colors[std::min(count, colors.size() - 1)]);
}

void PileEmptyRenderer::versionChanged() {
  const bool empty = Model()->Children().empty();
  if (whileEmpty) whileEmpty->SetActive(empty);
  if (auto* animator = Object().Find<Animator>()) animator->SetBool("Empty", empty);
}

void NameRenderer::DirtyUpdate() {
  if (Data()) text->SetText(NameData(Data()->GetAttribute(CoreAttributes::Name)).Name());
}

DESCRIBE_RECORD(PileCountRenderer, void, MEMBER(minToShow, "minToShow"), MEMBER(colors, "colors"))
DESCRIBE_RECORD(PileEmptyRenderer, void, MEMBER(whileEmpty, "whileEmpty"))
DESCRIBE_RECORD(NameRenderer, void, MEMBER(text, "text"))

}  // namespace client::match
