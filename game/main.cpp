#include "engine/base/Log.h"

int main() { engine::LogInfo("RVX"); }
