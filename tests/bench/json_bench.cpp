// Measures writing and reading the state of a large match, a tree of 600 entities with 15 attributes each. That may
// take at most 1.5 times as long as the document type of Boost.JSON needs for the same text.

#include <benchmark/benchmark.h>

#include <boost/json.hpp>
#include <memory>
#include <string>
#include <vector>

#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/attributes.h"
#include "foundation/attributes/define_attributes.h"

namespace foundation {
namespace {

// Builds one tree of entities and times four loops on it: writing the tree as text, writing
// Boost's document, reading the text into entities and reading it into Boost's document. Boost
// gets the text that JSON::ToJSON makes of the same tree, so both sides of a comparison handle
// equal content. The input of a loop is made before the loop starts, and makeState also sets up
// the attribute definitions on the way.
constexpr int entityCount = 600;

VORN_ENUM(Colour, Red, Green, Blue);

// One list feeds both macros below, so a new row is declared and defined together. The key type in
// a row decides what makeEntity may pass to SetAttribute for it.
#define BENCH_ATTRIBUTES(KEY)                \
  KEY(Type, 500001, EnumKey<Colour>)         \
  KEY(Index, 500002, IntKey)                 \
  KEY(Spots, 500003, IntKey)                 \
  KEY(Start, 500004, BoolKey)                \
  KEY(Neighbours, 500005, ListKey<EntityID>) \
  KEY(Points, 500006, IntKey)                \
  KEY(Ruler, 500007, EnumKey<Colour>)        \
  KEY(Owner, 500008, ValueKey<AccountID>)    \
  KEY(Chosen, 500009, ValueKey<EntityID>)    \
  KEY(Cost, 500010, ListKey<Colour>)         \
  KEY(Disabled, 500011, BoolKey)             \
  KEY(Image, 500012, TextKey)                \
  KEY(Tags, 500013, ListKey<std::string>)    \
  KEY(Amounts, 500014, MapKey<Colour, int>)  \
  KEY(Turn, 500015, IntKey)

DECLARE_ATTRIBUTES(BENCH_ATTRIBUTES)
DEFINE_ATTRIBUTES(BENCH_ATTRIBUTES)

struct Entity : Object {
  EntityID entityID;
  std::string name;
  std::shared_ptr<ReadOnlyAttributes> attributes;
  std::vector<std::shared_ptr<Entity>> children;
  DESCRIBED(Entity);
};
DESCRIBE(Entity, void, MEMBER(entityID, "entityID"), MEMBER(name, "entityName"), MEMBER(attributes, "attributes"),
         MEMBER(children, "children"))

EntityID someID(int seed) { return EntityID(Guid(0x9E3779B97F4A7C15u * (seed + 1), 0xC2B2AE3D27D4EB4Fu * (seed + 1))); }

// Most values depend on i, so the entities differ. For i = 5, Spots is 1, Start is false, Points
// is 2 and the neighbours have the IDs of entities 6 to 8. Near the end of the tree such IDs
// belong to no entity: 599 names 600 to 603.
std::shared_ptr<Entity> makeEntity(int i) {
  auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(Type, Colour::Green);
  attributes->SetAttribute(Index, i);
  attributes->SetAttribute(Spots, i % 4);
  attributes->SetAttribute(Start, i % 2 == 0);
  attributes->SetAttribute(Neighbours, {someID(i + 1), someID(i + 2), someID(i + 3)});
  attributes->SetAttribute(Points, i / 2);
  attributes->SetAttribute(Ruler, Colour::Blue);
  // Four accounts take turns as owner, made from the same Guids as the IDs of entities 0 to 3.
  attributes->SetAttribute(Owner, AccountID(someID(i % 4).Value()));
  attributes->SetAttribute(Chosen, someID(i + 4));
  attributes->SetAttribute(Cost, {Colour::Red, Colour::Red});
  attributes->SetAttribute(Disabled, false);
  attributes->SetAttribute(Image, "cards/picture" + std::to_string(i));
  attributes->SetAttribute(Tags, {"first", "second"});
  attributes->SetAttribute(Amounts, {{Colour::Red, i}, {Colour::Blue, 2}});
  attributes->SetAttribute(Turn, 12);

  auto entity = std::make_shared<Entity>();
  entity->entityID = someID(i);
  entity->name = "Entity" + std::to_string(i);
  entity->attributes = attributes;
  return entity;
}

// Each entity but the first is a child of another one, and none has more than eight children.
std::shared_ptr<Entity> makeState() {
  // Static, so it is built on the first call and outlives the benchmarks, whatever Initialize
  // keeps of it. Later calls pass the same object again.
  static const AttributeDefinitions definitions({DefinitionsList().begin(), DefinitionsList().end()});
  AttributeDefinitions::Initialize(definitions);
  std::vector<std::shared_ptr<Entity>> entities;
  for (int i = 0; i < entityCount; ++i) {
    entities.push_back(makeEntity(i));
    // The parent's index is smaller than i, so the parent is already in the list. Entities 1 to 8
    // go under 0, 9 to 16 under 1, and 599 under 74, which makes five levels.
    if (i > 0) entities[(i - 1) / 8]->children.push_back(entities.back());
  }
  // The list ends here, but the root keeps the other entities alive through the children.
  return entities.front();
}

void WriteState(benchmark::State& state) {
  const std::shared_ptr<Entity> root = makeState();
  for (auto _ : state) benchmark::DoNotOptimize(JSON::ToJSON(root));
  state.SetLabel(std::to_string(JSON::ToJSON(root).size() / 1024) + " KB");
}
BENCHMARK(WriteState)->Unit(benchmark::kMicrosecond);

void WriteDocument(benchmark::State& state) {
  const boost::json::value document = boost::json::parse(JSON::ToJSON(makeState()));
  for (auto _ : state) benchmark::DoNotOptimize(boost::json::serialize(document));
}
BENCHMARK(WriteDocument)->Unit(benchmark::kMicrosecond);

void ReadState(benchmark::State& state) {
  const std::string text = JSON::ToJSON(makeState());
  // The tree that was read is destroyed within the same statement, so freeing it is part of the
  // measured time, as it is for Boost's value in ReadDocument.
  for (auto _ : state) benchmark::DoNotOptimize(JSON::Parse<std::shared_ptr<Entity>>(text));
}
BENCHMARK(ReadState)->Unit(benchmark::kMicrosecond);

void ReadDocument(benchmark::State& state) {
  const std::string text = JSON::ToJSON(makeState());
  for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(text));
}
BENCHMARK(ReadDocument)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace foundation
