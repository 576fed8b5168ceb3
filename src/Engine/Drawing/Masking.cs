namespace Engine;

/// <summary>How a graphic treats the masks above it, or the sight in the world.</summary>
public enum Masking { Normal, Inside, Outside }
