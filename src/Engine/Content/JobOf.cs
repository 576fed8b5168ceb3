using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Job<T> : Job
{
    public new T? Value { get; private set; }
    public new TaskAwaiter<T?> GetAwaiter() => throw new NotImplementedException();
}
