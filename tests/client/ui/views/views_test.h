/*
 * Gives view tests a small running client: an entity tree that the test fills itself, the services
 * that views ask for, and helpers that build piles, start moves and pass frames. AddPile makes the
 * entities before the pile that shows them, Move starts a command, and Pass lets it play.
 * Positions are then read with At and compared with IsAt.
 */
#pragma once

#include "client/ui/client_ui_test.h"
#include "client/ui/entities/entities.h"
#include "client/ui/entities/entity_commands.h"
#include "client/ui/moves/move_commands.h"
#include "client/ui/moves/path_provider.h"
#include "client/ui/views/pile_views.h"
#include "client/ui/views/view_manager.h"
#include "runtime/loop.h"

namespace client::ui {

class PlainEntities final : public Entities {
 public:
  explicit PlainEntities(const SerializedEntity& top = {.entityID = EntityID::New()}) { initialize(top); }

  EntityComponent& Make(const std::string& name, const EntityComponent* parent = nullptr) {
    const EntityID id = EntityID::New();
    Add(id, {}, (parent ? parent : Playmat())->ID());
    return Introduce(id, name, {});
  }

  EntityComponent* GetPlayerByIndex(int) const override { return nullptr; }
  EntityComponent* GetPlayerPile(int, std::string_view) const override { return nullptr; }
  EntityComponent* GetPlaymatPile(std::string_view) const override { return nullptr; }
};

// The services that views need, over a tree of its own. Pass() takes 1/32 s a frame, and the usual path takes a second.
class ViewsTest : public ClientUiTest {
 protected:
  ViewsTest() {
    AddService<EntitiesProvider>().Initialize(tree);
    pools.defaults.MaxPoolCount = -1;
    views.defaultUnit = TemplateOf(R"({"name": "Unit", "components": [{"type": "UnitView"}]})");
    views.pathGroup = &paths;
    paths.defaultPath.path = StraightPath();
  }

  static TemplatePtr TemplateOf(const std::string& json) {
    const auto made = std::make_shared<Template>();
    made->parsed = std::make_shared<SceneText>("test", json);
    return made;
  }
  // `members` is pasted between two commas of the JSON, so it must hold at least one member and
  // neither start nor end with a comma.
  static TemplatePtr StraightPath(const std::string& members = R"("velocityBias": 2)") {
    return TemplateOf(R"({"components": [{"type": "PathMirrel", )" + members + R"(, "waypoints": [
        {"outTangent": [0, 0, 0], "rotationWeight": -1},
        {"inTangent": [0, 0, 0], "weight": [1, 1, 1], "rotationWeight": 1}]}]})");
  }

  void Pass(int frames) {
    while (frames-- > 0) {
      // 1/32 is exact in binary, so 32 frames add up to one second without rounding error.
      app->MainLoop().Time().Advance(1.0 / 32);
      RunFrame();
    }
  }
  CommandPtr Run(CommandPtr command) {
    app->MainLoop().Start(nullptr, command);
    return command;
  }

  // Adds a pile in the world whose views stand in a row around `place`, 1 apart.
  PileView& AddPile(const std::string& name, vec3 place, int children) {
    EntityComponent& entity = tree->Make(name);
    for (int i = 0; i < children; ++i) tree->Make("Piece", &entity);
    PileView& pile = Create(name).Add<PileView>();
    TransformOf(pile).SetPosition(place);
    pile.step = {1, 0, 0};
    pile.bounds = {100, 0, 0};
    pile.pivot = vec3(0.5f);
    pile.Init(&entity, nullptr);
    updates.Drain();
    return pile;
  }
  // The move counts as coming from the holder of the first unit, so `units` must not be empty and
  // should share one holder. Slots count up from `slot`: three units from slot 2 take 2, 3 and 4.
  CommandPtr Move(const std::vector<UnitView*>& units, ContainerView& to, int slot = 0) {
    const auto move =
        std::make_shared<EntitiesMovedGroupCommand>(std::make_shared<MoveContext>("Test", units[0]->Holder(), &to));
    for (UnitView* unit : units) move->AddView(slot++, *unit);
    return Run(move);
  }

  static vec3 At(const Component* view) { return TransformOf(*view).Position(); }

  std::shared_ptr<PlainEntities> tree = std::make_shared<PlainEntities>();
  UpdateManager& updates = AddService<UpdateManager>();
  PoolManager& pools = AddService<PoolManager>();
  ViewManager& views = AddService<ViewManager>();
  UnitPathGroup& paths = AddService<UnitPathGroup>();
};

MATCHER_P3(IsAt, x, y, z, "") {
  *result_listener << "which is " << arg.x << ", " << arg.y << ", " << arg.z;
  // The distance is straight through space, not per axis: an error of 0.006 on all three axes is
  // about 0.0104 and fails.
  return glm::distance(arg, vec3(x, y, z)) < 0.01f;
}

}  // namespace client::ui
