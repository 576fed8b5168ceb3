using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>How the canvas adapts to the window: to at least its reference size, to at most that, or to a mix of both by <see cref="Canvas.Match"/>.</summary>
public enum ScaleMode { Expand, Shrink, Match }
