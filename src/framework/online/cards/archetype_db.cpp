/*
 * Stores cards in an SQLite table with one text column for each attribute in ArchetypeTable, and
 * the server's checksums in a second table. write() turns attributes into text, and select() turns
 * rows back into cards with the factory's help. columnsOf(), write() and attributesOf() all rely
 * on the order of `table.Columns`, with the ID in front. Values are bound to question marks, while
 * names of tables and columns are put into the SQL text.
 */
#include "framework/online/cards/archetype_db.h"

#include <fmt/format.h>

#include "client/core/logging/foreign_text.h"
#include "runtime/log.h"

namespace framework::online {
namespace {

constexpr StringPairTable checksumTable{"Checksums"};
constexpr std::string_view cards = "Archetypes";

// The quotes allow keys that SQL wouldn't accept as plain names, such as its keywords.
std::string columnOf(const IAttributeDefinition& key) { return fmt::format("\"{}\"", key.Key()); }

// Returns "id" and the names of all other columns, each followed by `behind`.
std::string columnsOf(const ArchetypeTable& table, std::string_view behind = "") {
  // With the columns A and B, `behind` = " TEXT" gives: id TEXT, "A" TEXT, "B" TEXT.
  std::string columns = "id" + std::string(behind);
  for (const auto& column : table.Columns) columns += ", " + columnOf(column->Key()) + std::string(behind);
  return columns;
}

// A count of 3 gives "?, ?, ?". A count of 0 gives an empty list, which SQLite accepts in IN ().
std::string placeholders(std::size_t count) {
  std::string marks;
  for (std::size_t i = 0; i < count; ++i) marks += i ? ", ?" : "?";
  return marks;
}

std::vector<std::string> idTextsOf(const std::vector<ArchetypeID>& ids) {
  std::vector<std::string> texts;
  for (const ArchetypeID& id : ids) texts.push_back(id.ToString());
  return texts;
}

}  // namespace

// The primary key is what makes INSERT OR REPLACE in write() overwrite a card that has the same
// ID.
ArchetypeDB::ArchetypeDB(const std::filesystem::path& path, IArchetypeFactory& factory)
    : table(factory.Table()),
      factory(factory),
      file({1, path}, {checksumTable, Table{cards, columnsOf(table, " TEXT") + ", PRIMARY KEY (id)", table.Version}}) {
  // A new version of the table deletes all cards. The checksums must then be deleted, too, or the server wouldn't send
  // the cards again.
  if (select("ArchetypeDB.ArchetypeDB", " LIMIT 1", {}).empty()) Clear();
}

// Deleting and inserting share one transaction, so the old cards give way to the new ones in a
// single step. It also spares SQLite a commit for each card.
void ArchetypeDB::write(const ArchetypeRecords& archetypes, bool instead) {
  file.BeginTransaction();
  file.Attempt("ArchetypeDB.AddArchetypeData", [&](const SQLiteConnection& connection) {
    if (instead) SimpleSQLiteCommand(connection, fmt::format("DELETE FROM {}", cards)).Run();
    // The statement is prepared once and run for each card. The additional question mark is for
    // the ID: two columns need three.
    SimpleSQLiteCommand insert(connection, fmt::format("INSERT OR REPLACE INTO {} ({}) VALUES ({})", cards,
                                                       columnsOf(table), placeholders(table.Columns.size() + 1)));
    for (const auto& [id, attributes] : archetypes) {
      insert.Begin(id.ToString());
      for (const auto& column : table.Columns) {
        const IAttribute* const attribute = attributes.FindAttribute(column->Key().Key());
        // A missing value is stored as NULL, which GetArchetypesWithAttributes() relies on. As the
        // whole row is replaced, no old value of the card remains.
        const bool isSet = attribute && attribute->HasValue();
        insert.Add(isSet ? std::optional(column->ValueToSQL(*attribute)) : std::nullopt);
      }
      insert.SingleStep();
    }
  });
  file.EndTransaction();
  markDirty();
}

void ArchetypeDB::AddArchetypeData(const ArchetypeRecords& archetypes) { write(archetypes, /*instead=*/false); }

void ArchetypeDB::SetArchetypeData(const ArchetypeRecords& archetypes) {
  write(archetypes, /*instead=*/true);
  // Gives the space of the deleted cards back. SQLite refuses VACUUM within a transaction, so this
  // must come after write().
  file.Attempt("ArchetypeDB.SetArchetypeData",
               [](const SQLiteConnection& connection) { SimpleSQLiteCommand(connection, "VACUUM").Run(); });
}

// IDs that aren't in the table are passed over. The checksums stay as they are.
void ArchetypeDB::DeleteArchetypes(const std::vector<ArchetypeID>& ids) {
  file.Attempt("ArchetypeDB.DeleteArchetypes", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand erase(connection, fmt::format("DELETE FROM {} WHERE id=?", cards));
    for (const ArchetypeID& id : ids) erase.Run(id.ToString());
  });
  markDirty();
}

OrderedMap<std::string, std::string> ArchetypeDB::GetChecksums() {
  const StringPairs pairs = file.ReadAll(checksumTable);
  return {pairs.begin(), pairs.end()};
}

void ArchetypeDB::SetChecksums(const StringPairs& checksums) { file.Insert(checksumTable, checksums); }

// Deletes only the checksums. The cards stay readable until the server's new ones replace them.
void ArchetypeDB::Clear() { file.Clear(checksumTable); }

bool ArchetypeDB::DoesArchetypeIDExist(const ArchetypeID& id) {
  bool exists = false;
  file.Attempt("ArchetypeDB.DoesArchetypeIDExist", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand query(connection, fmt::format("SELECT id FROM {} WHERE id=?", cards));
    query.Begin(id.ToString());
    // A row means that the card exists, so its attributes needn't be read or converted.
    exists = query.SingleStep();
  });
  return exists;
}

ArchetypePtr ArchetypeDB::TryGetArchetype(const ArchetypeID& id) {
  const Archetypes found = select("ArchetypeDB.TryGetArchetype", " WHERE id=?", {id.ToString()});
  // The ID is the primary key, so there is one card at most.
  return found.empty() ? nullptr : found.begin()->second;
}

// With an empty list, NOT IN () is true for every row, and all IDs are returned.
std::vector<ArchetypeID> ArchetypeDB::GetAllArchetypeIDs(const std::vector<ArchetypeID>& exceptTheseKeys) {
  std::vector<ArchetypeID> ids;
  file.Attempt("ArchetypeDB.GetAllArchetypeIDs", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand query(
        connection, fmt::format("SELECT id FROM {} WHERE id NOT IN ({})", cards, placeholders(exceptTheseKeys.size())));
    query.Begin();
    for (const std::string& id : idTextsOf(exceptTheseKeys)) query.Add(id);
    while (query.SingleStep()) ids.emplace_back(query.Text(0).value_or(""));
  });
  return ids;
}

// IDs without a card are missing from the result, so it may be smaller than `ids`.
ArchetypeDB::Archetypes ArchetypeDB::GetArchetypesForIDs(const std::vector<ArchetypeID>& ids) {
  return select("ArchetypeDB.GetArchetypesForIDs", fmt::format(" WHERE id IN ({})", placeholders(ids.size())),
                idTextsOf(ids));
}

// The key must belong to one of the table's columns, because other attributes aren't stored.
ArchetypeDB::Archetypes ArchetypeDB::GetArchetypesWithAttributes(const IAttributeDefinition& key) {
  return select("ArchetypeDB.GetArchetypesWithAttributes", fmt::format(" WHERE {} NOTNULL", columnOf(key)), {});
}

// A card without a value in this column matches neither IN nor NOT IN.
ArchetypeDB::Archetypes ArchetypeDB::withValues(std::string_view operation, const IAttributeDefinition& key,
                                                std::string_view comparison, const std::vector<std::string>& values) {
  // An empty list counts as a list with only the empty text.
  const std::vector<std::string> compared = values.empty() ? std::vector<std::string>{""} : values;
  // `comparison` becomes part of the SQL text, so it has to be an operator such as IN. The values
  // are compared with the stored text, and so need the form that ValueToSQL() gives.
  return select(operation, fmt::format(" WHERE {} {} ({})", columnOf(key), comparison, placeholders(compared.size())),
                compared);
}

// `condition` follows the table's name directly, so it must be empty or begin with a space, as in
// " WHERE id=?". `parameters` must be in the order of its question marks.
ArchetypeDB::Archetypes ArchetypeDB::select(std::string_view operation, const std::string& condition,
                                            const std::vector<std::string>& parameters) {
  Archetypes found;
  file.Attempt(operation, [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand query(connection, fmt::format("SELECT {} FROM {}{}", columnsOf(table), cards, condition));
    query.Begin();
    for (const std::string& parameter : parameters) query.Add(parameter);
    while (query.SingleStep()) {
      // Column 0 is the ID, because columnsOf() puts it first.
      const ArchetypeID id(query.Text(0).value_or(""));
      found.try_emplace(id, factory.Create(id, attributesOf(query)));
    }
  });
  return found;
}

ReadOnlyAttributes ArchetypeDB::attributesOf(const SimpleSQLiteCommand& row) const {
  MutableAttributes attributes;
  int position = 0;
  for (const auto& column : table.Columns) {
    // Raising the position before reading skips the ID: the first attribute is in column 1. NULL
    // and empty text both leave the attribute unset.
    const std::string text = row.Text(++position).value_or("");
    if (text.empty()) continue;
    // Text that can't be converted costs the card only this one attribute, and the other columns
    // are still read.
    try {
      column->SQLToValue(text, attributes);
    } catch (const std::exception& error) {
      LogError("Couldn't convert {} for param {}: {}", ForLog(text), column->Key().Name(), ForLog(error.what()));
    }
  }
  return attributes;
}

}  // namespace framework::online
