#pragma once

#include <algorithm>
#include <string>

namespace hearth {

// An address as logs and reports may show it: the path of a private server begins with its key.
inline std::string ShownUrl(std::string url) {
    constexpr std::size_t shortestKey = 32;
    const std::size_t host = url.find("://"), begin = host == url.npos ? host : url.find('/', host + 3);
    if (begin == url.npos) return url;
    const std::size_t end = std::min(url.find('/', begin + 1), url.size());
    if (end - begin > shortestKey) url.replace(begin + 1, end - begin - 1, "***");
    return url;
}

}  // namespace hearth
