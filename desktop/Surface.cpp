#include "desktop/Surface.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <SDL.h>
#include <malloc.h>

#include "engine/draw/Program.h"
#include "engine/draw/Renderer.h"

using namespace engine;

#ifdef __SANITIZE_ADDRESS__
// The sanitizer guesses where a graphics driver keeps its threads' variables. Now and then it guesses wrong, and its
// leak check crashes at the end of a sound run.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace {

// A software renderer takes and frees megabytes in each frame. Given back to the system, they would be faulted in anew
// in the next. So would the memory of one decoded picture for the next one, if each were mapped by itself.
void keepHeap() {
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_ARENA_MAX, 1);  // or each thread that decodes pictures would keep a heap of its own
}

// Frames go straight to the window while it has their size, else to a picture that is scaled into it.
class Window : public Surface {
public:
    Window(SDL_Window* window, SDL_GLContext context, int width, int height) : window_(window), context_(context) {
        width_ = width;
        height_ = height;
        aim();
    }
    ~Window() override {
        SDL_GL_DeleteContext(context_);
        SDL_DestroyWindow(window_);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void setTitle(const std::string& title) override { SDL_SetWindowTitle(window_, title.c_str()); }
    void setVerticalSync(bool on) override { SDL_GL_SetSwapInterval(on ? 1 : 0); }

    void present() override {
        if (isStretched_) stretch();
        SDL_GL_SwapWindow(window_);
        aim();
    }
    void aim() override;

private:
    void stretch();

    SDL_Window* window_;
    SDL_GLContext context_;
    unsigned framebuffer_ = 0, picture_ = 0;
    int windowWidth_ = 0, windowHeight_ = 0;
    bool isStretched_ = false;
};

void Window::aim() {
    SDL_GL_GetDrawableSize(window_, &windowWidth_, &windowHeight_);
    isStretched_ = windowWidth_ != width_ || windowHeight_ != height_;
    if (isStretched_ && !framebuffer_) {
        glGenTextures(1, &picture_);
        glBindTexture(GL_TEXTURE_2D, picture_);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glGenFramebuffers(1, &framebuffer_);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture_, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, isStretched_ ? framebuffer_ : 0);
}

void Window::stretch() {
    static const Program program("", "gl_FragColor = texel;");
    static constexpr float corners[] = {0, 0, 1, 0, 0, 1, 1, 1};
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    const Rect shown = frameInWindow(width_, height_, windowWidth_, windowHeight_);
    glViewport(static_cast<int>(shown.x), static_cast<int>(shown.y), static_cast<int>(shown.width),
               static_cast<int>(shown.height));
    glDisable(GL_BLEND);
    glBindTexture(GL_TEXTURE_2D, picture_);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    program.use(1, 1, nullptr);
    glVertexAttribPointer(Program::kPosition, 2, GL_FLOAT, GL_FALSE, 0, corners);
    glVertexAttribPointer(Program::kPlace, 2, GL_FLOAT, GL_FALSE, 0, corners);
    glDisableVertexAttribArray(Program::kTint);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

// A context without a window. The process has one, for pictures that were drawn once live on in the game's caches.
bool haveContext() {
    static const EGLContext context = [] {
        EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (!eglInitialize(display, nullptr, nullptr)) {
            display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
            eglInitialize(display, nullptr, nullptr);
        }
        const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        eglBindAPI(EGL_OPENGL_ES_API);
        if (!eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return EGL_NO_CONTEXT;
        const EGLContext made = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
        return eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, made) ? made : EGL_NO_CONTEXT;
    }();
    return context != EGL_NO_CONTEXT;
}

// Frames stay in the renderer's own picture.
class Offscreen : public Surface {
public:
    Offscreen(int width, int height) {
        width_ = width;
        height_ = height;
    }

    void setTitle(const std::string&) override {}
    void present() override { glFinish(); }  // nobody else waits for the picture
    void setVerticalSync(bool) override {}
};

}  // namespace

Rect frameInWindow(int width, int height, int windowWidth, int windowHeight) {
    const Size frame{static_cast<float>(width), static_cast<float>(height)};
    const Size window{static_cast<float>(windowWidth), static_cast<float>(windowHeight)};
    const float scale = std::min(window.width / frame.width, window.height / frame.height);
    const Size shown{std::round(frame.width * scale), std::round(frame.height * scale)};
    return {std::floor((window.width - shown.width) / 2), std::floor((window.height - shown.height) / 2), shown.width,
            shown.height};
}

// SDL makes do with drivers that show nothing.
static bool openDisplay() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (driver != "offscreen" && driver != "dummy") return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

std::unique_ptr<Surface> openWindow(const std::string& title, int width, int height, const SurfaceRequest& request,
                                    std::string& error) {
    keepHeap();
    if (openDisplay()) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_RED_SIZE, request.red);
        SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, request.green);
        SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, request.blue);
        SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, request.alpha);
        // Every stage of a frame costs a software renderer time, also buffers that nothing uses.
        for (const bool isLean : {false, true}) {
            SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, isLean ? 0 : request.depth);
            SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, isLean ? 0 : request.stencil);
            constexpr Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN;
            SDL_Window* const window =
                SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_UNDEFINED, SDL_WINDOWPOS_UNDEFINED, width, height, flags);
            const SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
            if (context && (isLean || !drawsInSoftware())) {
                SDL_ShowWindow(window);
                return std::make_unique<Window>(window, context, width, height);
            }
            if (context) SDL_GL_DeleteContext(context);
            if (window) SDL_DestroyWindow(window);
        }
        error = std::string("No window can be opened: ") + SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    } else {
        error = "There is no display; --offscreen plays without one.";
    }
    return nullptr;
}

std::unique_ptr<Surface> openOffscreen(int width, int height, const SurfaceRequest&, std::string& error) {
    keepHeap();
    if (haveContext()) return std::make_unique<Offscreen>(width, height);
    error = "OpenGL ES 2 cannot draw into memory here; Mesa's software renderer can.";
    return nullptr;
}
