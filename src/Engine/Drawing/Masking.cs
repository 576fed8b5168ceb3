namespace Engine;

/// <summary>How a graphic of the interface treats the masks above it.</summary>
public enum Masking { Normal, Outside }
