namespace Engine;

/// <summary>Flags for most callbacks of a component. They record which ones its class overrides.</summary>
[Flags]
enum Callbacks
{
    None = 0,
    FirstFrame = 1 << 0,
    Frame = 1 << 1,
    LateFrame = 1 << 2,
    Step = 1 << 3,
    Paused = 1 << 4,
    Quit = 1 << 5,
    PointerEnter = 1 << 6,
    PointerExit = 1 << 7,
    PointerDown = 1 << 8,
    PointerUp = 1 << 9,
    PointerClick = 1 << 10,
    DragStart = 1 << 11,
    Drag = 1 << 12,
    DragEnd = 1 << 13,
    Drop = 1 << 14,
    TriggerEnter = 1 << 15,
    TriggerStay = 1 << 16,
    TriggerLeave = 1 << 17,
    Hit = 1 << 18,
    HitStay = 1 << 19,
    HitEnd = 1 << 20,
}
