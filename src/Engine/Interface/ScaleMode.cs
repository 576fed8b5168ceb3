namespace Engine;

/// <summary>
/// How the canvas adapts to the window. <c>Expand</c> gives it at least its reference size, and <c>Shrink</c> at most that size. <c>Match</c> keeps its
/// reference width or height, or something in between, depending on <see cref="Canvas.Match"/>.
/// </summary>
public enum ScaleMode { Expand, Shrink, Match }
