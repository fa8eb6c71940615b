// Makes failing tests show JSON values as text.
#pragma once
#include <ostream>

#include "base/json.h"

namespace tuft {

inline std::ostream& operator<<(std::ostream& out, const Json& value) { return out << json_text(value); }

}  // namespace tuft
