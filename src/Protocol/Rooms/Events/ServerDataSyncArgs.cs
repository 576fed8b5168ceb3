namespace Protocol.Rooms;

/// <summary>The room's state is up to date again after the game was in the background.</summary>
public sealed class ServerDataSyncArgs : EventArgs;
