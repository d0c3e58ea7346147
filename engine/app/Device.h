/// What the program tells of itself and of the machine it runs on.
#pragma once

#include <cstdint>
#include <string>

namespace engine::Device {

/// Random, made at the first start. Deleting all settings does not change it.
const std::string& Id();
/// Of the program, as stores and servers know it.
constexpr const char* ApplicationId = "rvx.game";

/// Values can be tuned for a model. Tests and testers set another one.
const std::string& Model();
void SetModel(std::string model);

/// The user's language as two letters, "en" when it is unknown.
std::string Language();

/// Of the whole machine, in bytes.
struct Memory {
    int64_t total = 0, available = 0;
};
Memory ReadMemory();

} // namespace engine::Device
