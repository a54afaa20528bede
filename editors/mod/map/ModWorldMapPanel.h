#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Text;

// Replaces the picture of the world map, for all eras or for one.
class ModWorldMapPanel : public View<ModWorldMapPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModWorldMapPanel";

    Ref<Object> m_buttonWorldMap, m_buttonTimes, m_buttonOK, m_buttonClose;
    Ref<Text> m_filePath, m_timesSelect, m_textSize;

private:
    void Created() override;
    Job OnWorldMapSelect(std::string path);
    void OnButtonTimes();
    void OnButtonOK();
    Vec2 NewSize() const;
    void ShowSize();

    std::string m_file;
    Vec2 m_filePixels;    // 0 for an SHP file
    int m_timesIndex = 0; // 0: all eras
};
ELEMENTS(ModWorldMapPanel, m_buttonWorldMap, m_buttonTimes, m_buttonOK, m_buttonClose, m_filePath, m_timesSelect,
         m_textSize)
