using System.Numerics;

namespace Engine;

/// <summary>Processes the queued input of a frame: calls pointer callbacks, updates the keys and types text.</summary>
static class PointerInput
{
    const int kMouseButtons = 3;

    /// <summary>The left mouse button. A finger counts as this one.</summary>
    const int kLeftButton = 0;

    /// <summary>Number of the mouse among the pointers. Fingers count from 1.</summary>
    const int kMouse = 0;

    static readonly List<Finger> sFingers = [];
    static readonly bool[] sHeldOutside = new bool[kMouseButtons];

    /// <summary>Whether a mouse button was pressed outside the interface and is still held.</summary>
    internal static bool IsHeldOutside(int button) => button < kMouseButtons && sHeldOutside[button];

    /// <inheritdoc cref="Finger.HasMissed"/>
    internal static bool HasMissed(int finger) => sFingers.Exists(one => one.Id == finger && one.HasMissed);

    internal static void Process()
    {
        foreach (var finger in sFingers) finger.BeginFrame();
        sFingers.RemoveAll(static finger => !finger.IsMouse && !finger.Pointer.IsDown);
        Keys.BeginFrame();
        while (InputQueue.TryTake(out var input)) HandleEvent(input);
        Button.CallHeld();
        Stick.PollAll();
        // Nodes may have moved under a pointer that stands still.
        foreach (var finger in sFingers)
        {
            if (finger.IsMouse || finger.Pointer.IsDown) finger.Hover(PointerTarget.At(finger.Pointer.Position));
        }
    }

    internal static void Clear()
    {
        sFingers.Clear();
        Array.Clear(sHeldOutside);
        Pointer.Main = new Pointer();
        Pointer.MultiTouch = true;
        Pointer.Picture = "";
        Pointer.StaysInWindow = false;
        Keys.Clear();
        PlayedBy.Clear();
        InputQueue.Clear();
    }

    static void HandleEvent(InputEvent input)
    {
        bool showsDevice = input.Kind is InputKind.PointerDown or InputKind.Wheel or InputKind.KeyDown;
        if (showsDevice && !input.HidesDevice) PlayedBy.Notice(isTouch: input.Finger != kMouse);
        switch (input.Kind)
        {
            case InputKind.PointerMoved:
                FindOrAddFinger(input.Finger)?.Move(input.Position);
                break;
            case InputKind.PointerDown:
                Press(input);
                break;
            case InputKind.PointerUp:
                if (input.Button < kMouseButtons) sHeldOutside[input.Button] = false;
                if (input.Button == kLeftButton) FindOrAddFinger(input.Finger)?.Release(input.Position);
                break;
            case InputKind.PointerLost:
                if (input.Finger == kMouse) Array.Clear(sHeldOutside);
                FindOrAddFinger(input.Finger)?.Release(input.Position, isMeant: false);
                break;
            case InputKind.Wheel:
                ScrollView.Turn(PointerTarget.InInterface(input.Position), input.Amount);
                break;
            case InputKind.KeyDown:
                PressKey(Keys.NameOf(input.Text));
                break;
            case InputKind.KeyUp:
                Keys.Release(Keys.NameOf(input.Text));
                break;
            case InputKind.Text:
                InputField.Focused?.TakeText(input.Text);
                break;
        }
    }

    static void PressKey(string key)
    {
        bool isTaken = DropDown.TakeKey(key);
        bool isNew = Keys.Press(key, isTaken);
        // A held Backspace goes on deleting, but the Enter that has opened a chat must not close it by repeating itself.
        bool counts = isNew || key is not ("Enter" or "Escape");
        if (!isTaken && InputField.Wants(key) && counts) InputField.Focused!.TakeKey(key);
    }

    static void Press(InputEvent input)
    {
        var hit = PointerTarget.InInterface(input.Position);
        if (input.Button < kMouseButtons && input.Finger == kMouse) sHeldOutside[input.Button] = hit == null;
        if (input.Button != kLeftButton) return;
        var finger = FindOrAddFinger(input.Finger);
        if (finger == null) return;
        if (InputField.Focused is { } field && !IsInField(hit, field))
        {
            field.Leave();
            // Leaving the field may have changed what lies there.
            hit = PointerTarget.InInterface(input.Position);
        }
        finger.Press(input.Position, hit ?? PointerTarget.At(input.Position));
    }

    static bool IsInField(Node? hit, InputField field) => IsAtOrBelow(hit, field.EditArea ?? field.Node);

    static bool IsAtOrBelow(Node? node, Node above)
    {
        for (; node != null; node = node.Parent)
        {
            if (node == above) return true;
        }
        return false;
    }

    /// <summary>
    /// Finds the finger, or adds it on its first event, and makes it the main pointer if that is free. Null for a second finger while
    /// <see cref="Pointer.MultiTouch"/> is off.
    /// </summary>
    static Finger? FindOrAddFinger(int id)
    {
        foreach (var finger in sFingers)
        {
            if (finger.Id != id) continue;
            // The main pointer may change, for example back to the mouse after a touch.
            if (!Pointer.Main.IsDown) Pointer.Main = finger.Pointer;
            return finger;
        }
        bool isAnotherDown = sFingers.Exists(static other => other.Pointer.IsDown);
        if (isAnotherDown && !Pointer.MultiTouch) return null;
        var added = new Finger(id);
        // A new finger doesn't take over while any other is pressed, even if the main pointer has been released.
        if (!isAnotherDown) Pointer.Main = added.Pointer;
        sFingers.Add(added);
        return added;
    }
}
