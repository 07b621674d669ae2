#pragma once

#include <unistd.h>

#include <fstream>

namespace hearth {

// What the program has in the machine's memory.
inline double MegabytesNow() {
    std::size_t all = 0, present = 0;
    std::ifstream("/proc/self/statm") >> all >> present;
    return static_cast<double>(present) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

}  // namespace hearth
