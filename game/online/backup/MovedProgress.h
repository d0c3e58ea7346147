/// After a backup a device begins anew. What is won then has to join what lies on the server, which only keeps the
/// larger of two numbers: so the device remembers what it has moved there of all that adds up, and sends both together.
#pragma once

#include "game/data/BackupData.h"

namespace rvx {

/// The value here, together with what was moved.
std::string WithMoved(std::string_view key, std::string_view here);
/// The server has it, and this device has nothing of it any more.
void RememberMoved(const BackupData& sent);
/// It is here again: the backup of this device comes back.
void TakeBackMoved();
/// After any restore. What comes from another device may have come from here before, and would count once more with
/// each way to and fro.
void ForgetMoved();

/// Of lists, what either has; of weeks that were left half way, the further one; of days, the later one.
std::string Joined(std::string_view key, std::string_view before, std::string_view after);

} // namespace rvx
