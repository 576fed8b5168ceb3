namespace Client;

/// <summary>The seeds of a classic royale have arrived.</summary>
public sealed class BattleRoyaleSeedDataEvent : CoreEvent;
