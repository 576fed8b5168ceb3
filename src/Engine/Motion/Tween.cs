using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Tween
{
    public Tween After(float delay) => throw new NotImplementedException();
    public Tween With(Curve curve) => throw new NotImplementedException();
    public Tween Loop(int times, LoopKind kind = LoopKind.Again) => throw new NotImplementedException();
    public Tween InAppTime() => throw new NotImplementedException();
    public Tween OnStart(Action call) => throw new NotImplementedException();
    public Tween OnStep(Action call) => throw new NotImplementedException();
    public Tween OnEnd(Action call) => throw new NotImplementedException();
    public bool IsPlaying { get; private set; }
    public float Time { get; private set; }
    public void Stop() => throw new NotImplementedException();
    public void Finish() => throw new NotImplementedException();
    public static Tween Value(Component owner, float from, float to, float time, Action<float> set) => throw new NotImplementedException();
    public static void StopAll(Node target, bool finish = false) => throw new NotImplementedException();
    public static Tween Row(params Tween[] steps) => throw new NotImplementedException();
    public static Tween Together(params Tween[] parts) => throw new NotImplementedException();
    public static Tween Wait(float time) => throw new NotImplementedException();
    public static Tween Call(Action call) => throw new NotImplementedException();
}
