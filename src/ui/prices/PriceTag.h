#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Image;
class Sprite;
class Text;

// What something costs, on the plate of a button: "15" with a crystal, "Watch", "Free", "4.99 $". What it lies on takes
// the tap.
class PriceTag : public Component {
    BOOST_DESCRIBE_CLASS(PriceTag, (Component), (), (), (plate_, icon_, label_))

public:
    void Show(AssetKind kind, int count);
    // In the store's words, or any others; perhaps with a picture.
    void ShowText(const std::string& text, const Ref<Sprite>& icon = nullptr);
    // Grey while it can't be had.
    void SetAwake(bool isAwake);

private:
    Ref<Image> plate_, icon_;
    Ref<Text> label_;
};

}  // namespace hearth
