using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public record AppOptions(string Content, string Data, bool Headless = false, float Speed = 1, int? Seed = null);
