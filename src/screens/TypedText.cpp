/*
 * Types a text on the clip mcXFiles, holds it and takes it away. Read and Begin set the counters,
 * and Step moves them on; all of them live in the Task, so nothing is kept here between calls.
 * Begin must come before Step, which uses the paper without a test.
 */
#include "screens/TypedText.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"

static Clip *Paper()
{
    return Stage::Root().Child("mcXFiles");
}

void TypedText::Read(Task &task, const std::string &value)
{
    task.TextoXFilesCurDelay = 0;
    task.DeltaAlpha = 10;
    task.AddMessage(value);
}

void TypedText::Begin(Task &task)
{
    Clip *paper = Paper();
    if (!paper)
        return task.GiveUp("there is no mcXFiles");
    paper->Child("txtTexto1")->SetText("");
    paper->SetAlpha(0);
    paper->SetVisible(true);
    task.TextoXFilesCurDelay = task.CharXFileCurDelay = 0;
    task.curCharXFiles = -1;
    task.State = Task::Stepped;
}

// Letter by letter; then the whole text stays for a while, and goes.
void TypedText::Step(Task &task)
{
    Clip &paper = *Paper();
    // The count starts at -1, so the first advance shows 0 letters. With a CharXFileDelay of 2,
    // each advance takes three steps: "abc" needs 4 * 3 = 12.
    double letter = task.curCharXFiles.value_or(-1), held = task.TextoXFilesCurDelay.value_or(0);
    if (letter < 0)
        paper.SetAlpha(1);
    if (letter < double(Text::Length(task.XFilesText))) {
        if (task.CharXFileCurDelay++ < task.CharXFileDelay)
            return;
        task.CharXFileCurDelay = 0;
        task.curCharXFiles = letter + 1;
        paper.Child("txtTexto1")->SetText(Text::First(task.XFilesText, size_t(letter + 1)));
    } else if (held < task.XFilesHoldFrames)
        task.TextoXFilesCurDelay = held + 1;
    else {
        // Without a fade the paper vanishes and the task ends in this same step. With a DeltaAlpha
        // of 25, four steps bring alpha from 1 to 0 and the fifth finishes.
        if (!task.swXFilesFade)
            paper.SetAlpha(0);
        if (paper.Alpha() <= 0)
            task.Finish();
        else
            paper.SetAlpha(paper.Alpha() - task.DeltaAlpha.value_or(10) / 100);
    }
}

void TypedText::End(Task &)
{
    Stage::Root().ShowChildren({"mcXFiles"}, false);
}
