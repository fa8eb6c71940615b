// JSON values in tests: shown as their text, and read without a word where a test would fail anyway.
#pragma once
#include <ostream>

#include "base/json.h"

namespace tuft {

inline std::ostream& operator<<(std::ostream& out, const Json& value) { return out << json_text(value); }
inline std::string text_of(const Json& value) { return value.text() ? *value.text() : json_text(value); }

}  // namespace tuft
