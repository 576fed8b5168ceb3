namespace Engine;

/// <summary>How a tween repeats: again from the start, back and forth, or onwards from where it ended.</summary>
public enum LoopKind { Again, Back, Add }
