#include "ui/settings/WebPages.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Device.h"

namespace hearth {

HEARTHFOLD_SETTINGS(WebPages)

void WebPages::Open(std::string WebPages::* page) {
    // The caller names the page by member pointer, such as &WebPages::terms, and its address is
    // read from the settings at the click.
    Sounds::Get().Play("Click");
    Device::Get().OpenLink(LoadSettings<WebPages>().*page);
}

}  // namespace hearth
