#pragma once
#include "engine/Job.h"
#include "engine/view/Elements.h"

class Image;

// A row's small picture on its dark ground. It appears when a worker has read it, however large it is.
class RowPicture : public Component {
public:
    Ref<Image> m_image;

    // Hides both for the empty key.
    void Show(const std::string& key);

private:
    std::string m_key;
    RunningJob m_loading;
};
ELEMENTS(RowPicture, m_image)
