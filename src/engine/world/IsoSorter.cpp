/*
 * Keeps a graph of who must be drawn before whom, and turns it into one order from back to front.
 * Adding or changing a thing rewrites its row and column of bits against all others present;
 * removing it clears them. The order itself is only made anew when Sorted is next asked, so many
 * changes in a row cost one sort. Things are known by their index, which stays the same while they
 * are there and is given out again after Remove.
 */
#include "engine/world/IsoSorter.h"

#include <algorithm>
#include <bit>

namespace hearth {

namespace {

constexpr std::size_t WordBits = 64;

bool Overlap(const Box& a, const Box& b) {
    return a.min.x < b.Max().x && a.min.y < b.Max().y && a.Max().x > b.min.x && a.Max().y > b.min.y;
}

// How far a begins beyond the end of b, in the direction in which that is the most: to the back, or below it. Less than
// 0 when they cut each other.
float Behind(const Box3& a, const Box3& b) {
    // For a from (5,0,0) of size (1,1,1) and b from (0,0,0) of size (3,3,1) this is max(2, -3, -1)
    // = 2. The other way round it is -1, so a is drawn first.
    const Vector3 aMax = a.Max(), bMax = b.Max();
    return std::max({a.min.x - bMax.x, a.min.y - bMax.y, b.min.z - aMax.z});
}

}  // namespace

int IsoSorter::Add(const Box3& box, const Box& picture, int order) {
    const auto free = std::ranges::find(things_, false, &Thing::isThere);
    // Taken before emplace_back, which may leave `free` dangling.
    const auto number = static_cast<std::size_t>(free - things_.begin());
    if (free == things_.end()) things_.emplace_back();
    if (things_.size() > wordsOfRow_ * WordBits) {
        // Rows and their width grow together: first 4 words for 256 things, then 8 for 512. As the
        // width changes, each word must move to its new row; a plain resize would mix up the
        // pairs.
        const std::size_t words = std::max<std::size_t>(wordsOfRow_ * 2, 4);
        std::vector<std::uint64_t> wider(words * WordBits * words);
        for (std::size_t i = 0; i < isBehind_.size(); ++i)
            wider[i / wordsOfRow_ * words + i % wordsOfRow_] = isBehind_[i];
        isBehind_ = std::move(wider);
        wordsOfRow_ = words;
    }
    things_[number].isThere = true;
    Change(static_cast<int>(number), box, picture, order);
    return static_cast<int>(number);
}

void IsoSorter::Change(int thing, const Box3& box, const Box& picture, int order) {
    const auto number = static_cast<std::size_t>(thing);
    things_[number] = {box, picture, order, true};
    Compare(number);
    isSorted_ = false;
}

void IsoSorter::Remove(int thing) {
    const auto number = static_cast<std::size_t>(thing);
    things_[number].isThere = false;
    // Sort follows the bits without asking whether the thing in front is there, so one left behind
    // could bring a removed number back into the order.
    for (std::size_t other = 0; other < things_.size(); ++other) {
        SetBehind(number, other, false);
        SetBehind(other, number, false);
    }
    isSorted_ = false;
}

bool IsoSorter::IsBehind(std::size_t back, std::size_t front) const {
    return isBehind_[back * wordsOfRow_ + front / WordBits] >> front % WordBits & 1;
}

void IsoSorter::SetBehind(std::size_t back, std::size_t front, bool isBehind) {
    std::uint64_t& word = isBehind_[back * wordsOfRow_ + front / WordBits];
    const std::uint64_t bit = std::uint64_t{1} << front % WordBits;
    if (((word & bit) != 0) != isBehind) word ^= bit;
}

void IsoSorter::Compare(std::size_t number) {
    const Thing& thing = things_[number];
    for (std::size_t i = 0; i < things_.size(); ++i) {
        const Thing& other = things_[i];
        if (i == number || !other.isThere) continue;
        // If both stay equal, as for pictures apart on the screen, neither waits for the other.
        // Boxes that cut each other give two negative numbers, and the one nearer to 0 still
        // decides.
        float before = 0, after = 0;  // the greater one says who comes first
        if (thing.order != other.order)
            (thing.order < other.order ? before : after) = 1;
        else if (Overlap(thing.picture, other.picture))
            before = Behind(thing.box, other.box), after = Behind(other.box, thing.box);
        SetBehind(number, i, before > after);
        SetBehind(i, number, after > before);
    }
}

const std::vector<int>& IsoSorter::Sorted() {
    if (!isSorted_) Sort();
    isSorted_ = true;
    return sorted_;
}

void IsoSorter::Sort() {
    const auto eachInFrontOf = [this](std::size_t thing, auto&& visit) {
        const std::uint64_t* const row = &isBehind_[thing * wordsOfRow_];
        for (std::size_t word = 0; word * WordBits < things_.size(); ++word)
            for (std::uint64_t bits = row[word]; bits != 0; bits &= bits - 1)
                visit(word * WordBits + static_cast<std::size_t>(std::countr_zero(bits)));
    };
    // Counts for each thing how many lie behind it. Those with none are ready; drawing one lowers
    // the count of all in front of it, and whoever reaches 0 becomes ready in turn.
    waitsFor_.assign(things_.size(), 0);
    std::size_t count = 0;
    for (std::size_t i = 0; i < things_.size(); ++i) {
        if (!things_[i].isThere) continue;
        ++count;
        eachInFrontOf(i, [this](std::size_t front) { ++waitsFor_[front]; });
    }
    sorted_.clear();
    ready_.clear();
    for (std::size_t i = 0; i < things_.size(); ++i)
        if (things_[i].isThere && waitsFor_[i] == 0) ready_.push_back(static_cast<int>(i));
    while (sorted_.size() < count) {
        if (ready_.empty()) ready_.push_back(FarthestOfARing());
        const int next = ready_.back();
        ready_.pop_back();
        sorted_.push_back(next);
        // Marks it as drawn. One taken out of a ring still has others behind it, and their later
        // turns must not count it down and add it twice.
        waitsFor_[static_cast<std::size_t>(next)] = -1;
        eachInFrontOf(static_cast<std::size_t>(next), [this](std::size_t front) {
            if (waitsFor_[front] > 0 && --waitsFor_[front] == 0) ready_.push_back(static_cast<int>(front));
        });
    }
}

// Of things that all lie behind each other. Whoever still waits does so for another one that waits: whoever goes on
// from one to the next comes round in a ring, and all that only wait for the ring keep their order.
int IsoSorter::FarthestOfARing() const {
    // Needs at least one waiting thing and none ready, or the searches below would run past the
    // end. If the way goes 4, 7, 2 and then 7 again, the ring is 7 and 2, while 4 only waits for
    // it.
    const auto waits = [this](std::size_t thing) { return waitsFor_[thing] > 0; };
    std::vector<std::size_t> way;
    std::size_t next = 0;
    while (!waits(next)) ++next;
    auto ring = way.end();
    for (; ring == way.end(); ring = std::ranges::find(way, next)) {
        way.push_back(next);
        const std::size_t front = next;
        for (next = 0; !waits(next) || !IsBehind(next, front);) ++next;
    }
    return static_cast<int>(*std::max_element(ring, way.end(), [this](std::size_t a, std::size_t b) {
        const Vector3 ofA = things_[a].box.Middle(), ofB = things_[b].box.Middle();
        return ofA.x + ofA.y < ofB.x + ofB.y;
    }));
}

}  // namespace hearth
