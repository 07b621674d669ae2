#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/collections/CollectionUtils.h"
#include "core/collections/ElementText.h"
#include "engine/base/Error.h"

namespace hearth {

// A map whose entries can also be reached by their place in the order of the keys.
template <class Key, class Value>
class SortedListMap {
public:
    explicit SortedListMap(int capacity = 0, bool descending = false, bool allowReplace = true)
        : isDescending_(descending), allowsReplace_(allowReplace) {
        keys_.reserve(static_cast<std::size_t>(capacity));
        values_.reserve(static_cast<std::size_t>(capacity));
    }

    int Count() const { return static_cast<int>(keys_.size()); }
    int Compare(const Key& a, const Key& b) const {
        return isDescending_ ? CollectionUtils::NaturalOrder()(b, a) : CollectionUtils::NaturalOrder()(a, b);
    }

    // The complement (~) of the place where the key belongs when it isn't there.
    int IndexOf(const Key& key) const {
        return CollectionUtils::binarySearch(keys_, key, [this](const Key& a, const Key& b) { return Compare(a, b); });
    }
    bool ContainsKey(const Key& key) const { return IndexOf(key) >= 0; }

    // The type's empty value when there is no such key.
    Value Get(const Key& key) const {
        const int index = IndexOf(key);
        return index < 0 ? Value() : ValueAt(index);
    }
    // Throws ArgumentError for a key that is there when replacing isn't allowed.
    void Put(const Key& key, Value value) {
        const int index = IndexOf(key);
        if (index >= 0 && !allowsReplace_)
            throw ArgumentError("Replace constraint violation for key " + ElementText(key));
        if (index >= 0) {
            SetValueAt(index, std::move(value));
        } else {
            keys_.insert(keys_.begin() + ~index, key);
            values_.insert(values_.begin() + ~index, std::move(value));
        }
    }
    bool Remove(const Key& key) {
        const int index = IndexOf(key);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    // Get, and the entry is gone afterwards.
    Value Take(const Key& key) {
        Value value = Get(key);
        Remove(key);
        return value;
    }
    void Clear() {
        keys_.clear();
        values_.clear();
    }

    const Key& KeyAt(int index) const { return At(keys_, index); }
    const Value& ValueAt(int index) const { return At(values_, index); }
    void SetValueAt(int index, Value value) { At(values_, index) = std::move(value); }
    void RemoveAt(int index) {
        CollectionUtils::takeAt(keys_, index);
        CollectionUtils::takeAt(values_, index);
    }

    void CopyKeysTo(std::vector<Key>& target) const { CollectionUtils::addAll(target, keys_); }
    void CopyValuesTo(std::vector<Value>& target) const { CollectionUtils::addAll(target, values_); }

    std::string ToString() const {  // "[1->a, 2->b]"
        std::string text;
        for (int i = 0; i < Count(); ++i)
            text += (i ? ", " : "") + ElementText(KeyAt(i)) + "->" + ElementText(ValueAt(i));
        return "[" + text + "]";
    }

private:
    std::vector<Key> keys_;
    std::vector<Value> values_;
    bool isDescending_, allowsReplace_;
};

}  // namespace hearth
