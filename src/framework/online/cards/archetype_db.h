#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "client/core/database/core_db.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/cards/archetype_table.h"
#include "framework/online/cards/content_components.h"

namespace framework::online {

using ArchetypeRecords = std::vector<std::pair<ArchetypeID, ReadOnlyAttributes>>;

// Stores the server's cards in a file. So they can be shown before the server answers, and it only has to send the
// lists that have changed.
class ArchetypeDB final : public VersionedModel {
 public:
  using Archetypes = OrderedMap<ArchetypeID, ArchetypePtr>;

  // `factory` has to outlive this object.
  ArchetypeDB(const std::filesystem::path& path, IArchetypeFactory& factory);

  // Attributes without a column in the factory's Table() aren't stored.
  void AddArchetypeData(const ArchetypeRecords& archetypes);
  // Replaces all cards.
  void SetArchetypeData(const ArchetypeRecords& archetypes);

  void DeleteArchetypes(const std::vector<ArchetypeID>& ids);

  // Returns the checksum of each list of cards that the server has sent, by the key of the list.
  OrderedMap<std::string, std::string> GetChecksums();
  void SetChecksums(const StringPairs& checksums);
  // Deletes only the checksums, not the cards.
  void Clear();

  bool DoesArchetypeIDExist(const ArchetypeID& id);
  // Returns nullptr if there is no such card.
  ArchetypePtr TryGetArchetype(const ArchetypeID& id);
  Archetypes GetAllArchetypes() { return select("ArchetypeDB.GetAllArchetypes", "", {}); }
  std::vector<ArchetypeID> GetAllArchetypeIDs(const std::vector<ArchetypeID>& exceptTheseKeys = {});
  Archetypes GetArchetypesForIDs(const std::vector<ArchetypeID>& ids);

  // Returns the cards that have the attribute, whatever its value.
  Archetypes GetArchetypesWithAttributes(const IAttributeDefinition& key);
  // GetArchetypesWithMatchingAttribute() returns the cards whose attribute has one of `values`, and
  // GetArchetypesWithoutMatchingAttribute() those with any other value. Both leave out cards without the attribute.
  template <class V>
  Archetypes GetArchetypesWithMatchingAttribute(const AttributeDefinition<V>& key,
                                                const std::vector<ContentOf<V>>& values) {
    return withValues("ArchetypeDB.GetArchetypesWithMatchingAttribute", key, "IN", textsOf<V>(values));
  }
  template <class V>
  Archetypes GetArchetypesWithoutMatchingAttribute(const AttributeDefinition<V>& key,
                                                   const std::vector<ContentOf<V>>& values) {
    return withValues("ArchetypeDB.GetArchetypesWithoutMatchingAttribute", key, "NOT IN", textsOf<V>(values));
  }

 private:
  template <class V>
  static std::vector<std::string> textsOf(const std::vector<ContentOf<V>>& values) {
    std::vector<std::string> texts;
    for (const ContentOf<V>& value : values) texts.push_back(ColumnText<ContentOf<V>>::Write(value));
    return texts;
  }
  Archetypes withValues(std::string_view operation, const IAttributeDefinition& key, std::string_view comparison,
                        const std::vector<std::string>& values);
  Archetypes select(std::string_view operation, const std::string& condition,
                    const std::vector<std::string>& parameters);
  ReadOnlyAttributes attributesOf(const SimpleSQLiteCommand& row) const;
  void write(const ArchetypeRecords& archetypes, bool instead);

  const ArchetypeTable table;
  IArchetypeFactory& factory;
  CoreDB file;
};

}  // namespace framework::online
