namespace Client;

/// <summary>Where a game event is played.</summary>
public sealed record GameEventCustomData(int Map, int Mode);
