// JSON values, for the three places where data has no type of its own: the save file, page parameters and the outside driver.
// To look inside a value, include <nlohmann/json.hpp> in the .cpp file.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

namespace tuft {

using Json = nlohmann::ordered_json;  // keeps the order of keys

// Null where the text is no JSON. What is nested deeper than 200 levels, and a number too large for a double, becomes null by itself.
Json parse_json(std::string_view text);

// Compact text: whole numbers below 2^53 without a point, what is no number as null.
std::string json_text(const Json& value);

// ---- Reading a value whose kind isn't certain. Texts that spell a number count as that number, yes as 1, no as 0.

double num_u(const Json& value);                      // NaN for null and for what isn't a number
double n0(const Json& value);                         // 0 instead
bool truthy(const Json& value);                       // all but null, no, 0 and the empty text
std::optional<int64_t> as_whole(const Json& value);   // whole numbers only, also written as 4.0

}  // namespace tuft
