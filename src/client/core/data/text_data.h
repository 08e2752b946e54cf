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

// Data components for the name, the description and the picture of a thing. Views ask for the abstract classes, such as
// NameLookup, and so can show any subclass.

namespace client::core {

class NameLookup : public VersionedDataComponent {
 public:
  // Returns the name as the user sees it.
  virtual std::string Name() const = 0;
};

class BasicName : public NameLookup {
 public:
  explicit BasicName(std::string name = {}) : name(std::move(name)) {}

  std::string Name() const override { return name; }
  // Counts as a change even if the name is the same.
  void SetName(std::string newName);

 private:
  std::string name;
};

// A name that is always the current value of an attribute.
class NameData : public NameLookup {
 public:
  using NameAttribute = Attribute<std::shared_ptr<LocalizableText>>;

  // `owner` keeps the attribute alive. It isn't needed if the attribute belongs to the same DataComposition.
  explicit NameData(const NameAttribute& attribute, std::shared_ptr<const void> owner = nullptr)
      : attribute(std::move(owner), &attribute) {}

  std::uint64_t Version() const override;
  // Name() and UnlocalizedName(), which is the localization key, are empty while the attribute has no value.
  std::string Name() const override;
  std::string UnlocalizedName() const;
  const std::shared_ptr<LocalizableText>& Value() const;

 private:
  std::shared_ptr<const NameAttribute> attribute;
};

class DescriptionLookup : public VersionedDataComponent {
 public:
  virtual std::string Description() const = 0;
  // Returns the localization key, or an empty text if there is none.
  virtual std::string DescriptionKey() const = 0;
};

class BasicDescription : public DescriptionLookup {
 public:
  explicit BasicDescription(std::shared_ptr<const LocalizableText> text) : text(std::move(text)) {}
  // `wording` is shown as it is, without localization.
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
