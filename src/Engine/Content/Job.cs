using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Job
{
    public bool IsDone { get; private set; }
    public bool Succeeded { get; private set; }
    public float Progress { get; private set; }
    public object? Value { get; private set; }
    public Action<Job>? Completed { get; set; }
    public void Release() => throw new NotImplementedException();
    public TaskAwaiter GetAwaiter() => throw new NotImplementedException();
}
