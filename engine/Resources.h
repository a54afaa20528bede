#pragma once
#include "engine/Files.h"
#include "engine/Geometry.h"

#include <functional>
#include <map>
#include <memory>

// A picture before it is decoded.
struct PictureEntry {
    Vec2 size;                       // in units; the file may hold more pixels
    Vec2 anchor;                     // in units from the lower left corner
    std::function<Bytes()> readFile; // a whole PNG; may be called later, from any thread
};

// Where texts, pictures and sounds come from. Names have no ending, and their case does not count.
// What is missing is none; what is damaged throws. Safe to call from workers.
class Resources {
public:
    virtual ~Resources() = default;
    virtual bool Has(std::string_view name) const = 0;
    virtual std::optional<std::string> ReadText(std::string_view name) const = 0;
    virtual std::optional<Bytes> ReadBytes(std::string_view name) const = 0; // as stored: sounds
    virtual std::optional<PictureEntry> FindPicture(std::string_view name) const = 0;

    // What the program brings along. Never none; empty at first.
    static std::shared_ptr<const Resources> BuiltIn();
    static void SetBuiltIn(std::shared_ptr<const Resources> resources);
    // What lies over the built-in ones; may be none.
    static void SetOverlay(std::shared_ptr<const Resources> resources);
    // Changes with each of these two calls: what was remembered of the former resources is then out of date.
    static int Generation();
    // The overlay if it has this name, else the built-in ones: Resources::For(name)->ReadText(name).
    static std::shared_ptr<const Resources> For(std::string_view name);
};

// For tests.
class MemoryResources : public Resources {
public:
    void Add(std::string_view name, Bytes contents);
    void AddPicture(std::string_view name, Vec2 size, Bytes png, Vec2 anchor = {});

    bool Has(std::string_view name) const override;
    std::optional<std::string> ReadText(std::string_view name) const override { return ReadBytes(name); }
    std::optional<Bytes> ReadBytes(std::string_view name) const override;
    std::optional<PictureEntry> FindPicture(std::string_view name) const override;

private:
    std::map<std::string, Bytes> m_contents;
    std::map<std::string, PictureEntry> m_pictures;
};
