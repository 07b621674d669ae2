/*
 * Merge sorts positions instead of elements, so a comparison that throws leaves the caller's list
 * untouched.
 */
#include "core/collections/CollectionUtils.h"

#include <numeric>

namespace hearth::CollectionUtils {

std::vector<std::size_t> SortedPositions(std::size_t count,
                                         const std::function<int(std::size_t, std::size_t)>& compare) {
    std::vector<std::size_t> order(count), merged(count);
    std::iota(order.begin(), order.end(), 0);
    // Sorted runs of 1, 2, 4 and so on are merged in pairs. The number of passes depends on count
    // alone, whatever compare answers.
    for (std::size_t width = 1; width < count; width *= 2) {
        for (std::size_t start = 0; start < count; start += 2 * width) {
            const std::size_t middle = std::min(start + width, count), end = std::min(start + 2 * width, count);
            std::size_t left = start, right = middle;
            for (std::size_t i = start; i < end; ++i) {
                // Only a strictly smaller right element goes first, which keeps equal ones in
                // order.
                const bool takeRight = left == middle || (right < end && compare(order[right], order[left]) < 0);
                merged[i] = order[takeRight ? right++ : left++];
            }
        }
        order.swap(merged);
    }
    return order;
}

}  // namespace hearth::CollectionUtils
