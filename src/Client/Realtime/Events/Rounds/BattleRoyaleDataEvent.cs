namespace Client;

/// <summary>The data of a classic royale has changed.</summary>
public sealed class BattleRoyaleDataEvent : CoreEvent;
