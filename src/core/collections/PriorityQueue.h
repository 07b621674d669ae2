#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/collections/CollectionUtils.h"
#include "core/collections/ElementText.h"
#include "engine/base/Error.h"

namespace hearth {

template <class Priority>
struct PriorityQueueNode {
    Priority priority{};
    std::size_t heapIndex = 0;         // counts only while the node is in a queue
    std::int64_t insertionNumber = 0;  // the queue's count of insertions when this one came
};

// A heap of nodes that others own; each derives from PriorityQueueNode and is in one queue at most. The smallest
// priority comes out first, and of equal ones the one that came first, so the order is fully settled.
template <class Node, class Priority, class Comparer = CollectionUtils::NaturalOrder>
class NodePriorityQueue {
public:
    explicit NodePriorityQueue(Comparer comparer = {}) : comparer_(std::move(comparer)) {}

    int Count() const { return static_cast<int>(heap_.size()); }
    void Clear() { heap_.clear(); }
    bool Contains(const Node& node) const { return node.heapIndex < heap_.size() && heap_[node.heapIndex] == &node; }
    Node* First() const { return heap_.empty() ? nullptr : heap_.front(); }

    void Enqueue(Node& node, Priority priority) {
        node.priority = std::move(priority);
        node.insertionNumber = insertions_++;
        heap_.push_back(&node);
        Lift(&node, heap_.size() - 1);
    }
    // The queue must not be empty.
    Node* Dequeue() {
        Node* first = heap_.front();
        Remove(*first);
        return first;
    }
    void UpdatePriority(Node& node, Priority priority) {
        node.priority = std::move(priority);
        Settle(&node, node.heapIndex);
    }
    void Remove(Node& node) {
        Node* last = heap_.back();
        heap_.pop_back();
        if (last != &node) Settle(last, node.heapIndex);
    }

    // In the heap's order, not in that of the priorities.
    auto begin() const { return heap_.begin(); }
    auto end() const { return heap_.end(); }

    bool IsHeapValid() const {
        for (std::size_t i = 1; i < heap_.size(); ++i)
            if (heap_[i]->heapIndex != i || Precedes(heap_[i], heap_[(i - 1) / 2])) return false;
        return true;
    }

private:
    bool Precedes(const Node* a, const Node* b) const {
        const int order = comparer_(a->priority, b->priority);
        return order == 0 ? a->insertionNumber < b->insertionNumber : order < 0;
    }
    void Place(Node* node, std::size_t index) {
        heap_[index] = node;
        node->heapIndex = index;
    }
    void Settle(Node* node, std::size_t index) {
        if (index > 0 && Precedes(node, heap_[(index - 1) / 2]))
            Lift(node, index);
        else
            Sink(node, index);
    }
    void Lift(Node* node, std::size_t index) {
        for (std::size_t parent; index > 0 && Precedes(node, heap_[parent = (index - 1) / 2]); index = parent)
            Place(heap_[parent], index);
        Place(node, index);
    }
    void Sink(Node* node, std::size_t index) {
        for (std::size_t child; (child = 2 * index + 1) < heap_.size(); index = child) {
            if (child + 1 < heap_.size() && Precedes(heap_[child + 1], heap_[child])) ++child;
            if (!Precedes(heap_[child], node)) break;
            Place(heap_[child], index);
        }
        Place(node, index);
    }

    std::vector<Node*> heap_;
    std::int64_t insertions_ = 0;
    Comparer comparer_;
};

// The same for items of any kind that can be looked up. An item may be in it several times. Safe from any thread.
template <class Item, class Priority, class Comparer = CollectionUtils::NaturalOrder>
class KeyedPriorityQueue {
public:
    explicit KeyedPriorityQueue(Comparer comparer = {}) : queue_(std::move(comparer)) {}

    int Count() const {
        std::lock_guard lock(mutex_);
        return queue_.Count();
    }
    bool Contains(const Item& item) const {
        std::lock_guard lock(mutex_);
        return nodes_.contains(item);
    }
    void Clear() {
        std::lock_guard lock(mutex_);
        for (Node* node : queue_) free_.push_back(node);
        queue_.Clear();
        nodes_.clear();
    }

    void Enqueue(const Item& item, Priority priority) {
        std::lock_guard lock(mutex_);
        if (free_.empty()) free_.push_back(all_.emplace_back(std::make_unique<Node>()).get());
        Node* node = free_.back();
        free_.pop_back();
        node->item = item;
        node->next = nullptr;
        Node** place = &nodes_.try_emplace(item, nullptr).first->second;
        while (*place) place = &(*place)->next;
        *place = node;
        queue_.Enqueue(*node, std::move(priority));
    }
    Item Dequeue() {
        std::lock_guard lock(mutex_);
        if (queue_.Count() == 0) throw Error("Cannot call Dequeue() on an empty queue");
        Node* node = queue_.Dequeue();
        const auto same = nodes_.find(node->item);
        Node** place = &same->second;
        while (*place != node) place = &(*place)->next;
        *place = node->next;
        if (!same->second) nodes_.erase(same);
        free_.push_back(node);
        return std::move(node->item);
    }
    // Of several equal items the one that came first changes.
    void UpdatePriority(const Item& item, Priority priority) {
        std::lock_guard lock(mutex_);
        const auto found = nodes_.find(item);
        if (found == nodes_.end())
            throw Error("Cannot call UpdatePriority() on a node which is not enqueued: " + ElementText(item));
        queue_.UpdatePriority(*found->second, std::move(priority));
    }

private:
    struct Node : PriorityQueueNode<Priority> {
        Item item{};
        Node* next = nullptr;  // the same item again
    };

    mutable std::mutex mutex_;
    NodePriorityQueue<Node, Priority, Comparer> queue_;
    std::unordered_map<Item, Node*> nodes_;
    std::vector<std::unique_ptr<Node>> all_;  // kept, so that a queue which is used again allocates little
    std::vector<Node*> free_;
};

// What the search for a path takes its next cell from.
template <class Item>
using FloatPriorityQueue = KeyedPriorityQueue<Item, float>;

}  // namespace hearth
