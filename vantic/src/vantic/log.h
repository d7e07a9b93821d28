// How the layer's files write to the log. Each has a LOG_SOURCE: its module's path, as the log shows it.
#pragma once

#include "vantic/os.h"

/// Logs a message under the name of the function that it stands in.
#define LOG(level, ...) LOG_AS(__func__, level, __VA_ARGS__)
/// Logs a helper's message under the name of the call that it works for.
#define LOG_AS(function, level, ...) vantic_log(level, LOG_SOURCE, __LINE__, function, __VA_ARGS__)
