// Parsed once for every room: the parts of the standard library that nearly every file uses.
#pragma once
#include <cstddef>
// The library's elliptic integrals and Bessel functions, which no game needs, would be compiled anew in each of 500 files.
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
