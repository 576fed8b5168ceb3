namespace Engine;

/// <summary>How masks affect a graphic: <c>Normal</c> shows what lies inside the masks, <c>Outside</c> what the nearest mask would hide.</summary>
public enum Masking { Normal, Outside }
