#include "runtime/Window.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include <cmath>
#include <emscripten.h>

// The page has a canvas "stage". What the player does there arrives at the functions below.
EM_JS(void, OpenPage, (), {
    const canvas = document.getElementById("stage");
    const fit = () => {
        const area = canvas.getBoundingClientRect();
        const most = 1400 / Math.min(area.height, area.width / 1.6); // more lines of the stage take too long to paint
        const density = Math.min(devicePixelRatio, most);
        const width = Math.round(area.width * density);
        const height = Math.round(area.height * density);
        if (Module.picture && width == canvas.width && height == canvas.height)
            return; // even the same size would clear it
        canvas.width = width;
        canvas.height = height;
        Module.picture = canvas.getContext("2d", {alpha : false});
        _PageSize(width, height);
    };
    const fitPixels = () => { // another screen may have finer ones
        fit();
        matchMedia("(resolution: " + devicePixelRatio + "dppx)").addEventListener("change", fitPixels, {once : true});
    };
    new ResizeObserver(fit).observe(canvas);
    fitPixels();

    const enterFullScreen = () => {
        if (document.fullscreenEnabled && !document.fullscreenElement)
            document.documentElement.requestFullscreen().then(() => screen.orientation.lock("landscape")).catch(() => {});
    };
    const toggleFullScreen = () => document.fullscreenElement ? document.exitFullscreen() : enterFullScreen();
    let returned = true; // a phone has no room to spare, and loses the full screen while its player is elsewhere
    let finger; // the last one that came: another may only hold the phone
    const send = (kind, event) => {
        if ((event.pointerType == "touch" && event.pointerId != finger) || event.button > 0)
            return;
        _PagePointer(kind, event.offsetX * canvas.width / canvas.clientWidth, event.offsetY * canvas.height / canvas.clientHeight);
    };
    canvas.addEventListener("pointermove", event => send(0, event));
    canvas.addEventListener("pointerdown", event => {
        finger = event.pointerId;
        canvas.setPointerCapture(finger); // a release outside arrives as well
        send(1, event);
    });
    canvas.addEventListener("pointerup", event => {
        send(event.pointerType == "touch" ? 3 : 2, event);
        if (event.pointerType == "touch" && returned) {
            returned = false;
            enterFullScreen();
        }
    });
    canvas.addEventListener("pointercancel", event => { // the phone has taken the finger for itself
        if (event.pointerId == finger)
            _PagePointer(3, -canvas.width, -canvas.height);
    });
    canvas.addEventListener("contextmenu", event => event.preventDefault());

    // Nobody touches the screen while a story is told, and it stays bright. A page that was out of sight has to ask again.
    const stayAwake = () => {
        if (navigator.wakeLock && document.visibilityState == "visible")
            navigator.wakeLock.request("screen").catch(() => {});
    };
    document.addEventListener("visibilitychange", stayAwake);
    stayAwake();

    const codes = {Escape : 27, Enter : 13, Backspace : 8};
    for (const kind of ["keydown", "keyup"])
        addEventListener(kind, event => {
            const code = codes[event.key] || (event.key.length == 1 ? event.key.toUpperCase().charCodeAt(0) : 128);
            if (event.key == "Enter" && event.altKey)
                kind == "keydown" && !event.repeat && toggleFullScreen();
            else if (code < 128 && !event.ctrlKey && !event.metaKey && !_PageKey(kind == "keydown", code))
                event.preventDefault();
        });

    let outdated = false; // another page has kept something since
    const leave = () => _PageActive(false);
    const leaveSoon = () => { // some browsers don't wait for what begins with "pagehide"
        leave();
        setTimeout(attend); // unless the page stays
    };
    const attend = event => {
        const focused = document.hasFocus() || (event && event.type == "focus"); // Firefox may know it a moment later
        const active = document.visibilityState == "visible" && focused;
        returned ||= !active;
        if (active && outdated && !Module.keepsNothing) {
            removeEventListener("beforeunload", leaveSoon); // they would keep the older game
            removeEventListener("pagehide", leave);
            location.reload(); // and goes on from there
        } else
            _PageActive(active);
    };
    addEventListener("storage", event => {
        if (event.key && event.key.startsWith("/")) {
            outdated = true;
            attend(); // the other tab keeps its game when this one has the focus already
        }
    });
    addEventListener("pageshow", event => {
        if (event.persisted) { // the player has gone back to it, and nobody told it anything meanwhile
            outdated = true;
            attend();
        }
    });
    addEventListener("focus", attend);
    addEventListener("blur", attend);
    document.addEventListener("visibilitychange", attend);
    addEventListener("beforeunload", leaveSoon);
    addEventListener("pagehide", leave);
});

// Opaque pixels, red first, as a part of the canvas.
EM_JS(void, PutPicture, (const void *pixels, int left, int top, int width, int height), {
    const part = new Uint8ClampedArray(HEAPU8.buffer, pixels, width * height * 4);
    Module.picture.putImageData(new ImageData(part, width, height), left, top);
});

EM_JS(void, WakeUpIn, (double milliseconds), {
    clearTimeout(Module.alarm);
    Module.alarm = setTimeout(_PageWake, milliseconds);
});

EM_JS(bool, IsPageSeen, (), { return document.visibilityState == "visible"; });

static int width = 0, height = 0;
static bool active = true; // the player's keys come here
static bool begun = false; // not before the page is seen: its music would play behind another tab

extern "C" {
EMSCRIPTEN_KEEPALIVE void PageWake()
{
    begun = begun || IsPageSeen();
    if (!begun)
        return; // PageActive wakes it again
    double wait = 0;
    for (int steps = 0; steps < 3 && wait <= 0; ++steps) // then the page has its turn
        wait = Window::Step();
    if (!System::Quitting())
        WakeUpIn(std::ceil(wait));
}

EMSCRIPTEN_KEEPALIVE void PageSize(int across, int down)
{
    width = across, height = down;
    Window::ShowPicture();
}

EMSCRIPTEN_KEEPALIVE void PagePointer(int kind, double x, double y)
{
    const Point at = Painter::ToStage(width, height, {x, y});
    kind == 0 ? Stage::MovePointer(at) : kind == 1 ? Stage::Press(at) : Stage::Release(at, kind == 3);
    PageWake();
}

EMSCRIPTEN_KEEPALIVE bool PageKey(bool down, int code)
{
    const bool free = Stage::Key(down ? EventType::KeyDown : EventType::KeyUp, code);
    PageWake();
    return free;
}

EMSCRIPTEN_KEEPALIVE void PageActive(bool now)
{
    if (active != now)
        Stage::Send((active = now) ? EventType::Activate : EventType::Deactivate);
    WakeUpIn(0); // a browser that closes doesn't wait for a picture
}
}

void Window::ShowPicture()
{
    if (width <= 0 || height <= 0 || !Painter::Changed(width, height))
        return;
    const Image &image = Painter::Paint(width, height);
    static std::vector<uint32_t> part;
    for (const Rect &area : Painter::Repainted()) {
        const int left = int(area.left), top = int(area.top), across = int(area.Width()), down = int(area.Height());
        part.resize(size_t(across) * down);
        uint32_t *to = part.data();
        for (int y = top; y < top + down; ++y) {
            const uint32_t *from = &image.pixels[size_t(y) * image.width + left];
            for (int x = 0; x < across; ++x)
                *to++ = (from[x] & 0xff00ff00) | (from[x] >> 16 & 0xff) | (from[x] & 0xff) << 16;
        }
        PutPicture(part.data(), left, top, across, down);
    }
}

std::string Window::Open(const std::string &, bool)
{
    OpenPage();
    return "";
}

int Window::Run()
{
    WakeUpIn(0); // by then the page knows whether it is still seen
    emscripten_exit_with_live_runtime(); // the page calls from now on
}
