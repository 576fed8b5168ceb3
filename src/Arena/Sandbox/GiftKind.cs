namespace Arena;

/// <summary>What a gift does to who takes it.</summary>
public enum GiftKind { Health, Speed, Shield }
