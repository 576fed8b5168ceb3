namespace Play;

/// <summary>The game has a fault of its own. Unlike a command that it refuses, nobody may try again and go on.</summary>
public sealed class GameFaultException(string message) : Exception(message);
