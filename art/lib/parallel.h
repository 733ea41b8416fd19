// Runs work(0) to work(count - 1) on all cores. The first exception stops the rest and reaches the caller.
#pragma once
#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

template <class Work>
void parallel_for(int count, const Work& work) {
    std::atomic<int> next = 0;
    std::exception_ptr error;
    std::mutex guard;
    const auto run = [&] {
        for (int i = next++; i < count; i = next++) try {
                work(i);
            } catch (...) {
                const std::lock_guard lock(guard);
                if (!error) error = std::current_exception();
                next = count;
            }
    };
    std::vector<std::jthread> helpers;
    const int cores = std::min<int>(count, std::max(1u, std::thread::hardware_concurrency()));
    for (int i = 1; i < cores; ++i) helpers.emplace_back(run);
    run();
    helpers.clear();
    if (error) std::rethrow_exception(error);
}
