#pragma once

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <boost/json/value.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/network.h"

// How the services read and write. What isn't there, or is of another kind, throws std::invalid_argument with a
// sentence.
namespace standin {

const json::value& Member(const json::value& object, std::string_view name);
std::string TextIn(const json::value& object, std::string_view name);
int NumberIn(const json::value& object, std::string_view name);
// These may be left out, and are empty then.
std::string OptionalTextIn(const json::value& object, std::string_view name);
Texts TextsIn(const json::value& object, std::string_view name);
bool FlagIn(const json::value& object, std::string_view name);

json::value ToJson(const Texts& texts);
// A list of what is JSON text already.
json::value ListOf(const std::vector<std::string>& items);
// {"name": name, "value": body}
std::string Envelope(std::string_view name, const json::value& body);

// The fields of a form, or of the query in an address, unescaped.
Texts FormFields(std::string_view form);
Texts QueryOf(const TestRequest& request);
std::string Field(const Texts& fields, const std::string& name);
int NumberField(const Texts& fields, const std::string& name);

TestAnswer JsonAnswer(std::string text, int status = 200);
// With the body {"message": text}.
Refusal RefusalSaying(int status, std::string_view text);

// Puts time and author under a line of chat: those are not for a client to say.
json::value& Stamped(json::value& line, std::string_view author);

// Milliseconds since 1970.
std::int64_t Now();

}  // namespace standin
