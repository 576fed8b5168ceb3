namespace Arena;

/// <summary>Types of power-ups in the sandbox.</summary>
public enum GiftKind { Health, Speed, Shield }
