/*
 * Puts a thumbnail into a row, and stops the load of the previous key so that it can't arrive
 * late.
 */
#include "editors/mod/tables/RowPicture.h"

#include "editors/mod/dialogs/Thumbnail.h"
#include "engine/view/Image.h"

COMPONENT(RowPicture)

void RowPicture::Show(const std::string& key) {
    m_loading.Stop();
    // The same key again keeps its picture during the reload.
    if (std::exchange(m_key, key) != key) m_image->SetPicture(nullptr);
    Owner().SetActive(!key.empty());
    if (!key.empty()) m_loading = StartJob(Owner(), ShowThumbnailOf(m_image, key));
}
