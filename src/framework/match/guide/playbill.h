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

// The localization keys of the two texts that announce a player, such as "You" and "with three warriors and a sawmill".
struct PlaybillRole {
  std::string role, aside;

  RECORD(PlaybillRole);
};

// The texts of a match's playbill, which announces the players. They are sent as options of the match:
//
//   Playbill.title = framework.guide.playbill
//   Cast.0 = {"role":"framework.guide.cast.self","aside":"framework.guide.cast.self.aside"}
struct PlaybillTexts {
  OrderedMap<std::string, std::string> texts;  // localization keys, by names such as "title"
  std::vector<PlaybillRole> cast;              // in the order of the turns

  static PlaybillTexts In(const OrderedMap<std::string, std::string>& options);
  void PackInto(OrderedMap<std::string, std::string>& options) const;
};

// Announces the players before the match. Stays hidden if the match's options have no texts about them. The
// EntityObjects below it use a copy of the match's entities, which doesn't change during the match. In the copy, the
// players are in the order of their turns.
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

// Shows the localized text for `key`. If the text contains "{0}", `value` is shown there.
//
// Both `key` and `value` may contain placeholders for data of an entity, such as "{#}" for the number of its children:
// see client/match/renderers/entity_values.h. The EntityObject on the same object chooses this entity.
class PlaybillLine final : public Subscriber<EntityComponent> {
 public:
  std::string key, value;

  RECORD(PlaybillLine);

 private:
  void modelChanged() override;
};

}  // namespace framework::match
