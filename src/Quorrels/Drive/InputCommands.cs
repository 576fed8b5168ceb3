using System.Numerics;
using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>
/// Commands for touches, mouse, keys and joysticks. They go through the game's own input, so elements that are covered or disabled don't react.
/// </summary>
sealed class InputCommands
{
    // Number of the finger that taps and drags. It differs from the mouse, which is 0, and from the fingers on a real touch screen, which count from 1.
    const int kTapFinger = 20;
    const float kTapTimeout = 3;

    readonly Dictionary<string, (Stick Stick, int Finger)> mHeldSticks = [];

    internal void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        commands["tap"] = Tap;
        commands["drag"] = Drag;
        commands["mouse"] = Mouse;
        commands["key"] = Key;
        commands["type"] = Type;
        commands["stick"] = HoldStick;
    }

    IEnumerable<object?> Tap(DriveLine line)
    {
        if (line.Count == 0) throw new DriveException("tap what?");
        bool isPoint = line.Count == 2 && line.HasNumberAt(0) && line.HasNumberAt(1);
        return isPoint ? TapAt(line.Point(0)) : TapNode(line.Rest);
    }

    /// <summary>Taps a node as soon as it is visible.</summary>
    IEnumerable<object?> TapNode(string name)
    {
        double end = Clock.AppNow + kTapTimeout;
        do
        {
            var node = Elements.Find(name);
            while (node is null && Clock.AppNow < end)
            {
                yield return null;
                node = Elements.Find(name);
            }
            foreach (var step in TapAt(PointOf(node, name))) yield return step;
            // A list that was filled again may have replaced the node under the finger. Then nothing was pressed, and the tap is repeated.
            if (!PointerInput.HasMissed(kTapFinger)) yield break;
        }
        while (Clock.AppNow < end);
        throw new DriveException($"{name} is always gone before the finger lets go");
    }

    /// <summary>Point at which the node can be touched. Throws if that isn't possible.</summary>
    static Vector2 PointOf(Node? node, string name)
    {
        if (node is null) throw new DriveException($"there is no visible {name}");
        var point = Elements.MiddleOf(node);
        var hit = PointerTarget.At(point);
        if (!Elements.IsAtOrBelow(hit, node)) throw new DriveException(hit is null ? $"{name} takes no taps" : $"{name} is covered by {hit.Path}");
        if (node.Get<Button>() is { Interactable: false } || !FadeGroup.IsInteractable(node)) throw new DriveException($"{name} is switched off");
        return point;
    }

    /// <summary>Lifts the fingers from joysticks that no longer exist. Otherwise, a menu would react to no other finger.</summary>
    void ReleaseLostSticks()
    {
        foreach (var (which, held) in mHeldSticks.ToList())
        {
            if (held.Stick.IsAlive()) continue;
            InputQueue.Post(new(InputKind.PointerUp, Vector2.Zero, Finger: held.Finger));
            mHeldSticks.Remove(which);
        }
    }

    /// <summary>Taps a point. Unlike a real touch or click, this doesn't decide whether the game shows joysticks or key hints.</summary>
    IEnumerable<object?> TapAt(Vector2 point)
    {
        ReleaseLostSticks();
        InputQueue.Post(new(InputKind.PointerDown, point, Finger: kTapFinger, HidesDevice: true));
        // Like a real finger, this one stays down for more than a single frame.
        yield return null;
        yield return null;
        InputQueue.Post(new(InputKind.PointerUp, point, Finger: kTapFinger, HidesDevice: true));
        yield return null;
    }

    IEnumerable<object?> Drag(DriveLine line)
    {
        var from = line.Point(0);
        var to = line.Point(2);
        float time = line.Count > 4 ? line.Number(4) : 0.3f;
        InputQueue.Post(new(InputKind.PointerDown, from, Finger: kTapFinger));
        yield return null;
        var begin = Clock.AppNow;
        while (Clock.AppNow - begin < time)
        {
            var share = (float)((Clock.AppNow - begin) / time);
            InputQueue.Post(new(InputKind.PointerMoved, Vector2.Lerp(from, to, share), Finger: kTapFinger));
            yield return null;
        }
        InputQueue.Post(new(InputKind.PointerMoved, to, Finger: kTapFinger));
        yield return null;
        InputQueue.Post(new(InputKind.PointerUp, to, Finger: kTapFinger));
        yield return null;
    }

    IEnumerable<object?> Mouse(DriveLine line)
    {
        var at = line.Point(0);
        string how = line.Count > 2 ? line[2] : "";
        if (how is not ("" or "down" or "up")) throw new DriveException("mouse X Y [down or up]");
        InputQueue.Post(new(InputKind.PointerMoved, at));
        if (how == "down") InputQueue.Post(new(InputKind.PointerDown, at));
        if (how == "up") InputQueue.Post(new(InputKind.PointerUp, at));
        yield return null;
    }

    IEnumerable<object?> Key(DriveLine line)
    {
        string key = Keys.Printed(line[0]);
        string how = line.Count > 1 ? line[1] : "";
        if (how is not ("" or "down" or "up")) throw new DriveException("key NAME [down or up]");
        bool presses = how is "" or "down";
        bool releases = how is "" or "up";
        if (presses) InputQueue.Post(new(InputKind.KeyDown, Text: key));
        if (presses && releases) yield return null;
        if (releases) InputQueue.Post(new(InputKind.KeyUp, Text: key));
        yield return null;
    }

    IEnumerable<object?> Type(DriveLine line)
    {
        if (InputField.Focused is null) throw new DriveException("no text field is being edited: tap one first");
        InputQueue.Post(new(InputKind.Text, Text: line.Rest));
        yield return null;
    }

    IEnumerable<object?> HoldStick(DriveLine line)
    {
        var which = line[0];
        if (which is not ("move" or "aim" or "throw")) throw new DriveException("stick move X Y, stick aim X Y [release], stick throw X Y [release]");
        var value = line.Point(1);
        if (value.Length() > 1) value = Vector2.Normalize(value);
        PlayedBy.Notice(isTouch: true); // Only players who use touch have joysticks.
        bool isHeld = mHeldSticks.TryGetValue(which, out var held) && held.Stick.IsAlive() && held.Stick.Node.IsActive;
        if (!isHeld)
        {
            int finger = which switch { "move" => 21, "aim" => 22, _ => 23 };
            held = (FindStick(which), finger);
            mHeldSticks[which] = held;
            InputQueue.Post(new(InputKind.PointerDown, Elements.MiddleOf(held.Stick.Node), Finger: held.Finger));
            yield return null;
        }
        var point = Elements.MiddleOf(held.Stick.Node) + value * held.Stick.Rect.Size.X / 2;
        InputQueue.Post(new(InputKind.PointerMoved, point, Finger: held.Finger));
        yield return null;
        bool letsGo = value == Vector2.Zero || (line.Count > 3 && line[3] == "release");
        if (letsGo)
        {
            InputQueue.Post(new(InputKind.PointerUp, point, Finger: held.Finger));
            mHeldSticks.Remove(which);
            yield return null;
        }
        yield return new JsonObject { ["stick"] = held.Stick.Node.Path };
    }

    /// <summary>Finds a joystick by its name. If none has it, returns the leftmost one for moving, and the rightmost one for aiming and throwing.</summary>
    static Stick FindStick(string which)
    {
        var visible = Elements.Visible().Select(node => node.Get<Stick>()).OfType<Stick>();
        var sticks = visible.OrderBy(stick => Elements.MiddleOf(stick.Node).X).ToList();
        if (sticks.Count == 0) throw new DriveException("there is no stick on the screen");
        if (sticks.Find(stick => stick.Node.Name.Contains(which, StringComparison.OrdinalIgnoreCase)) is { } named) return named;
        return which == "move" ? sticks[0] : sticks[^1];
    }
}
