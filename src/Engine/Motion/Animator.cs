using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Animator : Component
{
    public AnimatorData? Data { get; set; }
    public float Speed { get; set; }
    public float Time { get; set; }
    public float Duration { get; private set; }
    public bool Paused { get; set; }
    public string State { get; private set; } = "";
    public (string Name, float Length)[] Clips { get; private set; } = [];
    public void Play(string state) => throw new NotImplementedException();
    public void Rebind() => throw new NotImplementedException();
    public void Set(string name, float value) => throw new NotImplementedException();
    public void Set(string name, bool value) => throw new NotImplementedException();
    public void Trigger(string name) => throw new NotImplementedException();
    public void ResetTrigger(string name) => throw new NotImplementedException();
}
