#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/attributes/attribute.h"

// Views don't read attributes. They ask an entity for a data component, which gives the values a name, a type and a
// default, and whose version moves when they do. Nothing is copied: each read looks at the attribute as it is now.

namespace client::match {

// A component that shows one attribute.
template <class V, class Base = VersionedDataComponent>
class AttributeData : public Base {
 public:
  // `owner` keeps the attribute alive. One of an entity of the match needs none.
  explicit AttributeData(const Attribute<V>& attribute, std::shared_ptr<const void> owner = nullptr)
      : attribute(std::move(owner), &attribute) {}

  std::uint64_t Version() const override { return attribute->Version(); }

 protected:
  const V& value() const { return attribute->Value(); }

  std::shared_ptr<const Attribute<V>> attribute;
};

template <class T>
using OptionalData = AttributeData<std::optional<T>>;
template <class T>
using SharedData = AttributeData<std::shared_ptr<T>>;

// A component that shows several things, which live as long as it does.
template <class Base = VersionedDataComponent>
class Following : public Base {
 public:
  std::uint64_t Version() const override {
    std::uint64_t sum = Base::Version();
    for (const IVersionedModel* source : sources) sum += source->Version();
    return sum;
  }

 protected:
  // The version moves with this one's from now on.
  template <class Model>
  const Model& follow(const Model& source) {
    sources.push_back(&source);
    return source;
  }

 private:
  std::vector<const IVersionedModel*> sources;
};

// What an attribute holds, or an empty one of its kind. Don't keep it across a yield: the attribute may change.
template <class T>
const T& OrEmpty(const std::shared_ptr<T>& value) {
  static const T empty{};
  return value ? *value : empty;
}

}  // namespace client::match
