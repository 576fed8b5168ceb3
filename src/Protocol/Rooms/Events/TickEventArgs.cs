namespace Protocol.Rooms;

/// <summary>The room's regular message about movement has arrived.</summary>
public sealed class TickEventArgs : EventArgs;
