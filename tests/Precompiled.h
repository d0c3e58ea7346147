/// Headers that nearly every test needs.
#pragma once

#include "engine/Precompiled.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
