namespace Quorrels;

/// <summary>Thrown if a command of drive mode fails. The game goes on.</summary>
sealed class DriveException(string message) : Exception(message);
