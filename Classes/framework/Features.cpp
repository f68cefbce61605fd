#include "Classes/framework/Features.h"

void sayNotOpen() {
    if (features().toast) features().toast("尚未开放，敬请期待");
}

Features& features() {
    static Features all;
    return all;
}
