/*
 * Draws a node tree with OpenGL ES 2 by way of a recorded list of steps. record() walks the tree,
 * uploads vertices and textures and marks the steps that need no blending; play() then runs
 * through the list, and does so alone when nothing has changed. Steps may draw into layers, which
 * are textures of the screen's size, and a mask step combines two of them. Each step owns the
 * quads from its `first` up to the next step's, an arrangement both halves rely on.
 */
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <cstddef>
#include <cstring>

#include "engine/draw/DrawList.h"
#include "engine/draw/Program.h"
#include "engine/nodes/Sprite.h"

namespace engine {

// What 16-bit indices reach.
constexpr size_t kMostQuads = 65536 / 4;
// Mesa's software renderers look for upright rectangles, which they fill much faster than triangles, only in calls of
// up to this many quads. Everywhere else long calls are the cheaper ones.
constexpr size_t kMostQuadsInSoftware = 64;

bool drawsInSoftware() {
    // Null when no context is current, which counts as not software.
    const auto* const name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

struct Renderer::State {
    struct Layer {
        unsigned texture = 0, framebuffer = 0;
    };

    State(int screenWidth, int screenHeight, bool offscreen);
    ~State();

    void record(Node& root);
    void play();
    void play(const DrawStep& step, size_t end);
    void aimAt(int target);
    void use(const DrawStep& step);
    void show(size_t quad, size_t end);
    Layer makeLayer() const;

    const int width, height;
    // Asks the driver, so the context must be current before a State is made.
    const size_t longestCall = drawsInSoftware() ? kMostQuadsInSoftware : kMostQuads;
    std::vector<Layer> layers;  // the first is the screen
    unsigned vertices = 0, indices = 0;
    DrawList list;
    Weak<Node> scene;
    Stats stats;
    size_t reach = 0;  // of the indices begins with this quad
};

Renderer::State::State(int screenWidth, int screenHeight, bool offscreen) : width(screenWidth), height(screenHeight) {
    // A first layer without a texture stands for the window; play() looks up its framebuffer.
    layers.push_back(offscreen ? makeLayer() : Layer{});

    std::vector<uint16_t> corners;
    corners.reserve(kMostQuads * 6);
    for (unsigned first = 0; first < kMostQuads * 4; first += 4) {
        // Two triangles for each quad, sharing corners 1 and 2: the second quad gets 4, 5, 6, 6,
        // 5, 7. The last index is 65535, the greatest that 16 bits hold.
        for (const unsigned corner : {0, 1, 2, 2, 1, 3}) corners.push_back(static_cast<uint16_t>(first + corner));
    }
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(uint16_t)), corners.data(),
                 GL_STATIC_DRAW);
}

Renderer::State::~State() {
    for (const Layer& layer : layers) {
        glDeleteFramebuffers(1, &layer.framebuffer);
        glDeleteTextures(1, &layer.texture);
    }
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(1, &indices);
}

Renderer::State::Layer Renderer::State::makeLayer() const {
    Layer layer;
    glGenTextures(1, &layer.texture);
    glBindTexture(GL_TEXTURE_2D, layer.texture);
    // The default filter expects smaller copies of the texture, and there are none. Clamping is
    // what OpenGL ES 2 demands for sizes that are not powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &layer.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, layer.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, layer.texture, 0);
    return layer;
}

// --- a frame in which something changed ---

static bool isOpaque(const DrawStep& step, const Vertex* begin, const Vertex* end) {
    // A program of the step's own may put out any alpha, so it counts as see-through.
    if (step.program || step.blend != Blend::normal || (step.texture && !step.texture->isOpaque())) return false;
    return std::all_of(begin, end, [](const Vertex& vertex) { return vertex.a == 255; });
}

void Renderer::State::record(Node& root) {
    Node::changed_ = false;  // before the walk, since a node may ask for another frame while it draws
    scene = &root;
    {
        // The inner block ends the canvas before the list it fills is read.
        Canvas canvas(list, width, height);
        if (root.isVisible()) root.drawTree(canvas, root.toParent(), 1);
    }
    const Vertex* end = list.vertices.get() + list.quads * 4;
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.quads * 4 * sizeof(Vertex)), list.vertices.get(),
                 GL_STREAM_DRAW);
    // Goes backwards because a step does not store its end: the last one ends at list.quads, each
    // other where its successor begins.
    for (auto step = list.steps.rbegin(); step != list.steps.rend(); ++step) {
        // A texture learns whether it is opaque while it is uploaded, so its handle is asked for
        // before isOpaque() looks. This also keeps decoding out of play().
        if (step->texture) step->texture->handle();
        const Vertex* const begin = list.vertices.get() + step->first * 4;
        step->isOpaque = isOpaque(*step, begin, end);
        end = begin;
    }
}

// --- every frame ---

void Renderer::State::play() {
    stats = {};
    if (!layers.front().texture) {  // a window's surface says where its frames go
        int bound = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
        layers.front().framebuffer = static_cast<unsigned>(bound);
    }
    // Bindings and enabled arrays belong to the context, not to this object, so they are set
    // afresh for each frame.
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    for (const unsigned attribute : {Program::kPosition, Program::kPlace, Program::kTint})
        glEnableVertexAttribArray(attribute);
    reach = SIZE_MAX;  // of none: the first quads set it
    glViewport(0, 0, width, height);
    glEnable(GL_SCISSOR_TEST);

    aimAt(0);
    // glClear respects the scissor, which may still hold the last step's area from the frame
    // before.
    glScissor(0, 0, width, height);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // The screen starts as opaque black, but clear steps empty their layer to full transparency.
    glClearColor(0, 0, 0, 0);
    int target = 0;
    for (size_t i = 0; i < list.steps.size(); ++i) {
        const DrawStep& step = list.steps[i];
        if (step.area.isEmpty()) continue;
        // Changing the framebuffer is costly on many phones, so steps in the same layer share one
        // binding.
        if (step.layer != target) aimAt(target = step.layer);
        play(step, i + 1 < list.steps.size() ? list.steps[i + 1].first : list.quads);
    }
    // Leaves the first layer bound, which read() counts on for a window.
    if (target != 0) aimAt(0);
}

void Renderer::State::aimAt(int target) {
    // Layers are made when first needed, with those before them: target 2 on a fresh State makes
    // layers 1 and 2. They are kept for later frames.
    const auto index = static_cast<size_t>(target);
    while (layers.size() <= index) layers.push_back(makeLayer());
    glBindFramebuffer(GL_FRAMEBUFFER, layers[index].framebuffer);
}

void Renderer::State::play(const DrawStep& step, size_t end) {
    const PixelArea& area = step.area;
    // OpenGL wants a lower left corner and a size, while the area stores its four edges.
    glScissor(area.left, area.bottom, area.right - area.left, area.top - area.bottom);
    if (step.kind == DrawStep::Kind::clear) {
        glClear(GL_COLOR_BUFFER_BIT);
    } else if (step.first < end) {
        use(step);
        show(step.first, end);
    }
}

void Renderer::State::use(const DrawStep& step) {
    // step() yields 1 where the mask's alpha reaches the tint's plus 0.002, about half of 1/255. A
    // vertex alpha of 128 thus lets through mask values from 129 up.
    static const Program picture("", "gl_FragColor = texel * tint;"), colour("", "gl_FragColor = tint;"),
        masked("", "gl_FragColor = texel * step(tint.a + 0.002, texture2D(mask, at).a);");

    if (step.kind == DrawStep::Kind::mask) {
        // The mask's layer goes to unit 1 and the one after it, holding what is to be masked, to
        // unit 0. Unit 0 is made active again because other code binds its textures there.
        const auto mask = static_cast<size_t>(step.mask);
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, layers[mask].texture);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, layers[mask + 1].texture);
        masked.use(width, height, nullptr);
    } else {
        if (step.texture) glBindTexture(GL_TEXTURE_2D, step.texture->handle());
        const Program& usual = step.texture ? picture : colour;
        (step.program ? *step.program : usual).use(width, height, step.matrix.data());
    }
    // An opaque step replaces what lies below, so the target need not be read.
    step.isOpaque ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
    if (step.blend == Blend::additive) {
        // Adds the colours but leaves the target's alpha as it was.
        glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    } else {
        // Colours are already multiplied by alpha, hence GL_ONE for the source.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

void Renderer::State::show(size_t quad, size_t end) {
    stats.quads += static_cast<int>(end - quad);
    while (quad < end) {
        // Indices reach 16384 quads, so the attribute pointers move on in blocks of that many.
        // Quad 16390 lies 6 into the block that begins at 16384.
        const size_t beyond = quad % kMostQuads, begin = quad - beyond;
        if (reach != begin) {
            reach = begin;
            const auto from = [begin](size_t member) {
                return reinterpret_cast<const void*>(begin * 4 * sizeof(Vertex) + member);
            };
            glVertexAttribPointer(Program::kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), from(offsetof(Vertex, x)));
            // Normalised, so that 65535 becomes 1.0, the scale quadOf() uses.
            glVertexAttribPointer(Program::kPlace, 2, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(Vertex),
                                  from(offsetof(Vertex, u)));
            glVertexAttribPointer(Program::kTint, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                                  from(offsetof(Vertex, r)));
        }
        // The smallest of what is left, what one call may hold and what the block still has. In
        // software 150 quads go out as 64, 64 and 22.
        const size_t count = std::min({end - quad, longestCall, kMostQuads - beyond});
        glDrawElements(GL_TRIANGLES, static_cast<int>(count * 6), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(beyond * 6 * sizeof(uint16_t)));
        ++stats.calls;
        quad += count;
    }
}

// --- the renderer ---

// Drivers compile a program when it is first drawn with, which would hold up the game's first frame.
Renderer::Renderer(int width, int height, bool offscreen) : state_(std::make_unique<State>(width, height, offscreen)) {
    // One transparent pixel, which has the usual picture program built without showing anything.
    const Ref<Sprite> nothing(Sprite::createWithTexture(Texture::create({1, 1, false, {0, 0, 0, 0}})));
    draw(*nothing);
}
Renderer::~Renderer() = default;

void Renderer::draw(Node& scene) {
    // A different scene is recorded even when no node has changed, because the list still holds
    // the old one.
    if (Node::changed_ || state_->scene.get() != &scene) state_->record(scene);
    state_->play();
}

Image Renderer::read() {
    Image image;
    image.width = state_->width;
    image.height = state_->height;
    // play() clears the screen to alpha 1, and both blend modes keep a target's alpha at 1.
    image.opaque = true;
    const size_t row = size_t{4} * static_cast<size_t>(image.width);
    std::vector<uint8_t> fromBelow(row * static_cast<size_t>(image.height));
    if (state_->layers.front().texture) state_->aimAt(0);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, fromBelow.data());
    // OpenGL delivers the lowest row first, while an Image starts at the top, so the rows are
    // copied from the end.
    for (size_t end = fromBelow.size(); end > 0; end -= row) {
        image.pixels.insert(image.pixels.end(), fromBelow.data() + end - row, fromBelow.data() + end);
    }
    return image;
}

const Renderer::Stats& Renderer::stats() const { return state_->stats; }

}  // namespace engine
