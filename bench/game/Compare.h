// Functions for benchmarks that compare how long two jobs take.
#pragma once

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

// Returns processor time, which a busy machine distorts less than wall-clock time.
template <class Run>
double Seconds(Run run) {
    timespec start, end;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &start);
    run();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &end);
    return double(end.tv_sec - start.tv_sec) + double(end.tv_nsec - start.tv_nsec) / 1e9;
}

// Prints the median ratio of two measurements that take turns.
template <class Ours, class Plain>
void Compare(const char* what, const char* against, double aim, Ours ours, Plain plain) {
    std::vector<std::pair<double, double>> runs;
    for (int i = 0; i < 51; ++i) {
        const double base = plain(), seconds = ours();
        runs.emplace_back(seconds / base, seconds);
    }
    std::ranges::nth_element(runs, runs.begin() + 25);
    std::printf("%s: %.2f of %s (at most %.2f); %.3f microseconds\n", what, runs[25].first, against, aim,
                runs[25].second * 1e6);
}
