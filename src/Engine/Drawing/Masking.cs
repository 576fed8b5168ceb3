namespace Engine;

/// <summary>How masks affect a graphic of the interface: <c>Normal</c> shows what is inside them, <c>Outside</c> what they would hide.</summary>
public enum Masking { Normal, Outside }
