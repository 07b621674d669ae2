/*
 * Checks two priority queues, a sorted map, content hashes and the XML form of a described record.
 * NodePriorityQueue works on nodes that the caller owns and that carry their own priority and
 * insertion number, while FloatPriorityQueue takes plain items. The queue tests mix enqueueing,
 * updating and removing, then empty the queue to see the order. DebugShelf exists for the
 * serializer, with text, a list, a map and a shared record of its own type.
 */
#include <gtest/gtest.h>

#include <map>

#include "core/GZipUtils.h"
#include "core/XmlDebugSerializer.h"
#include "core/collections/ArrayUtils.h"
#include "core/collections/PriorityQueue.h"
#include "core/collections/SortedListMap.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

struct DebugShelf {
    std::string label;
    std::vector<int> sizes;
    Shared<DebugShelf> below;
    double depth = 0;
    std::map<std::string, int> books;
};
BOOST_DESCRIBE_STRUCT(DebugShelf, (), (label, sizes, below, depth, books))
IMPLEMENT_RECORD(DebugShelf)

namespace {

TEST(PriorityQueue, GivesTheSmallestFirstAndEqualOnesInTheirOrder) {
    struct Node : PriorityQueueNode<int> {};
    // Dequeue hands back pointers to nodes, so this vector must not reallocate while the queue is
    // in use.
    std::vector<Node> nodes(300);
    NodePriorityQueue<Node, int> queue;
    std::vector<std::pair<int, std::int64_t>> order;
    RandomInt random(5);
    // 300 nodes share 20 priorities, so ties are certain.
    for (Node& node : nodes) queue.Enqueue(node, random.nextInt(20));
    for (int i = 0; i < 300; i += 3) {
        Node& node = nodes[static_cast<std::size_t>(i)];
        // i runs over 100 multiples of 3. The 50 odd ones are removed and the 50 even ones get a
        // new priority, which leaves 250 nodes.
        if (i % 2)
            queue.Remove(node);
        else
            queue.UpdatePriority(node, random.nextInt(20));
        ASSERT_TRUE(queue.IsHeapValid());
        EXPECT_EQ(queue.Contains(node), i % 2 == 0);
    }
    while (queue.Count() > 0) {
        const Node* node = queue.Dequeue();
        order.emplace_back(node->priority, node->insertionNumber);
        ASSERT_TRUE(queue.IsHeapValid());
    }
    EXPECT_EQ(order.size(), 250u);
    // Pairs compare by priority first and then by insertion number, so this also proves that equal
    // priorities leave in order of arrival.
    EXPECT_TRUE(std::ranges::is_sorted(order));
}

TEST(PriorityQueue, KnowsItsItems) {
    FloatPriorityQueue<std::string> queue;
    for (const char* item : {"a", "b", "a", "c"}) queue.Enqueue(item, 1);
    // The second a keeps priority 1 and its place between b and c, so the order is b, a, c, and
    // the moved a comes last.
    queue.UpdatePriority("a", 2);  // the first one only
    std::string order;
    for (const int left : {3, 2, 1}) {
        order += queue.Dequeue();
        EXPECT_EQ(queue.Count(), left);
    }
    EXPECT_EQ(order, "bac");
    EXPECT_TRUE(queue.Contains("a"));
    EXPECT_EQ(queue.Dequeue(), "a");
    EXPECT_FALSE(queue.Contains("a"));
    EXPECT_THROW(queue.Dequeue(), Error);
    EXPECT_THROW(queue.UpdatePriority("a", 1), Error);
    queue.Enqueue("d", 1);
    queue.Clear();
    EXPECT_FALSE(queue.Contains("d"));
    queue.Enqueue("e", 1);
    EXPECT_EQ(queue.Dequeue(), "e");
}

TEST(SortedListMap, KeepsItsKeysInOrder) {
    // The second argument turns the order round; with the third false, putting a key twice throws
    // and the old value stays.
    SortedListMap<int, std::string> up(3), down(3, true, false);
    for (const int key : {5, 1, 3}) {
        up.Put(key, "x");
        down.Put(key, "x");
    }
    up.Put(3, "y");
    EXPECT_EQ(up.ToString(), "[1->x, 3->y, 5->x]");
    EXPECT_EQ(down.KeyAt(0), 5);
    EXPECT_THROW(down.Put(3, "y"), ArgumentError);
    EXPECT_EQ(down.Get(3), "x");
    // A missing key gives the complement of its place: 9 would go behind the three keys.
    EXPECT_EQ(up.IndexOf(9), ~3);
    EXPECT_EQ(up.Take(3), "y");
    EXPECT_EQ(up.Take(3), "");
    EXPECT_EQ(up.Count(), 2);
}

// Each step takes 31 * hash + element, starting from 1: {1, 2, 3} gives 32, 994, 30817. Booleans
// count as 1231 and 1237, a char16_t is unsigned, and the two halves of a 64-bit -1 cancel to 0.
// An absent inner list adds 0.
TEST(ArrayUtils, HashesContents) {
    const std::vector<std::optional<std::vector<int>>> nested{std::vector<int>{1, 2, 3}, std::nullopt};
    const struct {
        std::int32_t hash, expected;
    } cases[] = {
        {ArrayUtils::hashCode(std::vector<int>{1, 2, 3}), 30817},
        {ArrayUtils::hashCode(std::vector<int>{}), 1},
        {ArrayUtils::hashCode(std::vector<bool>{true, false}), 40359},
        {ArrayUtils::hashCode(std::vector<std::int16_t>{-1}), 30},
        {ArrayUtils::hashCode(std::vector<char16_t>{65535}), 65566},
        {ArrayUtils::hashCode(std::vector<std::int64_t>{-1}), 31},
        {ArrayUtils::deepHashCode(nested), 31 * (31 + 30817)},
    };
    for (const auto& c : cases) EXPECT_EQ(c.hash, c.expected);
    EXPECT_EQ(ArrayUtils::sequenceToString(std::vector<std::optional<int>>{1, {}}), "[1, null]");
    EXPECT_EQ(ArrayUtils::doublesToString({0.1}), "[0.10000000000000001]");
    EXPECT_THROW(ArrayUtils::copyOf(std::vector<int>{1}, 2), IndexError);
}

TEST(XmlDebugSerializer, ReadsWhatItWrote) {
    DebugShelf shelf{"a <b> & \"c\"\n", {1, -2}, MakeShared<DebugShelf>(), 0.1, {{"red", 3}}};
    // This label looks like an escape itself. It survives only if its ampersand is escaped again
    // when written.
    shelf.below->label = "&lt;";
    const std::string xml = XmlDebugSerializer::Serialize(shelf);
    // A document that has been escaped as a whole is read too.
    const std::string escaped = "&lt;DebugShelf depth=\"2\"/&gt;";
    EXPECT_EQ(ElementText(XmlDebugSerializer::Deserialize<DebugShelf>(xml)), ElementText(shelf)) << xml;
    EXPECT_EQ(XmlDebugSerializer::Deserialize<DebugShelf>(escaped).depth, 2);
    EXPECT_THROW(XmlDebugSerializer::Deserialize<DebugShelf>("<DebugShelf depth="), Error);
}

}  // namespace
}  // namespace hearth
