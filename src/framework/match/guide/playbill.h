#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/subscriber.h"
#include "foundation/util/ordered_map.h"
#include "framework/match/match.h"
#include "framework/match/model/entity_objects.h"

namespace platform {
class Label;
}

namespace framework::match {

class SimpleEntities;

// How a player is announced. Both are localization keys.
struct PlaybillRole {
  std::string role, aside;

  RECORD(PlaybillRole);
};

// What the playbill of a match says. It travels as options of the match:
//
//   Playbill.title = framework.guide.playbill
//   Cast.0 = {"role":"framework.guide.cast.self","aside":"framework.guide.cast.self.aside"}
struct PlaybillTexts {
  OrderedMap<std::string, std::string> texts;  // by the names of their labels
  std::vector<PlaybillRole> cast;              // in the order of the turns

  static PlaybillTexts In(const OrderedMap<std::string, std::string>& options);
  void PackInto(OrderedMap<std::string, std::string>& options) const;
};

// Tells before the match who plays. For the objects below it the players come in the order of their turns, and all is
// as it was at first: the match changes nothing here. It hides where the match has no such options.
class Playbill final : public Component, public IEntitiesProvider {
 public:
  struct Row {
    Ref<Label> role, aside;

    RECORD(Row);
  };
  Ref<Label> title;
  std::vector<Row> rows;
  Ref<SceneObject> look;

  const Entities* Tree() const override;

  RECORD(Playbill);

 private:
  void onStart() override;
  Steps<Wait> announce();

  std::shared_ptr<SimpleEntities> entities;
};

// Beside an EntityObject: a text with a value of that entity, such as "{#}". The key may hold such values, too: see
// client/match/renderers/entity_values.h.
class PlaybillLine final : public Subscriber<EntityComponent> {
 public:
  std::string key, value;

  RECORD(PlaybillLine);

 private:
  void modelChanged() override;
};

}  // namespace framework::match
