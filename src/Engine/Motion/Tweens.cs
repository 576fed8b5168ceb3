using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Tweens
{
    public static Tween MoveTo(this Node n, float? x, float? y, float time) => throw new NotImplementedException();
    public static Tween FlyTo(this Node n, float? x, float? y, float time) => throw new NotImplementedException();
    public static Tween ScaleTo(this Node n, float? x, float? y, float time) => throw new NotImplementedException();
    public static Tween TurnTo(this Node n, float angle, float time, bool wholeTurns = false) => throw new NotImplementedException();
    public static Tween Punch(this Node n, Vector2 scale, float time, int swings = 10, float elasticity = 1) => throw new NotImplementedException();
    public static Tween Follow(this Node n, Vector2[] path, float time) => throw new NotImplementedException();
    public static Tween Shake(this Node n, float strength, float time, int swings = 10, float randomness = 90, bool turn = false) => throw new NotImplementedException();
    public static Tween JumpTo(this Node n, Vector2 to, float height, int jumps, float time) => throw new NotImplementedException();
    public static Tween SlideTo(this Rect r, float? x, float? y, float time) => throw new NotImplementedException();
    public static Tween SizeTo(this Rect r, float? x, float? y, float time) => throw new NotImplementedException();
    public static Tween FadeTo(this Graphic g, float alpha, float time) => throw new NotImplementedException();
    public static Tween FadeTo(this FadeGroup g, float alpha, float time) => throw new NotImplementedException();
    public static Tween TintTo(this Graphic g, Color color, float time) => throw new NotImplementedException();
    public static Tween FillTo(this Image i, float fill, float time) => throw new NotImplementedException();
    public static Tween SlideTo(this Slider s, float value, float time) => throw new NotImplementedException();
    public static Tween ScrollTo(this ScrollView s, Vector2 place, float time) => throw new NotImplementedException();
    public static Tween TypeTo(this Label l, string text, float time, bool scramble = false) => throw new NotImplementedException();
}
