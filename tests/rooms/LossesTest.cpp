#include "House.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include <filesystem>

// Each way to lose is played by some story, which waits for its picture and goes on from there.
TEST_F(House, EveryLosePictureIsPlayed)
{
    std::string told;
    for (const auto &story : std::filesystem::directory_iterator(Main::SourceFolder + "/tests/stories"))
        told += Storage::Read(story.path()).value_or("");
    const Drawing &pictures = *Stage::Root().Child("mcPerdiste")->GetDrawing();
    EXPECT_GE(pictures.labels.size(), 31u);
    for (const auto &label : pictures.labels)
        EXPECT_TRUE(Text::Contains(told, "frame mcPerdiste " + label.name + "\n")) << "no story shows " << label.name;
}
