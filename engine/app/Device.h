/// Identifies this installation, and describes the machine that it runs on.
#pragma once

#include <cstdint>
#include <string>

namespace engine::Device {

/// Returns a random id that is created at the first start. It has a file of its own, so it stays the same when all
/// settings are deleted.
const std::string& Id();
/// The id of the program for app stores and servers.
constexpr const char* ApplicationId = "rvx.game";

/// The model of the machine. Configuration values can differ between models. Tests set another model.
const std::string& Model();
void SetModel(std::string model);

/// Returns the user's language as two letters, or "en" if it is unknown.
std::string Language();

/// The memory of the whole machine, in bytes.
struct Memory {
    int64_t total = 0, available = 0;
};
Memory ReadMemory();

} // namespace engine::Device
