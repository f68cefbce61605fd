/*
 * Computes one axis of a slide directly from the elapsed time instead of in small steps. `coast`
 * lets friction wear the speed down and, at an edge, passes the remaining time to `springBack`,
 * which returns it to `coast` if the spring carries the place back inside. `stretched` and
 * `unstretched` convert between a finger's pull and the overshoot shown.
 */
#include "engine/widgets/Momentum.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr float kSpring = 14;      // a second^-1; brings an overshoot back in about a third of a second
constexpr float kElastic = 0.55f;  // of the finger's way at the very edge

// Critically damped around `edge`; back inside it slides on.
static Momentum springBack(Momentum from, float edge, const Track& track, float seconds) {
    // The distance to the edge is (away + pull * t) * exp(-kSpring * t), which is zero at t =
    // -away / pull. With away 10 and speed -200, pull is -60 and the edge is passed after 1/6 s.
    const float away = from.place - edge, pull = from.speed + kSpring * away;
    const float home = pull == 0 ? -1 : -away / pull;  // when it passes the edge, if ever
    if (home > 0 && home < seconds) {
        return coast({edge, pull * std::exp(-kSpring * home)}, track, seconds - home);
    }
    const float fade = std::exp(-kSpring * seconds);
    const Momentum now{edge + (away + pull * seconds) * fade, (from.speed - kSpring * pull * seconds) * fade};
    const bool atRest = std::abs(now.place - edge) < 0.5f && std::abs(now.speed) < track.slowest;
    return atRest ? Momentum{edge, 0} : now;
}

Momentum coast(Momentum from, const Track& track, float seconds) {
    if (from.place < track.low || from.place > track.high) {
        const float edge = std::clamp(from.place, track.low, track.high);
        return track.springs ? springBack(from, edge, track, seconds) : Momentum{edge, 0};
    }
    const float speed = std::abs(from.speed);
    if (speed <= track.slowest) return {from.place, 0};
    // Time until the speed has fallen to `slowest`: from 300 to 30 at friction 2 takes ln(10) / 2,
    // about 1.15 s.
    const float rest = std::log(speed / track.slowest) / track.friction;
    const float time = std::min(seconds, rest);
    const float left = std::exp(-track.friction * time);
    const float way = from.speed * (1 - left) / track.friction;
    const float edge = from.speed > 0 ? track.high : track.low, room = edge - from.place;
    if (std::abs(way) <= std::abs(room)) return {from.place + way, seconds < rest ? from.speed * left : 0};
    if (!track.springs) return {edge, 0};
    // The share of the speed lost on the way to the edge. With room 75, speed 300 and friction 2
    // it is 0.5: 150 is left, after about 0.35 s.
    const float part = room * track.friction / from.speed;
    const float used = -std::log1p(-part) / track.friction;
    return springBack({edge, from.speed * (1 - part)}, edge, track, seconds - used);
}

float stretched(float pulled, float viewLength) {
    // A pull of 400 in a view of 400 shows about 142.
    return viewLength <= 0 ? 0 : viewLength * (1 - 1 / (pulled * kElastic / viewLength + 1));
}

float unstretched(float shown, float viewLength) {
    // Inverse of `stretched`, which never reaches the view's length; from there on the division
    // would fail, so the length itself is returned.
    return shown >= viewLength ? viewLength : viewLength / kElastic * (1 / (1 - shown / viewLength) - 1);
}

}  // namespace engine
