#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "foundation/foundation.h"

namespace foundation {

class ClassInfo;
class JsonReader;
class JsonWriter;

// The base class of everything that is sent or stored, and created again by the name of its class.
class Object {
 public:
  virtual ~Object() = default;
  virtual const ClassInfo& Class() const = 0;
  // Returns a text for logs. This is the name of the class, unless a subclass has more to say.
  virtual std::string ToString() const;
};
using ObjectPtr = std::shared_ptr<Object>;

// The JSON format of a class's objects. Subclasses inherit it.
enum class ClassKind {
  Plain,    // {members}
  Message,  // {"name": class, "value": {members}}
  Hinted,   // {members, "name": class}; if the base class is expected, the name says which subclass to create
};

// One member of a class: its name in JSON, and how it is written and read. A member whose value is absent is left out.
//
// An operation is a member, too. It is never written, and reading it calls a function with the next value.
struct MemberInfo {
  std::string_view name;
  void (*write)(JsonWriter&, std::string_view name, const void* object);
  void (*read)(JsonReader&, void* object);
  bool isOperation = false;
};

// Describes a class at run time. There is one such object for each described class, created on first use; the macros at
// the end of this file declare and define it.
class ClassInfo {
 public:
  std::string_view name;
  const std::type_info* type;
  const ClassInfo* base = nullptr;  // the described class that this one derives from, or nullptr
  ClassKind kind = ClassKind::Plain;
  // Creates an object. This is nullptr for abstract classes, and for classes that aren't derived from Object.
  ObjectPtr (*create)() = nullptr;

  bool DerivesFrom(const ClassInfo& other) const;

  // Writes the members into the current JSON object, those of the base class first.
  void WriteMembers(JsonWriter& writer, const void* object) const;
  // Reads the next value into the member with this name. If there is no such member, returns false and reads nothing.
  bool ReadMember(JsonReader& reader, std::string_view member, void* object) const {
    return read(reader, member, object, false);
  }
  // Calls the function that OPERATION() has registered under this name, with the next value. If there is no such
  // function, returns false and reads nothing.
  bool Call(JsonReader& reader, std::string_view operation, void* object) const {
    return read(reader, operation, object, true);
  }
  const MemberInfo* FindMember(std::string_view member) const;
  // Like `FindMember(member)`, for callers that read or write the member themselves. If the member belongs to a base
  // class, `object` is changed to point to the part of the object that has the type of this base class.
  const MemberInfo* FindMember(std::string_view member, void*& object) const;

  template <class T, class Base>
  static ClassInfo Make(std::string_view name, std::initializer_list<MemberInfo> members, ClassKind kind);

 private:
  bool read(JsonReader& reader, std::string_view member, void* object, bool operation) const;

  void* (*toBase)(void* object) = nullptr;
  std::vector<MemberInfo> members;
};

// A class that carries a description of its own, not only one it inherits.
template <class T>
concept Described = std::same_as<typename T::DescribedClass, T>;

template <class T, class Base>
ClassInfo ClassInfo::Make(std::string_view name, std::initializer_list<MemberInfo> members, ClassKind kind) {
  ClassInfo info;
  info.name = name;
  info.type = &typeid(T);
  info.members = members;
  info.kind = kind;
  if constexpr (Described<Base>) {
    info.base = &Base::Description();
    info.toBase = [](void* object) -> void* { return static_cast<Base*>(static_cast<T*>(object)); };
    if (kind == ClassKind::Plain) info.kind = info.base->kind;
  }
  if constexpr (std::is_base_of_v<Object, T> && std::is_default_constructible_v<T>) {
    info.create = []() -> ObjectPtr { return std::make_shared<T>(); };
  }
  return info;
}

// To describe a class, put one of these macros into it: DESCRIBED if the class derives from Object, else RECORD.
// DESCRIBED also overrides Class(), which returns the description of an object's actual class.
#define RECORD(Type)           \
  using DescribedClass = Type; \
  static const ::foundation::ClassInfo& Description()
#define DESCRIBED(Type) \
  RECORD(Type);         \
  const ::foundation::ClassInfo& Class() const override

// These macros belong in a source file that includes json.h, and list the members of the class. The names in quotes are
// used in JSON. They must not change, because other programs rely on them. The names of the fields can be changed.
//
//   DESCRIBE(EntityMoved, GameMessage,
//            MEMBER(entityID, "entityID"),
//            MEMBER(destination, "destinationID"))
//
// The base is `void` for a class without a described base class.
#define DESCRIBE_RECORD_AS(Kind, Type, Base, ...)                                                                      \
  const ::foundation::ClassInfo& Type::Description() {                                                                 \
    using Self = Type;                                                                                                 \
    static const ::foundation::ClassInfo info = ::foundation::ClassInfo::Make<Self, Base>(#Type, {__VA_ARGS__}, Kind); \
    return info;                                                                                                       \
  }
#define DESCRIBE_RECORD(Type, Base, ...) \
  DESCRIBE_RECORD_AS(::foundation::ClassKind::Plain, Type, Base __VA_OPT__(, ) __VA_ARGS__)
#define DESCRIBE_AS(Kind, Type, Base, ...)                        \
  DESCRIBE_RECORD_AS(Kind, Type, Base __VA_OPT__(, ) __VA_ARGS__) \
  const ::foundation::ClassInfo& Type::Class() const { return Description(); }
#define DESCRIBE(Type, Base, ...) DESCRIBE_AS(::foundation::ClassKind::Plain, Type, Base __VA_OPT__(, ) __VA_ARGS__)
#define MEMBER(field, jsonName) ::foundation::MemberOf<Self, &Self::field>(jsonName)
// A value that is read and written through functions.
#define PROPERTY(Get, Set, jsonName) ::foundation::PropertyOf<Self, &Self::Get, &Self::Set>(jsonName)
// A function, with one parameter or none, that can be called by its name.
#define OPERATION(Function, jsonName) ::foundation::OperationOf<Self, &Self::Function>(jsonName)

}  // namespace foundation
