namespace Protocol.Rooms;

/// <summary>New positions have arrived.</summary>
public sealed class TickEventArgs : EventArgs;
