#pragma once

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <boost/json/value.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/network.h"

// Functions to read and write messages. They throw std::invalid_argument with a sentence if something is missing or has
// the wrong type.
namespace standin {

const json::value& Member(const json::value& object, std::string_view name);
std::string TextIn(const json::value& object, std::string_view name);
int NumberIn(const json::value& object, std::string_view name);
// These return an empty text, an empty map or false if the member doesn't exist.
std::string OptionalTextIn(const json::value& object, std::string_view name);
Texts TextsIn(const json::value& object, std::string_view name);
bool FlagIn(const json::value& object, std::string_view name);

json::value ToJson(const Texts& texts);
// Returns a JSON array. The items are JSON text already.
json::value ListOf(const std::vector<std::string>& items);
// Returns {"name": name, "value": body} as JSON text.
std::string Envelope(std::string_view name, const json::value& body);

// The fields of a form, or of the query in an address, unescaped.
Texts FormFields(std::string_view form);
Texts QueryOf(const TestRequest& request);
std::string Field(const Texts& fields, const std::string& name);
int NumberField(const Texts& fields, const std::string& name);

TestAnswer JsonAnswer(std::string text, int status = 200);
// With the body {"message": text}.
Refusal RefusalSaying(int status, std::string_view text);

// Adds the time and the author to a line of chat. Clients aren't trusted to set them.
json::value& Stamped(json::value& line, std::string_view author);

// Milliseconds since 1970.
std::int64_t Now();

}  // namespace standin
