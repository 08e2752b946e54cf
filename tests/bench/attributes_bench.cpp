// Measures how long it takes to read an attribute of an entity through the content that it was made of. That may take
// at most twice as long as a look-up in a sorted vector.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <memory>
#include <random>
#include <utility>
#include <vector>

#include "foundation/attributes/define_attributes.h"
#include "foundation/attributes/object_attributes.h"

namespace foundation {
namespace {

constexpr int entityCount = 600;
constexpr int attributeCount = 15;

// The first half are keys of entities, the others those of content.
using Keys = std::vector<std::unique_ptr<IntKey>>;
Keys makeKeys() {
  Keys keys;
  for (int i = 0; i < 2 * attributeCount; ++i) keys.push_back(std::make_unique<IntKey>(500000 + 5 * i, "Key"));
  return keys;
}

// Returns random pairs of an entity and a key to read, far too many for the processor to learn by heart.
template <class Entity, class Key>
std::vector<std::pair<const Entity*, Key>> makeReads(const std::vector<Entity>& entities,
                                                     const std::vector<Key>& keys) {
  std::mt19937 random(1);
  std::vector<std::pair<const Entity*, Key>> reads;
  for (int i = 0; i < 1 << 14; ++i)
    reads.emplace_back(&entities[random() % entityCount], keys[random() % attributeCount]);
  return reads;
}

void ReadAttributeThroughParent(benchmark::State& state) {
  const Keys keys = makeKeys();
  std::vector<const IntKey*> contentKeys;
  ObjectAttributes content;
  for (int i = attributeCount; i < 2 * attributeCount; ++i) {
    content.SetAttribute(*keys[i], i);
    contentKeys.push_back(keys[i].get());
  }
  std::vector<ObjectAttributes> entities(entityCount, ObjectAttributes(&content));
  for (ObjectAttributes& entity : entities) {
    for (int i = 0; i < attributeCount; ++i) entity.SetAttribute(*keys[i], i);
  }

  const auto reads = makeReads(entities, contentKeys);
  for (auto _ : state) {
    for (auto& [entity, key] : reads) benchmark::DoNotOptimize(entity->GetAttributeValue(*key, 0));
  }
  state.SetItemsProcessed(state.iterations() * reads.size());
}
BENCHMARK(ReadAttributeThroughParent);

void LookUpInSortedVector(benchmark::State& state) {
  using Entity = std::vector<std::pair<int, int>>;
  std::vector<int> keys;
  Entity entity;
  for (int i = 0; i < attributeCount; ++i) {
    keys.push_back(500000 + 5 * i);
    entity.emplace_back(keys[i], i);
  }
  const std::vector<Entity> entities(entityCount, entity);

  const auto reads = makeReads(entities, keys);
  for (auto _ : state) {
    for (auto& [entity, key] : reads) {
      auto found = std::ranges::lower_bound(*entity, key, {}, &std::pair<int, int>::first);
      benchmark::DoNotOptimize(found != entity->end() && found->first == key ? found->second : 0);
    }
  }
  state.SetItemsProcessed(state.iterations() * reads.size());
}
BENCHMARK(LookUpInSortedVector);

}  // namespace
}  // namespace foundation
