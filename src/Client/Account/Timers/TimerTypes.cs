namespace VelMora.Core;

/// <summary>Whether a timer begins again after its end.</summary>
public enum TimerTypes { Repeating, Single }
