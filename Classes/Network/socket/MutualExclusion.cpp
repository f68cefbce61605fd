#include "Classes/Network/socket/MutualExclusion.h"

#include <cerrno>

static const char* const texts[] = {
    "Unknown Mutual Exclusion Error",
    "Error Checking MutEx - Calling Thread has already locked this MutEx",
    "Error Checking MutEx - Calling Thread does not own this MutEx to Unlock it",
};

ThreadException::ThreadException(ErrorCodes reason) : std::runtime_error(texts[reason]), code(reason) {}

static void check(int error) {
    if (error == EDEADLK) throw ThreadException(ThreadException::AlreadyLocked);
    if (error == EPERM) throw ThreadException(ThreadException::NotOwner);
    if (error) throw ThreadException(ThreadException::Unknown);
}

MutualExclusion::MutualExclusion(MutExType type) {
    constexpr int kKinds[] = {PTHREAD_MUTEX_NORMAL, PTHREAD_MUTEX_RECURSIVE, PTHREAD_MUTEX_ERRORCHECK};
    pthread_mutexattr_t kind;
    pthread_mutexattr_init(&kind);
    pthread_mutexattr_settype(&kind, kKinds[type]);
    pthread_mutex_init(&mutex_, &kind);
    pthread_mutexattr_destroy(&kind);
}

void MutualExclusion::Lock() { check(pthread_mutex_lock(&mutex_)); }

void MutualExclusion::Unlock() { check(pthread_mutex_unlock(&mutex_)); }

bool MutualExclusion::TryLock() {
    const int error = pthread_mutex_trylock(&mutex_);
    if (error != EBUSY) check(error);
    return error == 0;
}

Condition::~Condition() {
    do {
        Broadcast();
    } while (pthread_cond_destroy(&condition_) == EBUSY);
}
