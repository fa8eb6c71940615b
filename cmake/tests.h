// The precompiled header of all tests.
#pragma once
#include "std.h"

#include <gtest/gtest.h>

#include <filesystem>
