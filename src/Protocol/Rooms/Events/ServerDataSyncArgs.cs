namespace Protocol.Rooms;

/// <summary>The room's state is up to date again after the game was minimised.</summary>
public sealed class ServerDataSyncArgs : EventArgs;
