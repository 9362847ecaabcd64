/*
 * Builds the headers of the game in one unit, so that clashes between them stop the build, and
 * checks two small value types. Word compares names by exact text, and Texts picks a wording by
 * the language index in Engine.
 */
#include "engine/Engine.h"
#include "engine/FatalStop.h"
#include "engine/FrameTick.h"
#include "engine/Loader.h"
#include "engine/Main.h"
#include "engine/Music.h"
#include "engine/Pause.h"
#include "interaction/Input.h"
#include "interaction/InputRules.h"
#include "interaction/Inventario.h"
#include "interaction/Walking.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Parts.h"
#include "model/Records.h"
#include "model/Registries.h"
#include "model/RoomScripts.h"
#include "model/Scene.h"
#include "model/SceneGroup.h"
#include "model/SortRule.h"
#include "model/Texts.h"
#include "model/WalkGrid.h"
#include "model/Word.h"
#include "save/SaveState.h"
#include "shell/Adverts.h"
#include "shell/Links.h"
#include "tasks/Actions.h"
#include "tasks/Conditions.h"
#include "tasks/Resolver.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"
#include "tasks/TaskSounds.h"
#include "tasks/Watchers.h"
#include "text/DialogRunner.h"
#include "text/Panels.h"
#include "text/Voice.h"
#include <gtest/gtest.h>

// All headers of the game together, and the one type of value that everything else leans on.
TEST(Word, IsOneTextForAllThatSayIt)
{
    Word name = "PIEDRA2";
    EXPECT_EQ(name, Word(std::string("PIEDRA") + "2"));
    // Equal addresses show that two separately made Words share one stored text.
    EXPECT_EQ(&name.Text(), &Word("PIEDRA2").Text());
    EXPECT_FALSE(name == "piedra2");
    EXPECT_TRUE(Word().empty());
    EXPECT_EQ(Word(), Word(""));
}

TEST(Texts, FallBackToSpanish)
{
    Texts texts{"piedra", "stone"};
    // Languages count from 1, so 2 picks the second text. Here 0, 7 and -1 lie outside the two
    // texts and give the first.
    for (auto [language, expected] : {std::pair(0, "piedra"), {1, "piedra"}, {2, "stone"}, {7, "piedra"}, {-1, "piedra"}}) {
        Engine::curLanguageIndex = language;
        EXPECT_EQ(Shown(texts), expected);
    }
    // With no texts at all there is nothing to fall back on, and the result is empty.
    EXPECT_EQ(Shown({}), "");
}
