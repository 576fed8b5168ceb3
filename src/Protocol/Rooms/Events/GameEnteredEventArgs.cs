namespace Protocol.Rooms;

/// <summary>The local player has entered a room.</summary>
public sealed class GameEnteredEventArgs : EventArgs;
