using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Ready-made tweens for nodes, rectangles, graphics and widgets.</summary>
public static class Tweens
{
    // Each tween gets a function that runs when the tween begins. It reads the start value, and returns the function that shows the progress.

    /// <summary>Remembers the value that a node had before it was punched or shaken, and the last value that the punch or shake has set.</summary>
    sealed class Jolted
    {
        /// <summary>The value at which the node should end.</summary>
        internal Vector2 Rest { get; private set; }

        internal Vector2? LastValue;

        /// <summary>Stores the value of a node that is about to be punched or shaken, unless it only comes from another punch or shake.</summary>
        internal void StoreRest(Vector2 current)
        {
            bool isTemporary = current == LastValue;
            if (!isTemporary) Rest = current;
        }
    }

    static readonly ConditionalWeakTable<Node, Jolted> sPunched = [], sShaken = [], sTurned = [];

    public static Tween MoveTo(this Node n, float? x, float? y, float time) => Make(n, x, y, time, () => n.Position, value => n.Position = value);

    public static Tween FlyTo(this Node n, float? x, float? y, float time) =>
        Make(n, x, y, time, () => n.WorldPosition, value => n.WorldPosition = value);

    public static Tween ScaleTo(this Node n, float? x, float? y, float time) => Make(n, x, y, time, () => n.Scale, value => n.Scale = value);

    public static Tween TurnTo(this Node n, float angle, float time, bool wholeTurns = false) => new(n, time, () =>
    {
        var from = n.Angle;
        // Without whole turns, the node takes the shorter way round.
        var way = wholeTurns ? angle - from : MathF.IEEERemainder(angle - from, 360);
        return share => n.Angle = from + way * share;
    });

    /// <param name="swings">Half swings per second. There are at least two in all.</param>
    /// <param name="elasticity">Strength of the swings in the opposite direction, compared with those towards <paramref name="scale"/>.</param>
    public static Tween Punch(this Node n, Vector2 scale, float time, int swings = 10, float elasticity = 1) => new(n, time, () =>
    {
        var punched = sPunched.GetOrCreateValue(n);
        punched.StoreRest(n.Scale);
        var from = punched.Rest;
        var halfSwings = Math.Max(2, MathF.Round(swings * time));
        return share =>
        {
            var value = from + scale * Swing(share, halfSwings, elasticity);
            n.Scale = value;
            punched.LastValue = value;
        };
    }, Ease.Linear);

    public static Tween Follow(this Node n, Vector2[] path, float time) => new(n, time, () =>
    {
        Vector2[] points = [n.WorldPosition, .. path];
        var length = 0f;
        for (var i = 1; i < points.Length; i++) length += Vector2.Distance(points[i - 1], points[i]);
        return share => n.WorldPosition = PointOn(points, length * share);
    });

    /// <param name="swings">Half swings per second. There are at least two in all.</param>
    /// <param name="randomness">Degrees by which a swing may differ from the opposite direction of the last one.</param>
    public static Tween Shake(this Node n, float strength, float time, int swings = 10, float randomness = 90, bool turn = false) => new(n, time, () =>
    {
        var shaken = (turn ? sTurned : sShaken).GetOrCreateValue(n);
        shaken.StoreRest(Current());
        var rest = shaken.Rest;
        var offsets = ShakeOffsets(Math.Max(2, (int)MathF.Round(swings * time)), strength, randomness);
        return share =>
        {
            var at = Math.Clamp(share, 0, 1) * (offsets.Length - 1);
            var index = Math.Min((int)at, offsets.Length - 2);
            var offset = Vector2.Lerp(offsets[index], offsets[index + 1], at - index);
            Set(rest + offset);
            shaken.LastValue = Current();
        };

        // For a turn, the angle takes the place of X.
        Vector2 Current() => turn ? new(n.Angle, 0) : n.Position;

        void Set(Vector2 value)
        {
            if (turn) n.Angle = value.X;
            else n.Position = value;
        }
    }, Ease.Linear);

    public static Tween JumpTo(this Node n, Vector2 to, float height, int jumps, float time) => new(n, time, () =>
    {
        var from = n.Position;
        return share =>
        {
            var shareOfJump = (share * Math.Max(1, jumps)) % 1;
            // A parabola, which reaches the height in the middle of the jump.
            var rise = height * 4 * shareOfJump * (1 - shareOfJump);
            n.Position = Vector2.Lerp(from, to, share) + new Vector2(0, rise);
        };
    }, Ease.Linear);

    public static Tween SlideTo(this Rect r, float? x, float? y, float time) => Make(r.Node, x, y, time, () => r.Position, value => r.Position = value);

    public static Tween SizeTo(this Rect r, float? x, float? y, float time) => Make(r.Node, x, y, time, () => r.Size, value => r.Size = value);

    public static Tween FadeTo(this Graphic g, float alpha, float time) => Make(g, alpha, time, () => g.Alpha, value => g.Alpha = value);

    public static Tween FadeTo(this FadeGroup g, float alpha, float time) => Make(g, alpha, time, () => g.Alpha, value => g.Alpha = value);

    public static Tween TintTo(this Graphic g, Color color, float time) => new(g.Node, time, () =>
    {
        var from = g.Color;
        return share => g.Color = Color.Mix(from, color, share);
    }, ownerLives: g.IsAlive);

    public static Tween FillTo(this Image i, float fill, float time) => Make(i, fill, time, () => i.Fill, value => i.Fill = value);

    public static Tween SlideTo(this Slider s, float value, float time) => Make(s, value, time, () => s.Value, now => s.Value = now);

    public static Tween ScrollTo(this ScrollView s, Vector2 place, float time) => new(s.Node, time, () =>
    {
        var from = s.Place;
        return share => s.Place = Vector2.Lerp(from, place, share);
    }, ownerLives: s.IsAlive);

    public static Tween TypeTo(this Label l, string text, float time, bool scramble = false) => new(l.Node, time, () =>
    {
        var typed = new TypedText(text);
        return share => l.Text = typed.At(share, scramble);
    }, Ease.Linear, l.IsAlive);

    static Tween Make(Node? target, float? x, float? y, float time, Func<Vector2> get, Action<Vector2> set) => new(target, time, () =>
    {
        var from = get();
        if (x is { } endX && y is { } endY)
        {
            var way = new Vector2(endX, endY) - from;
            return share => set(from + way * share);
        }
        return share =>
        {
            // An axis without an end value is left for others to change.
            var now = get();
            if (x != null) now.X = from.X + (x.Value - from.X) * share;
            if (y != null) now.Y = from.Y + (y.Value - from.Y) * share;
            set(now);
        };
    });

    static Tween Make(Component owner, float to, float time, Func<float> get, Action<float> set) => new(owner.Node, time, () =>
    {
        var from = get();
        return share => set(from + (to - from) * share);
    }, ownerLives: owner.IsAlive);

    static float Swing(float share, float halfSwings, float elasticity)
    {
        if (share is <= 0 or >= 1) return 0;
        var wave = MathF.Sin(share * halfSwings * MathF.PI) * (1 - share);
        return wave < 0 ? wave * elasticity : wave;
    }

    static Vector2 PointOn(Vector2[] points, float distance)
    {
        for (var i = 1; i < points.Length; i++)
        {
            var step = Vector2.Distance(points[i - 1], points[i]);
            if (distance <= step && step > 0) return Vector2.Lerp(points[i - 1], points[i], distance / step);
            distance -= step;
        }
        return points[^1];
    }

    // Offsets of a shake, which starts and ends at rest. Each one goes roughly in the opposite direction to the one before, and is weaker.
    static Vector2[] ShakeOffsets(int count, float strength, float randomness)
    {
        var offsets = new Vector2[count + 2];
        var angle = App.Random.NextSingle() * 360;
        for (var i = 1; i <= count; i++)
        {
            angle += 180 + (App.Random.NextSingle() * 2 - 1) * randomness;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            offsets[i] = new Vector2(cos, sin) * strength * (1 - (i - 1f) / count);
        }
        return offsets;
    }
}
