#pragma once

#include "client/match/model/kavon_entities.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "game/attributes.h"
#include "platform/app.h"
#include "platform/scene/camera.h"
#include "platform/scene/transform.h"
#include "support/client/client_match_test.h"

namespace client::match {

// A match that stands still at its first question.
class BoardFixture : public ClientMatchTest {
 protected:
  void Begin(const std::vector<Seat>& seats = {Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)},
             MapLayout map = MapLayout::Fall) {
    StartMatch(Settings(seats, 1, map));
    ASSERT_TRUE(RunToQuestion());
    RunFor(0.5);
  }

  // A clearing or forest by its index, its view, and where that is on the screen.
  EntityComponent& Node(int index) const { return *Tree().Board()->Children()[index]; }
  SceneObject& View(int index) const { return OrThrow(ViewManager::Get().FindContainer(Node(index).ID())).Object(); }
  vec2 OnScreen(int index) const { return Camera::Main()->WorldToScreen(TransformOf(View(index)).Position()); }

  static InputScript& Script() { return Platform::Main().Script(); }
  // Plays the script, and lets so many seconds pass.
  void Play(double seconds = 0) {
    Platform::Main().RunScript();
    RunFor(seconds);
  }
};

}  // namespace client::match
