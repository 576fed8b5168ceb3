namespace Engine;

/// <summary>How masks affect a graphic of the interface: <c>Normal</c> shows what is inside them, <c>Outside</c> what the nearest one would hide.</summary>
public enum Masking { Normal, Outside }
