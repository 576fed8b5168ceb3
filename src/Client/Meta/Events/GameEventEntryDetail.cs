namespace Client;

/// <summary>A game event as it stands on a card: its id, and the match that it leads to.</summary>
public sealed record GameEventEntryDetail(GameEventEntry eventEntry, GameEventCustomData? eventCustomData);
