// A list whose memory goes on to the next list of its kind when it ends. So what fills short lists all the
// time allocates nothing once the game runs.
#pragma once
#include <utility>
#include <vector>

template <class T>
class ReusedList : public std::vector<T> {
public:
    ReusedList() {
        if (spare().empty()) return;
        this->swap(spare().back());
        spare().pop_back();
    }
    ReusedList(ReusedList&& other) noexcept : std::vector<T>(std::move(other)) {}
    ReusedList& operator=(ReusedList&& other) noexcept {
        this->swap(other);
        return *this;
    }
    ~ReusedList() {
        if (this->capacity() == 0) return;
        this->clear();
        spare().push_back(std::move(*this));
    }

private:
    static std::vector<std::vector<T>>& spare() {
        static std::vector<std::vector<T>> lists;
        return lists;
    }
};
