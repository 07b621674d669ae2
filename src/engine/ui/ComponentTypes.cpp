/*
 * Lists by hand the records and components of the interface that layouts can name. A new component
 * needs both its include above and its line below.
 */
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/Cover.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LineLayoutGroup.h"
#include "engine/ui/Outline.h"
#include "engine/ui/PressBounce.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Shade.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/SnapScrollView.h"
#include "engine/ui/Term.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggleGroup.h"
#include "engine/ui/TweenPlayer.h"

// What layouts may use of the interface. Together, because each file that describes components takes long to compile.
namespace hearth {

// Control describes a field of each of the first two types, which is how a layout gives a control
// its colours and sprites.
IMPLEMENT_RECORD(ControlColors)
IMPLEMENT_RECORD(ControlSprites)
IMPLEMENT_RECORD(Padding)

HEARTHFOLD_COMPONENT(Button);
// The lines are in alphabetical order. Bases such as Control and Graphic have none, because
// layouts use the classes derived from them.
HEARTHFOLD_COMPONENT(Canvas);
HEARTHFOLD_COMPONENT(CanvasGroup);
HEARTHFOLD_COMPONENT(ContentSizeFitter);
HEARTHFOLD_COMPONENT(Cover);
HEARTHFOLD_COMPONENT(GridLayoutGroup);
// This class and VerticalLayoutGroup have no include of the same name, unlike the others here.
HEARTHFOLD_COMPONENT(HorizontalLayoutGroup);
HEARTHFOLD_COMPONENT(Image);
HEARTHFOLD_COMPONENT(LayoutElement);
HEARTHFOLD_COMPONENT(Outline);
HEARTHFOLD_COMPONENT(PressBounce);
HEARTHFOLD_COMPONENT(RectMask);
HEARTHFOLD_COMPONENT(ScrollView);
HEARTHFOLD_COMPONENT(Shade);
HEARTHFOLD_COMPONENT(Shadow);
HEARTHFOLD_COMPONENT(SnapScrollView);
HEARTHFOLD_COMPONENT(Term);
HEARTHFOLD_COMPONENT(Text);
HEARTHFOLD_COMPONENT(TextField);
HEARTHFOLD_COMPONENT(Toggle);
HEARTHFOLD_COMPONENT(ToggleGroup);
HEARTHFOLD_COMPONENT(TweenPlayer);
HEARTHFOLD_COMPONENT(VerticalLayoutGroup);

}  // namespace hearth
