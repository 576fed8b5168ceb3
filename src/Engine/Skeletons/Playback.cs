using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Playback
{
    public string Clip { get; private set; } = "";
    public float Length { get; private set; }
    public float Time { get; set; }
    public bool Loop { get; set; }
    public bool IsComplete { get; private set; }
    public Action? Started { get; set; }
    public Action? Completed { get; set; }
    public Action? Interrupted { get; set; }
    public Action? Ended { get; set; }
    public Action<string>? Event { get; set; }
}
