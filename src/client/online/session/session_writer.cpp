#include "client/online/session/session_writer.h"

#include <memory>

#include "foundation/json/json.h"

namespace client::online {

void ISessionWriter::WriteSimpleMessage(std::string name) { Write(std::make_shared<SimpleMessage>(std::move(name))); }

// A member that is absent would be left out, and this one has to stand there.
constexpr MemberInfo nullValue{"value",
                               [](JsonWriter& writer, std::string_view name, const void*) {
                                 writer.Key(name);
                                 writer.Null();
                               },
                               [](JsonReader& reader, void*) { reader.Skip(); }};

DESCRIBE(SimpleMessage, void, MEMBER(name, "name"), nullValue)

}  // namespace client::online
