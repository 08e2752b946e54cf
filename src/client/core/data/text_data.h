#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "client/core/data/data_composition.h"

namespace foundation {
class LocalizableText;
template <class V>
class Attribute;
}  // namespace foundation

// The facets that say what a thing is called, what is told about it and which picture shows it. Views ask for the
// lookups, and so show any kind of them.

namespace client::core {

class NameLookup : public VersionedDataComponent {
 public:
  // As a person reads it.
  virtual std::string Name() const = 0;
};

class BasicName : public NameLookup {
 public:
  explicit BasicName(std::string name = {}) : name(std::move(name)) {}

  std::string Name() const override { return name; }
  // A change even when it is the same name.
  void SetName(std::string newName);

 private:
  std::string name;
};

// The name that an attribute holds, as it is now.
class NameData : public NameLookup {
 public:
  using NameAttribute = Attribute<std::shared_ptr<LocalizableText>>;

  // `owner` keeps the attribute alive. One of the same composition needs none.
  explicit NameData(const NameAttribute& attribute, std::shared_ptr<const void> owner = nullptr)
      : attribute(std::move(owner), &attribute) {}

  std::uint64_t Version() const override;
  // Empty, like the key, while the attribute has no value.
  std::string Name() const override;
  std::string UnlocalizedName() const;
  const std::shared_ptr<LocalizableText>& Value() const;

 private:
  std::shared_ptr<const NameAttribute> attribute;
};

class DescriptionLookup : public VersionedDataComponent {
 public:
  virtual std::string Description() const = 0;
  // The localization key; empty when it has none.
  virtual std::string DescriptionKey() const = 0;
};

class BasicDescription : public DescriptionLookup {
 public:
  explicit BasicDescription(std::shared_ptr<const LocalizableText> text) : text(std::move(text)) {}
  // Shown as it stands.
  explicit BasicDescription(std::string wording) : wording(std::move(wording)) {}

  std::string Description() const override;
  std::string DescriptionKey() const override;
  void SetDescription(std::shared_ptr<const LocalizableText> newText);
  void SetDescriptionWithoutLocalization(std::string newWording);

 private:
  // One of the two is empty.
  std::shared_ptr<const LocalizableText> text;
  std::string wording;
};

class ImageLookup : public VersionedDataComponent {
 public:
  virtual std::string ImageName() const = 0;
};

}  // namespace client::core
