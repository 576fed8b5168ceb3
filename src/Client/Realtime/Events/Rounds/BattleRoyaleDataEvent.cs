namespace Client;

/// <summary>The position of the rope in a tug of war has been received.</summary>
public sealed class BattleRoyaleDataEvent : CoreEvent;
