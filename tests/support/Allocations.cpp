/*
 * Counts the memory requests of one thread through the address sanitizer's malloc hook; without
 * that sanitizer nothing is defined here. A call answers by how much the thread's counter grew
 * during the work.
 */
#include "tests/support/Allocations.h"

#ifdef __SANITIZE_ADDRESS__
#include <gtest/gtest.h>

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));

static thread_local int allocations = 0;

int allocationsOf(const std::function<void()>& work) {
    // Static, so that the hooks go in once per process: a second pair would count each request
    // twice.
    static const bool isCounting = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
    EXPECT_TRUE(isCounting);
    const int before = allocations;
    work();
    return allocations - before;
}
#endif
