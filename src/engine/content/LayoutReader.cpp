/*
 * Turns the elements of one layout file into a tree of scene objects. Read runs two passes: Make,
 * MakeInside and MakeComponent walk the elements, create objects and queue a Part for each element
 * that has fields to set; Fill then works through that queue in order. Names are resolved by
 * FindBelow (downwards) and FindAround (outwards from from_), which Point and Bind use for
 * references and handlers. Mistakes go to the file's report, while incomplete_, faultyPieces_ and
 * lacksNames_ remember what is damaged, so that one mistake is not followed by a row of others
 * that it caused.
 */
#include "engine/content/LayoutReader.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <set>

#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/content/Instantiate.h"
#include "engine/ui/Image.h"

namespace hearth {

namespace {

// Begins the name of a child element that stands for a component of the object around it, as in
// with.Image.
constexpr std::string_view With = "with.";

// The first of the object's components that has such a field, or only that one.
ValueReader::Place FindField(const SceneObject& object, const Component* only, std::string_view name) {
    // Components are asked in their order on the object, so when two have a field of the same name
    // the earlier one gets it. A Place without a type means that none has it.
    for (const auto& component : object.Components()) {
        if (only && component.get() != only) continue;
        const ComponentType* type = ComponentType::Of(*component);
        const ValueReader::Place place = ValueReader::Find(type->fields(), type->address(*component), name);
        if (place.type) return place;
    }
    return {};
}

Component* FindComponent(const SceneObject& object, std::string_view typeName) {
    for (const auto& component : object.Components())
        if (ComponentType::Of(*component)->name == typeName) return component.get();
    return nullptr;
}

std::vector<std::string_view> ComponentNames() {
    std::vector<std::string_view> names;
    for (const ComponentType* type : ComponentType::All()) names.push_back(type->name);
    return names;
}

std::string NoField(std::string_view name, const SceneObject& object, const Component* only) {
    std::vector<std::string_view> known;
    if (!only)
        known = {"name",  "active",  "layer", "at",       "size",    "anchor",
                 "pivot", "stretch", "scale", "rotation", "enabled", "template"};
    std::string owners;
    for (const auto& component : object.Components()) {
        if (only && component.get() != only) continue;
        const ComponentType* type = ComponentType::Of(*component);
        // Collects the fields the search went through, so the suggestion offers only names that
        // would have worked here.
        for (const RecordType::Field& field : type->fields().fields) known.push_back(field.name);
        owners += (owners.empty() ? "" : " and ") + std::string(type->name);
    }
    return (owners.empty() ? "an object without components has" : owners + " has") + " no field " + Quoted(name) +
           Suggestion(name, known);
}

// What stands at a path of names: nothing is meant when there are none or several.
struct Found {
    SceneObject* object = nullptr;  // when it is the only one
    int count = 0;
};

// Below this object, which itself counts too. The first name may lie at any depth; the highest one counts.
Found FindBelow(SceneObject& top, std::string_view path) {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    Found found;
    // Goes down level by level and stops after the first level with a match. If the top itself
    // fits, nothing below it is looked at. Two children called Icon on the same level give count 2
    // and no object, while an Icon deeper than a single higher one doesn't disturb it.
    for (std::vector<SceneObject*> level{&top}, next; !level.empty() && found.count == 0;
         level = std::exchange(next, {})) {
        for (SceneObject* object : level) {
            // For Top/Icon only Top is searched at any depth; Icon is then looked up from that
            // object with Find. A Top without such an Icon doesn't count, and the search goes on.
            SceneObject* match = object->Name() != first ? nullptr
                                 : slash == path.npos    ? object
                                                         : object->Find(path.substr(slash + 1)).Get();
            if (match) found.object = ++found.count == 1 ? match : nullptr;
            for (const auto& child : object->Children()) next.push_back(child.get());
        }
    }
    return found;
}

// The nearest one: below the object that refers to it, then below its parent, and so on up to the root.
Found FindAround(SceneObject* from, const SceneObject* root, std::string_view path) {
    Found found;
    // Each step outwards searches the whole subtree again, including the part already seen. It
    // also stops when several were found, so a nearer ambiguity is not settled by a single match
    // farther out. The root is the last scope, which keeps objects outside this layout out of
    // reach.
    for (SceneObject* scope = from; scope && found.count == 0; scope = scope == root ? nullptr : scope->Parent())
        found = FindBelow(*scope, path);
    return found;
}

// An object or a component; fields begin with a small letter.
bool StandsForItself(std::string_view element) {
    // The name must not be empty, since its first character is read. Text nodes have no name, so
    // callers check for an element first.
    return element.starts_with(With) || std::isupper(static_cast<unsigned char>(element[0]));
}

// Pictures and texts have a rectangle also where places of the world stand around them.
bool NeedsRect(std::string_view types) {
    // Whether a type is a picture or text shows only in an instance, so one is made for the test
    // and dropped again. Unknown types count as no here; MakeComponent reports them.
    return std::ranges::any_of(Split(types, '.'), [](std::string_view name) {
        const ComponentType* type = ComponentType::Find(name);
        return type && dynamic_cast<Graphic*>(type->make().get());
    });
}

// "top left", "wide bottom", "fill", "0.5,1", or two corners "0,0 1,0.5".
bool ReadAnchors(std::string_view text, Vector2& min, Vector2& max) {
    const std::vector<std::string_view> words = Split(Trim(text), ' ');
    // Numbers come first: "0.5,1" sets both corners to that point, "0,0 1,0.5" sets min to 0,0 and
    // max to 1,0.5. More than two words are refused.
    if (ReadValue(words[0], min)) {
        max = min;
        return words.size() == 1 || (words.size() == 2 && ReadValue(words[1], max));
    }
    struct Word {
        std::string_view name;
        float minX, maxX, minY, maxY;  // -1: says nothing of this direction
    };
    static constexpr Word known[] = {{"left", 0, 0, -1, -1},     {"right", 1, 1, -1, -1}, {"wide", 0, 1, -1, -1},
                                     {"bottom", -1, -1, 0, 0},   {"top", -1, -1, 1, 1},   {"tall", -1, -1, 0, 1},
                                     {"center", -1, -1, -1, -1}, {"fill", 0, 1, 0, 1}};
    // Begins in the middle, and each word changes only the directions it speaks of. "top left"
    // gives 0,1 for both corners; "wide bottom" gives min 0,0 and max 1,0; "top" alone leaves x at
    // 0.5. "center" changes nothing, and of two words for the same direction the later one counts.
    min = max = {0.5f, 0.5f};
    for (const std::string_view name : words) {
        const auto word =
            std::find_if(std::begin(known), std::end(known), [&](const Word& w) { return w.name == name; });
        if (word == std::end(known)) return false;
        if (word->minX >= 0) min.x = word->minX, max.x = word->maxX;
        if (word->minY >= 0) min.y = word->minY, max.y = word->maxY;
    }
    return true;
}

// One number for all sides, or left, bottom, right and top.
bool ReadMargins(std::string_view text, std::array<float, 4>& margins) {
    const std::vector<std::string_view> words = Split(text, ',');
    if (words.size() != 1 && words.size() != 4) return false;
    for (std::size_t i = 0; i < 4; ++i) {
        // "10" is read for all four sides, "1,2,3,4" one by one; two or three numbers were refused
        // above.
        const std::optional<float> number = ParseFloat(words[words.size() == 1 ? 0 : i]);
        if (!number) return false;
        margins[i] = *number;
    }
    return true;
}

}  // namespace

Ref<SceneObject> LayoutReader::Read(std::string name) {
    const pugi::xml_node element = file_.Root();
    if (!element) return nullptr;
    Make(element, nullptr, std::move(name));
    // An object's own element comes before those inside it, so a Part element has the last word
    // over an attribute like Title.text on the element around it. The builder is left only when
    // the last field is filled.
    for (const Part& part : parts_) Fill(part);
    builder_.Leave();
    return root_;
}

void LayoutReader::Make(pugi::xml_node element, SceneObject* parent, std::string defaultName) {
    SceneObject* object = nullptr;
    bool isFaulty = false;
    if (const pugi::xml_attribute name = element.attribute("template")) {
        const Piece original = findTemplate_(name.value());
        // A missing layout and a faulty one both mark the object, but only the missing one is
        // reported here, since the faults of the other are told already.
        isFaulty = original.isFaulty || !original.tree;
        lacksNames_ = lacksNames_ || original.isFaulty;
        if (original.tree) {
            object = &CopyInto(builder_, *original.tree, parent);
            FindOwners(element, *object);
        } else if (!original.isFaulty) {
            file_.Report(element, name, "there is no layout " + Quoted(name.value()) + ", or it contains itself");
        }
    }
    // Only a copy that is the root takes the layout's name; deeper ones keep the name they were
    // copied with, unless the element has a name attribute.
    if (object && !parent) object->SetName(defaultName);
    // Also reached when the template could not be had: a plain object takes its place, so that the
    // elements inside still have a parent and get checked.
    if (!object) {
        // A root has a rectangle unless told otherwise, and a child follows its parent. The rect
        // attribute overrules that, but a picture or text gets its rectangle even with rect set to
        // false.
        bool hasRect = !parent || parent->GetTransform().AsRect();
        if (const pugi::xml_attribute rect = element.attribute("rect"))
            ReadAttribute(TypeOf<bool>(), &hasRect, element, rect);
        object = &builder_.Make(std::move(defaultName), parent, hasRect || NeedsRect(element.name()), true);
    }
    if (!parent) root_ = object;
    if (isFaulty) faultyPieces_.insert(object);
    if (const pugi::xml_attribute name = element.attribute("name")) object->SetName(name.value());
    // An element called Image.Button makes one object with both components. Object is the name for
    // one without any.
    for (const std::string_view typeName : Split(element.name(), '.'))
        if (typeName != "Object") MakeComponent(element, typeName, *object);
    const bool hasSize = element.attribute("template") || element.attribute("size") || element.attribute("stretch");
    // Queued before the elements inside are visited, which gives the order that Read fills in.
    parts_.push_back({element, object, nullptr, !hasSize});
    MakeInside(element, *object);
}

// Whose fields attributes like Title.text mean. Looked up while the template stands alone: what this file puts into it
// may have the same names.
void LayoutReader::FindOwners(pugi::xml_node element, SceneObject& object) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string_view name = attribute.name();
        const std::size_t dot = name.find('.');
        if (dot == name.npos) continue;
        // Kept only when exactly one object fits. Otherwise FillAttribute searches again in the
        // finished tree, where an object from this file may be meant.
        if (SceneObject* owner = FindBelow(object, name.substr(0, dot)).object) owners_[attribute.hash_value()] = owner;
    }
}

void LayoutReader::MakeInside(pugi::xml_node element, SceneObject& object) {
    // All Part elements are resolved before anything is added. Visiting one may put new objects
    // into the tree, and a later Part could then find two objects of its name or the wrong one.
    std::vector<std::pair<pugi::xml_node, SceneObject*>> overridden;
    for (const pugi::xml_node part : element.children("Part")) {
        const std::string_view name = part.attribute("name").value();
        const Found found = FindBelow(object, name);
        if (found.object)
            overridden.emplace_back(part, found.object);
        else if (const std::string problem = Problem(name, found.count, object); !problem.empty())
            file_.Report(part, problem);
        // The objects inside a Part without a target are never made, so references to them would
        // fail too. From here on Problem keeps quiet about names that are not found.
        lacksNames_ = lacksNames_ || (!found.object && part.first_child());
    }
    for (const auto& [part, target] : overridden) {
        parts_.push_back({part, target});
        MakeInside(part, *target);
    }
    std::set<std::string_view> named;
    for (const pugi::xml_node child : element.children()) {
        const std::string_view name = child.name();
        if (child.type() != pugi::node_element) continue;
        if (name.starts_with(With)) {
            // The first with.Image means the Image that is already there, if any; a second one in
            // the same element adds another Image.
            const bool isAnother = !named.insert(name).second;
            if (Component* component = MakeComponent(child, name.substr(With.size()), object, isAnother))
                parts_.push_back({child, &object, component});
        } else if (name != "Part" && StandsForItself(name)) {
            Make(child, &object, child.name());
        }
    }
}

// The one that a template brought, or a new one.
Component* LayoutReader::MakeComponent(pugi::xml_node element, std::string_view typeName, SceneObject& object,
                                       bool isAnother) {
    const ComponentType* type = ComponentType::Find(typeName);
    if (!type) {
        file_.Report(element, "there is no component " + Quoted(typeName) + Suggestion(typeName, ComponentNames()));
        // Remembered so that the fields and handlers of the unknown component are not reported as
        // missing as well.
        incomplete_.insert(&object);
        return nullptr;
    }
    Component* there = isAnother ? nullptr : FindComponent(object, typeName);
    return there ? there : &builder_.Add(object, type->make());
}

void LayoutReader::Fill(const Part& part) {
    // Point and Bind are called from inside the value reading and get no object, so they take it
    // from here. It stays the element's object even when an attribute like Title.target fills a
    // field of another one: names are looked up from where they are written.
    from_ = part.object;
    const auto fill = [&](pugi::xml_attribute attribute) {
        // Looking up by name gives the first attribute of that name, so a second one differs from
        // it and is reported. Both are still filled.
        if (part.element.attribute(attribute.name()) != attribute)
            file_.Report(part.element, attribute, attribute.name() + std::string(" is set twice"));
        FillAttribute(part.element, attribute, attribute.name(), *part.object, part.component);
    };
    // Margins are kept by moving the pivot's place, so they come last.
    const pugi::xml_attribute stretch = part.element.attribute("stretch");
    for (const pugi::xml_attribute attribute : part.element.attributes())
        if (attribute != stretch) fill(attribute);
    if (stretch) fill(stretch);

    for (const pugi::xml_node child : part.element.children()) {
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata)
            file_.Report(part.element, "the text " + Quoted(Trim(child.value())) + " stands in no attribute");
        // Elements that stand for themselves were handled while the tree was made. Inside a with.
        // element each child is taken as a field of that component, whatever its first letter.
        if (child.type() != pugi::node_element || (!part.component && StandsForItself(child.name()))) continue;
        if (const Place place = FindField(*part.object, part.component, child.name()); place.type)
            ReadElement(*place.type, place.value, child);
        else if (!IsIncomplete(*part.object))
            file_.Report(child, NoField(child.name(), *part.object, part.component));
    }
    const Ref<Image> image = part.takesNativeSize ? part.object->Get<Image>() : nullptr;
    if (image && part.object->GetTransform().AsRect()) image->SetNativeSize();
}

void LayoutReader::FillAttribute(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name,
                                 SceneObject& object, Component* only) {
    // A name is tried in this order: what any object has, a field of a component, enabled, and
    // last an owner before a dot. Where only one component is meant, the first and last are left
    // out.
    if (!only && FillPlace(element, attribute, name, object)) return;
    if (const Place place = FindField(object, only, name); place.type)
        return ReadAttribute(*place.type, place.value, element, attribute);
    if (name == "enabled" && !object.Components().empty()) {
        // Without a named component, enabled means the object's first one. A component field that
        // is itself called enabled was found above and wins.
        Component& component = only ? *only : *object.Components().front();
        bool isEnabled = true;
        ReadAttribute(TypeOf<bool>(), &isEnabled, element, attribute);
        return component.SetEnabled(isEnabled);
    }
    // Splits at the first dot and calls itself with the rest. Title.Text.color goes to the object
    // Title, then to its component Text, then to the field color. A component of the object is
    // preferred to an object below of the same name.
    const std::size_t dot = name.find('.');
    if (only || dot == name.npos) {
        if (!IsIncomplete(object)) file_.Report(element, attribute, NoField(name, object, only));
        return;
    }
    const std::string_view owner = name.substr(0, dot), rest = name.substr(dot + 1);
    if (Component* component = FindComponent(object, owner))
        return FillAttribute(element, attribute, rest, object, component);
    // Taken out, not just read: the same attribute comes by here again for the rest of its name.
    // With Title.Icon.color, an entry left in place would give Title once more where Icon is
    // meant.
    const auto known = owners_.extract(attribute.hash_value());
    const Found below = known ? Found{known.mapped(), 1} : FindBelow(object, owner);
    if (below.object) return FillAttribute(element, attribute, rest, *below.object, nullptr);
    if (const std::string problem = Problem(owner, below.count, object); !problem.empty())
        file_.Report(element, attribute, problem);
}

bool LayoutReader::IsIncomplete(const SceneObject& object) const {
    // An unknown component affects its own object only, while a faulty piece affects everything
    // below it, hence the walk up the parents.
    if (incomplete_.contains(&object)) return true;
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (faultyPieces_.contains(above)) return true;
    return false;
}

std::string LayoutReader::Problem(std::string_view path, int found, const SceneObject& from) const {
    // Several matches are told in any case, because no other mistake explains them.
    if (found > 0) return "several objects are called " + Quoted(path) + ": name the one above it too, like Top/Icon";
    // For Top/Icon this looks for Top: if Top itself is incomplete, the missing Icon is put down
    // to that. While the tree is still being made from_ is null, and this finds nothing.
    const SceneObject* const above = FindAround(from_, root_, path.substr(0, path.find('/'))).object;
    if (lacksNames_ || IsIncomplete(from) || (above && IsIncomplete(*above))) return {};
    return "there is no object " + Quoted(path);
}

// What an object has without any component. False when the name means none of that.
bool LayoutReader::FillPlace(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name,
                             SceneObject& object) {
    Transform& transform = object.GetTransform();
    const std::string_view text = attribute.value();
    const std::optional<float> number = ParseFloat(text);
    // Make has already used these; true keeps them from being taken for unknown fields.
    if (name == "name" || name == "template" || name == "rect") return true;
    if (name == "active") {
        bool isActive = true;
        ReadAttribute(TypeOf<bool>(), &isActive, element, attribute);
        object.SetActive(isActive);
    } else if (name == "layer") {
        int layer = 0;
        ReadAttribute(TypeOf<int>(), &layer, element, attribute);
        object.SetLayer(layer);
    } else if (name == "at") {
        Vector3 position;
        Check(ReadValue(text, position), element, attribute, "a place like 20,-5");
        transform.SetStoredPosition(position);
    } else if (name == "scale") {
        Vector3 scale(1, 1, 1);
        Vector2 flat;
        // "2" gives 2,2,2 and "1,0.5" gives 1,0.5,1, so flat things keep their depth. Three
        // numbers are tried last.
        if (number)
            scale = {*number, *number, *number};
        else if (ReadValue(text, flat))
            scale = Vector3(flat, 1);
        else
            Check(ReadValue(text, scale), element, attribute, "a number, or one for each direction like 1,0.5");
        transform.SetLocalScale(scale);
    } else if (name == "rotation") {
        Check(number.has_value(), element, attribute, "a number of degrees");
        // A text that is no number is reported and leaves the object unturned.
        transform.SetLocalRotation(number.value_or(0));
    } else if (name == "size" || name == "anchor" || name == "pivot" || name == "stretch") {
        if (RectTransform* rect = transform.AsRect())
            FillRect(element, attribute, name, *rect);
        else
            file_.Report(element, attribute, std::string(name) + ": " + object.Name() + " is no rectangle");
    } else {
        return false;
    }
    return true;
}

void LayoutReader::FillRect(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name,
                            RectTransform& rect) {
    const std::string_view text = attribute.value();
    Vector2 a, b;
    if (name == "size") {
        const float side = ParseFloat(text).value_or(100);
        a = {side, side};
        // The pair is read only when the text is no single number: "64" stays 64,64, while
        // "140,60" replaces the 100,100 set above.
        Check(ParseFloat(text) || ReadValue(text, a), element, attribute,
              "a size like 140,60, or one number for a square");
        rect.SetSizeDelta(a);
    } else if (name == "anchor") {
        Check(ReadAnchors(text, a, b), element, attribute,
              "a place like \"top left\", \"wide bottom\", \"fill\" or 0.5,1");
        rect.SetAnchors(a, b);
    } else if (name == "pivot") {
        // A pivot is one point, so both corners must agree. "top left" gives 0,1 twice and passes;
        // "wide" gives x from 0 to 1 and is refused.
        Check(ReadAnchors(text, a, b) && a == b, element, attribute, "a point like \"top left\" or 0.5,1");
        rect.SetPivot(a);
    } else {
        // Zeros stand in for sides that could not be read, as Stretch is called after a mistake
        // too.
        std::array<float, 4> margins{};
        Check(ReadMargins(text, margins), element, attribute, "one margin, or left,bottom,right,top");
        rect.Stretch(margins[0], margins[1], margins[2], margins[3]);
    }
}

void LayoutReader::Check(bool isRead, pugi::xml_node element, pugi::xml_attribute attribute, const char* form) {
    // Only reports. The caller goes on with the value it has, so that the rest of the file is
    // still checked.
    if (!isRead)
        file_.Report(element, attribute, attribute.name() + (": " + Quoted(attribute.value())) + " is not " + form);
}

std::string LayoutReader::Point(const ReferenceType& type, void* reference, std::string_view text) {
    // An empty text leaves the reference as it is. An empty answer means that there is nothing to
    // tell, either because it worked or because the cause is told already.
    if (text.empty()) return {};
    SceneObject* target = nullptr;
    bool isFaulty = false;
    // With # an object of this layout is meant, the nearest by FindAround; without it, another
    // layout by its name.
    if (text.starts_with('#')) {
        const Found found = FindAround(from_, root_, text.substr(1));
        if (!found.object) return Problem(text.substr(1), found.count, *from_);
        target = found.object;
    } else {
        const Piece piece = findTemplate_(text);
        isFaulty = piece.isFaulty;
        if (!piece.tree && isFaulty) return {};
        target = piece.tree.Get();
        if (!target)
            return "there is no layout " + Quoted(text) + "; an object of this one is called #" + std::string(text);
    }
    // Refused when the target lacks what the reference wants. With a faulty layout or an
    // incomplete object that may follow from the earlier mistake, so it is not told.
    if (!type.Point(reference, *target) && !isFaulty && !IsIncomplete(*target))
        return Quoted(text) + " has no " + TypeName(type.target);
    return {};
}

std::string LayoutReader::Bind(const HandlerType& type, void* handler, std::string_view text) {
    if (text.empty()) return {};
    std::string misfit;
    const auto tryObject = [&](const SceneObject& object, std::string_view name) {
        for (const auto& component : object.Components()) {
            for (const Operation& operation : ComponentType::Of(*component)->operations()) {
                if (operation.name != name) continue;
                // An operation without a parameter fits every handler; one with a parameter needs
                // exactly the type the handler gives. A misfit doesn't end the search: it becomes
                // the message only if nothing else fits.
                if (!operation.parameter || (type.argument && *operation.parameter == *type.argument)) {
                    type.Bind(handler, *component, operation);
                    return true;
                }
                misfit = Quoted(name) + " needs a " + TypeName(*operation.parameter) + ", which this doesn't give";
            }
        }
        return false;
    };
    if (text.starts_with('#')) {
        // The last dot parts the object from the handler: #Top/Button.Close means Close on the
        // object at Top/Button.
        const std::size_t dot = text.rfind('.');
        if (dot == text.npos) return Quoted(text) + " names no handler: write #object.Handler";
        const std::string_view path = text.substr(1, dot - 1);
        const Found found = FindAround(from_, root_, path);
        if (!found.object) return Problem(path, found.count, *from_);
        if (tryObject(*found.object, text.substr(dot + 1)) || IsIncomplete(*found.object)) return {};
    } else {
        // Without # the handler is looked for on the object itself and then on each one above, up
        // to the root. An incomplete object ends the search quietly, since its missing component
        // may be the one that had the handler.
        for (const SceneObject* object = from_; object; object = object == root_ ? nullptr : object->Parent())
            if (tryObject(*object, text) || IsIncomplete(*object)) return {};
    }
    return misfit.empty() ? "there is no handler " + Quoted(text) : misfit;
}

}  // namespace hearth
