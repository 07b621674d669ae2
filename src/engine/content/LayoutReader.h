#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/content/ComponentType.h"
#include "engine/content/ValueReader.h"
#include "engine/scene/Scene.h"

namespace hearth {

// Makes the tree of objects that a layout file describes (docs/layouts.md). First all objects and components are made,
// then their fields are filled, so that every reference finds its target. What is wrong is noted and left out.
class LayoutReader : private ValueReader {
public:
    struct Piece {
        Ref<SceneObject> tree;
        bool isFaulty = false;  // that is told already, and so is whatever is missing because of it
    };
    using FindTemplate = std::function<Piece(std::string_view name)>;

    LayoutReader(const XmlFile& file, FindTemplate findTemplate)
        : ValueReader(file), findTemplate_(std::move(findTemplate)) {}

    // The tree goes onto the scene's shelf. None when the file has no root element.
    Ref<SceneObject> Read(std::string name);
    bool HasFaultyParts() const { return !incomplete_.empty() || !faultyPieces_.empty(); }

private:
    struct Part {
        pugi::xml_node element;
        SceneObject* object;
        Component* component = nullptr;  // when the element stands for it alone
        bool takesNativeSize = false;    // a new picture of which no size is said
    };

    void Make(pugi::xml_node element, SceneObject* parent, std::string defaultName);
    void MakeInside(pugi::xml_node element, SceneObject& object);
    Component* MakeComponent(pugi::xml_node element, std::string_view typeName, SceneObject& object,
                             bool isAnother = false);
    void FindOwners(pugi::xml_node element, SceneObject& object);

    void Fill(const Part& part);
    // Of one component only, or of the object and all it has.
    void FillAttribute(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name,
                       SceneObject& object, Component* only);
    bool FillPlace(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name, SceneObject& object);
    void FillRect(pugi::xml_node element, pugi::xml_attribute attribute, std::string_view name, RectTransform& rect);
    void Check(bool isRead, pugi::xml_node element, pugi::xml_attribute attribute, const char* form);

    // What such an object lacks follows from something else that is wrong.
    bool IsIncomplete(const SceneObject& object) const;
    // Why none is meant of so many that were found; nothing when that follows from something else that is wrong.
    std::string Problem(std::string_view path, int found, const SceneObject& from) const;
    std::string Point(const ReferenceType& type, void* reference, std::string_view text) override;
    std::string Bind(const HandlerType& type, void* handler, std::string_view text) override;

    FindTemplate findTemplate_;
    SceneBuilder builder_{&Scene::Get().Shelf()};
    std::vector<Part> parts_;
    std::unordered_map<std::size_t, SceneObject*> owners_;  // by attribute
    std::set<const SceneObject*> incomplete_;               // with an unknown component
    std::set<const SceneObject*> faultyPieces_;             // from other layouts, with all below them
    bool lacksNames_ = false;                               // another layout is so faulty that objects may be missing
    SceneObject* root_ = nullptr;
    SceneObject* from_ = nullptr;  // whose references are being looked up
};

}  // namespace hearth
