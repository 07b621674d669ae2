/*
 * Fills in the marker of a test server with the server's name, the platform and the build, and the
 * player's number separately. On any other server TryShow leaves at once and the object stays as
 * it was.
 */
#include "ui/widgets/TestMarker.h"

#include <algorithm>

#include "core/GameSettings.h"
#include "core/RuntimeConfig.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TestMarker);

namespace {

std::string UpperCase(std::string text) {
    // Only the letters a to z change; other bytes, such as parts of UTF-8 letters, stay as they
    // are.
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c; });
    return text;
}

}  // namespace

void TestMarker::TryShow() {
    const hearth::MainServer& server = GameSettings::MainServer;
    if (!server.IsTest()) return;
    Object().SetActive(true);
    // A server without a name reads "CUSTOM SERVER".
    text->SetText(UpperCase(server.Name.empty() ? "Custom" : server.Name) + " SERVER");
    platformText->SetText(UpperCase(Device::Get().Platform()));
    buildNumberText->SetText(Format("b:{0} h:{1} v:{2}", RuntimeConfig::Branch(), RuntimeConfig::CommitHash(),
                                    Device::Get().ApplicationVersion()));
}

void TestMarker::InitId(int id) {
    profileID->SetText(Format("ID: {0}", id));
}

}  // namespace hearth
