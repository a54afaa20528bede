#pragma once
#include "engine/Job.h"
#include "engine/Resources.h"

class Image;

// Decodes the picture in a worker, and shows it with no more pixels than the image's box needs: so no screen waits for
// a large one, or keeps it. Throws for one that is damaged.
Job ShowThumbnail(Ref<Image> image, PictureEntry picture);
// The same by its key. A missing one changes nothing, and a damaged one shows the stand-in.
Job ShowThumbnailOf(Ref<Image> image, std::string key);
