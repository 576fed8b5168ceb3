namespace Protocol.Rooms;

/// <summary>I am in a room now.</summary>
public sealed class GameEnteredEventArgs : EventArgs;
