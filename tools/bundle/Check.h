/// Checks a bundle before it is published.
#pragma once

#include <string>

/// Loads everything in the bundle as the game would, including the notes, events and conversations of stages. Logs each
/// problem with its place. Returns false if there are errors. Warnings are for parts that the game leaves out.
bool CheckBundle(const std::string& file);
