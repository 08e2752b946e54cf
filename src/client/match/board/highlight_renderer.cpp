/*
 * Shows and hides lasting effects by key, through the registered helpers, and tells chosen effects
 * when the player interacts. A key belongs to the first registered helper that contains it; a key
 * that no helper knows is ignored.
 */
#include "client/match/board/highlight_renderer.h"

#include <algorithm>

#include "foundation/json/json.h"

namespace client::match {

void HighlightRenderer::RegisterHelper(FXHelper& helper) {
  // Registering a helper twice has no effect.
  if (!std::ranges::count(fxHelpers, &helper, &Ref<FXHelper>::Get)) fxHelpers.emplace_back(&helper);
}

FXHelper* HighlightRenderer::HelperForKey(const std::string& key) const {
  for (const Ref<FXHelper>& helper : fxHelpers)
    if (helper && helper->ContainsKey(key)) return helper.Get();
  return nullptr;
}

void HighlightRenderer::SetVisible(const std::string& key, bool isVisible) {
  FXHelper* helper = HelperForKey(key);
  if (!helper) return;
  if (isVisible) {
    helper->FXSpawnAndPersist(key);
  } else {
    helper->FXDespawnPersisted(key);
  }
}

// Returns false so that the handlers after this one still get the press.
bool HighlightRenderer::HandlePress(UnitView*) {
  RespondToInteraction(true);
  return false;
}

MirrelView* HighlightRenderer::GetView(const std::string& key) const {
  const auto found = views.find(key);
  return found == views.end() ? nullptr : found->second.Get();
}

void HighlightRenderer::AddInteractionResponder(const std::string& key, bool responds) {
  // The effect is looked up now, not at the press, so SetVisible() must have spawned it before.
  const FXHelper* helper = responds ? HelperForKey(key) : nullptr;
  interactionResponders[key] = helper ? helper->GetSpawnedFX(key) : nullptr;
}

void HighlightRenderer::RespondToInteraction(bool isInteracting) {
  for (const auto& [key, unit] : interactionResponders)
    if (unit) unit->SetBool("Interactive", isInteracting);
}

DESCRIBE_RECORD(HighlightRenderer, void)

}  // namespace client::match
