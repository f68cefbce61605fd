/*
 * Holds the one set of hooks that all features share.
 */
#include "Classes/framework/Features.h"

void sayNotOpen() { features().toast("尚未开放，敬请期待"); }

Features& features() {
    // Made on the first call, so it is ready for whoever asks first.
    static Features all;
    return all;
}
