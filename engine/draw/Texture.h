#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/Object.h"
#include "engine/draw/Image.h"

namespace engine {

// A picture that can be drawn. Its size is known at once; file pictures are decoded and uploaded when they are
// first drawn, unless the loader has brought the pixels before, or they were decoded ahead.
class Texture : public Object {
public:
    static Texture* create(Image image);
    static Texture* createFromFile(const std::string& path);  // a full path; null when it is no picture
    bool init(Image image);
    bool init(const std::string& path);

    int pixelWidth() const { return width_; }
    int pixelHeight() const { return height_; }
    bool isOpaque() const { return opaque_; }  // known once it was drawn
    const std::string& path() const { return path_; }
    void setPart(int x, int y, const Image& part);  // for atlases that grow
    void takePixels(Image image);                   // of its file, decoded elsewhere; of no use once it was drawn
    void decodeAhead();                             // on another thread; the first draw waits for what is left
    void decode();                                  // now, for its file is about to change

    // The name that the graphics library knows it by; decodes and uploads what is pending. Needs a renderer.
    unsigned handle() { return handle_ ? handle_ : upload(); }

protected:
    ~Texture() override;

private:
    struct Decoding;

    unsigned upload();

    std::string path_;
    Image pending_;
    std::shared_ptr<Decoding> decoding_;
    int width_ = 0, height_ = 0;
    unsigned handle_ = 0;
    bool opaque_ = false;
};

// Pictures by name. What the loader has added stays until it is removed; others stay for the next who asks, and make
// room for new ones once nobody uses them.
class TextureCache {
public:
    Texture* get(const std::string& file);  // through the search paths; null and a log line if missing
    // Decoded elsewhere; the first one stays. Where frames are drawn it is uploaded now, or the first frame of a screen
    // would have to upload all of its pictures. Without pixels it is only measured until they come or it is drawn.
    void add(const std::string& fullPath, Image image = {});
    bool contains(const std::string& fullPath) const { return textures_.count(fullPath) > 0; }
    void remove(const std::string& file);
    void dropUnused();  // also while there is room for them
    void clear();       // before files change: whoever uses a picture keeps it as it is
    int64_t pixels() const;

private:
    struct Entry {
        Ref<Texture> texture;
        bool added = false;
    };

    std::unordered_map<std::string, Entry> textures_;
};

TextureCache& textures();

}  // namespace engine
