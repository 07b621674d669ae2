/*
 * Supplies the shared null and straight methods and the chain that joins two methods over a link.
 * A chain asks its first method for the way to joinStart_ and its second for the way from
 * joinEnd_; either may be a chain itself, so longer routes nest.
 */
#include "location/walking/NavigationMethod.h"

#include "engine/base/Text.h"

namespace hearth {

NavigationMethodPtr NullNavigationMethod::Get() {
    static const NavigationMethodPtr shared = std::make_shared<NullNavigationMethod>();
    return shared;
}

NavigationMethodPtr StraightNavigationMethod::Get() {
    static const NavigationMethodPtr shared = std::make_shared<StraightNavigationMethod>();
    return shared;
}

ChainNavigationMethod::ChainNavigationMethod(NavigationMethodPtr first, Vector3 joinStart, Vector3 joinEnd,
                                             NavigationMethodPtr second)
    : first_(std::move(first)),
      joinStart_(joinStart),
      joinEnd_(joinEnd),
      joinLength_((joinEnd - joinStart).Length()),
      second_(std::move(second)) {}

bool ChainNavigationMethod::ExceedsBudget(Vector3 from, Vector3 to, float budget) const {
    // Straight lines are the shortest ways, so this refuses hopeless routes before any search.
    // With parts of 3, 1 and 4, a budget of 7 is refused and 8 goes on.
    return budget < (joinStart_ - from).Length() + joinLength_ + (to - joinEnd_).Length();
}

bool ChainNavigationMethod::PathExists(Vector3 from, Vector3 to, float budget) {
    return !ExceedsBudget(from, to, budget) && first_->PathExists(from, joinStart_, budget - joinLength_) &&
           second_->PathExists(joinEnd_, to, budget - joinLength_);
}

NavGridPath ChainNavigationMethod::CalculatePath(Vector3 from, Vector3 to, float budget) {
    if (ExceedsBudget(from, to, budget)) return {};
    // The link's length is taken off first: a budget of 10 and a link of 2 leave 8 for this half.
    NavGridPath first = first_->CalculatePath(from, joinStart_, budget - joinLength_);
    if (first.IsEmpty()) return {};
    const NavGridPath second = second_->CalculatePath(joinEnd_, to, budget - joinLength_);
    // If one half fails, the whole path is empty, so nobody is led to a link and left there.
    // Otherwise the link is the segment between the two lists of corners.
    return second.IsEmpty() ? second : NavGridPath::Join(std::move(first), second);
}

std::string ChainNavigationMethod::ToString() const {
    return Format("Chain({0}, {1})", first_->ToString(), second_->ToString());
}

}  // namespace hearth
