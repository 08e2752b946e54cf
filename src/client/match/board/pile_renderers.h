#pragma once

#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "platform/geometry.h"

namespace platform {
class Label;
}

// These stand on the view of a pile, or below it.

namespace client::match {

// Beside a label: how many lie in the pile.
class PileCountRenderer final : public VersionedDataComponentObserver<EntityComponent> {
 public:
  // With fewer the label is empty.
  int minToShow = 2;
  // By the count; the last serves all beyond.
  std::vector<Color> colors;

  RECORD(PileCountRenderer);

 private:
  void versionChanged() override;
};

// While the pile is empty, the object is active, and the bool "Empty" of an animator beside the renderer is set.
class PileEmptyRenderer final : public VersionedDataComponentObserver<EntityComponent> {
 public:
  Ref<SceneObject> whileEmpty;

  RECORD(PileEmptyRenderer);

 private:
  void versionChanged() override;
};

// The name of any entity, in the player's language.
class NameRenderer final : public Observer {
 public:
  Ref<Label> text;

  void DirtyUpdate() override;

  RECORD(NameRenderer);
};

}  // namespace client::match
