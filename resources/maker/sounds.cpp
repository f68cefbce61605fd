/*
 * Builds a sound from the voices of one line and writes it as a 16-bit mono WAV file. writeSound
 * makes an empty Track and has playShaped add each voice to it; play turns the voice's words into
 * notes, noise or drum hits, which Track mixes in as sums of doubles. After that the whole track
 * is overdriven, given its room, faded out and scaled, in that order. Levels in between may go
 * beyond 1, as the scaling comes last.
 */
#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdint>
#include <fstream>
#include <random>

#include "makers.h"

namespace {

constexpr int rate = 44100;

// How an instrument sounds: its overtones, how quickly a note begins and how quickly it dies away (per second).
struct Instrument {
    std::vector<double> overtones;
    double attack, decay, shimmer;  // shimmer: a second, slightly higher string
    double stretch = 1;             // above 1 the overtones lie out of tune, as those of a plate do
};

// The reference points into a static table, so it stays valid for the whole run.
const Instrument& instrument(const std::string& name, const std::string& place) {
    static const std::map<std::string, Instrument> all = {
        {"soft", {{1, 0.25, 0.08}, 0.004, 9, 0}},
        {"bell", {{1, 0, 0.45, 0, 0.1, 0.16, 0, 0.05}, 0.002, 5, 0.002}},
        {"pluck", {{1, 0.6, 0.35, 0.22, 0.13, 0.07}, 0.003, 5.5, 0.0015}},
        {"bass", {{1, 0.45, 0.16, 0.06}, 0.008, 3, 0}},
        {"horn", {{0.8, 1, 0.75, 0.5, 0.32, 0.2, 0.12, 0.06}, 0.05, 1.1, 0.003}},
        {"pad", {{1, 0.4, 0.22, 0.1, 0.05}, 0.45, 0.35, 0.004}},
        {"buzz", {{1, 0.5, 0.33, 0.25, 0.2, 0.16, 0.14, 0.12}, 0.004, 5, 0.01}},
        {"metal", {{1, 0.8, 0.9, 0.6, 0.5, 0.35}, 0.001, 4.5, 0.011, 1.37}},
        {"brass", {{1, 0.9, 0.7, 0.55, 0.4, 0.28, 0.18, 0.1}, 0.025, 0.45, 0.003}},
        {"whistle", {{1, 0.08}, 0.08, 0, 0.006}},
        {"motor", {{1, 0.8, 0.65, 0.5, 0.45, 0.35, 0.3, 0.25, 0.2, 0.15}, 0.06, 0, 0.02}},
    };
    auto found = all.find(name);
    if (found == all.end()) fail(place, "no instrument is called '" + name + "'");
    return found->second;
}

struct Track {
    std::vector<double> samples;
    bool loop;

    // The end of a loop rings on at its beginning.
    void add(size_t index, double value) {
        // A sample past the end of a track that does not loop is dropped, so notes and echoes may
        // run over the end.
        if (index < samples.size())
            samples[index] += value;
        else if (loop)
            samples[index % samples.size()] += value;
    }

    // Sums decaying sine waves, one for each overtone, and does it twice if shimmer asks for a
    // second string. The pitch glides evenly in musical steps: from 130 to 42 Hz it passes about
    // 74 Hz halfway. Both pitches must be above zero, because the glide divides by from.
    void note(const Instrument& sound, double from, double to, double start, double length, double gain) {
        size_t first = size_t(start * rate), count = size_t(length * rate);
        for (int string = 0; string < (sound.shimmer > 0 ? 2 : 1); ++string)
            for (size_t h = 0; h < sound.overtones.size(); ++h) {
                double level = sound.overtones[h] * gain * (sound.shimmer > 0 ? 0.6 : 1);
                // With a stretch of 1 the second overtone lies at twice the pitch; with 1.37 it
                // lies at about 2.58 times.
                const double above = std::pow(h + 1, sound.stretch);
                // Overtones that would pass 12000 Hz at either end of the glide are left out.
                if (level <= 0 || std::max(from, to) * above > 12000) continue;
                std::complex<double> wave(level, 0), turn;
                // Higher overtones die away faster. end is the number of samples, a twelfth of the
                // note, over which it is closed.
                double fade = std::exp(-sound.decay * (1 + 0.45 * h) / rate), end = count / 12.0;
                for (size_t i = 0; i < count; ++i) {
                    // wave is a turning pointer: multiplying by turn moves it on by one sample and
                    // shrinks it by fade, without calling sin each time. The step is worked out
                    // anew every 64 samples to follow the glide; as wave itself is kept, the phase
                    // does not jump.
                    if (i % 64 == 0) {
                        double pitch =
                            from * std::pow(to / from, double(i) / count) * above * (1 + string * sound.shimmer);
                        turn = std::polar(fade, 2 * M_PI * pitch / rate);
                    }
                    wave *= turn;
                    add(first + i,
                        wave.imag() * std::min(1.0, i / (sound.attack * rate)) * std::min(1.0, (count - i) / end));
                }
            }
    }

    // Noise below a moving limit; "high" noise keeps only what lies above it.
    void noise(double from, double to, double start, double length, double gain, double decay, bool high) {
        // The seed comes from the arguments, so the same recipe gives the same noise on each run.
        std::mt19937 random(unsigned(from + length * 1000 + start * 1000));
        double low = 0, lower = 0;
        size_t first = size_t(start * rate), count = size_t(length * rate);
        for (size_t i = 0; i < count; ++i) {
            double part = double(i) / count, cut = from * std::pow(to / from, part);
            // weight is how far the filter moves towards its input per sample: a limit of 3500 Hz
            // gives about 0.39. raw lies between -1 and 1.
            double weight = 1 - std::exp(-2 * M_PI * cut / rate), raw = random() / 2147483648.0 - 1;
            low += (raw - low) * weight;
            // A second pass makes the low noise fall off more steeply above the limit.
            lower += (low - lower) * weight;
            // The noise rises within 2 ms and closes over its last eighth, so neither end clicks.
            double rise = std::min(1.0, i / (0.002 * rate)), value = high ? raw - low : lower * 1.8;
            add(first + i, gain * value * rise * std::min(1.0, (1 - part) * 8) * std::exp(-decay * i / rate));
        }
    }

    // The tonal drums are short notes that glide downwards. A letter with no branch here makes no
    // sound, and as play still moves on by a step, it serves as a rest.
    void drum(char kind, double start, double gain) {
        static const Instrument skin{{1, 0.2}, 0.001, 11, 0};
        if (kind == 'k') note(skin, 130, 42, start, 0.3, gain);
        if (kind == 't') note(skin, 190, 95, start, 0.3, gain * 0.8);
        if (kind == 's') {
            note(skin, 240, 170, start, 0.14, gain * 0.4);
            noise(5200, 2500, start, 0.2, gain * 0.6, 17, false);
        }
        if (kind == 'r') noise(6000, 3000, start, 0.09, gain * 0.28, 30, false);
        if (kind == 'c') noise(3500, 6500, start, 1.5, gain * 0.4, 2.8, true);
        if (kind == 'h') noise(7000, 7000, start, 0.06, gain * 0.2, 50, true);
    }
};

// "A4", "C#5": the pitch of a note
double pitch(const std::string& note, const std::string& place) {
    // A letter's position is its distance from C in semitones; the blanks stand for the sharps.
    static const std::string names = "C D EF G A B";
    size_t tone = names.find(note[0]);
    if (note.size() < 2 || tone == std::string::npos) fail(place, "'" + note + "' is no note");
    bool sharp = note[1] == '#';
    // A4 gives 440 Hz. For "C#5" the exponent is (0 + 1 - 9) / 12 + 5 - 4 = 1/3, which is about
    // 554 Hz.
    return 440 * std::pow(2, (double(tone) + sharp - 9) / 12 + toNumber(note.substr(1 + sharp), place) - 4);
}

void play(Track& track, const Words& voice, double seconds, const std::string& place) {
    std::string kind = voice.word(0);
    double at = voice.number("at", 0), gain = voice.number("gain", 0.5), length = voice.number("length", seconds - at);
    const int rounds = int(voice.number("times", 1));
    if (kind == "tone") {
        // Without step= the rounds follow one another end to end, since the step is then the
        // length.
        auto sweep = toPair(voice.word(1), '>', place);
        for (int round = 0; round < rounds; ++round)
            track.note(instrument(voice.text("as", "soft"), place), sweep.first, sweep.second,
                       at + round * voice.number("step", length), length, gain);
    } else if (kind == "noise") {
        auto sweep = toPair(voice.word(1), '>', place);
        for (int round = 0; round < rounds; ++round)
            track.noise(sweep.first, sweep.second, at + round * voice.number("step", length), length, gain,
                        voice.number("decay", 6), voice.has("high"));
    } else if (kind == "notes") {
        double step = voice.number("step", 0.1), time = at;
        auto notes = split(voice.word(1), ' ');
        for (int round = 0; round < rounds; ++round)
            for (size_t i = 0; i < notes.size(); ++i) {
                // Each "_" directly after a note makes it one step longer. In "C4 _ _ E4" with a
                // step of 0.1, C4 lasts 0.18 + 0.2 = 0.38 seconds.
                size_t held = 0;
                while (i + held + 1 < notes.size() && notes[i + held + 1] == "_") ++held;
                for (auto& note : split(notes[i], '+'))
                    if (note != "-" && note != "_") {
                        double tone = pitch(note, place);
                        track.note(instrument(voice.text("as", "pluck"), place), tone, tone, time,
                                   voice.number("length", step * 1.8) + held * step, gain);
                    }
                // Rests and "_" take up a step too, and time runs on from one round to the next.
                time += step;
            }
    } else if (kind == "drums") {
        double step = voice.number("step", 0.25), time = at;
        for (int round = 0; round < rounds; ++round)
            for (char hit : voice.word(1)) {
                track.drum(hit, time, gain);
                time += step;
            }
    } else {
        fail(place, "no voice is called '" + kind + "'");
    }
}

// Plays a voice by itself, to shape its loudness: it swells to the moment swell= and dies away after it, and trembles
// flutter= times a second.
void playShaped(Track& track, const Words& voice, double seconds, const std::string& place) {
    const double swell = voice.number("swell", 0), flutter = voice.number("flutter", 0), at = voice.number("at", 0);
    if (swell <= 0 && flutter <= 0) return play(track, voice, seconds, place);
    const double end = at + voice.number("length", seconds - at);
    // The voice gets a track of its own, because shaping the shared one would also change the
    // voices already in it. It has the same size and loop, so that tails wrap in the same way.
    Track alone{std::vector<double>(track.samples.size()), track.loop};
    play(alone, voice, seconds, place);
    for (size_t i = 0; i < alone.samples.size(); ++i) {
        const double time = double(i) / rate;
        // near climbs from 0 at the voice's start to 1 at swell and falls back to 0 at its end. It
        // is squared below, so halfway up the voice has a quarter of its height.
        const double near =
            swell <= 0 ? 1 : std::max(0.0, time < swell ? (time - at) / (swell - at) : (end - time) / (end - swell));
        // Without flutter the cosine is 1 and this factor changes nothing; with it the factor
        // swings between 1 and 0.2.
        track.samples[i] += alone.samples[i] * near * near * (0.6 + 0.4 * std::cos(2 * M_PI * flutter * time));
    }
}

double peakOf(const Track& track) {
    // The floor keeps the divisions by the peak from dividing by zero when a track is silent.
    double peak = 0.01;
    for (double sample : track.samples) peak = std::max(peak, std::fabs(sample));
    return peak;
}

// Rounds the peaks off. That gives a blast overtones, which even a small speaker plays, and so its weight.
void overdrive(Track& track, double strength) {
    const double peak = peakOf(track);
    // With a strength of 3 a sample at half the peak comes out at about 0.91 and the peak itself
    // at 0.995.
    for (double& sample : track.samples) sample = std::tanh(sample / peak * strength);
}

// A few late, duller copies: the size of the room.
void addRoom(Track& track, double strength) {
    // The echoes are taken from a copy, or each would echo those added before it.
    const std::vector<double> dry = track.samples;
    for (double delay : {0.031, 0.047, 0.071, 0.109, 0.163, 0.241}) {
        double low = 0;
        size_t shift = size_t(delay * rate);
        // A room of 0.5 gives the first echo 0.41, the next 0.34 and the last 0.15.
        strength *= 0.82;
        for (size_t i = 0; i < dry.size(); ++i) {
            low += (dry[i] - low) * 0.25;
            track.add(i + shift, low * strength);
        }
    }
}

}  // namespace

// NAME SECONDS [loop] [room=0..1] [level=] [drive=] voice | voice …
void writeSound(const std::string& file, const Line& line) {
    Words head = line.parts[0];
    double seconds = toNumber(head.word(1), line.place);
    Track track{std::vector<double>(size_t(seconds * rate)), head.has("loop")};
    for (size_t i = 1; i < line.parts.size(); ++i) playShaped(track, line.parts[i], seconds, line.place);
    if (head.number("drive", 0) > 0) overdrive(track, head.number("drive", 0));
    if (head.number("room", 0) > 0) addRoom(track, head.number("room", 0));
    // What is cut off while it still rings would end in a click.
    const size_t fade = track.loop ? 0 : track.samples.size() / 10;
    // The very last sample becomes 0, and the fade reaches back over a tenth of the track. It
    // comes before the peak is measured, so level= refers to what is written. A loop gets no fade,
    // as its end must meet its beginning.
    for (size_t i = 0; i < fade; ++i) track.samples[track.samples.size() - 1 - i] *= double(i) / fade;
    // level= is the height of the loudest sample, where 1 stands for 32767; it must not go higher,
    // as the samples are not clamped.
    double scale = head.number("level", 0.55) * 32767 / peakOf(track);
    std::vector<int16_t> data;
    for (double sample : track.samples) data.push_back(int16_t(std::lround(sample * scale)));
    std::ofstream out(file, std::ios::binary);
    // Writes the lowest byte first, as WAV wants it, whatever the machine's own byte order.
    auto number = [&out](uint32_t value, int bytes) {
        for (; bytes--; value >>= 8) out.put(char(value & 255));
    };
    uint32_t size = uint32_t(data.size() * 2);
    out << "RIFF";
    // 36 counts the header bytes after this field. One second of sound has 88200 bytes of samples,
    // so the field holds 88236.
    number(36 + size, 4);
    out << "WAVEfmt ";
    number(16, 4);
    number(1, 2);
    number(1, 2);
    number(rate, 4);
    number(rate * 2, 4);
    number(2, 2);
    number(16, 2);
    out << "data";
    number(size, 4);
    for (int16_t sample : data) number(uint16_t(sample), 2);
}
