#include "model/Task.h"
#include "model/Voice.h"
#include "save/Fields.h"
#include "screens/Conversation.h"

namespace SaveSerializer {
// A voice keeps its gestures, whatever the saved game says.
static Field<Voice>::Getter Own(Gesture *Voice::*gesture)
{
    return [=](Voice &voice) { return Value(voice.*gesture); };
}

// With each new recording another line may have that number.
static void SetLine(Voice &voice, const Value &value)
{
    Dialog *line = value.As<Dialog>();
    voice.CurDialog = line && line->Parent != &voice ? voice.FindDialog(voice.CurSound) : line;
}

const Fields<Voice> VoiceFields{
    {"CheckMovies", &Voice::CheckMovies},
    {"AutoStart", &Voice::AutoStart},
    {"Task", &Voice::Task},
    {"State", &Voice::State},
    {"movOjos", &Voice::movOjos},
    {"movBoca", &Voice::movBoca},
    {"movBDer", &Voice::movBDer},
    {"movBIzq", &Voice::movBIzq},
    {"movAux", &Voice::movAux},
    {"AnimateArms", &Voice::AnimateArms},
    {"movOjos_Target", &Voice::movOjos_Target},
    {"movBoca_Target", &Voice::movBoca_Target},
    {"movBDer_Target", &Voice::movBDer_Target},
    {"movBIzq_Target", &Voice::movBIzq_Target},
    {"movAux_Target", &Voice::movAux_Target},
    {"SoundLastPosition", Always({})},
    {"objSound_Ready", &Voice::objSound_Ready},
    {"CurSound", &Voice::CurSound},
    {"CurDialog", [](Voice &voice) { return Value(voice.CurDialog); }, SetLine},
    {"swFrameDelay", &Voice::swFrameDelay},
    {"WaitBrazoCounter", &Voice::WaitBrazoCounter},
    {"CurBrazoCounter", &Voice::CurBrazoCounter},
    {"CurSincroBrazoCounter", &Voice::CurSincroBrazoCounter},
    {"SincroBrazoCounter", &Voice::SincroBrazoCounter},
    {"InSincroBrazo", &Voice::InSincroBrazo},
    {"GestoOjo", Own(&Voice::GestoOjo)},
    {"GestoBDer", Own(&Voice::GestoBDer)},
    {"GestoBIzq", Own(&Voice::GestoBIzq)},
    {"GestoAux", Own(&Voice::GestoAux)},
    {"PlayingSound", &Voice::PlayingSound},
    {"CurIDSound", &Voice::CurIDSound},
    {"CurSoundPosition", &Voice::CurSoundPosition},
};

const Fields<Dialog> DialogFields{
    {"Expression", &Dialog::Expression}, {"ID", &Dialog::ID},
    {"State", &Dialog::State},           {"PointIndex", &Dialog::PointIndex},
    {"MovieState", &Dialog::MovieState}, {"Delay", &Dialog::Delay},
    {"CurDelay", &Dialog::CurDelay},
};

const Fields<Gesture> GestureFields{
    {"mc", &Gesture::mc},
    {"CurFrames", &Gesture::CurFrames},
    {"IsBrazo", &Gesture::IsBrazo},
    {"WaitFrames", &Gesture::WaitFrames},
    {"State", &Gesture::State},
    {"MaxWaitFrames", &Gesture::MaxWaitFrames},
    {"MinWaitFrames", &Gesture::MinWaitFrames},
};

const Fields<BlockAdmin> BlockAdminFields{
    {"DialogTimerCurrentType", &BlockAdmin::DialogTimerCurrentType},
    {"Started", &BlockAdmin::Started},
    {"swNextBlock", &BlockAdmin::swNextBlock},
    {"DialogWindowVisible", &BlockAdmin::DialogWindowVisible},
    {"MainMovie", &BlockAdmin::MainMovie},
    {"LastOptionBlock", &BlockAdmin::LastOptionBlock},
    {"prevBlock", &BlockAdmin::prevBlock},
    {"OptionFrame1", Always(3)},
    {"OptionFrame2", Always(4)},
    {"State", Always("D")},
    {"BlockName", &BlockAdmin::BlockName},
    {"curBlockIndex", &BlockAdmin::curBlockIndex},
    {"curBlock", &BlockAdmin::curBlock},
};

const Fields<Block> BlockFields{
    {"TalkDelay", &Block::TalkDelay},
    {"OptionsShowed", &Block::OptionsShowed},
    {"AditionalDelay", &Block::AditionalDelay},
    {"InitialDelay", &Block::InitialDelay},
    {"curInitialDelay", &Block::curInitialDelay},
    {"EmptyMessage", &Block::EmptyMessage},
    {"MessageSelected", &Block::MessageSelected},
    {"curAditionalDelay", &Block::curAditionalDelay},
    {"curTalkDelay", &Block::curTalkDelay},
    {"Used", &Block::Used},
    {"Voice", &Block::Voice},
};
}
