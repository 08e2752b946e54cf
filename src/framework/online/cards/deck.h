#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/core/data/versioned_map.h"
#include "foundation/attributes/attributes.h"
#include "foundation/localization/localizable_text.h"
#include "framework/online/cards/card_ids.h"

namespace framework::online {

// A deck as it is sent to the server and back.
struct SerializableDeck {
  DeckID deckID = DeckID::Empty;
  std::string name;
  std::optional<std::string> locked;
  SerializableAttributes attributes;
  // The cards of each pile, by its name. A card is listed once for each copy.
  OrderedMap<std::string, std::vector<ArchetypeID>> piles;

  RECORD(SerializableDeck);
};

// A named pile of cards in a deck. ToArray() lists each copy of a card, and Counts() has the number of copies of each
// card.
class Pile {
 public:
  Pile(std::string name, std::vector<ArchetypeID> cards);

  const std::string Name;
  const std::vector<ArchetypeID>& ToArray() const { return ids; }
  const OrderedMap<ArchetypeID, int>& Counts() const { return counts; }

 private:
  std::vector<ArchetypeID> ids;
  OrderedMap<ArchetypeID, int> counts;
};
using PilePtr = std::shared_ptr<const Pile>;

// A deck that views can follow. Its version changes with its name, lock and piles, but not with its attributes.
class DeckComponent : public DataComponent, public VersionedModel {
 public:
  explicit DeckComponent(const SerializableDeck& deck);

  const DeckID ID;

  std::uint64_t Version() const override { return VersionedModel::Version() + piles.Version(); }
  const std::string& Name() const { return name; }
  // The deck's lock, a text that only the server understands.
  const std::optional<std::string>& DeckLocked() const { return locked; }
  const VersionedMap<std::string, PilePtr>& Piles() const { return piles; }
  const ReadOnlyAttributes& Attributes() const { return attributes; }

  // Throws std::invalid_argument if `deck` has another ID.
  void UpdateWith(const SerializableDeck& deck);
  void UpdateAttributes(const ReadOnlyAttributes& changed) { attributes.UpdateWith(changed); }
  SerializableDeck ToSerializableDeck() const;

 private:
  std::string name;
  std::optional<std::string> locked;
  VersionedMap<std::string, PilePtr> piles;
  MutableAttributes attributes;
};
using DeckPtr = std::shared_ptr<DeckComponent>;

// The reasons for which the server can reject a deck. Only the server knows the rules for decks.
VORN_ENUM(ValidationFailureType, AtLeastXWithAttribute, MaxXWithAttribute, DeckContainsBannedCards, BoolRestriction,
          DeckAttributeQuery, ExactArchetypesMatchingQuery, ExactlyXWithAttribute, ExactSize, MutuallyExclusiveCards,
          MaxDuplicates, MaximumNotRatio, MaxMatches, MaxUniqueAttributeValues, MaxSize, MinimumNotRatio, MinimumRatio,
          MinSize, MustContain, MustNotContain, UnownedCards);

struct DeckValidationDetail {
  std::shared_ptr<LocalizableText> explanation;
  ValidationFailureType failureType = ValidationFailureType::AtLeastXWithAttribute;
  std::vector<ArchetypeID> offendingArchetypeIDs;
  Value additionalData;

  RECORD(DeckValidationDetail);
};

// Whether a deck may play by the rules of one format.
struct DeckValidationResult {
  DeckID deckID;
  DeckFormatID format;
  std::string formatName;
  bool valid = false;
  std::vector<DeckValidationDetail> results;

  RECORD(DeckValidationResult);
};

}  // namespace framework::online
