#pragma once
#include <functional>

// How often this thread asks for memory during the call. The address sanitizer does the counting: a test that needs it
// stands under `#ifdef __SANITIZE_ADDRESS__`.
int allocationsOf(const std::function<void()>& work);
