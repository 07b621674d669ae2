#pragma once

#include <string>
#include <utility>
#include <vector>

#include "server/core/Content.h"

namespace hearth::server {

// The fields that nobody could play by, each as "levels[9].rewards" and what is wrong with it. Every text is read here
// once, so that no player ever meets one that can't be.
std::vector<std::pair<std::string, std::string>> FindSlips(const Content& content);

}  // namespace hearth::server
