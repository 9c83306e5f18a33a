#pragma once

#include <functional>
#include <iterator>
#include <memory>
#include <vector>

#include "core/Error.h"

// A sequence that is worked out anew each time somebody walks it: the call that makes it reads
// nothing, every walk sees the source as it then stands. The source must outlive it, so whatever
// makes one refuses a temporary source.
template <class T>
class LazySequence {
public:
    explicit LazySequence(std::function<std::vector<T>()> make) : make(std::move(make)) {}

    class iterator {
    public:
        using value_type = T;
        using difference_type = ptrdiff_t;
        using iterator_category = std::input_iterator_tag;

        iterator() = default;
        explicit iterator(std::vector<T> items)
            : items(std::make_shared<std::vector<T>>(std::move(items))) {}

        const T& operator*() const { return (*items)[index]; }
        iterator& operator++() {
            ++index;
            return *this;
        }
        iterator operator++(int) {
            iterator before = *this;
            ++index;
            return before;
        }
        bool operator==(std::default_sentinel_t) const { return !items || index == items->size(); }
        bool operator==(const iterator& other) const {
            return items == other.items && index == other.index;
        }

    private:
        std::shared_ptr<std::vector<T>> items;
        size_t index = 0;
    };

    iterator begin() const { return iterator(make()); }
    std::default_sentinel_t end() const { return {}; }
    std::vector<T> ToList() const { return make(); }

private:
    std::function<std::vector<T>()> make;
};

namespace vn {
// One element so many times. The type is always named: vn::repeat<int>(7, 3).
template <class T>
LazySequence<T> repeat(std::type_identity_t<T> element, int count) {
    if (count < 0)
        throw Error::OutOfRange("count");
    return LazySequence<T>([element, count] { return std::vector<T>(size_t(count), element); });
}
}  // namespace vn
