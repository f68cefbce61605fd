#pragma once
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

namespace detail {
// What watchers share: the object, or null after its end. The object itself counts as one of them.
struct Watch {
    Object* object;
    uint32_t watchers;
};
}  // namespace detail

// Base of everything that is shared: it lives as long as a Ref names it, and a Weak learns of its end.
// Objects belong to the main thread; what worker threads hand over is no Object.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    // Whether timers of this owner may run now. A node answers no while it is off the stage or frozen.
    virtual bool isTicking() const { return true; }

    static int livingObjects() { return living_; }

protected:
    Object() { ++living_; }
    virtual ~Object() {
        --living_;
        if (watch_ && --watch_->watchers == 0) delete watch_;
    }

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;

    void hold() { ++owners_; }
    void drop() {
        if (--owners_ > 0) return;
        if (watch_) watch_->object = nullptr;  // watchers must not meet a half-destroyed object
        owners_ = kDying;                      // nor may a Ref taken by a destructor delete it again
        delete this;
    }
    detail::Watch* watch() {
        if (!watch_) watch_ = new detail::Watch{owners_ < kDying ? this : nullptr, 1};
        return watch_;
    }

    static constexpr uint32_t kDying = 1u << 30;
    static inline int living_ = 0;

    uint32_t owners_ = 0;
    detail::Watch* watch_ = nullptr;
};

// An owner's hold on an object.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object_) base()->hold();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (object_) base()->drop();
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }
    bool isOnlyOwner() const { return object_ && base()->owners_ == 1; }

private:
    Object* base() const { return const_cast<std::remove_const_t<T>*>(object_); }

    T* object_ = nullptr;
};

// A watcher's view of an object that somebody else owns: null once the object has gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) {
        if (!object) return;
        watch_ = static_cast<Object*>(object)->watch();
        ++watch_->watchers;
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}
    Weak(const Weak& other) : watch_(other.watch_) {
        if (watch_) ++watch_->watchers;
    }
    Weak(Weak&& other) noexcept : watch_(std::exchange(other.watch_, nullptr)) {}
    ~Weak() {
        if (watch_ && --watch_->watchers == 0) delete watch_;
    }

    Weak& operator=(Weak other) noexcept {
        std::swap(watch_, other.watch_);
        return *this;
    }

    T* get() const { return watch_ ? static_cast<T*>(watch_->object) : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    detail::Watch* watch_ = nullptr;
};

// Keeps an object until the frame that runs now (or the next one, between frames) has ended: what `create`
// functions return needs no owner yet, and a node that is removed inside its own callback survives that call.
void keepForFrame(Ref<Object> object);

// Ends the frame's holds; the director calls it as the last thing of a frame.
void releaseFrameObjects();

// The body of every `create`: a new T that has passed `init(args...)`, or null.
template <class T, class... Args>
T* make(Args&&... args) {
    Ref<T> object(new T);
    if (!object->init(std::forward<Args>(args)...)) return nullptr;
    keepForFrame(object.get());
    return object.get();
}

}  // namespace engine
