/// Whether what is stored reaches the disk.
#pragma once

namespace engine {

/// False from a failed save of settings on, until one succeeds: the disk is full, or nothing may be written there.
/// Unsaved values are tried again every few seconds.
bool CanSaveSettings();

} // namespace engine
