using System.Numerics;

namespace Engine;

/// <summary>Turns the waiting input into pointer callbacks, key states and typed text.</summary>
static class PointerInput
{
    const int kMouseButtons = 3;

    static readonly List<Finger> sFingers = [];
    static readonly bool[] sHeldOutside = new bool[kMouseButtons];

    /// <summary>Whether that button was pressed beside the interface and is still held.</summary>
    internal static bool IsHeldOutside(int button) => button < kMouseButtons && sHeldOutside[button];

    /// <inheritdoc cref="Finger.HasMissed"/>
    internal static bool HasMissed(int finger) => sFingers.Exists(one => one.Id == finger && one.HasMissed);

    internal static void Process()
    {
        foreach (var finger in sFingers) finger.BeginFrame();
        sFingers.RemoveAll(static finger => finger.Id != 0 && !finger.Pointer.IsDown);
        Keys.BeginFrame();
        while (InputQueue.TryTake(out var what)) Take(what);
        Button.CallHeld();
        Stick.PollAll();
        // things move below a pointer that stands still
        foreach (var finger in sFingers)
        {
            if (finger.Id == 0 || finger.Pointer.IsDown) finger.Hover(PointerTarget.At(finger.Pointer.Position));
        }
    }

    internal static void Clear()
    {
        sFingers.Clear();
        Array.Clear(sHeldOutside);
        Pointer.Main = new Pointer();
        Pointer.MultiTouch = true;
        Pointer.Picture = "";
        Pointer.Stays = false;
        Keys.Clear();
        PlayedBy.Clear();
        InputQueue.Clear();
    }

    static void Take(InputEvent what)
    {
        if (what is { Kind: InputKind.PointerDown or InputKind.Wheel or InputKind.KeyDown, IsAnyHand: false }) PlayedBy.Notice(isTouch: what.Finger != 0);
        switch (what.Kind)
        {
            case InputKind.PointerMoved:
                FingerFor(what.Finger)?.Move(what.Position);
                break;
            case InputKind.PointerDown:
                Press(what);
                break;
            case InputKind.PointerUp:
                if (what.Button < kMouseButtons) sHeldOutside[what.Button] = false;
                if (what.Button == 0) FingerFor(what.Finger)?.Release(what.Position);
                break;
            case InputKind.PointerLost:
                if (what.Finger == 0) Array.Clear(sHeldOutside);
                FingerFor(what.Finger)?.Release(what.Position, isMeant: false);
                break;
            case InputKind.Wheel:
                ScrollView.Turn(PointerTarget.InInterface(what.Position), what.Amount);
                break;
            case InputKind.KeyDown:
                PressKey(Keys.NameOf(what.Text));
                break;
            case InputKind.KeyUp:
                Keys.Release(Keys.NameOf(what.Text));
                break;
            case InputKind.Text:
                InputField.Focused?.TakeText(what.Text);
                break;
        }
    }

    static void PressKey(string key)
    {
        bool isTaken = DropDown.TakeKey(key);
        bool isNew = Keys.Press(key, isTaken);
        // held, it goes on deleting, but the Enter that opened a chat must not leave it again
        if (!isTaken && InputField.Wants(key) && (isNew || key is not ("Enter" or "Escape"))) InputField.Focused!.TakeKey(key);
    }

    static void Press(InputEvent what)
    {
        var shown = PointerTarget.InInterface(what.Position);
        if (what.Button < kMouseButtons && what.Finger == 0) sHeldOutside[what.Button] = shown == null;
        if (what.Button != 0 || FingerFor(what.Finger) is not { } finger) return;
        if (InputField.Focused is { } field && !IsAtOrBelow(shown, field.Desk ?? field.Node))
        {
            field.Leave();
            shown = PointerTarget.InInterface(what.Position);
        }
        finger.Press(what.Position, shown ?? PointerTarget.At(what.Position));
    }

    static bool IsAtOrBelow(Node? node, Node above)
    {
        for (; node != null; node = node.Parent)
        {
            if (node == above) return true;
        }
        return false;
    }

    /// <summary>Null for a second finger where only one may touch.</summary>
    static Finger? FingerFor(int id)
    {
        foreach (var finger in sFingers)
        {
            if (finger.Id != id) continue;
            // the mouse again, after a finger
            if (!Pointer.Main.IsDown) Pointer.Main = finger.Pointer;
            return finger;
        }
        if (!Pointer.MultiTouch && sFingers.Exists(static other => other.Pointer.IsDown)) return null;
        var made = new Finger(id);
        if (!sFingers.Exists(static other => other.Pointer.IsDown)) Pointer.Main = made.Pointer;
        sFingers.Add(made);
        return made;
    }
}
