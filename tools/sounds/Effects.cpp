#include "Notes.h"
#include "Pieces.h"

std::vector<Piece> Effects()
{
    return {
        // A new thing in the bar: the song's beginning, in the key of the rooms.
        {.name = "gana_item_add_item_inventory_quillmoor",
         .tempo = 600,
         .level = -23,
         .parts = {{Celesta, 1, 0, "mp C5 F5 A5 C6:4"}}},
        // Lost: the song stumbles down the stairs, and a last step follows.
        {.name = "Pierde",
         .tempo = 200,
         .level = -20,
         .parts = {{Clarinet, .6f, -.1f, "mf A4:1 D5:.5 F5:1.5 E5:.5 Eb5 D5 C#5 C5~A4:3"},
                   {Pizzicato, .9f, .2f, "mf D4:3 C#4:1 B3 Bb3 A3:2 - D3+A3"}}},
        // Tamsel plays her song to Granny, who can't stay awake.
        {.name = "flauta_relax",
         .tempo = 62,
         .level = -21,
         .echo = 1.6f,
         .parts = {{Flute, 1, 0, "mf A4:1.5 D5:.5 F#5:2 | E5:1 D5:3 | mp B4:1.5 D5:.5 G5:2 | p F#5:1 D5:3 | "}}},

        // The house. A key goes in, turns, and the bolt slides back.
        {.name = "puerta_quita_seguro",
         .tempo = 600,
         .level = -18,
         .echo = .5f,
         .wet = .25f,
         .parts = {{Latch, 1, .1f, "mf A5:.6 f D6:1.2 mf A5:.6 B5 f E5:1.2 D5:2"}, {Wood, 1, -.1f, "-:3 f D4:1.2 A3:2"}}},
        // It rings twice, and she lifts it.
        {.name = "telefono_suena_bajo",
         .tempo = 1320,
         .level = -21,
         .echo = .6f,
         .wet = .25f,
         .parts = {{Bell, 1, 0, Times(7, "mp E6 G6 ") + "-:5 " + Times(7, "E6:1 G6 ")}}},
        // The hub of the wheel goes in, and comes out again after 20 frames.
        {.name = "Interruptor_coloca",
         .tempo = 600,
         .level = -18,
         .echo = .4f,
         .wet = .25f,
         .parts = {{Latch, 1, 0, "mf E5:.6 f A5 -:6.8 mf D6"}, {Wood, .8f, 0, "-:.6 f E4 -:6.8 mp A4"}}},
        // The wheel stops at its next quarter.
        {.name = "cartoon_mueve_corto",
         .tempo = 600,
         .level = -18,
         .echo = .4f,
         .wet = .25f,
         .parts = {{Latch, 1, 0, "f C6:.9 mf G5"}, {Wood, 1, 0, "f G4:1"}, {Spring, .2f, 0, "mf A4~C4:1.8"}}},
        {.name = "cartoon_sorpresa",
         .tempo = 720,
         .level = -19,
         .echo = .8f,
         .parts = {{Spring, .4f, -.1f, "mf D4~D5:3"}, {Pizzicato, 1, .1f, "-:3 f D4+Ab4+B4+F5:2 mp Ab5 mf B5"}}},

        // Magic.
        {.name = "laser_transforma",
         .tempo = 720,
         .level = -20,
         .echo = 1.6f,
         .parts = {{Stardust, .6f, .2f, "p C5 E5 G5 mp B5 D6 F#6 mf A6 B6:6"}, {Glass, .5f, -.2f, "mp C4~C5:14"}}},
        {.name = "laser_dissolve2",
         .tempo = 600,
         .level = -20,
         .echo = 1.8f,
         .parts = {{Stardust, .6f, -.2f, "mf A6 F#6 D#6 C6 mp A5 F#5 D#5 p C5 A4 pp F#4 D#4 C4:4"},
                   {Glass, .5f, .2f, "mp C5~C4:14"}}},
        {.name = "laser_aviso_listo", .tempo = 480, .level = -20, .echo = 1.2f, .parts = {{Stardust, .7f, 0, "mp G5:1 C6:4"}}},
    };
}
