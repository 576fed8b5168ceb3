namespace Engine;

/// <summary>
/// How the canvas adapts to the window. <c>Expand</c> gives it at least its reference size, <c>Shrink</c> at most that size, and <c>Match</c> a mix of both by
/// <see cref="Canvas.Match"/>.
/// </summary>
public enum ScaleMode { Expand, Shrink, Match }
