namespace Play;

/// <summary>Thrown if the game refuses a command, for example because there is nothing to tap. The message begins with the command and the reason.</summary>
public sealed class CommandRefusedException(string message) : InvalidOperationException(message);
