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

// Whatever is sent, stored or read back by the name of its class.
class Object {
 public:
  virtual ~Object() = default;
  virtual const ClassInfo& Class() const = 0;
  // How the object shows in logs: the name of its class, unless it has more to tell.
  virtual std::string ToString() const;
};
using ObjectPtr = std::shared_ptr<Object>;

// How objects of a class stand in JSON. Subclasses inherit it.
enum class ClassKind {
  Plain,    // {members}
  Message,  // {"name": class, "value": {members}}
  Hinted,   // {members, "name": class}: a reader that knows only the base class learns which one it is
};

// One member of a class: its name in JSON, and how it is written and read. A member whose value is absent is left out.
//
// An operation is a member, too: it is never written, and reading one calls it with the value that comes next.
struct MemberInfo {
  std::string_view name;
  void (*write)(JsonWriter&, std::string_view name, const void* object);
  void (*read)(JsonReader&, void* object);
  bool isOperation = false;
};

// What the program knows of a class at run time. There is one for each class, made on first use; the macros at the end
// of this file declare and define it.
class ClassInfo {
 public:
  std::string_view name;
  const std::type_info* type;
  const ClassInfo* base = nullptr;  // none, or the described class that this one derives from
  ClassKind kind = ClassKind::Plain;
  // A new object, as the shared pointer to it that readers hand out; none for an abstract class.
  ObjectPtr (*create)() = nullptr;

  bool DerivesFrom(const ClassInfo& other) const;

  // Writes the members as the inside of an object that has begun, those of the base first.
  void WriteMembers(JsonWriter& writer, const void* object) const;
  // Reads the value that comes next into the member of that name; answers false, and takes nothing, when there is none.
  bool ReadMember(JsonReader& reader, std::string_view member, void* object) const {
    return read(reader, member, object, false);
  }
  // Calls the operation of that name with the value that comes next; answers false, and takes nothing, when there is
  // none.
  bool Call(JsonReader& reader, std::string_view operation, void* object) const {
    return read(reader, operation, object, true);
  }
  const MemberInfo* FindMember(std::string_view member) const;
  // The same, to write and read it again and again: `object` then points to the part of it that the member belongs to.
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

// In the class. RECORD for a plain value; DESCRIBED for an Object, whose class is found at run time.
#define RECORD(Type)           \
  using DescribedClass = Type; \
  static const ::foundation::ClassInfo& Description()
#define DESCRIBED(Type) \
  RECORD(Type);         \
  const ::foundation::ClassInfo& Class() const override

// In a source file, which includes json.h: the table of the class's members. A member travels under the name that the
// table gives, which others rely on; the name of the field is free.
//
//   DESCRIBE(EntityMoved, GameMessage,
//            MEMBER(entityID, "entityID"),
//            MEMBER(destination, "destinationID"))
//
// The base is `void` for a class without a described one.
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
