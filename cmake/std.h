// The precompiled header of the whole game: the parts of the standard library that nearly every file uses.
#pragma once
#include <cstddef>  // defines the macro below
// Leaves the elliptic integrals and Bessel functions out of <cmath>. The game uses none of them, and they would be
// compiled again for each of 500 files.
#undef _GLIBCXX_USE_STD_SPEC_FUNCS
#include <algorithm>
#include <array>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>
