#include "client/online/session/session_writer.h"

#include <memory>

#include "foundation/json/json.h"

namespace client::online {

void ISessionWriter::WriteSimpleMessage(std::string name) { Write(std::make_shared<SimpleMessage>(std::move(name))); }

// Always writes null. An ordinary member without a value would be left out, but a SimpleMessage must have this one.
constexpr MemberInfo nullValue{"value",
                               [](JsonWriter& writer, std::string_view name, const void*) {
                                 writer.Key(name);
                                 writer.Null();
                               },
                               [](JsonReader& reader, void*) { reader.Skip(); }};

DESCRIBE(SimpleMessage, void, MEMBER(name, "name"), nullValue)

}  // namespace client::online
