namespace Protocol.Rooms;

/// <summary>A message with new positions has arrived.</summary>
public sealed class TickEventArgs : EventArgs;
