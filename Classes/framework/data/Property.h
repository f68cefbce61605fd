#pragma once
#include <utility>

// One field of a record with the accessors that the whole game knows it by: KOV_PROPERTY(int, nLevel) makes getnLevel()
// and setnLevel(value), and KOV_READONLY the first of them. A third argument is the value that it starts with.
#define KOV_READONLY(Type, name, ...) \
protected:                            \
    Type name{__VA_ARGS__};           \
                                      \
public:                               \
    Type const& get##name() const { return name; }

#define KOV_PROPERTY(Type, name, ...)     \
    KOV_READONLY(Type, name, __VA_ARGS__) \
    void set##name(Type value) { name = std::move(value); }
