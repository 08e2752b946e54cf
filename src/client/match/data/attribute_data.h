#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/attributes/attribute.h"

// Most views don't read attributes. They ask an entity for a data component, which gives the values a name, a type and
// a default. The version of the component changes when the values do. Nothing is copied: each read looks at the
// attribute as it is now.

namespace client::match {

// The base class of components that read one attribute.
template <class V, class Base = VersionedDataComponent>
class AttributeData : public Base {
 public:
  // `owner` keeps the attribute alive. Attributes of entities in the match don't need an owner.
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

// The base class of components that read several models, such as attributes. The models must live as long as the
// component.
template <class Base = VersionedDataComponent>
class Following : public Base {
 public:
  std::uint64_t Version() const override {
    std::uint64_t sum = Base::Version();
    for (const IVersionedModel* source : sources) sum += source->Version();
    return sum;
  }

 protected:
  // From now on, the version of this component also changes when that of `source` does.
  template <class Model>
  const Model& follow(const Model& source) {
    sources.push_back(&source);
    return source;
  }

 private:
  std::vector<const IVersionedModel*> sources;
};

// Returns what an attribute points to, or an empty object if that is null. Don't keep the reference across a yield,
// because the attribute may change.
template <class T>
const T& OrEmpty(const std::shared_ptr<T>& value) {
  static const T empty{};
  return value ? *value : empty;
}

}  // namespace client::match
