/*
 * Declares a dialog that is wired once by Init and filled anew by each Show; it keeps no item, so
 * the handler must know what is being sold.
 */
#pragma once

#include "data/resources/ItemResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;
class Image;
class Text;

// Asks before something valuable is sold.
class SellDialog : public Component {
    BOOST_DESCRIBE_CLASS(SellDialog, (Component), (confirm, cancel, image, title, sellPrice), (), ())

public:
    Ref<Button> confirm, cancel;
    Ref<Image> image;
    Ref<Text> title, sellPrice;

    void Init(Action onConfirm);
    void Show(const ItemResource& item);

private:
    void Close();
};

}  // namespace hearth
