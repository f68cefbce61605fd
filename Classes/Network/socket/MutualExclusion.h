#pragma once
#include <pthread.h>

#include <stdexcept>

// The misuse of a mutex, as far as its kind notices.
class ThreadException : public std::runtime_error {
public:
    enum ErrorCodes { Unknown, AlreadyLocked, NotOwner };

    explicit ThreadException(ErrorCodes reason);

    const ErrorCodes code;
};

// A mutex whose kind is chosen when it is made; the standard library has none that checks its use.
class MutualExclusion {
public:
    enum MutExType { Normal, Recursive, ErrorChecking };

    explicit MutualExclusion(MutExType type = Normal);
    MutualExclusion(const MutualExclusion&) = delete;
    MutualExclusion& operator=(const MutualExclusion&) = delete;
    virtual ~MutualExclusion() { pthread_mutex_destroy(&mutex_); }

    void Lock();
    void Unlock();
    bool TryLock();  // false while somebody has it

private:
    friend class Condition;

    pthread_mutex_t mutex_;
};

// What threads sleep on. Lock `mutex`, `Wait` for as long as there is a reason to, and unlock.
class Condition {
public:
    ~Condition();

    void Wait() { pthread_cond_wait(&condition_, &mutex.mutex_); }
    void Signal() { pthread_cond_signal(&condition_); }
    void Broadcast() { pthread_cond_broadcast(&condition_); }

    MutualExclusion mutex;

private:
    pthread_cond_t condition_ = PTHREAD_COND_INITIALIZER;
};
