namespace Engine;

/// <summary>Where the filled part of an image begins.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Clock, CounterClock }
