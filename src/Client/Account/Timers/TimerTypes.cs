namespace VelMora.Core;

/// <summary>Whether a timer starts again after its end.</summary>
public enum TimerTypes { Repeating, Single }
