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

  // Of the lists in which they have come.
  OrderedMap<std::string, std::string> GetChecksums();
  void SetChecksums(const StringPairs& checksums);
  // Forgets the checksums only.
  void Clear();

  Archetypes GetAllArchetypes() { return select("ArchetypeDB.GetAllArchetypes", "", {}); }
  // Of those whose attribute is one of these values. One without the attribute never is.
  template <class V>
  Archetypes GetArchetypesWithMatchingAttribute(const AttributeDefinition<V>& key,
                                                const std::vector<ContentOf<V>>& values) {
    std::vector<std::string> texts;
    for (const ContentOf<V>& value : values) texts.push_back(ColumnText<ContentOf<V>>::Write(value));
    return withValues(key, texts);
  }

 private:
  Archetypes withValues(const IAttributeDefinition& key, const std::vector<std::string>& values);
  Archetypes select(std::string_view operation, const std::string& condition,
                    const std::vector<std::string>& parameters);
  ReadOnlyAttributes attributesOf(const SimpleSQLiteCommand& row) const;
  void write(const ArchetypeRecords& archetypes, bool instead);

  const ArchetypeTable table;
  IArchetypeFactory& factory;
  CoreDB file;
};

}  // namespace framework::online
