/*
 * Tells how special kinds of fields get their values, each as a specialisation of DataTypeFor.
 * There are three families: a WrittenType parses a text, a ReferenceType is pointed at a
 * SceneObject that the caller has found, and a HandlerType is bound to a component and an
 * operation. All three receive the field as a void pointer and cast it to their own type, so the
 * caller must pass the address of a field of exactly that type.
 */
#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <string_view>

#include "engine/animation/AnimatorGraph.h"
#include "engine/base/Color.h"
#include "engine/base/Range.h"
#include "engine/base/Vector.h"
#include "engine/content/AssetReference.h"
#include "engine/content/Handler.h"
#include "engine/draw/Font.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Ease.h"
#include "engine/record/ImplementRecord.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

// What the fields of components may be besides flags, numbers, texts, lists and records. For .cpp files only.
namespace hearth {

// Gives Boost.Describe the names of the kinds; one that is missing from this list has no name
// there.
BOOST_DESCRIBE_ENUM(EaseKind, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
                    InOutCubic, InQuart, OutQuart, InOutQuart, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
                    InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)

// A value that is written as one text of its own form.
class WrittenType : public DataType {
public:
    WrittenType(const std::type_info& cppType, std::string_view form) : DataType(Kind::Other, cppType), form(form) {}
    // False when the text is not of this form; the value is then left alone.
    virtual bool Read(std::string_view text, void* value) const = 0;

    // A view and not a copy, so the text must outlive this object; the forms given here are string
    // literals.
    const std::string_view form;  // as a mistake's message names it: "a colour like #ffcc00 or #ffcc0080"
};

// The Read that HEARTHFOLD_WRITTEN_TYPE generates picks one of these by the type of the value, so
// a new written type needs its own overload. Each must leave the value alone when it returns
// false, as WrittenType::Read promises.
bool ReadValue(std::string_view text, Vector2& value);
bool ReadValue(std::string_view text, Vector3& value);
bool ReadValue(std::string_view text, Range& value);
bool ReadValue(std::string_view text, Color& value);
bool ReadValue(std::string_view text, Curve& value);
bool ReadValue(std::string_view text, Ease& value);

// Use it inside namespace hearth, where it specialises DataTypeFor, and before anything uses
// DataTypeFor<Type>: a specialisation declared after its first implicit use is ill-formed.
#define HEARTHFOLD_WRITTEN_TYPE(Type, form)                            \
    template <>                                                        \
    class DataTypeFor<Type> final : public WrittenType {               \
    public:                                                            \
        DataTypeFor() : WrittenType(typeid(Type), form) {}             \
        bool Read(std::string_view text, void* value) const override { \
            return ReadValue(text, *static_cast<Type*>(value));        \
        }                                                              \
    }

HEARTHFOLD_WRITTEN_TYPE(Vector2, "two numbers like 20,-5");
HEARTHFOLD_WRITTEN_TYPE(Vector3, "two or three numbers like 20,-5,0");
HEARTHFOLD_WRITTEN_TYPE(Range, "a number, or two like 0.5,1");
HEARTHFOLD_WRITTEN_TYPE(Color, "a colour like #ffcc00 or #ffcc0080");
HEARTHFOLD_WRITTEN_TYPE(Curve, "points like 0,0 0.6,1.2 1,1");
HEARTHFOLD_WRITTEN_TYPE(Ease, "an ease like OutBack, or points like 0,0 0.6,1.2 1,1");

// A full specialisation wins over the general one for Ref<T> below, so a sprite is read by its
// name and not pointed at an object.
template <>
class DataTypeFor<Ref<Sprite>> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(Ref<Sprite>), "the name of a picture in content/sprites") {}
    bool Read(std::string_view text, void* value) const override {
        // An empty text skips this check and goes on to Find; any other must name a known picture,
        // or the field keeps its value.
        if (!text.empty() && !Sprites::Get().Has(text)) return false;
        *static_cast<Ref<Sprite>*>(value) = Sprites::Get().Find(text);
        return true;
    }
};

template <>
class DataTypeFor<Ref<Font>> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(Ref<Font>), "the name of a font") {}
    // Refuses no text: what a name leads to is left to Font::Find.
    bool Read(std::string_view text, void* value) const override {
        *static_cast<Ref<Font>*>(value) = Font::Find(text);
        return true;
    }
};

template <>
class DataTypeFor<Ref<AnimatorGraph>> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(Ref<AnimatorGraph>), "the name of a file in content/animators") {}
    bool Read(std::string_view text, void* value) const override {
        // As with sprites, an empty text is let through, and an unknown name leaves the field
        // alone.
        if (!text.empty() && !AnimatorGraphs::Get().Has(text)) return false;
        *static_cast<Ref<AnimatorGraph>*>(value) = AnimatorGraphs::Get().Find(text);
        return true;
    }
};

template <>
class DataTypeFor<AssetReference> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(AssetReference), "the name of a layout") {}
    bool Read(std::string_view text, void* value) const override {
        // Looks only whether the key exists. The field gets a new AssetReference, which begins no
        // load until its own Load is called.
        if (!text.empty() && !assets::Has(text)) return false;
        *static_cast<AssetReference*>(value) = AssetReference(std::string(text));
        return true;
    }
};

// A reference to an object, its transform or one of its components.
class ReferenceType : public DataType {
public:
    ReferenceType(const std::type_info& cppType, const std::type_info& target)
        : DataType(Kind::Other, cppType), target(target) {}
    // False when the object has nothing that fits.
    virtual bool Point(void* reference, SceneObject& object) const = 0;

    // May be kept as a reference because what typeid gives lives until the program ends.
    const std::type_info& target;
};

// Takes each Ref without a full specialisation of its own: to an object, a transform, a component
// or an interface.
template <class T>
class DataTypeFor<Ref<T>> final : public ReferenceType {
public:
    DataTypeFor() : ReferenceType(typeid(Ref<T>), typeid(T)) {}
    // Assigns even when nothing fits, so the reference is then empty and its old target is lost,
    // unlike Read, which leaves the value alone.
    bool Point(void* value, SceneObject& object) const override {
        Ref<T>& reference = *static_cast<Ref<T>*>(value);
        // The choice is made while compiling, as the other branches need not compile for this T.
        // The cast in the second gives null when T is a RectTransform but the object has a plain
        // Transform.
        if constexpr (std::is_same_v<T, SceneObject>)
            reference = &object;
        else if constexpr (std::is_base_of_v<Transform, T>)
            reference = dynamic_cast<T*>(&object.GetTransform());
        else
            reference = object.Get<T>();
        return static_cast<bool>(reference);
    }
};

class HandlerType : public DataType {
public:
    HandlerType(const std::type_info& cppType, const std::type_info* argument)
        : DataType(Kind::Other, cppType), argument(argument) {}
    // Compares no types: the caller must first see that the operation takes nothing or takes
    // exactly the type in `argument`, because the value later travels as a void pointer. The
    // handler keeps the operation's address, so the operation must outlive it.
    virtual void Bind(void* handler, Component& owner, const Operation& operation) const = 0;

    const std::type_info* const argument;  // none when it is called without one
};

template <class... Argument>
class DataTypeFor<Handler<Argument...>> final : public HandlerType {
public:
    DataTypeFor() : HandlerType(typeid(Handler<Argument...>), ArgumentType()) {}
    void Bind(void* handler, Component& owner, const Operation& operation) const override {
        *static_cast<Handler<Argument...>*>(handler) = Handler<Argument...>(&owner, operation);
    }

private:
    static const std::type_info* ArgumentType() {
        // Stays null for Handler<>, where the fold below has nothing to run over; Handler<const
        // std::string&> gives the type of std::string.
        const std::type_info* type = nullptr;
        ((type = &typeid(std::remove_cvref_t<Argument>)), ...);
        return type;
    }
};

}  // namespace hearth
