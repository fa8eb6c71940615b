// Parsed once for all tests.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "std.h"
