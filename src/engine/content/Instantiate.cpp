/*
 * Copies a tree of scene objects with their components through a SceneBuilder. Copier first makes
 * the objects and components and notes which copy stands for which original; then it copies the
 * fields and leads references inside the tree into the copy. Place applies the caller's options
 * after that, so setUp sees copied fields and runs before the builder is finished. CopyInto does
 * not call Finish, which is left to the owner of the builder.
 */
#include "engine/content/Instantiate.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace hearth {

namespace {

// When `from` is a rect, `to` must be one too; MakeObjects sees to that by asking the builder for
// the same sort.
void CopyPlace(const Transform& from, Transform& to) {
    if (const RectTransform* rect = from.AsRect()) {
        to.AsRect()->SetAnchors(rect->AnchorMin(), rect->AnchorMax());
        to.AsRect()->SetPivot(rect->Pivot());
        to.AsRect()->SetSizeDelta(rect->SizeDelta());
    }
    to.SetStoredPosition(from.StoredPosition());
    to.SetLocalScale(from.LocalScale());
    to.SetLocalAngles(from.LocalAngles());
}

class Copier {
public:
    explicit Copier(SceneBuilder& builder) : builder_(builder) {}

    SceneObject& Copy(const SceneObject& original, SceneObject* parentInTree) {
        SceneObject& copy = MakeObjects(original, parentInTree);
        // Fields wait until the whole tree exists: a component on the first child may refer to the
        // second child, whose copy is made later.
        for (const Pair& pair : components_) pair.type->copy(*pair.original, *pair.copy, tree_);
        return copy;
    }

    // Null when the component is not in the copied tree or was left out because its kind is not
    // registered.
    Component* CopyOf(const Component& original) const {
        for (const Pair& pair : components_)
            if (pair.original == &original) return pair.copy;
        return nullptr;
    }

private:
    struct Pair {
        const ComponentType* type;
        const Component* original;
        Component* copy;
    };

    SceneObject& MakeObjects(const SceneObject& original, SceneObject* parentInTree) {
        const Transform& place = original.GetTransform();
        SceneObject& copy =
            builder_.Make(original.Name(), parentInTree, place.AsRect() != nullptr, original.IsSelfActive());
        copy.SetLayer(original.Layer());
        CopyPlace(place, copy.GetTransform());
        tree_.Add(&original, copy);
        tree_.Add(&place, copy.GetTransform());
        for (const auto& component : original.Components()) {
            const ComponentType* type = ComponentType::Of(*component);
            if (!type) {
                // It is not added to tree_ either, so copied references to it go on pointing at
                // the original.
                LogWarning(component->Path() + " is left out of the copy: layouts don't know its kind");
                continue;
            }
            Component& added = builder_.Add(copy, type->make());
            added.SetEnabled(component->IsEnabled());
            // The cast gives the address of the whole component, the same key that
            // CopiedTree::Repoint looks up, whatever base type a reference has.
            tree_.Add(dynamic_cast<const void*>(component.get()), added);
            components_.push_back({type, component.get(), &added});
        }
        // Goes down after the object itself is made, since each child needs its parent's copy.
        for (const auto& child : original.Children()) MakeObjects(*child, &copy);
        return copy;
    }

    SceneBuilder& builder_;
    CopiedTree tree_;
    std::vector<Pair> components_;
};

SceneObject& Place(Copier& copier, const SceneObject& original, const CopyOptions& options) {
    SceneObject& copy = copier.Copy(original, nullptr);
    // The copied position is the stored one, so under another parent it could land elsewhere; this
    // puts the copy where the original stands in the world.
    if (options.keepPlace) copy.GetTransform().SetInWorld(original.GetTransform().InWorld());
    if (options.setUp) options.setUp(copy);
    return copy;
}

}  // namespace

SceneObject& CopyInto(SceneBuilder& builder, const SceneObject& original, SceneObject* parentInTree) {
    return Copier(builder).Copy(original, parentInTree);
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent, const CopyOptions& options) {
    SceneBuilder builder(parent);
    Copier copier(builder);
    SceneObject& copy = Place(copier, original, options);
    builder.Finish();
    return copy;
}

Component& InstantiateWith(const Component& original, SceneObject* parent, const CopyOptions& options) {
    SceneBuilder builder(parent);
    Copier copier(builder);
    Place(copier, original.Object(), options);
    Component* copy = copier.CopyOf(original);
    // The object may be copied without the component that was asked for; the call then ends before
    // Finish.
    if (!copy) throw ArgumentError(original.Path() + " cannot be copied: layouts don't know its kind");
    builder.Finish();
    return *copy;
}

}  // namespace hearth
