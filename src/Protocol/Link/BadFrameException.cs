namespace Protocol;

/// <summary>Thrown for bytes that are no valid message of the realtime link. The connection that sent them is then closed.</summary>
public sealed class BadFrameException(string message) : Exception(message);
