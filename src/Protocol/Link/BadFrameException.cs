namespace Protocol;

/// <summary>Bytes that are no valid message of the realtime link; ends the connection that sent them.</summary>
public sealed class BadFrameException(string message) : Exception(message);
