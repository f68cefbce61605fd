#pragma once
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// A boxed value: what notifications and screens hand each other. Reads as any kind: a text as the number that
// it begins with, else 0; "", "0" and "false" as false.
class Value : public Object {
public:
    using List = std::vector<Ref<Value>>;

    static Value* create(std::string text) { return box(std::move(text)); }
    static Value* create(const char* text) { return box(std::string(text)); }
    static Value* create(int64_t number) { return box(number); }
    static Value* create(int number) { return box(static_cast<int64_t>(number)); }
    static Value* create(double number) { return box(number); }
    static Value* create(bool flag) { return box(flag); }
    static Value* create(List items) { return box(std::move(items)); }
    static Value* create(Object* object) { return box(Ref<Object>(object)); }

    std::string text() const;
    int64_t integer() const;
    double real() const;
    bool flag() const;
    const List& items() const;  // empty unless it is a list
    Object* object() const;     // null unless it holds one

protected:
    ~Value() override = default;

private:
    using Content = std::variant<std::string, int64_t, double, bool, List, Ref<Object>>;

    static Value* box(Content content);

    Content content_;
};

}  // namespace engine
