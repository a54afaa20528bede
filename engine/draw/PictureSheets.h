#pragma once
#include "engine/draw/Sheet.h"

#include <array>
#include <atomic>
#include <functional>
#include <list>
#include <mutex>

// The pixels of one picture, in the sizes in which it is shown. A painter reads only four pixels for each that it
// draws, so what is shown much smaller needs a smaller sheet.
class PictureSheets {
public:
    using ReadFile = std::function<Bytes()>;

    // Of all pictures that are not the game's own. One that finds no room counts as damaged.
    static constexpr size_t MostForeignBytes = 640 << 20;

    explicit PictureSheets(Sheet sheet); // throws when there is no room
    ~PictureSheets();
    // size: in units. `dense` may be empty; it serves where the picture is shown larger than that. `spare`, if
    // there is one, serves when a file turns out to be damaged.
    PictureSheets(std::string name, Vec2 size, ReadFile plain, ReadFile dense, ReadFile spare = {}, bool isOwn = false);

    // The sheet of the file that suits this many pixels across. This and Near are safe to call from workers.
    const Sheet& Original(float width);
    // For what moves or turns: the original, halved as often as that stays sharp.
    const Sheet& Near(Vec2 pixels, bool grey = false);
    // For what stands still: if it is shown smaller, a copy of just that size. Else, for very large ones, and while the
    // size keeps changing, Near.
    const Sheet& Fitted(int width, int height, bool grey);

    // Copies that were not drawn for some frames make room for others.
    static void CountFrame();
    static Bitmap StandIn();

private:
    struct Source {
        ReadFile read;
        std::once_flag decoding;
        Sheet sheet;
    };
    struct Copy {
        const Sheet* from;
        bool grey, isFitted;
        Sheet sheet;
        long lastFrame;
    };

    void TakeRoom(size_t bytes);
    const Sheet* Find(const Sheet& from, int width, int height, bool grey);
    const Sheet& Keep(const Sheet& from, Sheet sheet, bool grey, bool isFitted);
    bool MakeRoomForFitted();

    std::string m_name;
    Vec2 m_size;
    std::array<Source, 2> m_sources; // plain, dense
    ReadFile m_spare;
    bool m_isOwn = false;
    std::atomic<size_t> m_foreignBytes = 0;
    std::recursive_mutex m_copying;
    std::list<Copy> m_copies;
};
