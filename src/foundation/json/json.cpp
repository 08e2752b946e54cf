/*
 * Writes and reads objects by walking their class descriptions, and chooses the class to create
 * from names in the JSON. Register() fills one table for messages and one for hinted classes;
 * MakeMessage() and MakeObject() search them, create an object and then read the members into it.
 * Members are written base class first, but looked up from the derived class towards its base.
 */
#include "foundation/json/json.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "foundation/json/strict_reading.h"

namespace foundation {
namespace {

using ClassTable = std::unordered_map<std::string_view, const ClassInfo*>;

// The table is created on first use, so classes can be registered while static objects of other
// source files are still being initialized.
ClassTable& messages() {
  static ClassTable table;
  return table;
}

ClassTable& hintedClasses() {
  static ClassTable table;
  return table;
}

const ClassInfo* find(const ClassTable& table, std::string_view name) {
  auto found = table.find(name);
  return found == table.end() ? nullptr : found->second;
}

// The JSON member that holds the name of an object's class. Used for messages and for classes with ClassKind::Hinted.
constexpr std::string_view nameMember = "name";

// Returns the class of the message that comes next, {"name": class, "value": ...}, or nullptr if it is no known
// message.
const ClassInfo* envelope(const JsonReader& reader) {
  using Kind = JsonReader::Kind;
  // This only looks ahead, so the caller can still read the value in another way. The order
  // counts: an object with "value" before "name" is not taken for a message.
  bool fits = reader.Next(0) == Kind::ObjectBegin && reader.Next(1) == Kind::Property && reader.Next(2) == Kind::Text &&
              reader.Next(3) == Kind::Property && reader.TextAt(1) == nameMember && reader.TextAt(3) == "value";
  return fits ? classes::FindMessage(reader.TextAt(2)) : nullptr;
}

// Counts the StrictReading objects alive on this thread, so they can be nested; reading is strict
// until the last one is gone.
thread_local int strictReadings = 0;

void readMembers(JsonReader& reader, const ClassInfo& info, void* object) {
  reader.BeginObject();
  std::string_view member;
  while (reader.NextMember(member)) {
    if (info.ReadMember(reader, member, object)) continue;
    // Only plain classes are checked. A hinted object carries a "name" that need not be one of its
    // members, and strict reading would otherwise reject it.
    if (strictReadings > 0 && info.kind == ClassKind::Plain)
      reader.Fail(std::string(info.name) + " has no member \"" + std::string(member) + "\"");
    reader.Skip();
  }
}

// Call this only after envelope() has recognized the message. It skips the class name and stops
// just before the value.
void openEnvelope(JsonReader& reader) {
  std::string_view member;
  reader.BeginObject();
  reader.NextMember(member);
  reader.Skip();
  reader.NextMember(member);
}

void closeEnvelope(JsonReader& reader) {
  std::string_view member;
  while (reader.NextMember(member)) reader.Skip();
}

ObjectPtr create(JsonReader& reader, const ClassInfo& info) {
  if (!info.create) reader.Fail(fmt::format("Failed to analyze {}: there are only classes derived from it", info.name));
  return info.create();
}

// Returns the address of the whole object, which the functions of its ClassInfo expect. The pointer itself may point to
// a base class part with another address.
void* whole(const ObjectPtr& object) { return dynamic_cast<void*>(object.get()); }

}  // namespace

std::string Object::ToString() const { return std::string(Class().name); }

// A class counts as derived from itself. Descriptions are compared by address, which works because
// each class has a single one.
bool ClassInfo::DerivesFrom(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->base) {
    if (info == &other) return true;
  }
  return false;
}

void ClassInfo::WriteMembers(JsonWriter& writer, const void* object) const {
  // The base class part may lie at another address than the object, so the pointer is adjusted at
  // each level. The cast only serves toBase(), which computes an address and changes nothing.
  if (base) base->WriteMembers(writer, toBase(const_cast<void*>(object)));
  for (const MemberInfo& member : members) member.write(writer, member.name, object);
}

bool ClassInfo::read(JsonReader& reader, std::string_view member, void* object, bool operation) const {
  // A member and an operation may share a name; the flag decides which of them is meant. A match
  // here hides one of the same name in a base class.
  for (const MemberInfo& candidate : members) {
    if (candidate.name != member || candidate.isOperation != operation) continue;
    candidate.read(reader, object);
    return true;
  }
  return base && base->read(reader, member, toBase(object), operation);
}

StrictReading::StrictReading() { ++strictReadings; }
StrictReading::~StrictReading() { --strictReadings; }

const MemberInfo* ClassInfo::FindMember(std::string_view member) const {
  // This caller needs no address. Converting a null pointer to a base class gives null again, so
  // the search can pass it along.
  void* none = nullptr;
  return FindMember(member, none);
}

const MemberInfo* ClassInfo::FindMember(std::string_view member, void*& object) const {
  auto found =
      std::find_if(members.begin(), members.end(), [&](const MemberInfo& info) { return info.name == member; });
  if (found != members.end()) return &*found;
  if (!base) return nullptr;
  object = toBase(object);
  return base->FindMember(member, object);
}

void classes::Register(const ClassInfo& info) {
  if (info.kind == ClassKind::Plain) return;
  bool isMessage = info.kind == ClassKind::Message;
  // The table keeps a view of the name and a pointer to the description, so both must outlive it.
  // Registering the same description again changes nothing; a different one with the same name
  // throws.
  auto [entry, added] = (isMessage ? messages() : hintedClasses()).emplace(info.name, &info);
  if (!added && entry->second != &info) {
    throw std::logic_error(
        fmt::format("Duplicate {} class for name = {}", isMessage ? "message" : "hinted", info.name));
  }
}

const ClassInfo* classes::FindMessage(std::string_view name) { return find(messages(), name); }
const ClassInfo* classes::FindHinted(std::string_view name) { return find(hintedClasses(), name); }

void WriteObject(JsonWriter& writer, const ClassInfo& info, const void* object) {
  writer.BeginObject();
  if (info.kind == ClassKind::Message) {
    writer.Key(nameMember);
    writer.Text(info.name);
    writer.Key("value");
    writer.BeginObject();
  }
  info.WriteMembers(writer, object);
  if (info.kind == ClassKind::Message) writer.EndObject();
  // A class that describes a "name" member has already written it in WriteMembers(), and a second
  // one would duplicate the key.
  if (info.kind == ClassKind::Hinted && !info.FindMember(nameMember)) {
    writer.Key(nameMember);
    writer.Text(info.name);
  }
  writer.EndObject();
}

void ReadObject(JsonReader& reader, const ClassInfo& info, void* object) {
  // The envelope is optional: it is opened only if it names exactly this class. Otherwise the
  // members are expected directly in the next object.
  if (envelope(reader) != &info) return readMembers(reader, info, object);
  openEnvelope(reader);
  readMembers(reader, info, object);
  closeEnvelope(reader);
}

ObjectPtr MakeMessage(JsonReader& reader) {
  const ClassInfo* info = envelope(reader);
  if (!info) return nullptr;
  ObjectPtr message = create(reader, *info);
  ReadObject(reader, *info, whole(message));
  return message;
}

ObjectPtr MakeObject(JsonReader& reader, const ClassInfo& info) {
  const ClassInfo* sent = envelope(reader);
  // An envelope of a suitable class takes priority over a hint. One that names an unrelated class
  // is ignored, and its object is read as members of the expected class.
  if (sent && sent->DerivesFrom(info)) return MakeMessage(reader);

  const ClassInfo* actual = &info;
  if (!sent && info.kind == ClassKind::Hinted) {
    std::string_view hint;
    if (!reader.FindText(nameMember, hint)) {
      reader.Fail(
          fmt::format("Failed to analyze {}: Type indicates that it has a type hinting field, but we couldn't find it!",
                      info.name));
    }
    const ClassInfo* hinted = classes::FindHinted(hint);
    if (!hinted) reader.Fail(fmt::format("Failed to analyze {}: Hinted Type {} was not found!", info.name, hint));
    // A known hint outside the expected class's family is not an error; the expected class itself
    // is created then.
    if (hinted->DerivesFrom(info)) actual = hinted;
  }
  ObjectPtr object = create(reader, *actual);
  // An envelope for this class would have been handled above, so the members can be read directly.
  readMembers(reader, *actual, whole(object));
  return object;
}

std::string JSON::URLEncode(std::string_view text) {
  // The percent sign is listed too, so encoding twice escapes twice: "a/b" becomes "a%2Fb", then
  // "a%252Fb". Characters outside the list are copied unchanged.
  constexpr std::string_view escaped = "!#$%&'()*+,/:;=?@[]";
  std::string result;
  for (char c : text) {
    if (escaped.find(c) == std::string_view::npos) {
      result.push_back(c);
    } else {
      result += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
  }
  return result;
}

}  // namespace foundation
