namespace Client;

/// <summary>State of the realtime connection.</summary>
public enum ConnectionStatus { DISCONNECTED, IN_PROGRESS, CONNECTED }
