namespace Client;

/// <summary>How far the realtime connection is; a loss is reported once for each way up.</summary>
public enum ConnectionStatus { DISCONNECTED, IN_PROGRESS, CONNECTED }
