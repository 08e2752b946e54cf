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

// The cards that the server has told of, in a file: so they show before it answers, and it need only tell what is new.
class ArchetypeDB final : public VersionedModel {
 public:
  using Archetypes = OrderedMap<ArchetypeID, ArchetypePtr>;

  // The factory outlives this.
  ArchetypeDB(const std::filesystem::path& path, IArchetypeFactory& factory);

  // What the table has no column for isn't kept.
  void AddArchetypeData(const ArchetypeRecords& archetypes);
  // These are all from now on.
  void SetArchetypeData(const ArchetypeRecords& archetypes);

  void DeleteArchetypes(const std::vector<ArchetypeID>& ids);

  // Of the lists in which they have come.
  OrderedMap<std::string, std::string> GetChecksums();
  void SetChecksums(const StringPairs& checksums);
  // Forgets the checksums only.
  void Clear();

  bool DoesArchetypeIDExist(const ArchetypeID& id);
  // None when there is no such card.
  ArchetypePtr TryGetArchetype(const ArchetypeID& id);
  Archetypes GetAllArchetypes() { return select("ArchetypeDB.GetAllArchetypes", "", {}); }
  std::vector<ArchetypeID> GetAllArchetypeIDs(const std::vector<ArchetypeID>& exceptTheseKeys = {});
  Archetypes GetArchetypesForIDs(const std::vector<ArchetypeID>& ids);

  // Those that have the attribute, whatever its value.
  Archetypes GetArchetypesWithAttributes(const IAttributeDefinition& key);
  // Of those, the ones with one of these values, or with any other.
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
