/*
 * Gives HUD tests the eyes and hands of a player: they find parts by path, read labels, rest the
 * pointer, press buttons and answer questions. A match has to be started first, because the paths
 * begin at the first PlayerUILoader in the scene. Resting, pressing, telling and moving let time
 * run before they return, so a test can look at the outcome at once. Pass runs no time of its own
 * after advancing, and PlayUntil settles before it looks again.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/responder.h"
#include "client/match/views/local_player_views.h"
#include "client/ui/views/view_manager.h"
#include "platform/app.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"

namespace client::match {

class HudTest : public ClientMatchTest {
 protected:
  static SceneObject& Hud(std::string_view way) {
    return OrThrow(FindChild(Scenes::Main().FindAll<PlayerUILoader>().at(0)->Object(), way));
  }
  // The frame of the player's panel or drawer.
  SceneObject& SeatOf(Factions faction) const { return ViewManager::Get().ViewFor(Player(faction).ID()).Object(); }
  EntityComponent& Player(Factions faction) const { return OrThrow(Tree().GetPlayerByFaction(faction)); }

  // Returns "" if the label can't be seen.
  static std::string TextOf(const SceneObject& above, std::string_view way) {
    const SceneObject& object = OrThrow(FindChild(above, way));
    return object.ActiveInHierarchy() ? object.Find<Label>()->Text() : "";
  }
  static bool IsLive(const SceneObject& control) {
    return control.ActiveInHierarchy() && control.Find<Button>()->IsInteractable();
  }

  static vec2 PointOn(const SceneObject& object) {
    const auto corners = RectOf(object).WorldCorners();
    const vec3 middle = (corners[0] + corners[2]) / 2.f;
    // Without an event camera the corners already count as screen coordinates.
    const Camera* camera = CanvasOf(object)->EventCamera();
    return camera ? camera->WorldToScreen(middle) : middle;
  }
  void RestOn(const SceneObject& object, double seconds = 0.5) {
    Platform::Main().Script().Move(PointOn(object));
    RunFor(seconds);
  }
  // Returns the open tooltip or enlarged card, or nullptr.
  static SceneObject* Shown() { return Scenes::Main().FindAll<ZarqManager>().at(0)->Shown(); }
  static bool ShownCovers(const SceneObject& object) {
    const Rect covered = ScreenAreaOf(*Shown()).Intersection(ScreenAreaOf(object));
    return covered.width > 0 && covered.height > 0;
  }

  // Raises the button's event directly, so the pointer stays where it was and a covering object
  // doesn't matter. Use a real click where either counts.
  void Press(const SceneObject& control) {
    ASSERT_TRUE(IsLive(control)) << control.Name();
    control.Find<Button>()->OnClick.Raise();
    RunFor(0.5);
  }

  // Waits for the next question, until the screen has caught up with it and its buttons take a press.
  bool Settle() {
    if (!RunToQuestion()) return false;
    RunUntil([] { return KavonSelectionResponder::Get().TakesInput(); }, 5);
    RunFor(0.6);
    // The question is looked up again because it may have gone during the waiting.
    return Question() != nullptr;
  }
  // Answers a question about entities with as few choices as possible, and any other at random.
  void Pass() {
    auto* list = Question()->As<IEntityListSelection>();
    if (!list) return AnswerAtRandom();
    // Offers are taken in order only until the step may advance. If one of five is needed, the
    // first is chosen and four are left; if none is needed, none is chosen. Undo is skipped, as it
    // would lead backwards.
    const auto step = Question()->Share();
    for (const EntityID& offered : list->AvailableSelections())
      if (!step->MayAdvance() && offered != UndoAbilityID()) list->Select(offered);
    step->Root().Advance();
  }
  // Gives up after 100 answers or when no question comes. `reached` is asked only after settling,
  // when the HUD shows the present state.
  void PlayUntil(const std::function<bool()>& reached) {
    for (int step = 0; step < 100 && Settle() && !reached(); ++step) Pass();
    ASSERT_TRUE(Question() && reached());
  }

  // Changes an attribute as if the rules had done it.
  template <class V, class Given>
  void Tell(EntityComponent& entity, const AttributeDefinition<V>& key, Given value) {
    MutableAttributes changed;
    changed.SetAttribute(key, value);
    entity.ModifyAttribute(changed.GetAttribute(key));
    UpdateManager::Get().Add(entity);
    RunFor(0.1);
  }
  void Move(EntityComponent& entity, EntityComponent& to) {
    // The old parent has to be noted before AddChild, since Parent() names the new pile
    // afterwards.
    UpdateManager::Get().Add(entity.Parent());
    UpdateManager::Get().Add(to);
    to.AddChild(entity);
    RunFor(0.1);
  }
};

}  // namespace client::match
