#pragma once

#include <memory>
#include <string>

#include "location/walking/NavGridPath.h"

namespace hearth {

// How one gets from one place of the home to another: not at all, straight, over one surface, or over several that are
// joined by links. `budget` is the longest way that the caller accepts.
class INavigationMethod {
public:
    virtual ~INavigationMethod() = default;

    virtual NavGridPath CalculatePath(Vector3 from, Vector3 to, float budget) = 0;
    virtual bool PathExists(Vector3 from, Vector3 to, float budget) = 0;
    virtual std::string ToString() const = 0;
};

using NavigationMethodPtr = std::shared_ptr<INavigationMethod>;

class NullNavigationMethod final : public INavigationMethod {
public:
    static NavigationMethodPtr Get();

    NavGridPath CalculatePath(Vector3, Vector3, float) override { return {}; }
    bool PathExists(Vector3, Vector3, float) override { return false; }
    std::string ToString() const override { return "Null"; }
};

// For a home without any surface. It knows no budget.
class StraightNavigationMethod final : public INavigationMethod {
public:
    static NavigationMethodPtr Get();

    NavGridPath CalculatePath(Vector3 from, Vector3 to, float) override { return NavGridPath::Straight(from, to); }
    bool PathExists(Vector3, Vector3, float) override { return true; }
    std::string ToString() const override { return "Straight"; }
};

// The first method leads to one end of a link, the second one on from the other end.
class ChainNavigationMethod final : public INavigationMethod {
public:
    ChainNavigationMethod(NavigationMethodPtr first, Vector3 joinStart, Vector3 joinEnd, NavigationMethodPtr second);

    NavGridPath CalculatePath(Vector3 from, Vector3 to, float budget) override;
    bool PathExists(Vector3 from, Vector3 to, float budget) override;
    std::string ToString() const override;

private:
    // Whether it would be too far even as the crow flies.
    bool ExceedsBudget(Vector3 from, Vector3 to, float budget) const;

    NavigationMethodPtr first_;
    Vector3 joinStart_, joinEnd_;
    float joinLength_;
    NavigationMethodPtr second_;
};

}  // namespace hearth
