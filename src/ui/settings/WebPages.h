#pragma once

#include <string>

#include "engine/record/Record.h"

namespace hearth {

// Pages of the game on the web: content/settings/WebPages.xml.
struct WebPages {
    std::string terms, privacy;
    // Where players meet: the large network of the world, one for pictures, and the Russian one.
    std::string community, pictures, russianCommunity;
    std::string waysToPay;  // told in the community

    // With a click, in the player's browser.
    static void Open(std::string WebPages::* page);
};
BOOST_DESCRIBE_STRUCT(WebPages, (), (terms, privacy, community, pictures, russianCommunity, waysToPay))

}  // namespace hearth
