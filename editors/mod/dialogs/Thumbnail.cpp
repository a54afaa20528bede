/*
 * Decodes pictures on up to three background workers, while a waiting job asks once a frame
 * whether its own is done. ShowThumbnail measures the box, queues a Request and, once the worker
 * has marked it done, rethrows its failure or shows its pixels. Queue and worker count share one
 * mutex; the Request itself is passed from thread to thread by its flag.
 */
#include "editors/mod/dialogs/Thumbnail.h"

#include "core/Singleton.h"
#include "engine/Log.h"
#include "engine/Workers.h"
#include "engine/draw/Window.h"
#include "engine/view/Image.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <deque>
#include <mutex>

namespace {

struct Request {
    const PictureEntry picture;
    const Vec2 boxPixels;
    Bitmap pixels;
    std::exception_ptr failure;
    // Set last by the worker and read first by the job: this order makes the plain fields above
    // ready to read without a lock.
    std::atomic<bool> isDone = false;
};
using RequestPtr = std::shared_ptr<Request>;

// A page of pictures is decoded by a few workers: to begin one for each would hold up the frame that opens the page.
struct Queue {
    std::mutex mutex;
    std::deque<RequestPtr> waiting;
    int workers = 0;
};
constexpr int MostWorkers = 3;

struct Requests : Singleton<Requests> {
    const std::shared_ptr<Queue> queue = std::make_shared<Queue>(); // shared with the workers
};

void Decode(Request& request) try {
    Bitmap pixels = Bitmap::Decode(request.picture.readFile());
    // The smaller ratio fits both sides: 400 x 200 in a box of 100 x 100 gives 0.25, so 100 x 50.
    // A side that would round to 0 stays 1 pixel.
    const float share = std::min(request.boxPixels.x / pixels.width, request.boxPixels.y / pixels.height);
    const auto shrunk = [&](int length) { return std::max<int>(std::lround(length * share), 1); };
    request.pixels = share < 1 ? pixels.Resized(shrunk(pixels.width), shrunk(pixels.height)) : std::move(pixels);
} catch (...) {
    request.failure = std::current_exception();
}

RequestPtr TakeNext(Queue& queue) {
    const std::lock_guard lock(queue.mutex);
    if (queue.waiting.empty()) {
        // Lowered under the lock that found the queue empty. Otherwise Enqueue could still count
        // this worker, start none, and leave its request waiting.
        --queue.workers;
        return nullptr;
    }
    RequestPtr next = std::move(queue.waiting.front());
    queue.waiting.pop_front();
    return next;
}

void DecodeAll(Queue& queue) {
    while (const RequestPtr next = TakeNext(queue)) {
        // The queue has given up its pointer, so a second owner can only be the job that waits.
        const bool isWanted = next.use_count() > 1; // the page may have been turned
        if (isWanted) Decode(*next);
        next->isDone = true;
    }
}

void Enqueue(const RequestPtr& request) {
    const auto queue = Requests::Instance().queue;
    const std::lock_guard lock(queue->mutex);
    queue->waiting.push_back(request);
    if (queue->workers == MostWorkers) return;
    ++queue->workers;
    Workers::Run([queue] { DecodeAll(*queue); });
}

} // namespace

Job ShowThumbnail(Ref<Image> image, PictureEntry picture) {
    const Vec2 boxPixels = image->Area().Size() * (image->Area().Unit() * Window::PixelsPerUnit());
    const auto request = std::make_shared<Request>(std::move(picture), boxPixels);
    Enqueue(request);
    while (!request->isDone) co_await EndOfFrame();
    if (request->failure) std::rethrow_exception(request->failure);
    image->SetPicture(Picture::FromBitmap(request->pixels));
}

Job ShowThumbnailOf(Ref<Image> image, std::string key) try {
    if (const auto picture = Resources::For(key)->FindPicture(key)) co_await ShowThumbnail(image, *picture);
} catch (const std::exception& damage) {
    Log::Warning(key + ": " + damage.what());
    image->SetPicture(Picture::StandIn());
}
