#pragma once

#include "data/model/GridItem.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;
class Image;
class Text;

// Asks before something valuable is sold.
class SellDialog : public Component {
    BOOST_DESCRIBE_CLASS(SellDialog, (Component), (confirm, cancel, image, title, sellPrice, contents), (), ())

public:
    Ref<Button> confirm, cancel;
    Ref<Image> image;
    Ref<Text> title, sellPrice;
    Ref<Text> contents;  // of a bench

    void Init(Callback<void(int uid)> onConfirm);
    void Show(const GridItem& item);
    void Close();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int uid_ = -1;  // of what it asks about
};

}  // namespace hearth
