/// After a backup, a device starts from the beginning. The server only keeps the larger of two numbers, so what the
/// player wins afterwards would be lost in the next backup. Therefore the device remembers the numbers and lists that
/// it has moved to the server, and sends them together with the new ones.
#pragma once

#include "game/data/BackupData.h"

namespace rvx {

/// Returns the value of this device, combined with the one that was moved.
std::string WithMoved(std::string_view key, std::string_view here);
/// Remembers a value that is now on the server and was deleted here.
void RememberMoved(const BackupData& sent);
/// Adds the remembered numbers to the values of this device. Called when the backup of this device is restored.
void TakeBackMoved();
/// Deletes the remembered values. Called on each restore, because a backup from another device may contain values that
/// came from here. They would be counted again each time that progress is moved.
void ForgetMoved();

/// Combines two values. Lists get the entries of both. Of two unfinished weeks, the further one stays, and of two days
/// the later one. Otherwise returns `after`.
std::string Joined(std::string_view key, std::string_view before, std::string_view after);

} // namespace rvx
