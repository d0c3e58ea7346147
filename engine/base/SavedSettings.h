/// Tells whether settings can be saved.
#pragma once

namespace engine {

/// Returns false if the last save has failed, for example because the disk is full. The program tries again every few
/// seconds.
bool CanSaveSettings();

} // namespace engine
