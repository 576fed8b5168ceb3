namespace Quorrels;

/// <summary>Why a command of drive mode did not work; the game goes on.</summary>
sealed class DriveException(string message) : Exception(message);
