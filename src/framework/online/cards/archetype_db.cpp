#include "framework/online/cards/archetype_db.h"

#include <fmt/format.h>

#include "runtime/log.h"

namespace framework::online {
namespace {

constexpr StringPairTable checksumTable{"Checksums"};
constexpr std::string_view cards = "Archetypes";

std::string columnOf(const IAttributeDefinition& key) { return fmt::format("\"{}\"", key.Key()); }

// "id" and the columns, each with something behind it.
std::string columnsOf(const ArchetypeTable& table, std::string_view behind = "") {
  std::string columns = "id" + std::string(behind);
  for (const auto& column : table.Columns) columns += ", " + columnOf(column->Key()) + std::string(behind);
  return columns;
}

std::string placeholders(std::size_t count) {
  std::string marks;
  for (std::size_t i = 0; i < count; ++i) marks += i ? ", ?" : "?";
  return marks;
}

}  // namespace

ArchetypeDB::ArchetypeDB(const std::filesystem::path& path, ArchetypeTable given, IArchetypeFactory& factory)
    : table(std::move(given)),
      factory(factory),
      file({1, path}, {checksumTable, {cards, table.Version, columnsOf(table, " TEXT") + ", PRIMARY KEY (id)"}}) {
  // They would vouch for cards that aren't there any more.
  if (file.WasMade(cards)) Clear();
}

void ArchetypeDB::store(const ArchetypeID& id, const ReadOnlyAttributes& attributes) {
  CoreDB::Row values = {id.ToString()};
  for (const auto& column : table.Columns) {
    const IAttribute* const attribute = attributes.FindAttribute(column->Key().Key());
    values.push_back(attribute && attribute->HasValue() ? std::optional(column->ValueToSQL(*attribute)) : std::nullopt);
  }
  file.Run(
      "ArchetypeDB.AddArchetypeData",
      fmt::format("INSERT OR REPLACE INTO {} ({}) VALUES ({})", cards, columnsOf(table), placeholders(values.size())),
      values);
  markDirty();
}

void ArchetypeDB::AddArchetypeData(const ArchetypeRecords& archetypes) {
  file.BeginTransaction();
  for (const auto& [id, attributes] : archetypes) store(id, attributes);
  file.EndTransaction();
}

void ArchetypeDB::SetArchetypeData(const ArchetypeRecords& archetypes) {
  file.BeginTransaction();
  file.Run("ArchetypeDB.SetArchetypeData", fmt::format("DELETE FROM {}", cards));
  for (const auto& [id, attributes] : archetypes) store(id, attributes);
  file.EndTransaction();
  file.Run("ArchetypeDB.SetArchetypeData", "VACUUM");
  markDirty();
}

void ArchetypeDB::DeleteArchetypes(const std::vector<ArchetypeID>& ids) {
  for (const ArchetypeID& id : ids)
    file.Run("ArchetypeDB.DeleteArchetypes", fmt::format("DELETE FROM {} WHERE id=?", cards), {id.ToString()});
  markDirty();
}

OrderedMap<std::string, std::string> ArchetypeDB::GetChecksums() {
  const StringPairs pairs = file.ReadAll(checksumTable);
  return {pairs.begin(), pairs.end()};
}

void ArchetypeDB::SetChecksums(const StringPairs& checksums) { file.Insert(checksumTable, checksums); }

void ArchetypeDB::Clear() { file.Clear(checksumTable); }

ArchetypeDB::Archetypes ArchetypeDB::withValues(const IAttributeDefinition& key, const CoreDB::Row& values) {
  return select("ArchetypeDB.GetArchetypesWithMatchingAttribute",
                fmt::format(" WHERE {} IN ({})", columnOf(key), placeholders(values.size())), values);
}

ArchetypeDB::Archetypes ArchetypeDB::select(std::string_view operation, const std::string& condition,
                                            const CoreDB::Row& parameters) {
  Archetypes found;
  for (const CoreDB::Row& row :
       file.Run(operation, fmt::format("SELECT {} FROM {}{}", columnsOf(table), cards, condition), parameters)) {
    MutableAttributes attributes;
    for (std::size_t i = 0; i < table.Columns.size(); ++i) {
      const std::string text = row[i + 1].value_or("");
      if (text.empty()) continue;
      try {
        table.Columns[i]->SQLToValue(text, attributes);
      } catch (const std::exception& error) {
        LogError("Couldn't convert {} for param {}: {}", text, table.Columns[i]->Key().Name(), error.what());
      }
    }
    const ArchetypeID id(*row[0]);
    found.try_emplace(id, factory.Create(id, std::move(attributes)));
  }
  return found;
}

}  // namespace framework::online
